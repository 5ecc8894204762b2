#pragma once

#include "platform/system/date_time.h"

#include <span>

// A first and a last day; 0 is none.
struct DaySpan {
    TDateTime from = 0, to = 0;
    friend bool operator==(const DaySpan &, const DaySpan &) = default;
};

// From the earliest beginning to the latest end among those that have one.
DaySpan outermostDays(std::span<const DaySpan> spans);

// The same, but one span that has begun and has no end leaves the whole without one.
DaySpan outermostDaysOrOpen(std::span<const DaySpan> spans);
