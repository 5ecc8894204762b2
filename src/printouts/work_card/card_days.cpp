/*
 * Counts a single card day and sums the month by day code. countDay sorts a day's registrations
 * along its shift, writes actual time, lateness and early exit into them and returns their total.
 * minutesByCode uses only the days' own kinds, codes and minutes, so it doesn't need countDay to
 * have run.
 */
#include "printouts/work_card/card_days.h"

#include "worktime/tables/card_codes.h"

#include <algorithm>

namespace {

std::optional<Stay> stayBetween(const std::optional<TDateTime> &entry, const std::optional<TDateTime> &exit) {
    return entry && exit ? std::optional(Stay::between(*entry, *exit)) : std::nullopt;
}

// In a shift over midnight the hours after it belong to the next day.
int minuteInShift(int minute, Stay shift) {
    // A shift from 22:00 to 6:00 ends at minute 1800, so minute 30 is below 360 and becomes 1470,
    // behind the start at 1320.
    return minute < shift.exit - minutesOfWholeDay ? minute + minutesOfWholeDay : minute;
}

// Somebody who hasn't left yet stands where he came.
int placeInDay(const CardRegistration &registration, Stay shift) {
    const auto &entry = registration.countedEntry ? registration.countedEntry : registration.entry;
    return entry ? minuteInShift(minutesOfTime(*entry), shift) : 0;
}

std::optional<PrintedDayKind> printedKind(int kind) {
    if (isWorkingKind(kind))
        return printedWorkingDay;
    if (!isFreeKind(kind))
        return std::nullopt;
    return isHolidayKind(kind) ? printedHoliday : printedDayOff;
}

} // namespace

CardMinutes countDay(PrintedCardDay &day) {
    const PlannedShift &shift = day.shift;
    // Must come before the loop, which takes the first and the last registration by their place.
    std::ranges::stable_sort(day.registrations, {}, [&](const CardRegistration &registration) {
        return placeInDay(registration, shift.stay);
    });
    CardMinutes total;
    for (CardRegistration &registration : day.registrations) {
        if (const auto stay = stayBetween(registration.entry, registration.exit))
            registration.minutes[actualTime] = stay->length();
        if (const auto stay = stayBetween(registration.countedEntry, registration.countedExit)) {
            // The exit is counted on from the moved entry, so that it stays comparable with
            // shift.exit after midnight.
            const int entry = minuteInShift(stay->entry, shift.stay), exit = entry + stay->length();
            // An entry at 490 for a shift from 480 with a tolerance of 5 is 5 minutes late; one at
            // 484 gives 0.
            if (shift.hasEntry && &registration == &day.registrations.front())
                registration.minutes[lateness] = std::max(entry - shift.stay.entry - shift.lateTolerance, 0);
            if (shift.hasExit && &registration == &day.registrations.back())
                registration.minutes[earlyExit] = std::max(shift.stay.exit - shift.earlyTolerance - exit, 0);
        }
        total += registration.minutes;
    }
    if (!isFreeKind(day.kind)) {
        total[nominalTime] = day.nominalMinutes;
        total[plannedOvertime] = day.plannedOvertime;
    }
    return total;
}

MinutesByCode minutesByCode(const std::vector<PrintedCardDay> &days) {
    MinutesByCode minutes{};
    for (const PrintedCardDay &day : days) {
        const auto kind = printedKind(day.kind);
        if (!kind)
            continue;
        if (kind == printedWorkingDay)
            minutes[*kind][kpNominalne] += day.nominalMinutes;
        // Time at work counts as worked, other codes with the nominal minutes. The bounds also
        // keep the code inside the array.
        if (day.code >= kpDniWolne && day.code <= lastCountedCode)
            minutes[*kind][size_t(day.code)] +=
                day.code == kpDniPracy ? day.workedMinutes : day.nominalMinutes;
    }
    return minutes;
}
