#pragma once

#include "payroll/sums/position_selection.h"

// The positions of an employment, or of all the employee's, by one of their lists' dates.

inline PositionSelection ofEmployment(int IZatrudnienie, PositionSelection::ListDate by, const DayRange &days,
                                      int withoutList = 0) {
    return {.X_IZatrudnienie = IZatrudnienie, .by = by, .days = days, .withoutList = withoutList};
}

inline PositionSelection ofEmployee(int IPracownik, PositionSelection::ListDate by, const DayRange &days,
                                    int withoutList = 0) {
    return {.X_IPracownik = IPracownik, .by = by, .days = days, .withoutList = withoutList};
}

inline PositionSelection without(int list, PositionSelection selection) {
    selection.withoutList = list;
    return selection;
}

inline PositionSelection withoutPosition(int position, PositionSelection selection) {
    selection.withoutPosition = position;
    return selection;
}
