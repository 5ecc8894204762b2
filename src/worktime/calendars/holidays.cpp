/*
 * Decides what the law makes of a date and derives from it the statutory norm, the kind of a
 * nominal day and the bounds of settlement periods. statutoryKind is the base of the day
 * functions; the period functions count in whole months and need no holidays.
 */
#include "worktime/calendars/holidays.h"

#include "worktime/tables/card_codes.h"

#include <algorithm>

namespace {

// Those that the general calendar lacks.
struct LaterHoliday {
    // Both years are included, so a holiday of a single year has it at both ends.
    int month, day, fromYear, toYear = 9999;
};
constexpr LaterHoliday laterHolidays[] = {
    {.month = 1, .day = 6, .fromYear = 2011},
    {.month = 11, .day = 12, .fromYear = 2018, .toYear = 2018},
    {.month = 12, .day = 24, .fromYear = 2025},
};

// As dayOfWeek numbers them, from Sunday as 1 to Saturday as 7.
constexpr int sundayOfWeek = 1, saturdayOfWeek = 7;

bool isPublicHoliday(TDateTime date) {
    const DateParts parts = decodeDate(date);
    return isGeneralHoliday(date) || std::ranges::any_of(laterHolidays, [&](const LaterHoliday &holiday) {
               return holiday.month == parts.month && holiday.day == parts.day &&
                      parts.year >= holiday.fromYear && parts.year <= holiday.toYear;
           });
}

} // namespace

int statutoryKind(TDateTime date, bool sundayIsDayOff) {
    const int weekday = dayOfWeek(date);
    // The holiday is asked first and wins over the weekday: Saturday, 6 January 2024, is
    // sundayOrHoliday, not saturday.
    if (isPublicHoliday(date) || (weekday == sundayOfWeek && !sundayIsDayOff))
        return sundayOrHoliday;
    return weekday == sundayOfWeek || weekday == saturdayOfWeek ? saturday : workingDay;
}

TDateTime workingDayUpTo(TDateTime date) {
    // From Monday, 6 January 2025, it goes back over the weekend to Friday the 3rd.
    while (statutoryKind(date) != workingDay)
        --date;
    return date;
}

int statutoryNormDays(TDateTime date, bool holidaysShorten) {
    const int kind = statutoryKind(date);
    // Has to come before the general answer, which would give 0. A holiday on a Sunday takes
    // nothing away.
    if (holidaysShorten && kind == sundayOrHoliday && dayOfWeek(date) == saturdayOfWeek)
        return -1;
    return kind == workingDay ? 1 : 0;
}

// The calendar's value chooses the group and the law the member within it: 480 minutes on a
// statutory Saturday give dnDniPracyWolne, 0 on a statutory working day gives dnWolneDniPracy.
int nominalKind(int calendarValue, int statutory) {
    const auto byLaw = [&](int onWorkingDay, int onSaturday, int onHoliday) {
        return statutory == workingDay ? onWorkingDay : statutory == saturday ? onSaturday : onHoliday;
    };
    if (calendarValue >= sundayOrHoliday)
        return byLaw(dnSwietaDniPracy, dnWolneDniPracy, dnNomSwieta);
    if (calendarValue <= 0)
        return byLaw(dnWolneDniPracy, dnNomWolne, dnSwietaDniPracy);
    return byLaw(dnNomDniPracy, dnDniPracyWolne, dnDniPracySwieta);
}

CardMonth startOfSettlementPeriod(CardMonth month, CardMonth firstPeriod, int length) {
    length = std::max(length, 1);
    // The remainder is made non-negative, as % keeps the sign of a month before the first period.
    // With length 3 from January, the November before is at -2, which becomes 1: one month back,
    // October.
    return month.plus(-(((month.serial() - firstPeriod.serial()) % length + length) % length));
}

bool endsSettlementPeriod(CardMonth month, CardMonth firstPeriod, int length) {
    return startOfSettlementPeriod(month.plus(1), firstPeriod, length) == month.plus(1);
}
