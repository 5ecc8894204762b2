/*
 * Builds the statutory calendar of a month: for each day its kind and its minutes, and in the
 * totals row the minutes of the month.
 */
#include "hr/plans/statutory_days.h"

#include "worktime/calendars/holidays.h"
#include "worktime/cards/card_buffers.h"

decltype(GridRows::arrOkrDniNom) statutoryDays(CardMonth month, int minutesOfWorkingDay,
                                               bool holidaysShorten) {
    enum { sundayOrHolidayKind = 1, saturdayKind, workingKind };
    decltype(GridRows::arrOkrDniNom) days;
    for (int day = 1; day <= month.days(); ++day) {
        const TDateTime date = month.day(day);
        const int kind = statutoryKind(date);
        const bool isWork = kind == workingDay;
        days[day][1] = isWork ? workingKind : kind == saturday ? saturdayKind : sundayOrHolidayKind;
        days[day][2] = isWork ? minutesOfWorkingDay : 0;
        // Summed from the norm and not from the days above, so the total can differ from their
        // sum.
        days[monthTotals][2] += statutoryNormDays(date, holidaysShorten) * minutesOfWorkingDay;
    }
    return days;
}
