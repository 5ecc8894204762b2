/*
 * Recounts the use of the patterns and the monthly minutes of each row. countUses clears the
 * former counts, then walks the rows day by day: patternOn turns the row's number into a pattern,
 * minutesOfDay chooses between recorded and planned time, and countVariant sorts the use by entry
 * and exit. The results land in the patterns and in the totals of each row's card, so calling it
 * again doesn't add up.
 */
#include "hr/plans/schedule_uses.h"

#include "hr/plans/schedule_records.h"
#include "worktime/cards/day_predicates.h"

#include <cmath>

namespace {

// The employee's own time where his calendar follows his fraction of full time.
int scaled(const TPracownik &employee, int day, int minutes) {
    // At half time, 0.5 * 480 gives 240 minutes.
    return employee.ETAT ? int(std::lrint(employee.arrEtat[day] * minutes)) : minutes;
}

int minutesOfDay(const TPracownik &employee, int day, const THarmonogram *pattern) {
    const DayRecord &record = employee.arrKartaPracy[day];
    // An absence without a pattern still takes the nominal time of the day; other days without one
    // count nothing, even if time is recorded.
    if (!pattern)
        return isAbsence(record.code()) ? scaled(employee, day, employee.arrDniNominalne[day].NGPK) : 0;
    if (IsPracDay(record.code()))
        return record[workedRow];
    // Past this line are only nominal days and absences, which count with what was planned.
    if (record.code() != kpNominalne && !isAbsence(record.code()))
        return 0;
    return plannedMinutes(employee, day, *pattern);
}

// Times are fractions of a day in floating point, so a difference of up to half a millionth of a
// day, about 0.04 seconds, counts as equal.
bool isSameTime(TDateTime one, TDateTime other) { return std::abs(one - other) * 1e6 <= 0.5; }

void countVariant(THarmonogram &pattern, const TPracownik &employee, int day) {
    const TWykorzystanySzczeg own = {.Korekta = employee.Korekta[day],
                                     .GodzWe = employee.GodzWe[day],
                                     .GodzWy = employee.GodzWy[day],
                                     .Wykorzystany = {},
                                     .WykorzystaneGodz = {}};
    auto &variants = pattern.WykorzystanySzczeg;
    // A day with its own times joins the variant with the same entry and exit; a day without them
    // joins the one that has no Korekta, whatever its times.
    auto variant = std::ranges::find_if(variants, [&](const TWykorzystanySzczeg &each) {
        return own.Korekta ? isSameTime(each.GodzWe, own.GodzWe) && isSameTime(each.GodzWy, own.GodzWy)
                           : !each.Korekta;
    });
    if (variant == variants.end())
        variant = variants.insert(variant, own);
    ++variant->Wykorzystany[day];
}

} // namespace

const THarmonogram *patternOn(std::span<const THarmonogram> patterns, const TPracownik &employee, int day) {
    // Place 0 holds the empty pattern, so it counts as none, like the negative numbers.
    const int index = employee.Harmonogram[day];
    return index > 0 && size_t(index) < patterns.size() ? &patterns[size_t(index)] : nullptr;
}

int ownMinutes(const TPracownik &employee, int day) {
    const double length = employee.GodzWy[day] - employee.GodzWe[day];
    // From 1.25 to 1.5 makes 360 minutes. An exit before the entry gives 0, and anything longer
    // than a day is cut to 1440.
    return length > 0 ? int(std::lrint(std::min(length, 1.0) * 24 * 60)) : 0; // hosts may write anything
}

int plannedMinutes(const TPracownik &employee, int day, const THarmonogram &pattern) {
    // Own times count in full; only the pattern's length is scaled.
    return employee.Korekta[day] ? ownMinutes(employee, day) : scaled(employee, day, pattern.IloscGodz);
}

void countUses(std::vector<THarmonogram> &patterns, std::span<TPracownik> employees, int days) {
    for (THarmonogram &pattern : patterns) {
        pattern.Wykorzystany = pattern.WykorzystaneGodz = {};
        pattern.WykorzystanySzczeg.clear();
    }
    for (TPracownik &employee : employees) {
        int &total = employee.arrKartaPracy[monthTotals][workedRow];
        total = 0;
        for (int day = 1; day <= days; ++day) {
            const THarmonogram *planned = patternOn(patterns, employee, day);
            total += minutesOfDay(employee, day, planned);
            if (!planned)
                continue;
            THarmonogram &pattern = patterns[size_t(employee.Harmonogram[day])];
            ++pattern.Wykorzystany[day];
            pattern.WykorzystaneGodz[day] += employee.arrKartaPracy[day][workedRow];
            countVariant(pattern, employee, day);
        }
    }
}
