#include "payroll/system_fields/contributions/months_past_limit.h"

#include "payroll/system_fields/field_values.h"

#include <algorithm>

std::vector<int> monthsPastLimit(std::span<const ChargedMonth> months, Money leftBefore, Money leftNow) {
    std::vector<int> wrong;
    for (const ChargedMonth &each : months) {
        const auto within = [](Money pay, Money left) { return std::min(pay, notNegative(left)); };
        const Money pay = std::max(each.pensionBase, each.sicknessBase);
        // Some pay bears sickness insurance only.
        const bool wasLimited = within(pay, leftBefore) == each.pensionBase;
        const Money due = within(wasLimited ? pay : each.pensionBase, leftNow);
        if (due != each.pensionBase)
            wrong.push_back(each.month);
        leftBefore -= each.pensionBase;
        leftNow -= due;
    }
    return wrong;
}
