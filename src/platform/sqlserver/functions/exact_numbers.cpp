/*
 * Keeps numbers within the range of their types and clears numerics of the noise that comes from
 * storing them as doubles. Rounding to decimals has one common core; for numerics, the number that
 * was meant is restored first, and decimals beyond a double's certain digits are dropped. Sums are
 * cleared in the same way, by the size of the greater term. Doubles that become integers pass a
 * range check before the cast.
 */
#include "platform/sqlserver/functions/exact_numbers.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/functions/ticks.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace sqlserver {

namespace {

constexpr double beyondIntegers = 0x1p63;
constexpr double withoutFraction = 0x1p52; // no double from here on has one
constexpr double hair = 1e-15;             // a few last bits of a double
// The days 0 to 65535, as many as 16 bits can number.
constexpr int daysOfSmallDateTime = 65536;

double rounded(double number, int decimals, Rounding rounding, bool numeric) {
    const double factor = std::pow(10.0, std::abs(double(decimals)));
    // Negative decimals round before the point: 1234 to -2 becomes 12.34, then 12, then 1200.
    // Dividing by 100 is exact where multiplying by 0.01 would not be.
    double scaled = decimals < 0 ? number / factor : number * factor;
    // Such a number has nothing left to round at this place. NaN fails the comparison and is
    // returned unchanged too.
    if (!(std::abs(scaled) < withoutFraction))
        return number;
    if (numeric)
        scaled = meantNumber(scaled);
    scaled = rounding == Rounding::Nearest ? std::round(scaled) : std::trunc(scaled);
    // Turns a negative zero, as from rounding -0.4, into a plain one.
    if (scaled == 0)
        return 0;
    return decimals < 0 ? scaled * factor : scaled / factor;
}

// How many decimals a double of this size holds for certain.
int certainDecimals(double size) {
    constexpr int certainDigits = 15, mostDecimals = 38;
    // Just below a power of ten the logarithm is already that power's.
    const double power = std::round(std::log10(std::abs(size)));
    // 1234.5 has four whole digits, which leaves 11 decimals; 999.9 has three and leaves 12. For 0
    // the logarithm is minus infinity, and the clamp gives 38.
    const double wholeDigits = std::abs(size) < std::pow(10.0, power) ? power : power + 1;
    return int(std::clamp<double>(certainDigits - wholeDigits, 0, mostDecimals));
}

} // namespace

bool fitsType(qint64 stored, ado::Type type) {
    switch (type) {
    case ado::Type::TinyInt:
        return std::in_range<quint8>(stored);
    case ado::Type::SmallInt:
        return std::in_range<qint16>(stored);
    case ado::Type::Int:
    case ado::Type::SmallMoney:
        return std::in_range<qint32>(stored);
    case ado::Type::DateTime:
        return fitsDateTime(stored);
    case ado::Type::SmallDateTime:
        return stored >= 0 && daysOfTicks(stored) < daysOfSmallDateTime;
    default:
        return true;
    }
}

qint64 dividedRounded(qint64 count, qint64 unit) {
    // For 25000 by 10000 the remainder 5000 reaches the half, so 2 becomes 3, and -25000 gives -3.
    // Subtracting the half keeps odd units right: of 3, only a remainder of 2 is rounded up.
    const bool away = std::abs(count % unit) >= unit - unit / 2;
    return count / unit + (away ? (count < 0 ? -1 : 1) : 0);
}

double meantNumber(double numeric) {
    // Doubling makes halves whole, so both are found by one rounding. The tolerance grows with the
    // number: 56.99999999999999 becomes 57, but 56.9999 stays.
    const double near = std::round(numeric * 2) / 2;
    return std::abs(numeric - near) <= std::abs(numeric) * hair ? near : numeric;
}

double roundReal(double number, int decimals, Rounding rounding) {
    return rounded(number, decimals, rounding, false);
}
// If more decimals are asked for than are certain, it rounds to the nearest at the last certain
// one, even when cutting was asked for: 0.30000000000000004 to 20 decimals gives 0.3.
double roundNumeric(double number, int decimals, Rounding rounding) {
    // What lies beyond is noise, by which two ways to the same number would not be equal.
    if (const int certain = certainDecimals(number); certain > 0 && certain <= decimals)
        return roundReal(number, certain);
    return rounded(number, decimals, rounding, true);
}

double addNumerics(double a, double b) {
    // 1000.1 - 1000 comes out as 0.1000000000000227. The greater term is certain to 11 decimals,
    // which gives 0.1.
    return roundReal(a + b, certainDecimals(std::max(std::abs(a), std::abs(b))));
}

void failOverflow(ado::Type type) {
    fail(Error::ArithmeticOverflow, {QStringLiteral("expression"), QString::fromUtf16(factsOf(type).name)});
}

qint64 storedAs(double whole, ado::Type type) {
    // The size is checked before the cast, which is undefined for a double beyond 64 bits. The
    // negation catches NaN as well.
    if (!(std::abs(whole) < beyondIntegers) || !fitsType(qint64(whole), type))
        failOverflow(type);
    return qint64(whole);
}

} // namespace sqlserver
