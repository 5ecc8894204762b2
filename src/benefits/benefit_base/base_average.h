#pragma once

#include "benefits/benefit_base/base_months.h"

#include <functional>
#include <span>

// How the base of a benefit follows from the months of its card. Nothing here knows a table.

struct CardOfBase {
    double ETAT = 0;           // fraction of full time
    CardMonth begins, KONT_OD; // the months of its start, and of the incapacity that it continues
    bool hasContracts = true;  // else a month may only have the calendar's working days, as it once did
};

// Half of the month must have been worked, and so far (CheckEtat) every month by the card's fraction of full
// time. The month in which the incapacity began counts anyway.
bool countsIntoBase(const BaseMonth &month, const CardOfBase &card, const std::function<bool()> &CheckEtat);

// --- Pay by the month

struct MonthlyPay {
    int LM = 0; // months that count
    Money SP;   // their pay
    double average() const { return LM > 0 ? SP.toDouble() / LM : 0; }
};
MonthlyPay monthlyPayOf(const BaseMonths &months, const CardOfBase &card);

// --- Pay for longer periods

struct PayPeriod {
    int months;
    Money BaseMonth::*pay;
    bool endsWith(int month) const { return month % months == 0; }
};
inline constexpr PayPeriod quarter = {3, &BaseMonth::PODST_CHOR3}, halfYear = {6, &BaseMonth::PODST_CHOR6},
                           wholeYear = {12, &BaseMonth::PODST_CHOR12};

Money sumOf(const BaseMonths &months, PayPeriod period); // of the positive amounts

// The last months of a period whose pay is missing, as the ones before had some: they may take that amount.
// Whether they do decides which are found next.
struct MissingPay {
    size_t row = 0;
    Money amount;
};
void findMissingPay(const BaseMonths &months, PayPeriod period,
                    const std::function<bool(const MissingPay &)> &isFilledIn);

// A component's in one month. One whose pay is unknown stands for all: another program has paid it.
struct YearlyPay {
    static constexpr int longestDelay = 3;

    int component = 0;
    CardMonth month;
    Money amount;
};
// It comes once in a year, but not always in the same month. Only the latest counts; while that is overdue,
// the one before stands in the first month of the base (act on benefits, art. 42 (3) and (5)).
std::vector<YearlyPay> latestYearlyPay(const std::vector<YearlyPay> &all, CardMonth first);

// --- The same where the firm counts fractions of full time by the day

// The months back from the latest one of the base.
struct MonthByDays {
    CardMonth month;
    std::vector<double> fractions; // of its days, 0 without a contract
    double first() const { return fractions.empty() ? 0 : fractions.front(); }
    double last() const { return fractions.empty() ? 0 : fractions.back(); }
};
inline constexpr size_t monthsByDays = 24;

struct SharedPay {
    double inBase = 0; // what it adds to the base
    double amount = 0; // P3, P6 or P12
    int divisor = 0;   // WSP3, WSP6 or WSP12
};
SharedPay shareByDays(const BaseMonths &months, std::span<const MonthByDays> days, PayPeriod period,
                      double ETAT);
