#pragma once

#include "hr/plans/schedule_records.h"

#include <map>
#include <set>
#include <span>

// What a printed work schedule adds up and explains, counted from the rows of the grid.

// The day's code where it has a symbol of its own: an absence, a business trip or a day outside employment.
// Otherwise 0, also for a number that is no code.
int shownDayCode(const TPracownik &employee, int day);

struct PlannedHours {
    int all = 0;                   // minutes, absences too; a fraction of full time doesn't lessen them
    std::map<int, int> ofAbsences; // by day code, at the employee's fraction of full time
};
PlannedHours plannedHours(const TPracownik &employee, int days, std::span<const THarmonogram> patterns);

struct ScheduleSymbols {
    std::vector<int> absences;     // each has a column, in the order in which they occur
    std::set<int> patterns, codes; // places among the patterns, and day codes
};
ScheduleSymbols usedSymbols(std::span<const TPracownik> employees, int days,
                            std::span<const THarmonogram> patterns);
