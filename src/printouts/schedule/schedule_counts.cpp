/*
 * Walks the days of employees from 1 to the given last day, to add up planned minutes and to note
 * which patterns and codes occur. Both counts take their codes from shownDayCode, so an absence
 * that gets minutes also has a column.
 */
#include "printouts/schedule/schedule_counts.h"

#include "hr/plans/schedule_uses.h"
#include "worktime/cards/day_predicates.h"

int shownDayCode(const TPracownik &employee, int day) {
    const int code = employee.arrKartaPracy[day].code();
    return code >= kpDelegacje && !rodzaj_dnia(code).name.isEmpty() ? code : 0;
}

PlannedHours plannedHours(const TPracownik &employee, int days, std::span<const THarmonogram> patterns) {
    PlannedHours hours;
    for (int day = 1; day <= days; ++day) {
        const THarmonogram *pattern = patternOn(patterns, employee, day);
        if (!pattern)
            continue;
        // Own times replace the pattern's minutes. An absence isn't taken off this sum; its
        // minutes are counted once more under its code.
        hours.all += employee.Korekta[day] ? ownMinutes(employee, day) : pattern->IloscGodz;
        if (const int code = shownDayCode(employee, day); isAbsence(code))
            hours.ofAbsences[code] += plannedMinutes(employee, day, *pattern);
    }
    return hours;
}

ScheduleSymbols usedSymbols(std::span<const TPracownik> employees, int days,
                            std::span<const THarmonogram> patterns) {
    ScheduleSymbols used;
    for (const TPracownik &employee : employees)
        for (int day = 1; day <= days; ++day) {
            if (patternOn(patterns, employee, day))
                used.patterns.insert(employee.Harmonogram[day]);
            const int code = shownDayCode(employee, day);
            // The insertion tells whether the code is new, so an absence is listed once, where it
            // first occurs; the set by itself would order them by number.
            if (code != 0 && used.codes.insert(code).second && isAbsence(code))
                used.absences.push_back(code);
        }
    return used;
}
