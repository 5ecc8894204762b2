#pragma once

#include "platform/system/date_time.h"

#include <vector>

// The employee's other employments in some days, each by its last contract.
struct OtherJob {
    double fraction = 0; // of full time
    bool Wymus_FP = false;
};
std::vector<OtherJob> otherJobs(int employee, int employment, TDateTime from, TDateTime to);
