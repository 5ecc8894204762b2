/*
 * Chooses the allowance that a vehicle's bill refers to. It searches from the last row back for a
 * car row that shares days with the period, so callers must pass the rows oldest first.
 */
#include "documents/trips/vehicle_allowances.h"

#include "foundation/dates/calendar_dates.h"
#include "payroll/system_fields/other_incomes/flat_sums.h"

#include <algorithm>
#include <ranges>

int vehicleAllowance(std::span<const Allowance> allowances, TDateTime from, TDateTime to) {
    if (allowances.empty())
        return 0;
    const auto newestFirst = allowances | std::views::reverse;
    const auto found = std::ranges::find_if(newestFirst, [=](const Allowance &allowance) {
        return allowance.kind == FlatSum::car && CommonPeriods(allowance.from, allowance.to, from, to);
    });
    return found == newestFirst.end() ? allowances.front().id : found->id;
}
