#pragma once

#include "platform/system/money.h"

#include <span>
#include <vector>

// The pension base has a yearly limit, which the months use up one after the other. A correction that changes
// the base of an earlier month moves the one that reaches the limit.

struct ChargedMonth {
    int month = 0;
    Money pensionBase;  // at most what was left of the limit
    Money sicknessBase; // the same pay without a limit
};

// The months behind the corrected one whose pension base no longer fits. What was left for them is below 0
// once the limit was passed.
std::vector<int> monthsPastLimit(std::span<const ChargedMonth> months, Money leftBefore, Money leftNow);
