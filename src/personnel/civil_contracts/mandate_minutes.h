#pragma once

#include "platform/system/money.h"

// The hours that a mandate's amount pays for at the minimum hourly rate, spread evenly over its working days.
struct MandateMinutes {
    int eachWorkingDay = 0;
    int rest = 0; // what whole minutes a day leave over, rounded up

    static MandateMinutes of(Money amount, int workingDays, Money minimumRate);

    // The last day of the contract takes the rest, also when it is a day off. The column that keeps the time
    // holds no full day.
    int onLastDay(bool isWorkingDay) const;
};
