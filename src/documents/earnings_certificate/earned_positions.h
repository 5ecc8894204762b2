#pragma once

#include "documents/earnings_certificate/counted_lists.h"
#include "documents/earnings_certificate/earnings_months.h"

// The positions of pay lists that a certificate of the current employee counts, in the order of their dates.
struct EarnedPosition {
    int position = 0; // its key
    TDateTime date = 0;
};
std::vector<EarnedPosition> earnedPositions(const CountedLists &lists, bool ofAllEmployments);

// With the amounts of all columns of their lists.
std::vector<PositionEarnings> earningsOf(const std::vector<EarnedPosition> &positions);
