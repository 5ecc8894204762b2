#include "foundation/dates/working_days.h"

#include <algorithm>

namespace {

struct Holiday {
    int month, day;
};
constexpr Holiday fixedHolidays[] = {{1, 1}, {5, 1}, {5, 3}, {8, 15}, {11, 1}, {11, 11}, {12, 25}, {12, 26}};
constexpr int firstYearOfMovableHolidays = 2004;

bool isMovableHoliday(TDateTime date, int year) {
    if (year < firstYearOfMovableHolidays)
        return false;
    const TDateTime afterEaster = dateOf(date) - easterSunday(year);
    return afterEaster == 1 || afterEaster == 60; // Easter Monday, Corpus Christi
}

} // namespace

// The Gregorian calendar's own rule: the Sunday after the first full moon of spring, which repeats every 19
// years but for the centuries' corrections.
TDateTime easterSunday(int year) {
    const int century = year / 100, moonYear = year % 19;
    const int correction = century - century / 4 - (8 * century + 13) / 25;
    int moon = (19 * moonYear + correction + 15) % 30; // days from 21 March to the full moon
    if (moon == 29 || (moon == 28 && moonYear > 10))
        --moon;
    const TDateTime fullMoon = encodeDate(year, 3, 21) + moon;
    return fullMoon + 8 - dayOfWeek(fullMoon);
}

bool isGeneralHoliday(TDateTime date) {
    const DateParts parts = decodeDate(date);
    const auto isToday = [&](const Holiday &h) { return h.month == parts.month && h.day == parts.day; };
    return std::ranges::any_of(fixedHolidays, isToday) || isMovableHoliday(date, parts.year);
}

int WhatDay(TDateTime date) {
    const int weekday = dayOfWeek(date);
    if (weekday == 1 || isGeneralHoliday(date))
        return sundayOrHoliday;
    return weekday == 7 ? saturday : workingDay;
}
