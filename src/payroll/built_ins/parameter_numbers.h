#pragma once

#include <QString>

// The column of the parameter sets that formulas mean by a number: 1 to 20 the free ones, 101 to 164 those
// with names. Empty for any other number. One that only rounds past the end of its range names no column that
// exists.
QString parameterColumn(double number);
