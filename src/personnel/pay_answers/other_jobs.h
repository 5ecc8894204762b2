#pragma once

#include "platform/system/date_time.h"

// The parts of full time of the employee's other employments in those days, together, each by its last
// contract.
double fractionOfOtherJobs(int employee, int employment, TDateTime from, TDateTime to);
