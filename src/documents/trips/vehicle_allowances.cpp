#include "documents/trips/vehicle_allowances.h"

#include "foundation/calendar_dates.h"

#include <algorithm>
#include <ranges>

int vehicleAllowance(std::span<const Allowance> allowances, TDateTime from, TDateTime to) {
    static constexpr int forVehicle = 2; // RODZAJ
    if (allowances.empty())
        return 0;
    const auto newestFirst = allowances | std::views::reverse;
    const auto found = std::ranges::find_if(newestFirst, [=](const Allowance &allowance) {
        return allowance.kind == forVehicle && CommonPeriods(allowance.from, allowance.to, from, to);
    });
    return found == newestFirst.end() ? allowances.front().id : found->id;
}
