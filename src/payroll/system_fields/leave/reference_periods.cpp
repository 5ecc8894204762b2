#include "payroll/system_fields/leave/reference_periods.h"

std::vector<CardMonth> monthsBefore(CardMonth wageMonth, MonthWindow window,
                                    const std::function<int(CardMonth)> &absentFrom, TDateTime termsSince) {
    std::vector<CardMonth> months;
    CardMonth next = wageMonth.plus(-window.newest);
    for (int back = window.newest; back <= window.oldest; ++back) {
        const CardMonth month = next.plus(-absentFrom(next));
        if (month.last() < termsSince)
            break;
        months.push_back(month);
        next = month.plus(-1);
    }
    return months;
}

std::vector<CardMonth> calendarMonths(CardMonth wageMonth, const ReferencePeriod &period) {
    CardMonth month = wageMonth.plus(-1);
    while (month.month % period.endsWith != 0)
        month = month.plus(-1);
    std::vector<CardMonth> months;
    for (; int(months.size()) < period.months; month = month.plus(-1))
        months.push_back(month);
    return months;
}
