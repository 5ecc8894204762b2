#pragma once

#include <ctime>

// The working date (mainCurDate) is today's: new rows take it, and checks and limits go by it. A host may
// stay connected over midnight, and over New Year.
namespace RApi {

void takeWorkingDay(); // at a connection and a login

inline std::time_t workingDayBegins = 0, workingDayEnds = 0;

// For each export, so it only compares.
inline void followWorkingDay() {
    if (workingDayEnds == 0)
        return; // nothing was connected yet
    if (const std::time_t now = std::time(nullptr); now < workingDayBegins || now >= workingDayEnds)
        takeWorkingDay();
}

} // namespace RApi
