#pragma once

#include "foundation/sql_helpers.h"
#include "payroll/system_fields/parameter_set.h"
#include "platform/dataset/dataset.h"

// The sets of data/statutory_parameters.tsv as rows of PARAM_PS, for an installation whose last set is that
// one: those that begin later, or all when it has none. What the law has not changed since goes on as the
// installation has it: its own parameters, and rates that somebody has corrected.
std::vector<SqlParameters> statutorySetsAfter(const ParameterSet *last);

// Amounts that weren't known when a set was delivered, for the set of that key.
struct LateAmounts {
    int set = 0;
    SqlParameters columns;
};
// Of all rows of PARAM_PS by their start. A set that somebody has copied lacks what its original lacked.
std::vector<LateAmounts> amountsKnownSince(TDataSet &sets);
