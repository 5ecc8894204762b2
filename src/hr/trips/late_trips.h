#pragma once

#include "platform/system/date_time.h"

// The list before a period that could pay an employment's trips. Whoever enters or approves a trip after it
// leaves it to the next one.
struct TripListBefore {
    TDateTime from = 0; // the period's first day
    TDateTime computed = 0, paid = 0;
    bool isClosed = false;

    static TripListBefore of(int employment, TDateTime from);
    bool exists() const { return computed != 0; }
    bool isPaidOut(TDateTime moment) const { return isClosed || paid + 1 <= moment; }
};
