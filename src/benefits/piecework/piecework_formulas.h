#pragma once

#include "platform/system/date_time.h"

#include <QString>

// A position of piecework whose rate or quantity a formula gives: "[1]*1.2", "angz(5)/godz(0)".
struct FormulaPosition {
    int employment = 0;
    TDateTime from = 0, to = 0; // of its entry
    int department = 0, order = 0;
    double rate = 0, quantity = 0; // [1] and [2]
};
double pieceworkFormula(const QString &formula, const FormulaPosition &position);
