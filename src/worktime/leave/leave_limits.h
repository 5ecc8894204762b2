#pragma once

#include "worktime/worktime_components.h"

// How much leave of each kind the current employment earns in a year.
class LeaveLimits : public virtual WorktimeComponents {
public:
    // Not built yet: writes the year's limits of that kind of leave on the leave card.
    void CountLimitsForYear(int /*Year*/, int /*R_Dnia*/) {}
};
