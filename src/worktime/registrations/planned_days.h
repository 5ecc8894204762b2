#pragma once

#include "foundation/sql_helpers.h"
#include "worktime/cards/card_buffers.h"

#include <map>

class RADOTable;

// The times of a shift and their tolerances, as days of plans and templates name them.
inline constexpr QStringView plannedTimeColumns[] = {
    u"GWE", u"GWY", u"NPLUS", u"NMINUS", u"KWEPLUS", u"KWEMINUS", u"KWYPLUS", u"KWYMINUS", u"GDWE", u"GDWY"};
int minutesOfTemplate(TDateTime length); // NGP, which has 23:59 for a whole day

// A day of a work plan (GRAFIKPDZIEN) that names a template.
struct PlannedDay {
    int kind = 0; // a TemplateKind
    int minutes = 0;
    bool hasOwnTimes = false;
    SqlParameters schedule; // columns of HCP, with their values
};
using PlannedDays = std::map<int, PlannedDay>; // by day

// Of all the plans for that month; where two name a day, the later holds. Without an employment those that
// plans keep by the employee.
PlannedDays readPlannedDays(int employment, CardMonth month, int employee = 0);

// Onto the calendar's days.
void takeAsNominalDays(const PlannedDays &plan, CardMonth month, const ByCardDay<DayRecord> &records,
                       ByCardDay<NominalDay> &days);

// In the place of the card's whole schedule.
void storeAsSchedule(RADOTable &schedule, int card, const PlannedDays &plan);
