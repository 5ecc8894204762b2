/*
 * Supplies the arithmetic behind ROUND, POWER, LOG, FLOOR, RAND and their like, and raises the
 * server's errors where C++ would hand back NaN, infinity or a wrapped integer. addNumberFunctions
 * registers two tables, one of bodies that read their own arguments and one of plain formulas that
 * share a wrapper, and then adds isnumeric and rand by themselves. The names must agree with the
 * SQLite names in function_table.cpp. Money arrives and leaves as a whole count of
 * ten-thousandths, so its bodies have to minds the scale themselves.
 */
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/functions/number_text.h"
#include "platform/sqlserver/functions/ticks.h"
#include "platform/sqlserver/store/store.h"
#include "platform/system/money.h"

#include <QRandomGenerator>

#include <cmath>
#include <numbers>

namespace sqlserver {

namespace {

using ado::Type;

constexpr int moneyDecimals = 4;

// Turns the silent results of floating point into errors: the root of -1 is NaN and gives
// FloatingPoint, exp(1000) is infinite and gives an overflow of float.
double checked(double result) {
    if (std::isnan(result))
        fail(Error::FloatingPoint);
    if (std::isinf(result))
        failOverflow(Type::Float);
    return result;
}

// Tested beforehand because std::log(0) is minus infinity, which checked would report as an
// overflow and not as FloatingPoint.
double logarithmOf(double x) {
    if (x <= 0)
        fail(Error::FloatingPoint);
    return std::log(x);
}

// 0 to a negative power would be infinite and pass for an overflow, so it is caught first. A
// negative base with a broken exponent gives NaN and is left to checked.
double powerOf(double base, double exponent) {
    if (base == 0 && exponent < 0)
        fail(Error::FloatingPoint);
    return checked(std::pow(base, exponent));
}

// Catches only what leaves 64 bits; the type does no more than name the overflow in the error.
qint64 productOf(qint64 a, qint64 b, Type type) {
    qint64 product = 0;
    if (__builtin_mul_overflow(a, b, &product))
        failOverflow(type);
    return product;
}

// A third argument other than 0 asks ROUND to cut off.
Rounding roundingOf(const FunctionCall &call) {
    return integerOr(call, 2, 0) == 0 ? Rounding::Nearest : Rounding::TowardsZero;
}

// Rounds a number stored as a whole count of its smallest unit. ROUND(1.2355, 2) of money has
// 12355 stored and drops 4 - 2 = 2 digits; the unit is 100, 12355 / 100 goes to 124 and back to
// 12400, or to 12300 when cutting off. ROUND(1260, -2) of an int drops 0 + 2 digits and gives
// 1300.
void roundStored(FunctionCall &call, int storedDecimals, Type type) {
    constexpr int digitsOfBigInt = 18;
    const qint64 stored = call.integer(0), dropped = storedDecimals - call.integer(1);
    // 10 to the 18th is the largest power of ten in a qint64; one digit more would overflow unit
    // in the loop below.
    if (dropped > digitsOfBigInt)
        return call.giveInteger(0);
    qint64 unit = 1;
    // Doesn't run when nothing is to be dropped, so unit stays 1 and the number comes back
    // unchanged.
    for (int digit = 0; digit < dropped; ++digit)
        unit *= 10;
    call.giveInteger(productOf(
        roundingOf(call) == Rounding::Nearest ? dividedRounded(stored, unit) : stored / unit, unit, type));
}

void floorMoney(FunctionCall &call) {
    call.giveInteger(productOf(dividedDown(call.integer(0), Money::scale), Money::scale, Type::Money));
}

// Division cuts towards zero, which is already upwards for negative amounts, so 1 is added only
// for a positive remainder: 15000 gives 1 + 1 = 2, -15000 gives -1. Near the upper end of money
// the next whole amount doesn't fit any more, and productOf raises the overflow.
void ceilingMoney(FunctionCall &call) {
    const qint64 count = call.integer(0);
    call.giveInteger(productOf(count / Money::scale + (count % Money::scale > 0), Money::scale, Type::Money));
}

// The fraction is cut off, not rounded: POWER(2, -1) on an int is 0.5 and gives 0.
void powerWhole(FunctionCall &call, Type type) {
    call.giveInteger(storedAs(std::trunc(powerOf(call.real(0), call.real(1))), type));
}

// The scale has to come off before the power and go on again after it, or it would be raised too:
// 15000 is 1.5, its square 2.25, stored as 22500.
void powerMoney(FunctionCall &call) {
    call.giveInteger(
        storedAs(std::round(powerOf(call.real(0) / Money::scale, call.real(1)) * Money::scale), Type::Money));
}

// Serves ATAN and ATN2. atan2 takes both numbers instead of their quotient, so it keeps the
// quadrant and copes with a second argument of 0.
void arcTangent(FunctionCall &call) {
    call.giveReal(call.argumentCount() > 1 ? std::atan2(call.real(0), call.real(1))
                                           : std::atan(call.real(0)));
}

// LOG(8, 2) is ln 8 / ln 2 = 3. A base of 1 divides by 0, and checked turns the outcome into an
// error.
void logarithm(FunctionCall &call) {
    call.giveReal(
        checked(logarithmOf(call.real(0)) / (call.argumentCount() > 1 ? logarithmOf(call.real(1)) : 1)));
}

int signOf(const FunctionCall &call) { return (call.real(0) > 0) - (call.real(0) < 0); }

// The readers take an empty text for 0, so it must be ruled out here. What counts is whether they
// give a number, not which: "0" is numeric, and so is a lone "$" or "-" by way of readMoney.
void isNumeric(FunctionCall &call) {
    const QByteArrayView text = call.bytes(0).trimmed();
    call.giveInteger(!text.isEmpty() && (readReal(text) || readMoney(text)));
}

constexpr StrictFunction numberFunctionRows[] = {
    {"arc_tangent", arcTangent},
    {"ceiling_money", ceilingMoney},
    {"floor_money", floorMoney},
    {"logarithm", logarithm},
    {"pi_value", [](FunctionCall &call) { call.giveReal(std::numbers::pi); }},
    {"power_big", [](FunctionCall &call) { powerWhole(call, Type::BigInt); }},
    {"power_money", powerMoney},
    {"power_real", [](FunctionCall &call) { call.giveReal(powerOf(call.real(0), call.real(1))); }},
    {"power_whole", [](FunctionCall &call) { powerWhole(call, Type::Int); }},
    {"round_money", [](FunctionCall &call) { roundStored(call, moneyDecimals, Type::Money); }},
    {"round_numeric",
     [](FunctionCall &call) {
         call.giveReal(roundNumeric(call.real(0), int(call.integer(1)), roundingOf(call)));
     }},
    {"round_real",
     [](FunctionCall &call) {
         call.giveReal(roundReal(call.real(0), int(call.integer(1)), roundingOf(call)));
     }},
    {"round_whole", [](FunctionCall &call) { roundStored(call, 0, Type::BigInt); }},
    {"sign_money", [](FunctionCall &call) { call.giveInteger(signOf(call) * Money::scale); }},
    {"sign_real", [](FunctionCall &call) { call.giveReal(signOf(call)); }},
    {"sign_whole", [](FunctionCall &call) { call.giveInteger(signOf(call)); }},
    {"whole", [](FunctionCall &call) { call.giveInteger(call.integer(0)); }},
};

// One float in, one out.
constexpr std::pair<const char *, double (*)(double)> formulas[] = {
    {"arc_cosine", [](double x) { return std::acos(x); }},
    {"arc_sine", [](double x) { return std::asin(x); }},
    {"ceiling_numeric", [](double x) { return std::ceil(meantNumber(x)); }},
    {"ceiling_real", [](double x) { return std::ceil(x); }},
    {"cosine", [](double x) { return std::cos(x); }},
    {"cotangent", [](double x) { return x == 0 ? std::nan("") : 1 / std::tan(x); }},
    {"exponential", [](double x) { return std::exp(x); }},
    {"floor_numeric", [](double x) { return std::floor(meantNumber(x)); }},
    {"floor_real", [](double x) { return std::floor(x); }},
    {"logarithm10", [](double x) { return x <= 0 ? std::nan("") : std::log10(x); }},
    {"sine", [](double x) { return std::sin(x); }},
    {"square", [](double x) { return x * x; }},
    {"square_root", [](double x) { return std::sqrt(x); }},
    {"tangent", [](double x) { return std::tan(x); }},
    {"to_degrees", [](double x) { return x * 180 / std::numbers::pi; }},
    {"to_radians", [](double x) { return x * std::numbers::pi / 180; }},
};

// A seed makes the session's numbers repeatable from there on.
void addRandomNumbers(Store &store) {
    // Shared, so that copies of the function body go on with one sequence and a seed given in one
    // call is felt in the next.
    const auto generator = std::make_shared<QRandomGenerator>(QRandomGenerator::global()->generate());
    const auto next = [generator](FunctionCall &call) {
        if (call.argumentCount() > 0)
            generator->seed(quint32(call.integer(0)));
        call.giveReal(generator->generateDouble());
    };
    // Not pure: the same arguments, or none, give another number at the next call.
    addStrictFunction(store, "rand", next, false);
}

} // namespace

void addNumberFunctions(Store &store) {
    addStrictFunctions(store, numberFunctionRows);
    for (const auto &row : formulas)
        addStrictFunction(store, row.first, [formula = row.second](FunctionCall &call) {
            // Each formula goes through checked, which is why cotangent and logarithm10 return NaN
            // on purpose: their infinity at 0 would be reported as an overflow.
            call.giveReal(checked(formula(call.real(0))));
        });
    // Not added as strict, so the automatic NULL answer doesn't apply here.
    store.addFunction("isnumeric", 1, isNumeric);
    addRandomNumbers(store);
}

} // namespace sqlserver
