/*
 * Turns dated periods into lengths by way of sets of days, one set for each kind. countSeniority
 * first settles the span asked for; countedDays then gives what an admitted period earns within
 * it, less contracts, absences and unexcused days. The sets of all periods are joined before
 * anything is measured, because lengths in months can't be corrected for overlaps afterwards. A
 * search for a date rides on the same pass: the run that takes the total past the length sought is
 * halved until the day is found.
 */
#include "personnel/seniority/seniority_count.h"

#include "personnel/seniority/day_runs.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using DaysByKind = std::array<DayRuns, seniorityKindCount>;

// A host may ask about a day without end.
int wholeDay(TDateTime moment) {
    constexpr TDateTime lastOfCalendar = 2'958'465; // 31 December 9999
    // The bounds come before the cast, as a value too large for an int has no defined result. The
    // cast drops the time of day: 45000.75 becomes 45000.
    return int(std::max(-lastOfCalendar, std::min(lastOfCalendar, moment)));
}

DayRun daysOf(TDateTime from, TDateTime to) { return {wholeDay(from), wholeDay(to)}; }

// Periods that the question doesn't admit set the bounds too.
DayRun daysAskedFor(std::span<const ServicePeriod> periods, const SeniorityQuestion &question) {
    TDateTime first = 0, last = 0;
    bool open = false;
    for (const ServicePeriod &period : periods) {
        if (period.from == 0)
            continue;
        // Here 0 means that no start has been seen yet; a plain minimum would stay at 0.
        first = first == 0 ? period.from : std::min(first, period.from);
        last = std::max(last, period.to);
        open |= period.to == 0;
    }
    // One open period without a question.to makes the last day 0, before the first, so every
    // window comes out empty.
    DayRun days = daysOf(question.from != 0 ? question.from : first,
                         question.to != 0 ? question.to : (open ? 0 : last));
    // A search needs room ahead. From day 40000 it reaches day 76515, exactly the span that
    // countSeniority still accepts.
    if (days.last == 0 && !question.sought.isEmpty())
        days.last = days.first + longestHistory;
    return days;
}

bool admitsActivity(const SeniorityQuestion &question, Activity activity) {
    switch (activity) {
    case Activity::unemployed:
        return question.activities.contains(rzBezrobotny);
    case Activity::publicSector:
    case Activity::privateSector:
    case Activity::farming:
        return question.activities.contains(rzPozostale);
    case Activity::schooling:
        return question.activities.contains(rzSzkola);
    case Activity::trainee:
        return !question.withoutTraineeships;
    }
    // An Activity is cast from a stored number, so a value that no case names can arrive here. It
    // is admitted.
    return true;
}

bool admits(const SeniorityQuestion &question, const ServicePeriod &period) {
    if (period.from == 0 || (question.temporary && *question.temporary != period.temporary))
        return false;
    // Only a positive number names a row; allEmployments and earlierEmploymentsOnly pass on to the
    // tests below.
    if (question.employment > 0 && question.employment != period.ide)
        return false;
    // The choice of activities applies to earlier rows alone, so a current employment returns
    // before it.
    if (period.current)
        return question.employment != earlierEmploymentsOnly;
    return !period.activity || admitsActivity(question, *period.activity);
}

void applyContracts(DaysByKind &days, const ServicePeriod &period, DayRun window, TDateTime openEnd) {
    for (const ServicePeriod::Contract &contract : period.contracts) {
        // A contract without an end runs to the question's own last day, and what lies outside the
        // window is cut off.
        const DayRun covered = daysOf(contract.from, contract.to != 0 ? contract.to : openEnd).within(window);
        // The position starts with the whole window and contracts only take away. Days without a
        // contract therefore count, and where two contracts overlap, the one that doesn't count
        // wins in either order.
        if (!contract.countsToPosition)
            days[stazStanowiskowy].remove(covered);
        // These days are only noted in a kind of their own; the other kinds keep them.
        if (contract.switchedOff)
            days[stazWylaczony].add(covered);
    }
}

// Days are removed from a set, so absences that overlap cost a shared day once.
void takeOffAbsences(DaysByKind &days, const ServicePeriod &period, DayRun reducible) {
    for (const ServicePeriod::Absence &absence : period.absences)
        for (const FlaggedSeniority &flagged : flaggedSeniorities)
            if (absence.reduces[flagged.kind])
                days[flagged.kind].remove(daysOf(absence.from, absence.to).within(reducible));
}

