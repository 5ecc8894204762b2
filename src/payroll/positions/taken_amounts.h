#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <map>
#include <vector>

// What a position has taken off its pay for other months (payAccount): by the first day of that month, and
// the component or, below 0, the system field.
using Taken = std::map<std::pair<TDateTime, int>, double>;

Taken takenIn(const QString &text); // of X_Rozliczone
QString textOf(const Taken &taken);

struct PositionThatTook {
    int position = 0, list = 0, number = 0; // X_I, X_ILista, X_NZatr
    TDateTime card = 0;                     // the month of its work card
    Taken taken;                            // none where a correction has stored it anew
};
// Only those, and corrections.
std::vector<PositionThatTook> positionsThatTook(int employment);
