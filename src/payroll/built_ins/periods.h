#pragma once

#include "platform/system/date_time.h"

// The periods that built-ins derive from the dates of a list.
namespace formulaPeriods {

struct Days {
    TDateTime from = 0, to = 0;
    friend bool operator==(const Days &, const Days &) = default;
};

struct Month {
    int year = 0, month = 0;

    // Both throw when there is no such month.
    TDateTime firstDay() const { return encodeDate(year, month, 1); }
    TDateTime lastDay() const { return addMonths(firstDay(), 1) - 1; }

    Month back(int months) const;
    // One year is borrowed at the most: a count that needs more is taken for a mistake, and fails.
    Month backWithinAYear(int months) const;
};
Month monthOf(TDateTime date);

// Whole months stay whole months; else each end keeps its day, where the month has it.
Days movedBack(Days period, int startMonths, int endMonths);

// That day of the date's month. 0 is the first; a day that the month lacks, a negative one too, the last.
TDateTime onDay(TDateTime date, int day);

} // namespace formulaPeriods
