#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

// What is left of each kind of leave after each row of the leave card.
class LeaveBalance : public virtual WorktimeComponents {
public:
    // Not built yet: counts the balances anew from KartUrlDateChanged on.
    void CountPozostalo(int /*IRec*/) {}

    TDateTime KartUrlDateChanged = MAX_DATE, KartUrlDateChanged2 = 0;
    bool NotCountPozostalo = false;
};
