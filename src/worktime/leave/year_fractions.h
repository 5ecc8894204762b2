#pragma once

#include "worktime/cards/contract_days.h"

// The part of full time in each month of a year, by the contracts of the current employment. Months at
// earlier employers have theirs, or none at all.
YearFractions readYearFractions(int year, bool withEarlierJobs);
