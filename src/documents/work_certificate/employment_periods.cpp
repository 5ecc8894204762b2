/*
 * Divides the contracts of an employment into the periods that a certificate lists. appliedTerms
 * drops rows that never took effect, stretches joins neighbouring rows for as long as a condition
 * holds, and closeGaps finally sets the ends by the beginnings that follow. employmentPeriods also
 * finds the employer's name for each period, and heldPositions divides by a text of the caller's
 * choice. temporaryWork does without these steps and follows the changing names of the user
 * employer.
 */
#include "documents/work_certificate/employment_periods.h"

#include <algorithm>

namespace {

// Without terms that never came into force: others replaced them on their first day, or the employment ended
// before that.
std::vector<const CertifiedContract *> appliedTerms(std::span<const CertifiedContract> contracts) {
    // Holds pointers into contracts, which therefore has to outlive the result and the stretches
    // made of it.
    std::vector<const CertifiedContract *> applied;
    for (const CertifiedContract &row : contracts) {
        if (!row.hasApplied())
            continue;
        // With rows from 1 March, 1 June and once more 1 June, the third removes the second and
        // the first stays. Several rows may go at once if the new one begins before them all. A
        // row without a start date removes none.
        while (!applied.empty() && row.from != 0 && row.from <= applied.back()->from)
            applied.pop_back();
        applied.push_back(&row);
    }
    return applied;
}

// Rows that follow each other without a change that matters.
struct Stretch {
    const CertifiedContract *first, *last;
};

template <typename Condition>
std::vector<Stretch> stretches(std::span<const CertifiedContract> contracts, Condition goesOn) {
    std::vector<Stretch> result;
    // Compares with the latest row of the stretch and not with its first, because
    // employmentPeriods asks whether a name ended with the row just before.
    for (const CertifiedContract *row : appliedTerms(contracts))
        if (!result.empty() && goesOn(*result.back().last, *row))
            result.back().last = row;
        else
            result.push_back({row, row});
    return result;
}

template <typename Period>
void closeGaps(std::vector<Period> &periods) {
    // Works in both directions: before a period from 15 May, one that ended on 10 May is
    // lengthened to 14 May, and one that ended on 20 May is cut to the same day. The end of the
    // last period stays, and so does an end before a period without a start date.
    for (size_t next = 1; next < periods.size(); ++next)
        if (periods[next].from != 0)
            periods[next - 1].to = periods[next].from - 1;
}

// The name that the employer had up to that very day. Empty without a change of name then.
QString nameUntil(TDateTime day, const QString &employer, std::span<const EarlierName> earlierNames) {
    // Only an exact match of the last day counts. A day of 0 is an open end and gives no name.
    const auto found = std::ranges::find(earlierNames, day, &EarlierName::to);
    return day == 0 || found == earlierNames.end() || found->name == employer ? QString() : found->name;
}

// Of an employment that ended before the latest change of name.
QString nameAtTheEnd(const EmploymentPeriod &last, const QString &employer,
                     std::span<const EarlierName> earlierNames) {
    // Needs at least one earlier name. nameEmployers calls this only if some period already has a
    // name, and such a name can only come from that list.
    const EarlierName &latest = earlierNames.back();
    const bool isOfThen = last.to != 0 && last.from <= latest.from && last.to <= latest.to;
    return isOfThen && !latest.name.isEmpty() ? latest.name : employer;
}

void nameEmployers(std::vector<EmploymentPeriod> &periods, const QString &employer,
                   std::span<const EarlierName> earlierNames) {
    const bool hasChanged =
        std::ranges::any_of(periods, [](const auto &period) { return !period.employer.isEmpty(); });
    QString name = hasChanged ? nameAtTheEnd(periods.back(), employer, earlierNames) : employer;
    // Goes backwards, because a period without a name of its own was followed by no change and
    // bears the name of the one after it. If the periods hold nothing, A and nothing, and the name
    // at the end is B, they become A, A and B.
    for (auto period = periods.rbegin(); period != periods.rend(); ++period)
        if (period->employer.isEmpty())
            period->employer = name;
        else
            name = period->employer;
}

} // namespace

std::vector<EmploymentPeriod> employmentPeriods(std::span<const CertifiedContract> contracts,
                                                const QString &employer,
                                                std::span<const EarlierName> earlierNames, PeriodForm form) {
    // Numerator and denominator are compared one by one, so 1/2 and 2/4 count as different working
    // times. The last test begins a new period where a name of the employer ended together with
    // the row before.
    const auto goesOn = [&](const CertifiedContract &before, const CertifiedContract &row) {
        return row.workingTime.numerator == before.workingTime.numerator &&
               row.workingTime.denominator == before.workingTime.denominator &&
               !(form.splitByKind && row.contractKind != before.contractKind) &&
               nameUntil(before.to, employer, earlierNames).isEmpty();
    };
    std::vector<EmploymentPeriod> periods;
    for (const auto &[first, last] : stretches(contracts, goesOn)) {
        const etoOps style = form.shortWorkingTime ? etoShort : etoOps(first->workingTime.hours);
        // The name is looked up by the end stored in the row, which is why it is done here, before
        // closeGaps may move that end.
        periods.push_back({first->from, last->to,
                           workingTimeText(first->workingTime, style, wcpSwiadectwo, true),
                           nameUntil(last->to, employer, earlierNames)});
    }
    nameEmployers(periods, employer, earlierNames);
    closeGaps(periods);
    return periods;
}

// Only the text behind dividedBy is compared. The other texts are those of the first row of a
// stretch, even if they change within it.
std::vector<HeldPosition> heldPositions(std::span<const CertifiedContract> contracts,
                                        QString CertifiedContract::*dividedBy) {
    const auto isSame = [=](const CertifiedContract &before, const CertifiedContract &row) {
        return row.*dividedBy == before.*dividedBy;
    };
    std::vector<HeldPosition> positions;
    for (const auto &[first, last] : stretches(contracts, isSame))
        positions.push_back({first->from, last->to, first->kindOfWorkAndPosition, first->kindOfWork,
                             first->position, first->department});
    closeGaps(positions);
    return positions;
}

std::vector<TemporaryWork> temporaryWork(const CertifiedEmployment &employment) {
    if (!employment.isThroughAgency || employment.contracts.empty())
        return {};
    std::vector<TemporaryWork> work;
    // Moves on with each call of add to the day after the period just added, so the earlier names
    // have to come by date.
    TDateTime from = employment.contracts.front().from;
    const TDateTime end = employment.contracts.back().to;
    const auto add = [&](const QString &userEmployer, TDateTime to) {
        if (!work.empty() && work.back().userEmployer == userEmployer)
            work.back().to = to;
        else
            work.push_back({from, to, userEmployer});
        from = to + 1;
    };
    // For an employment from 1 January to 31 December and an earlier name that ended on 31 March,
    // this adds 1 January to 31 March, and the present name then gets 1 April to 31 December.
    for (const EarlierName &earlier : employment.userEmployer.earlier)
        if (from <= earlier.to && (end == 0 || earlier.to <= end))
            add(earlier.name, earlier.to);
    // Nothing is left for the present name if an earlier one ended on the very last day: from is
    // then already past end.
    if (end == 0 || from <= end)
        add(employment.userEmployer.name, end);
    return work;
}
