#pragma once

#include "platform/system/money.h"

#include <QString>

// Rounding to multiples of 10^exponent: -2 is hundredths, 3 thousands. All work on the magnitude, so that a
// deduction rounds as the same amount paid. A value that lies a ten-millionth of a unit beside a half or a
// whole counts as lying on it: 2.675 has no exact binary form and must still give 2.68.
double MyRound(double value, int exponent); // half away from zero
double MyCeil(double value, int exponent);  // away from zero
double MyFloor(double value, int exponent); // toward zero

// For tables of figures: rounded to code + 2 decimals (code -2 to 2) and aligned to the right; else empty.
QString FormatRounded(int code, double value);

int IDod(double value);    // the nearest integer, half to even; 0 for negative values
double RDod(double value); // 0 for negative values

namespace MyLib {
constexpr int Max(int a, int b) { return a > b ? a : b; }
constexpr int Min(int a, int b) { return a < b ? a : b; }
} // namespace MyLib

// "1 234,50"; with clear set, nothing for 0.
QString MyCurrToStr(Money amount, bool clear);
