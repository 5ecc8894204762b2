#pragma once

#include "payroll/sums/position_selection.h"
#include "platform/system/money.h"

#include <vector>

// What a position of a pay list tells the information for the insured.
struct PaidPosition {
    struct Column {          // of its list, in the order in which people see them
        int systemField = 0; // 0: a component
        Money amount;
        int contributionBases = 0; // of a component: bits of ContributionBase
    };
    int position = 0;
    int yearEarned = 0, yearPaid = 0;
    bool hasReachedSicknessLimit = false;
    bool isOfCivilContract = false; // which need not bear sickness insurance
    Money baseOfMaternity;          // for which the state pays contributions
    std::vector<Column> columns;
};

// The current employee's positions that count for the insurer in that month, of all his employments or only
// of those that are current.
std::vector<PaidPosition> paidPositions(const DayRange &month, bool onlyCurrentEmployments);
