#include "personnel/civil_contracts/mandate_minutes.h"

#include "foundation/rounding.h"

#include <algorithm>
#include <cmath>

MandateMinutes MandateMinutes::of(Money amount, int workingDays, Money minimumRate) {
    if (workingDays <= 0 || minimumRate <= Money())
        return {};
    const double hours =
        std::clamp(MyRound(amount.toDouble() / workingDays / minimumRate.toDouble(), -5), 0.0, 23.9999);
    // In whole numbers from here on: 7.1 hours must not come out as 7:05.
    constexpr qint64 partsOfMinute = 100'000;
    const qint64 parts = std::llround(hours * partsOfMinute) * 60, left = parts % partsOfMinute * workingDays;
    return {.eachWorkingDay = int(parts / partsOfMinute),
            .rest = int((left + partsOfMinute - 1) / partsOfMinute)};
}

int MandateMinutes::onLastDay(bool isWorkingDay) const {
    return std::min((isWorkingDay ? eachWorkingDay : 0) + rest, 24 * 60 - 1);
}
