#pragma once

#include "foundation/sql_helpers.h"

class TDataSet;

// When the night, the working day and the usual work of a calendar begin and end. Each year of a calendar has
// columns of its own for them, but they don't change with the year.

// Of the last year before that one which names any, else of the first one after it. Empty without such a
// year.
SqlParameters clockTimesAround(int calendar, int year);

SqlParameters clockTimesIn(const TDataSet &year);

// Gives those of the year in the row to the later years that name none: they were made in advance, for a
// leave in January or a work plan. Those that follow with the times that the row had before have them from
// it, and change with it, unless the year is over. False when there is no such year.
bool passClockTimesOn(const TDataSet &year, const SqlParameters &timesBefore);

bool namesClockTimes(const TDataSet &year);
