#pragma once

#include "platform/system/money.h"

#include <array>

class TCompiler;
struct TSourceData;

// The tax scale. Its brackets are numbered from 1 to 3; the third is used until 2019 only.

double rateOfBracket(const TCompiler &compiler, int bracket); // in percent

// By which bracket income is taxed that reaches into this one. An employee who earns elsewhere too may ask
// for the next one, and one who is taxed together with his family for the one below, which then wins.
int appliedBracket(int reached, bool lowered, bool raised);

// Of a position whose tax is computed; 0 for both when it doesn't go by brackets.
struct TaxBrackets {
    int reached = 0, applied = 0;
    friend bool operator==(const TaxBrackets &, const TaxBrackets &) = default;
};
TaxBrackets taxBrackets(const TSourceData &results);
// The rate of the applied one. While no tax is computed, that of the first.
double taxRateOfPosition(const TCompiler &compiler);

// What of a month's tax base lies in each bracket.
using BaseByBracket = std::array<Money, 3>;

// Until 2019: the whole base in the one that earlier months have reached. A threshold of 0 is none.
BaseByBracket baseInReachedBracket(Money base, Money earlierMonths, Money threshold1, Money threshold2);
// From 2020: up to the threshold and above it. What is exempt comes off the lower part first. The upper one
// is below 0 where a correction lowers what has been taxed there on another position.
BaseByBracket baseAroundThreshold(Money belowThreshold, Money aboveThreshold, Money exempt);

// By how much a correction changes what is taxed in the first bracket. What is left there and what has been
// taxed above it are those of the year before the change.
Money changeOfFirstBracket(Money left, Money above, Money changeOfBase);
// What a correction gives back of the tax on other positions, as far as they were taxed above the threshold
// and it has left room below; less than 0 where it pays what another has given back too much. This position's
// own tax is so much more: reliefs and deductions come off that.
double taxGivenBack(const TCompiler &compiler);
