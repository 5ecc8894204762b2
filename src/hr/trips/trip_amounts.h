#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// What the pay computation asks of business trips and exchange rates.
class TripAmounts {
public:
    // Not built yet: no trip counts, so 0.
    Money GetSumDelegacji(TDateTime /*DataOd*/, TDateTime /*DataDo*/, int /*IPozListy*/, int /*IListy*/,
                          int /*Mode*/, int /*What*/) {
        return {};
    }
    // Not built yet: fetches the central bank's tables of those days and tells how many; none.
    int OdczytArchiwalnyNBP(TDateTime /*BDate*/, TDateTime /*EDate*/, bool /*Silent*/) { return 0; }
};
