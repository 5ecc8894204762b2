/*
 * Does the arithmetic whose overflow, rounding or division by zero must end in the server's errors
 * instead of SQLite's own results. Whole numbers and money are computed in 128 bits, where two
 * 64-bit operands can't overflow, and giveStored then checks that the result fits 64 bits. Money
 * is handled as a whole number of units of 1 / Money::scale. Floats are checked for being finite
 * instead.
 */
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/system/money.h"

#include <cmath>

namespace sqlserver {

namespace {

using ado::Type;
using Wide = __int128;

// SQLite goes on with a float where an integer overflows.
void checkRange(FunctionCall &call) {
    const Value value = call.value(0);
    const Type type = numberedType(call.integer(1)).type;
    // A whole type that arrives as a float has overflowed on the way, so its kind alone is enough
    // to fail.
    const bool fits = ado::storageOf(type) == ado::Storage::Real
                          ? std::isfinite(value.real)
                          : value.kind == Value::Kind::Integer && fitsType(value.integer, type);
    if (!fits)
        failOverflow(type);
    call.give(value);
}

void giveStored(FunctionCall &call, Wide result, Type type) {
    // Narrowing changes a value that doesn't fit, so the comparison finds it. The type only tells
    // failOverflow what to report.
    if (result != qint64(result))
        failOverflow(type);
    call.giveInteger(qint64(result));
}

// An operand may be what SQLite made of an overflow in the same expression.
Wide operand(const FunctionCall &call, int argument) {
    const Value value = call.value(argument);
    return value.kind == Value::Kind::Real ? storedAs(value.real, Type::BigInt) : value.integer;
}

template <typename Number>
Number asDivisor(Number number) {
    // Has to come before the division: for whole numbers dividing by zero is undefined, and for
    // floats it would be reported as an overflow.
    if (number == 0)
        fail(Error::DivideByZero);
    return number;
}

void divideReal(FunctionCall &call) {
    const double quotient = call.real(0) / asDivisor(call.real(1));
    if (!std::isfinite(quotient))
        failOverflow(Type::Float);
    call.giveReal(quotient);
}

// A product is rounded at the fourth decimal, a quotient is cut off there.
void multiplyMoney(FunctionCall &call) {
    const Wide product = operand(call, 0) * operand(call, 1);
    // Half a unit is added away from zero, as the division cuts towards it. With a scale of 10000,
    // 1.2345 * 1.5 is 12345 * 15000 = 185175000, plus 5000, over 10000: 18518, that is 1.8518.
    giveStored(call, (product + (product < 0 ? -Money::scale : Money::scale) / 2) / Money::scale,
               Type::Money);
}

void divideMoney(FunctionCall &call) {
    // The scale is multiplied in first, or the units would cancel out and the decimals be lost: 1
    // / 3 is 10000 * 10000 / 30000 = 3333, that is 0.3333.
    giveStored(call, operand(call, 0) * Money::scale / asDivisor(operand(call, 1)), Type::Money);
}

void divideWhole(FunctionCall &call) {
    // The lowest 64-bit number divided by -1 is one too big for 64 bits. Here it is computed
    // without harm and then refused by giveStored.
    giveStored(call, operand(call, 0) / asDivisor(operand(call, 1)), Type::BigInt);
}
void moduloWhole(FunctionCall &call) {
    // The remainder takes the sign of the dividend: -7 % 2 is -1.
    giveStored(call, operand(call, 0) % asDivisor(operand(call, 1)), Type::BigInt);
}

constexpr StrictFunction operatorRows[] = {
    {"check_range", checkRange},   {"divide_money", divideMoney}, {"divide_real", divideReal},
    {"divide_whole", divideWhole}, {"modulo_whole", moduloWhole}, {"multiply_money", multiplyMoney},
};

} // namespace

void addArithmetic(Store &store) { addStrictFunctions(store, operatorRows); }

} // namespace sqlserver
