#include "worktime/cards/contract_days.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <vector>

namespace {

bool isPositiveFraction(double fraction) { return fraction > 0; }

} // namespace

WholeDays employmentSpan(std::span<const ContractTerms> contracts) {
    return {contracts.front().work.from, contracts.back().work.to};
}

double fractionOn(std::span<const ContractTerms> contracts, TDateTime day) {
    const auto terms =
        std::ranges::find_if(contracts, [&](const auto &each) { return each.inForce.contains(day); });
    return terms == contracts.end() ? 0 : terms->fraction;
}

void extendFractions(std::span<double> days) {
    const auto extend = [](auto begin, auto end) {
        if (const auto first = std::find_if(begin, end, isPositiveFraction); first != end)
            std::fill(begin, first, *first);
    };
    extend(days.begin(), days.end());
    extend(days.rbegin(), days.rend());
}

double YearFractions::average() const {
    const auto worked = std::ranges::count_if(months.items, isPositiveFraction);
    return worked == 0 ? 0 : std::accumulate(months.items.begin(), months.items.end(), 0.0) / double(worked);
}

double YearFractions::roundingGain(int daysOfLeave) const {
    struct Stretch {
        double fraction;
        int months;
    };
    std::vector<Stretch> stretches;
    for (const double fraction : months.items) {
        if (fraction <= 0)
            continue;
        if (stretches.empty() || stretches.back().fraction != fraction)
            stretches.push_back({fraction, 0});
        ++stretches.back().months;
    }
    if (stretches.size() < 2)
        return 0;
    constexpr double negligible = 0.00001;
    double gain = 0;
    for (const Stretch &stretch : stretches)
        if (const double part = std::fmod(stretch.fraction * stretch.months / 12 * daysOfLeave, 1);
            part > negligible)
            gain += 1 - part;
    return gain;
}
