#pragma once

#include <cmath>

// What an employee works of his calendar's minutes. A day on which he has no contract keeps them all.
inline int minutesOfFraction(double fractionOfFullTime, int minutes) {
    return fractionOfFullTime > 0 ? int(std::lrint(fractionOfFullTime * minutes)) : minutes;
}