// The earliest days that still count to the general seniority are lost to every kind.
void takeOffUnexcusedDays(DaysByKind &days, int count, DayRun reducible) {
    // A copy, because the loop changes the set it would otherwise be walking through. A period
    // that doesn't count to the general seniority has no runs here and loses nothing in the other
    // kinds either.
    const DayRuns general = days[stazStaz];
    for (const DayRun run : general.runs()) {
        DayRun lost = run.within(reducible);
        // With 5 days to lose and runs 101 to 103 and 110 to 120, the first run goes whole and
        // leaves 2, which take 110 and 111. At 0 the end falls before the start, and later runs
        // are skipped.
        lost.last = std::min(lost.last, lost.first + count - 1);
        if (lost.isEmpty())
            continue;
        count -= lost.last - lost.first + 1;
        for (size_t kind = 0; kind < days.size(); ++kind)
            if (kind != stazWylaczony)
                days[kind].remove(lost);
    }
}

DaysByKind countedDays(const ServicePeriod &period, DayRun askedFor, TDateTime openEnd) {
    const DayRun window = daysOf(period.from, period.to != 0 ? period.to : askedFor.last).within(askedFor);
    SeniorityKinds counts = period.counts;
    // The row's own flag for the position is overruled: within the firm the contracts decide, so
    // the kind has to start with all days.
    if (period.inThisFirm)
        counts.set(stazStanowiskowy);
    if (period.current)
        counts.set(stazWspolneSwiadectwo);
    DaysByKind days;
    for (size_t kind = 0; kind < days.size(); ++kind)
        if (counts[kind])
            days[kind].add(window);
    if (period.inThisFirm)
        applyContracts(days, period, window, openEnd);
    // No absence takes the first day away.
    const DayRun reducible = {window.first + 1, window.last};
    // Absences go first, so that the unexcused days are picked from what is left and no day is
    // charged twice.
    takeOffAbsences(days, period, reducible);
    takeOffUnexcusedDays(days, period.unexcusedDays, reducible);
    return days;
}

TOkres withRun(TOkres total, DayRun run, OddDays rule) {
    IncOkres(total, coCountOkres(run.first, run.last, rule), 1);
    return total;
}

// Months differ in length, so the total skips some values: those have no day. The run's last day is never the
// answer, as the caller has seen the total there to be greater.
TDateTime coFindNaStazDate(TOkres before, DayRun run, const SeniorityQuestion &question) {
    // The total at high stays above the length sought. In a run of days 1 to 9 with the answer on
    // day 4, the tries are 5, 3 and 4.
    for (int low = run.first, high = run.last; high > low;) {
        const int middle = low + (high - low) / 2;
        const TOkres total = withRun(before, {run.first, middle}, question.oddDays);
        if (total == question.sought)
            return middle;
        // Here high is the day after low and already too long, so the length falls between the
        // two. Without the break, low would be set to itself for ever.
        if (total < question.sought && middle == low)
            break;
        (total > question.sought ? high : low) = middle;
    }
    return 0;
}

} // namespace

QString historyTooLongMessage() {
    return u"Między datą początkową pierwszego wpisu do historii zatrudnienia a datą końcową ostatniego "
           u"zatrudnienia nie może być więcej niż 100 lat"_s;
}

SeniorityAnswer countSeniority(std::span<const ServicePeriod> periods, const SeniorityQuestion &question) {
    const DayRun askedFor = daysAskedFor(periods, question);
    // With no dated period and no question.from the first day is 0, and a last day of 45000 looks
    // like a span of 45000 days. That is a missing history, so tooLong stays false.
    if (askedFor.last - askedFor.first > longestHistory)
        return {.tooLong = askedFor.first > 0};

    DaysByKind days;
    for (const ServicePeriod &period : periods) {
        if (!admits(question, period))
            continue;
        // Deductions are made within the period, so a day that an absence takes from one period
        // still counts if another covers it.
        const DaysByKind ofPeriod = countedDays(period, askedFor, question.to);
        for (size_t kind = 0; kind < days.size(); ++kind)
            for (const DayRun run : ofPeriod[kind].runs())
                days[kind].add(run);
    }

    SeniorityAnswer answer;
    for (size_t kind = 0; kind < days.size(); ++kind) {
        TOkres &total = answer.lengths.Okres[kind];
        const bool searched = kind == question.soughtKind && !question.sought.isEmpty();
        for (const DayRun run : days[kind].runs()) {
            // The search needs the total as it stood ahead of this run, so the old value is kept
            // while the new one is stored.
            const TOkres before = std::exchange(total, withRun(total, run, question.oddDays));
            if (searched && answer.day == 0 && total > question.sought)
                answer.day = coFindNaStazDate(before, run, question);
        }
    }
    return answer;
}

// Lengths are subtracted, not days: a day that this employment shares with another is missing from
// the rest too.
TOkresArray seniorityElsewhere(TOkresArray whole, const TOkresArray &here) {
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        IncOkres(whole.Okres[flagged.kind], here.Okres[flagged.kind], -1);
    return whole;
}
