#pragma once

#include "payroll/sums/position_selection.h"

#include <set>
#include <vector>

struct BaseCodes;

// What enters the base only as long as somebody has it (act on benefits, art. 41 (2)), of the current
// employment.
struct PassingPay {
    std::set<int> allowances;         // the components whose code says so
    std::vector<int> mandates, works; // the civil contracts that count

    static PassingPay in(DayRange days, const BaseCodes &codes);
    PassingPay without(const PassingPay &other) const;
    bool isNothing() const { return allowances.empty() && mandates.empty() && works.empty(); }
};
