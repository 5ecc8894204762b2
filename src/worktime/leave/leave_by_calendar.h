#pragma once

#include "personnel/what_follows/what_follows.h"

// Leave takes the hours that are to be worked on its days. Another calendar, a day that becomes free in it,
// or another end of the employment changes them.
void recountHoursOfLeave(TDateTime since);

// Of a year of a calendar that is being written: whoever is on leave between the first and the last day that
// it changes.
std::vector<Owner> onLeaveWhenCalendarChanges(const RADOTable &year, const StoredRow &stored);
