#pragma once

#include "worktime/leave/leave_row.h"

#include <set>
#include <vector>

// The years that get a limit when that year needs one, in their order. A card goes on from the last year that
// has a limit, as what nobody took in the years between is still there. It begins with the first leave, or
// with the first question about the balance. But a question about a year before its first one adds nothing:
// what was left then has been entered in another way, or was taken elsewhere. Nor does a leave that is
// entered after its year has ended, whether the card has begun or not.
std::vector<int> yearsToComplete(const std::set<int> &limited, int year, LimitNeed need);
