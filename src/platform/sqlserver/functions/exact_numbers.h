#pragma once

#include "platform/ado/types.h"

namespace sqlserver {

// Whether a type that lies as an integer (bit to bigint, money, moments) can hold this one.
bool fitsType(qint64 stored, ado::Type type);

// Divides and rounds half away from zero.
qint64 dividedRounded(qint64 count, qint64 unit);

// A numeric lies as a double, so 0.57 * 100 is a hair below 57. This gives the whole or half number that was
// meant, and leaves any other as it is: call it before cutting or rounding.
double meantNumber(double numeric);

enum class Rounding { Nearest, TowardsZero };
double roundReal(double number, int decimals, Rounding rounding = Rounding::Nearest);
double roundNumeric(double number, int decimals, Rounding rounding = Rounding::Nearest);
// Without the noise of the greater term, which in a small difference would decide how half a grosz is
// rounded.
double addNumerics(double a, double b);

// "Arithmetic overflow error converting expression to data type int."
[[noreturn]] void failOverflow(ado::Type type);
// A double that is whole already as the integer of such a type, or that error.
qint64 storedAs(double whole, ado::Type type);

} // namespace sqlserver
