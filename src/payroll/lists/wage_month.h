#pragma once

#include "worktime/cards/card_month.h"

// The month for which somebody is paid on that day: until the 10th it is still the one before.
inline CardMonth wageMonth(TDateTime payment) {
    constexpr int lastDayForMonthBefore = 10;
    return CardMonth::of(payment).plus(decodeDate(payment).day > lastDayForMonthBefore ? 0 : -1);
}
