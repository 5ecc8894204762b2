#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What the pay computation asks of business trips.
class TripAmounts {
public:
    // Not built yet: no trip counts, so 0.
    Money GetSumDelegacji(TDateTime /*DataOd*/, TDateTime /*DataDo*/, int /*IPozListy*/, int /*IListy*/,
                          int /*Mode*/, int /*What*/) {
        return {};
    }
    // A computation begins with Get, the post of its position stores with Put what it has claimed, and Clear
    // gives free what a position claims. Not built yet: nothing is claimed.
    void GetDelegToBufor() {}
    void PutBuforToDeleg() {}
    void ClearDeleg(int /*IPozL*/) {}
};
