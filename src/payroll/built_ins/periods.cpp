#include "payroll/built_ins/periods.h"

#include <algorithm>

namespace formulaPeriods {

Month Month::back(int months) const { return monthOf(addMonths(firstDay(), -months)); }

Month Month::backWithinAYear(int months) const {
    const Month moved =
        month - months < 1 ? Month{year - 1, month - months + 12} : Month{year, month - months};
    return monthOf(moved.firstDay());
}

Month monthOf(TDateTime date) {
    const DateParts parts = decodeDate(date);
    return {parts.year, parts.month};
}

Days movedBack(Days period, int startMonths, int endMonths) {
    const Month first = monthOf(period.from), last = monthOf(period.to);
    if (dateOf(period.from) == first.firstDay() && dateOf(period.to) == last.lastDay())
        return {first.back(startMonths).firstDay(), last.back(endMonths).lastDay()};
    return {addMonths(period.from, -startMonths), addMonths(period.to, -endMonths)};
}

TDateTime onDay(TDateTime date, int day) {
    const auto [year, month] = monthOf(date);
    return encodeDate(year, month, std::clamp(int(quint16(day)), 1, daysInMonth(year, month)));
}

} // namespace formulaPeriods
