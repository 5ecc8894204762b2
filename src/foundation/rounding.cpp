/*
 * Rounds by scaling the magnitude to units of 10^exponent, adding an amount that sets the
 * direction, cutting off the fraction and scaling back with the sign restored. The three public
 * roundings differ only in what they add.
 */
#include "foundation/rounding.h"

#include "platform/system/format_number.h"
#include "platform/system/variant.h"

#include <cmath>

namespace {

constexpr long double tolerance = 0.0000001L;

// For 2.675 and exponent -2, units is just below 267.5; adding 0.5000001 passes 268, the cut gives
// 268, and 268 / 100 is 2.68.
double cutAfterAdding(long double added, double value, int exponent) {
    const long double power = std::pow(10.0L, std::abs(exponent));
    const long double magnitude = std::abs(static_cast<long double>(value));
    const long double units = exponent < 0 ? magnitude * power : magnitude / power;
    // Also keeps the cast to qint64 in range, and the negated test lets NaN out here.
    if (!(units < 9e18L)) // so large that a double holds nothing below the unit
        return value;
    const double whole = double(qint64(units + added));
    // Without this a small negative value would come back as -0.
    if (whole == 0)
        return 0;
    // Dividing by a whole power gives the double nearest to the decimal number, as a literal would.
    const double result = exponent < 0 ? whole / double(power) : whole * double(power);
    return value < 0 ? -result : result;
}

} // namespace

double MyRound(double value, int exponent) { return cutAfterAdding(0.5L + tolerance, value, exponent); }
double MyCeil(double value, int exponent) { return cutAfterAdding(1 - tolerance, value, exponent); }
double MyFloor(double value, int exponent) { return cutAfterAdding(tolerance, value, exponent); }

QString FormatRounded(int code, double value) {
    if (code < -2 || code > 2)
        return {};
    const int decimals = code + 2;
    return formatAmount(MyRound(value, -decimals), decimals).rightJustified(6 + decimals);
}

int IDod(double value) { return value > 0 ? Variant(value).toInt() : 0; }
double RDod(double value) { return value > 0 ? value : 0; }

QString MyCurrToStr(Money amount, bool clear) {
    return clear && amount == Money() ? QString() : formatAmount(amount, 2);
}
