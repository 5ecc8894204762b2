#pragma once

#include "platform/system/date_time.h"

// Stores the cards of the current employment again on which the plan of days has changed (day_plans.h): with
// its contracts, from that day on, or because it has another calendar.
void renewStoredPlans(TDateTime since);
void renewDaysWithoutShift(TDateTime since); // absences have changed
void takeNewCalendar(TDateTime);
