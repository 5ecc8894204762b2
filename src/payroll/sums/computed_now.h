#pragma once

#include "payroll/sums/stored_positions.h"

struct AccountedPosition;
class TCompiler;

std::vector<StoredValues::Component> componentsOf(const TCompiler &interpreter); // as it has computed them

// The components of a paid month, from today's data of its employee but with the absences that it knew. The
// last one also pays the trips that are left.
struct ComponentNow : StoredValues::Component {
    double left = 1; // of it, by the absences that are known today
};
struct MonthNow {
    std::vector<ComponentNow> components;
    double partOfFullTime = 0;
    bool hasOtherFlatSums = false; // also of a car, which absences lower
};
MonthNow monthComputedNow(const AccountedPosition &paid, bool isLast);
