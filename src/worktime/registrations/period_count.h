#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/registrations/month_copies.h"
#include "worktime/registrations/period_norm.h"

// What a settlement period is counted from.
struct PeriodToCount {
    CardMonth first;
    std::span<const MonthCopy> months;
    std::vector<CardMonth> corrections; // their cards have only totals

    WholeDays employed;
    std::span<const ContractTerms> contracts; // without any, full time
    double dailyNorm = 0;                     // hours
    bool byActualTimes = false;               // the overtime is worked off, so the card's rows lack it
    int overtimeYear = 0;                     // the months of which year give Nadgodz150
};

// The norm, the work and the overtime. A day on which neither work nor rest is recorded counts as planned,
// so an absence leaves no debt.
TWynikOLG normAndWorkOf(const PeriodToCount &period);
