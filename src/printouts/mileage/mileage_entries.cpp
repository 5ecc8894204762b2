/*
 * Adds up legs and cuts a sorted list of them into runs of one vehicle, which are views: the
 * entries must outlive them.
 */
#include "printouts/mileage/mileage_entries.h"

#include <algorithm>

Mileage sumOf(MileageEntries entries) {
    Mileage sum;
    for (const MileageEntry &entry : entries) {
        sum.kilometres += entry.kilometres;
        sum.cost += entry.cost;
    }
    return sum;
}

std::vector<MileageEntries> byVehicle(MileageEntries entries) {
    std::vector<MileageEntries> runs;
    while (!entries.empty()) {
        const auto end = std::ranges::find_if(entries, [&](const MileageEntry &entry) {
            return entry.vehicle.compare(entries.front().vehicle, Qt::CaseInsensitive) != 0;
        });
        // The first entry matches itself, so a run has at least one entry and the loop comes to an
        // end.
        runs.push_back(entries.first(size_t(end - entries.begin())));
        entries = entries.subspan(runs.back().size());
    }
    return runs;
}
