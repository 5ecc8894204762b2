#pragma once

#include "platform/system/date_time.h"

// From when to when work counts as done at night. Without an own night both times are the same.
struct NightHours {
    TDateTime from = 0, to = 0;

    bool exist() const { return from != to; }
};

NightHours nightOfCalendar(int calendar, int year);
NightHours nightOfBranch(int branch); // goes before the calendar's
