/*
 * Keeps a set of days as sorted, separate runs, merging on add and splitting on remove; the binary
 * searches rely on that order.
 */
#include "personnel/seniority/day_runs.h"

#include <algorithm>

DayRun DayRun::within(DayRun other) const {
    return {std::max(first, other.first), std::min(last, other.last)};
}

void DayRuns::add(DayRun days) {
    if (days.isEmpty())
        return;
    // Widening by a day catches runs that merely touch: 4 to 7 joins 1 to 3 and 8 to 9 into 1 to
    // 9.
    const auto begin = std::ranges::lower_bound(list, days.first - 1, {}, &DayRun::last);
    const auto end = std::ranges::upper_bound(list, days.last + 1, {}, &DayRun::first);
    if (begin != end)
        days = {std::min(days.first, begin->first), std::max(days.last, std::prev(end)->last)};
    list.insert(list.erase(begin, end), days);
}

void DayRuns::remove(DayRun days) {
    if (days.isEmpty())
        return;
    std::vector<DayRun> left;
    // 1 to 9 without 4 to 6 leaves 1 to 3 and 7 to 9.
    for (const DayRun run : list)
        for (const DayRun part :
             {run.within({run.first, days.first - 1}), run.within({days.last + 1, run.last})})
            if (!part.isEmpty())
                left.push_back(part);
    list = std::move(left);
}
