#pragma once

#include "payroll/interpreter/leave_averages.h"
#include "worktime/cards/card_month.h"

#include <functional>
#include <vector>

// The spans of earlier pay over which leave pay and the equivalent for unused leave are averaged.

// The months from the newest to the oldest, counted back from the wage month.
struct MonthWindow {
    int newest = 1, oldest = 0;
};

struct ReferencePeriod {
    AveragedSpan span;
    int months = 0; // 0: those of the position's own window
    // The codes of the components that enter it: with their computed values, nominal ones, and as they would
    // be paid today.
    int computed = 0, nominal = 0, recomputed = 0;
    QStringView name; // in the log

    // Periods that count back from the wage month; 0 for calendar periods.
    int PodstUrlMode = 0;   // under which the pay that entered the average is noted
    int openingBalance = 0; // Bo.IL_MIES of the balance that holds their months from before the system

    int endsWith = 0; // calendar periods: their last month has a number divisible by it

    bool byCalendar() const { return endsWith != 0; }
    MonthWindow window(MonthWindow own) const { return months == 0 ? own : MonthWindow{1, months}; }
};

// In the order in which they are added up.
inline constexpr ReferencePeriod referencePeriods[] = {
    // clang-format off
    // span            months  codes       in the log  noted as, balance, ends with
    {last3Months, 3, 1, 4, 3, u"3M", 3, 0, 0},
    {last6Months, 6, 6, 7, 8, u"6M", 6, 1, 0},
    {last12Months, 12, 9, 10, 11, u"12M", 12, 2, 0},
    {lastQuarter, 3, 12, 13, 14, u"1K", 0, 0, 3},
    {last2Quarters, 6, 15, 16, 17, u"2K", 0, 0, 3},
    {last4Quarters, 12, 18, 19, 20, u"4k", 0, 0, 3},
    {last3FourMonths, 12, 21, 22, 23, u"3t", 0, 0, 4},
    {lastXMonths, 0, 24, 25, 26, u"XM", 99, 3, 0},
    // clang-format on
};

// Codes of components outside those periods.
namespace leaveCode {
enum { ofContract = 2, nominal = 5, currentEmployments = 27, withOpeningBalance = 28, hourlyOfContract = 29 };
}

// The newest first. absentFrom tells how many months, from the given one back, hold nothing but absence: they
// are passed over, and older ones take their place. No month that ended before termsSince counts.
std::vector<CardMonth> monthsBefore(CardMonth wageMonth, MonthWindow window,
                                    const std::function<int(CardMonth)> &absentFrom,
                                    TDateTime termsSince = 0);
std::vector<CardMonth> calendarMonths(CardMonth wageMonth, const ReferencePeriod &period);
