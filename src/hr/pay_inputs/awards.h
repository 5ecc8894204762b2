#pragma once

#include "hr/administration_components.h"
#include "payroll/positions/paid_entries.h"

// Codes of NagrodyT
enum AwardKind { penaltyEntry = 0, awardEntry = 1 }; // Rodzaj
// Rodzaj_Kary_Nagr, of which penalties and awards each have their own
enum PenaltyForm { reminder = 0, reprimand = 1, fine = 2 };
enum AwardForm { paidAward = 0, otherAward = 1 };

// The reasons of penalties (Przyczyna_Kary) as they follow "z powodu".
inline constexpr QStringView penaltyReasonsInGenitive[] = {
    u"niezachowania ustalonego porządku",
    u"złamania regulaminu pracy",
    u"złamania przepisów bezpieczeństwa i higieny pracy",
    u"złamania przepisów przeciwpożarowych",
    u"nieobecności nieusprawiedliwionej",
};

struct TNagrBufor : claims::PaidEntry {
    int RKN = 0; // Rodzaj_Kary_Nagr
};

// Awards and penalties of an employee (NagrodyT), and their way to a pay list: a computation begins with Get,
// the post of its position stores with Put what it has claimed, and Clear gives free what a position claims.
class Awards : public virtual AdministrationComponents {
public:
    Awards();

    void GetNagrToBufor();
    std::vector<TNagrBufor> awardsPaidBy(int position) const;
    // The fines (Mode 0) or the awards in money (Mode 1) that the position takes: all that are due by DataDo,
    // however old.
    Money GetSumKaryNagrody(int IPozListy, int IListy, TDateTime DataOd, TDateTime DataDo, int Mode);
    void PutBuforToNagr();
    void ClearNagr(int IPozL);

    std::vector<TNagrBufor> arrNagrBufor;

private:
    claims::PaidEntries paidAwards() const;
};
