#pragma once

#include "foundation/sql_helpers.h"

#include <vector>

struct TSourceData;

// For statements over positions P of lists L: the employee's others that are settled with the month of the
// one being computed. A correction belongs to the month that it corrects, whenever it is paid, and the
// computed position takes the place of those that it corrects.
struct OthersOfMonth {
    QString condition;
    SqlParameters values;
    std::vector<int> corrected, correctedLists; // those positions, and their lists
};
OthersOfMonth othersOfMonth(const TSourceData &computed);
