#include "hr/pay_inputs/periodic_amounts.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/rounding.h"

#include <ranges>

Money latestAmount(std::span<const PeriodicAmount> amounts, int component, TDateTime from, TDateTime to) {
    for (const PeriodicAmount &each : amounts | std::views::reverse)
        if (each.component == component && CommonPeriods(each.from, each.to, from, to))
            return each.amount;
    return {};
}

std::optional<Money> averageAmount(std::span<const PeriodicAmount> amounts, int component, TDateTime from,
                                   TDateTime to, const PeriodicAverage &average) {
    const double whole = average.timeOfPeriod ? *average.timeOfPeriod : average.time(from, to);
    if (whole <= 0)
        return {};
    double sum = 0;
    for (const PeriodicAmount &each : amounts)
        if (each.component == component && each.amount != Money())
            if (const auto common = ZawOkresy(each.from, each.to, from, to))
                sum += each.amount.toDouble() * average.time(common->from, common->to);
    return Money::fromDouble(MyRound(sum / whole, -6));
}
