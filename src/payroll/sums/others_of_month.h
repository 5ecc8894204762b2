#pragma once

#include "foundation/sql_helpers.h"

struct TSourceData;

// For statements over positions P of lists L: the employee's others that are settled with the month of the
// one being computed. A correction belongs to the month that it corrects, whenever it is paid, and the
// computed position takes the place of those that it corrects.
struct OthersOfMonth {
    QString condition;
    SqlParameters values;
};
OthersOfMonth othersOfMonth(const TSourceData &computed);
