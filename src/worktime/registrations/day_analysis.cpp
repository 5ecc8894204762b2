#include "worktime/registrations/day_analysis.h"

#include <algorithm>
#include <cmath>

namespace {

int minuteOfClock(int minutes) {
    return (minutes % minutesOfWholeDay + minutesOfWholeDay) % minutesOfWholeDay;
}

// By the shorter way round the clock: 23:55 is five minutes early for midnight.
int countedMinute(int actual, const std::optional<PlannedTime> &planned) {
    if (!planned)
        return actual;
    constexpr int halfDay = minutesOfWholeDay / 2;
    const int lateBy = minuteOfClock(actual - planned->minute + halfDay) - halfDay;
    return lateBy >= -planned->early && lateBy <= planned->late ? actual - lateBy : actual;
}

} // namespace

int minutesOfTime(TDateTime time) { return int(std::lrint(timeOf(time) * minutesOfWholeDay)); }

TDateTime timeOfLength(int minutes) {
    return minutes >= minutesOfWholeDay ? encodeTime(23, 59, 59) : encodeTime(minutes / 60, minutes % 60, 0);
}

Stay Stay::between(TDateTime entry, TDateTime exit) {
    const bool overnight = toServerTicks(timeOf(exit)) < toServerTicks(timeOf(entry));
    return {minutesOfTime(entry), minutesOfTime(exit) + (overnight ? minutesOfWholeDay : 0)};
}

TDateTime Stay::entryTime() const { return timeOfLength(minuteOfClock(entry)); }

TDateTime Stay::exitTime() const {
    if (length() < minutesOfWholeDay)
        return timeOfLength(minuteOfClock(exit));
    return timeOfLength(minuteOfClock(entry - 1)) + encodeTime(0, 0, 59);
}

int PlannedStay::length() const { return entry && exit ? minuteOfClock(exit->minute - entry->minute) : 0; }

Stay countedStay(Stay actual, const PlannedStay &plan) {
    const int entry = countedMinute(actual.entry, plan.entry);
    return {entry, std::clamp(countedMinute(actual.exit, plan.exit), entry, entry + minutesOfWholeDay)};
}

int nightMinutes(Stay stay, Stay night) {
    int minutes = 0;
    for (int shift = -2 * minutesOfWholeDay; night.entry + shift < stay.exit; shift += minutesOfWholeDay)
        minutes +=
            std::max(std::min(stay.exit, night.exit + shift) - std::max(stay.entry, night.entry + shift), 0);
    return minutes;
}

OvertimeMinutes overtimeOf(Stay stay, int workedBefore, const OvertimeRules &rules) {
    const Stay over = {stay.entry + std::clamp(rules.threshold - workedBefore, 0, stay.length()), stay.exit};
    const int at100 = rules.allAt100 ? over.length() : nightMinutes(over, rules.night);
    return {over.length() - at100, at100};
}
