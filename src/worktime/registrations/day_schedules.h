#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/registrations/day_analysis.h"

#include <map>

// The schedules of the current employment as they are stored. A day's is its card's, else its calendar's.
struct DaySchedule {
    int X_IHARM = 0; // the template that it came from
    PlannedStay plan;
    TDateTime plannedOvertime = 0;
};

std::map<int, DaySchedule> schedulesOfMonth(CardMonth month); // by day
DaySchedule scheduleOfCardDay(CardMonth month, int day);      // an empty one for a day without

// The schedule's times, else so many minutes from the hour at which the calendar's work begins.
Stay nominalStay(CardMonth month, const DaySchedule &schedule, int nominalMinutes);
