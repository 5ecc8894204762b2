#pragma once

#include "payroll/interpreter/pay_debts.h"

#include <QString>

// What a position has taken off its pay for other months (X_Rozliczone, see payAccount), and what it pays for
// leave (X_Urlopy, see leavePaidBy).
AmountsByMonth amountsIn(const QString &text);
QString textOf(const AmountsByMonth &amounts);

// Earlier versions didn't store it. They took the days of a late sick note off the pay of the position that
// the note names for them.
using AmountsByPosition = std::map<int, AmountsByMonth>;
AmountsByPosition takenByEarlierVersions(int employment);

struct PositionThatTook {
    int position = 0, list = 0, number = 0; // X_I, X_ILista, X_NZatr
    TDateTime card = 0;                     // the month of its work card
    AmountsByMonth taken, leave;            // none where a correction has stored them anew
};
// Only those, and corrections.
std::vector<PositionThatTook> positionsThatTook(int employment);
