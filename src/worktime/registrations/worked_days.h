#pragma once

#include "worktime/worktime_components.h"

// Single days of the card month in the buffers, set by other registers than the card itself.
class WorkedDays : public virtual WorktimeComponents {
public:
    // Not built yet: makes it a day of work between these hours, with 0 and 0 of nominal time.
    void SetDzienPracy(int /*Day*/, TDateTime /*OdGodz*/, TDateTime /*DoGodz*/) {}
    // Not built yet: clears the day.
    void ResetDzien(int /*Day*/) {}
};
