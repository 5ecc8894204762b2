/*
 * Supplies SQLite with functions that plans call by name for numeric arithmetic, exclusive or and
 * the row limits of TOP. The arithmetic ones leave without giving a result when an argument is
 * null, while the two for TOP fail. registerPlanFunctions has to run on a store before a plan that
 * uses them.
 */
#include "platform/sqlserver/bind/compile.h"
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/store/store.h"

#include <cmath>

namespace sqlserver {

namespace {

// A numeric lies in a double, so 0.1 + 0.2 is 0.3 only after it is brought back to its decimal places.
template <Rounding rounding>
void toScale(FunctionCall &call) {
    if (!call.anyNull())
        call.giveReal(roundNumeric(call.real(0), int(call.integer(1)), rounding));
}

void sumNumerics(FunctionCall &call) {
    if (call.anyNull())
        return;
    double sum = call.real(0);
    for (int term = 1; term < call.argumentCount(); ++term)
        sum = addNumerics(sum, call.real(term));
    call.giveReal(sum);
}

void moduloNumeric(FunctionCall &call) {
    if (call.anyNull())
        return;
    // Both operands become whole numbers first, so binary fractions do not spoil the remainder:
    // 5.5 and 0.2 at scale 1 give 55 and 2, remainder 1, result 0.1. A divisor that rounds to 0 at
    // this scale counts as zero.
    const double factor = std::pow(10.0, double(call.integer(2)));
    const double divisor = std::round(call.real(1) * factor);
    if (divisor == 0)
        fail(Error::DivideByZero);
    // Adding 0.0 turns a negative zero, as from -4 and 2, into a plain one.
    call.giveReal(std::fmod(std::round(call.real(0) * factor), divisor) / factor + 0.0);
}

void bitXor(FunctionCall &call) {
    if (!call.anyNull())
        call.giveInteger(call.integer(0) ^ call.integer(1));
}

// To SQLite a negative limit is none.
void topRows(FunctionCall &call) {
    if (call.anyNull() || call.integer(0) < 0)
        fail(Error::InvalidTop);
    call.giveInteger(call.integer(0));
}

void topPercent(FunctionCall &call) {
    if (call.anyNull() || call.real(0) < 0 || call.real(0) > 100)
        fail(Error::InvalidTop);
    // A part of a row counts as a whole one: 10 percent of 15 is 1.5 and gives 2.
    call.giveInteger(qint64(std::ceil(call.real(0) * double(call.integer(1)) / 100)));
}

} // namespace

void registerPlanFunctions(Store &store) {
    store.addFunction("round_to_scale", 2, toScale<Rounding::Nearest>);
    store.addFunction("cut_to_scale", 2, toScale<Rounding::TowardsZero>);
    // -1 lets SQLite pass any number of arguments; sumNumerics reads the first without asking, so
    // there must be one.
    store.addFunction("add_numerics", -1, sumNumerics);
    store.addFunction("modulo_numeric", 3, moduloNumeric);
    store.addFunction("bit_xor", 2, bitXor);
    store.addFunction("top_rows", 1, topRows);
    store.addFunction("top_percent", 2, topPercent);
}

} // namespace sqlserver
