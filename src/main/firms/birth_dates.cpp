/*
 * Counts full or calendar years between two dates, never below 0. Born in May 1990, somebody is 29
 * in May 2020 by mode 1 and 30 from June.
 */
#include "main/firms/birth_dates.h"

#include <algorithm>

int ageOn(TDateTime day, TDateTime birth, int mode) {
    if (day < birth)
        return 0;
    if (mode == 2)
        return int((day - birth) / 365.25);
    const DateParts now = decodeDate(day), born = decodeDate(birth);
    return std::max(now.year - born.year - (mode == 1 && now.month <= born.month ? 1 : 0), 0);
}
