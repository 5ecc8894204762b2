/*
 * Computes the limits beside annual leave from values that the caller has read: childcare,
 * disability, civil contracts and temporary work. The caller hands the run that disabilityIn finds
 * to additionalLimit. An empty result means that nothing is due, and each DueLimit made here
 * carries the day it starts from and its days.
 */
#include "worktime/leave/special_limits.h"

#include "foundation/dates/okres.h"
#include "foundation/rounding.h"

#include <ranges>

namespace {

constexpr int childcareDays = 2, additionalDays = 10;

DueLimit plainLimit(TDateTime from, int days) { return {from, days, {}, {}}; }

} // namespace

std::optional<DueLimit> childcareLimit(const LimitYear &year, int daysTaken) {
    if (year.employment.to <= year.days().from || year.employment.from > year.days().to)
        return {};
    return plainLimit(year.employed().from, IDod(childcareDays - daysTaken));
}

int childcareMinutes(int fullTimeMinutes, double fraction, double daysTaken) {
    // The entitlement is rounded before anything is taken off: 960 minutes at 0.55 are 8.8 hours,
    // so 9.
    const int hours = daysRoundedUp(fullTimeMinutes * fraction / 60);
    return std::max(0, hours * 60 - int(standardDayMinutes * RDod(daysTaken)));
}

std::optional<WholeDays> disabilityIn(WholeDays year, std::span<const WholeDays> decisions) {
    std::optional<WholeDays> run;
    // From the latest back: decisions after the year are passed over until one touches it, then
    // the run grows while each ends no earlier than the day before the next begins. One to 31
    // March joins one from 1 April; one to 30 March ends the search. The run isn't cut to the
    // year.
    for (const WholeDays decision : decisions | std::views::reverse) {
        if (run && decision.to + 1 < run->from)
            break;
        if (run)
            run->from = decision.from;
        else if (!decision.within(year).isEmpty())
            run = decision;
    }
    return run;
}

std::optional<DueLimit> additionalLimit(const LimitYear &year, WholeDays disability, TDateTime yearWorkedOn) {
    TDateTime due = std::max(yearWorkedOn + 1, year.days().from);
    if (yearWorkedOn == 0 || year.employment.to <= due || disability.to <= due)
        return {};
    due = std::max(due, year.employment.from);
    if (!year.days().contains(due))
        return {};

    const auto lost = year.timeLost(
        [](int code) { return code == kpUrlopBezpl || code == kpUrlopWych || code == kpSlWojsk; });
    // The inner division is of whole numbers, so days short of another lost month cost nothing.
    // Nine months less three lost give 0.5, which at half time makes 2.5 of the ten days, rounded
    // up to 3.
    const double part =
        std::max(0, year.monthsEmployed() - (lost.daysOfWholeMonths + lost.otherDays) / daysOfLostMonth) /
        12.0;
    const int own = daysRoundedUp(part * additionalDays * year.fraction.value),
              ofYear = daysRoundedUp(additionalDays * year.fractionWithEarlier.value);
    return plainLimit(
        due,
        year.shareOf(own, additionalDays, ofYear, year.takenElsewhere(&EarlierJob::additionalDays)).due());
}

std::optional<DueLimit> contractLimit(int year, double daysAYear, WholeDays cooperation,
                                      WholeDays contracts) {
    const WholeDays whole = WholeDays::ofMonths({year, 1}, {year, 12});
    std::vector<WholeDays> periods;
    if (cooperation.from > 0)
        periods.push_back(cooperation);
    if (contracts.from > 0 || contracts.to < MAX_DATE)
        periods.push_back(contracts);
    TDateTime due = whole.from;
    WholeDays covered = {MAX_DATE, 0};
    for (const WholeDays period : periods) {
        // A period that began before the year leaves the due day at 1 January, where the check
        // below still asks whether a period holds it.
        if (whole.contains(period.from))
            due = period.from;
        covered = {std::min(covered.from, period.from), std::max(covered.to, period.to)};
    }
    if (std::ranges::none_of(periods, [&](WholeDays period) { return period.contains(due); }))
        return {};
    covered = covered.within(whole);
    // From 1 July to 31 December are 184 days: 26 a year give 13.1, so 14. The cap keeps a leap
    // year's 366 days from earning more than a whole year.
    return plainLimit(due, daysRoundedUp(daysAYear * std::min(1.0, (covered.to - covered.from + 1) / 365)));
}

int agencyDaysCarried(TDateTime start, std::span<const AgencyPeriod> earlier) {
    constexpr int longestBreak = 30;
    TDateTime carried = 0;
    for (const auto &[days, lastLimit, atSamePlace] : earlier) {
        // A period of 1 to 10 March carries 10 days to a start on 20 March, but 4 to one on 5
        // March, as days from the new start on aren't counted twice.
        if (lastLimit == 0)
            carried += start < days.to ? start - days.from : days.to - days.from + 1;
        else if (atSamePlace && start - days.to <= longestBreak && days.to - lastLimit <= longestBreak)
            carried = days.to - lastLimit;
    }
    return int(carried);
}
