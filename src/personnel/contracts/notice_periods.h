#pragma once

#include "foundation/dates/okres.h"

#include <functional>
#include <optional>

// Okres_wypow_um and Okres_wypow_war. The codes up to 6 are so many days.
namespace NoticePeriod {
enum : int {
    none = 0,
    threeDays = 3,
    oneWeek = 7,
    twoWeeks,
    threeWeeks,
    oneMonth,
    twoMonths,
    threeMonths,
    sevenDays,
    threeWorkingDays,
};
} // namespace NoticePeriod

// The last day of a notice that is given on that day: weeks end on a Saturday, months with a month. Only
// months can be shortened. Nothing for a code that is no period.
std::optional<TDateTime> endOfNotice(int period, TDateTime given, int monthsOff,
                                     const std::function<bool(TDateTime)> &isSundayOrHoliday);

TDateTime middleOfNotice(int period, TDateTime end); // a month counts 30 days

// What the labour code gives somebody who has been with the employer for so long.
int statutoryNotice(TOkres service);
int noticeOnTrial(TDateTime from, TDateTime to); // by the time that was agreed, not by the service
