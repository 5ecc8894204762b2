#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/cards/day_values.h"

#include <span>

inline constexpr TDateTime MAX_DATE = 99999; // an open end

// Whole days, both included.
struct WholeDays {
    TDateTime from = 0, to = MAX_DATE;

    static WholeDays between(TDateTime from, TDateTime to) {
        return {dateOf(from), to == 0 ? MAX_DATE : dateOf(to)};
    }
    static WholeDays ofMonths(CardMonth first, CardMonth last) { return {first.first(), last.last()}; }
    bool contains(TDateTime day) const { return from <= day && day <= to; }
    bool isEmpty() const { return to < from; }
    WholeDays within(WholeDays other) const { return {std::max(from, other.from), std::min(to, other.to)}; }
    friend bool operator==(const WholeDays &, const WholeDays &) = default;
};

// A contract of employment, or the terms that an annex gave it.
struct ContractTerms {
    WholeDays work;    // of the contract as a whole
    WholeDays inForce; // of these terms
    double fraction = 0;
    int engagement = 0;
};

// From the start of work of the first to the end of the last, gaps included. There must be one.
WholeDays employmentSpan(std::span<const ContractTerms> contracts);

double fractionOn(std::span<const ContractTerms> contracts, TDateTime day); // of the first in force; else 0
// Days before the first fraction and after the last take that one. Gaps between stay 0.
void extendFractions(std::span<double> days);

// A year's fractions of full time, 0 for a month without work.
struct YearFractions {
    NumberedFromOne<double, 12> months;

    double average() const;
    // What rounding up each stretch of equal fractions by itself adds to a leave of so many days a year.
    double roundingGain(int daysOfLeave) const;
};
