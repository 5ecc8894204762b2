#pragma once

#include "foundation/sql_helpers.h"
#include "worktime/cards/day_values.h"

class TDataSet;

// A year of a calendar. A day is 0 when it is off, 9999 when it is a holiday, else its minutes of work.
struct CalendarYear {
    NumberedFromOne<TMs, 12> months;

    static CalendarYear statutory(int year, int minutesOfDay);
    static CalendarYear inRow(const TDataSet &row); // of LATA_KAL
    SqlParameters columns() const;                  // of LATA_KAL, with their values

    // Working days of the mean month, by which an equivalent for leave is divided.
    double equivalentFactor() const;
};

constexpr int workMinutesOf(int calendarValue) {
    return calendarValue > 0 && calendarValue < 9999 ? calendarValue : 0;
}

// The year last read or made.
inline CalendarYear arrRok;
inline int RokKalendarza = 0;
