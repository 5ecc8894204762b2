#pragma once

#include "foundation/dates/okres.h"

// Lengths of time in calendar years, months and days.

// Where the days that fill no whole month are counted when the end's day of the month lies before the
// start's.
enum class OddDays {
    inFirstMonth, // 15 January to 13 March is a month and 30 days
    inLastMonth,  // from 15 February on: a month and 27 days
};
OddDays oddDaysInForce(); // by the setting "NewCountOkres"

// Both days count. Empty when the end lies before the start.
TOkres coCountOkres(TDateTime DataOd, TDateTime DataDo, OddDays rule = oddDaysInForce());
int coCountOkresLength(TDateTime DataOd, TDateTime DataDo); // in days, without the last one

// The date a period later. Days that the month reached doesn't have spill into the next one.
TDateTime coCountDzien(TDateTime PDate, TOkres Okres);
