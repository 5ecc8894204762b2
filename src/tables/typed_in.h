#pragma once

#include "tables/rado_table.h"

// Asked in a field's OnChange: a person or a host's program has given the value, and no rule. Whoever fills
// in what follows from the rest of the row leaves that alone, also when it equals what was there.
inline bool isTypedIn(const RADOTable &table) {
    constexpr int onlyThisHandler = 1;
    return TDataSet::RulesAtWork == onlyThisHandler && !table.DisableEvents();
}
