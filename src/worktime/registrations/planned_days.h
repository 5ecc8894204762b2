#pragma once

#include "foundation/sql_helpers.h"
#include "worktime/cards/card_buffers.h"

#include <map>

class RADOTable;

// A day of a work plan (GRAFIKPDZIEN) that names a template.
struct PlannedDay {
    int kind = 0; // a TemplateKind
    int minutes = 0;
    SqlParameters schedule; // columns of HCP, with their values
};
using PlannedDays = std::map<int, PlannedDay>; // by day

// Of all the plans for that month; where two name a day, the later holds.
PlannedDays readPlannedDays(int employment, CardMonth month);

// A day that is not planned is off.
void takeAsNominalDays(const PlannedDays &plan, CardMonth month, ByCardDay<NominalDay> &days);

// In the place of the card's whole schedule.
void storeAsSchedule(RADOTable &schedule, int card, const PlannedDays &plan);
