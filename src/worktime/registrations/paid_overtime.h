#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/worktime_components.h"

// A position that pays overtime, and of which kinds.
struct OvertimePayer {
    int position = 0;
    bool at50 = false, at100 = false;
};

// A card's overtime while a position of a pay list claims it.
struct TKartaPracyBufor {
    int I = 0;
    int ZAPL_50 = 0, ZAPL_100 = 0;
    int I_POZLIST = 0; // the position that has it
    bool WYPL_NA_KL = false, CHANGED = false;
    CardMonth paidIn;
    std::vector<OvertimePayer> payers; // from I_POZLIST on: each may have paid one kind
};

// Overtime on its way from the cards to a pay list: read before a position is computed, claimed when that has
// paid it, and noted on the cards when it is posted. A card names only the first position that has paid some
// of its overtime; which kinds that and the later ones have paid, their components tell. Where overtime goes
// by the settlement period ("NadgKod"), the period's last month pays that of all its cards.
class PaidOvertime : public virtual WorktimeComponents {
public:
    // Claims that were not noted are lost; with Force, which is for those who only show the hours, they stay.
    void GetKPToBufor(int Year, int Month, bool Force);
    // The hours that no other position pays. Force claims nothing.
    void GetGodzKP(int Year, int Month, int IdePozListy, double &G50, double &G100, bool Force);
    void leaveUnpaid(int IdePozListy); // what the position has claimed is free again, from the next Put on
    void PutBuforToKP();
    void ClearKPWypl(int IPozL); // the position gives its cards free

    std::vector<TKartaPracyBufor> arrKPBufor;
};
