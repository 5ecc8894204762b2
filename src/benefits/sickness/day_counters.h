#pragma once

#include "benefits/sickness/benefit_codes.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <span>
#include <vector>

// How long an employee has been ill, as the limits of sick pay and benefits count it. Nothing here knows a
// table.

// A stored card that counts: neither cancelled nor a correction. Both days are included.
struct CountedCard {
    TDateTime from = 0, to = 0;
    int R_NIEOB = 0, RIP_ZASILKU = 0, KOD_CHOR1 = 0, KOD_CHOR2 = 0, NR_OKRESU = 0;
    bool KONTYNUACJA = false;
    int X_I = 0;
    bool isClosed = false; // so is the list that has paid it
    int paidAs = 0;        // by a list: RIP_ZASILKU may have changed since

    int days() const { return int(to - from) + 1; }
    friend bool operator==(const CountedCard &, const CountedCard &) = default;
};

struct DayCounters {
    // Of the last card's year, with the employee's earlier jobs
    int DniWynagrChor = 0;                // that the employer pays
    int DniWynSzpChor = 0;                // of ordinary sickness, for the limit on stays in hospital
    int DniOpieki = 0, DniOpiekiInne = 0; // of care for a child, and for others

    // Of runs that end with the last card. In these no day is missing.
    int DniCiagleChor80 = 0; // ordinary sickness, since LastChor80Date
    int DniRehabilit = 0;    // rehabilitation benefit
    int DniCiagle30 = 0, DniCiagle120 = 0;
    TDateTime LastChor80Date = 0;

    // Of the benefit period that the current card goes on with
    int DniCiagle182 = 0; // sickness
    int DniCiagle270 = 0; // sickness and rehabilitation

    friend bool operator==(const DayCounters &, const DayCounters &) = default;
};

struct CardRuns {
    TDateTime CiaglyDateOd = 99999; // since when card has followed card
    TDateTime LastDateKontOd = 0;   // where the incapacity began that the last card continues
    friend bool operator==(const CardRuns &, const CardRuns &) = default;
};

// The last card before the one that is being entered.
struct LastCard {
    TDateTime LastDateOd = 0, LastDateDo = 0;
    int LastR_NIEOB = -1, LastRIP_ZASILKU = -1, LastKodChor1 = 0, LastKodChor2 = 0, LastNR_OKRESU = 0;
    int LastIL_M3 = -1, LastIL_M6 = -1, LastIL_M12 = -1;
    double LastWSP_WALOR = 0, LastETAT = 0;
    Money LastPODST_WYM_ZAS;
};

// How a card goes on from it.
struct Continuity {
    bool Ciagly3Mies = false; // soon enough to keep its base
    bool CiaglyFakt = false;  // on the next day, by the same kind of absence
    bool CiaglyOkres = false; // on the next day
    friend bool operator==(const Continuity &, const Continuity &) = default;
};

// All that the rules of a card ask about the time before it.
struct BenefitHistory : DayCounters, CardRuns, LastCard, Continuity {
    int DNI_ZUS = 0;     // for how many days of the year the employer pays
    bool Prac50 = false; // the employee is over 50
};

// Adds cards, which are in the order of their dates, to the counters.
CardRuns countCards(std::span<const CountedCard> cards, DayCounters &counters);

// The incapacities that count towards the limit of the current one, the latest first: no two are more than 60
// days apart. After any break one in pregnancy has a limit of its own.
std::vector<CountedCard> benefitPeriodBefore(std::span<const CountedCard> earlier,
                                             const CountedCard &current);
// Counts those of them that have the current one's number.
void countBenefitPeriod(std::span<const CountedCard> earlier, const CountedCard &current,
                        DayCounters &counters);

// It goes on with an illness that the insurer has paid since last year: the firm owes none of its days.
bool isInsurersSinceLastYear(std::span<const CountedCard> earlier, const CountedCard &current);

// A sick note's letters (KOD_CHOR1 and 2). Illness in pregnancy (B) and tuberculosis may last 270 days, not
// 182.
namespace SicknessLetter {
enum Code : int { none, A, B, C, D, E };
}
constexpr bool hasLongerLimit(int KOD_CHOR1, int KOD_CHOR2) {
    const auto has = [=](int letter) { return KOD_CHOR1 == letter || KOD_CHOR2 == letter; };
    return has(SicknessLetter::B) || has(SicknessLetter::D);
}

// Age: the calendar years since the year of birth.
int employerPaidDays(TDateTime start, int age, bool firmPaysLongerForAll);

Continuity continuityOf(TDateTime start, int R_NIEOB, const LastCard &last, TDateTime CiaglyDateOd);
