#pragma once

#include "worktime/leave/annual_limit.h"

// Reads what the limits of the current employment depend on. No table of the employee's moves.

LimitYear readLimitYear(int year); // into the year buffer, which it goes on to look at
AnnualLeaveFacts readAnnualLeaveFacts(int year);

bool hasChildToCareFor(WholeDays days);
std::vector<WholeDays> readSevereDisabilities(); // of a moderate degree too; by their start
TDateTime dayOfAYearWorkedSince(TDateTime day);  // at all employers; 0 for none
