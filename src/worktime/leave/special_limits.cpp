#include "worktime/leave/special_limits.h"

#include "foundation/dates/okres.h"
#include "foundation/rounding.h"

#include <ranges>

namespace {

constexpr int childcareDays = 2, additionalDays = 10;

DueLimit plainLimit(TDateTime from, int days) { return {from, days, {}, {}}; }

// What the year's earlier employers granted, and the unbroken work for them that ended last by that day.
struct EarlierAdditionalLeave {
    double taken = 0;
    WholeDays work = {0, 0};
};

EarlierAdditionalLeave earlierAdditionalLeave(const LimitYear &year, TDateTime due) {
    EarlierAdditionalLeave earlier;
    for (const EarlierJob &job : year.jobs | std::views::reverse) {
        if (!year.days().contains(job.to) || job.throughAgency)
            continue;
        earlier.taken += job.additionalDays;
        const TDateTime from = std::max(job.from, year.days().from);
        if (job.to <= due && job.to > earlier.work.to)
            earlier.work = {from, job.to};
        else if (job.to + 1 == earlier.work.from)
            earlier.work.from = from;
    }
    return earlier;
}

} // namespace

std::optional<DueLimit> childcareLimit(const LimitYear &year, int daysTaken) {
    if (year.employment.to <= year.days().from || year.employment.from > year.days().to)
        return {};
    return plainLimit(year.employed().from, IDod(childcareDays - daysTaken));
}

int childcareMinutes(int fullTimeMinutes, double fraction, double daysTaken) {
    const int hours = daysRoundedUp(fullTimeMinutes * fraction / 60);
    return std::max(0, hours * 60 - int(standardDayMinutes * RDod(daysTaken)));
}

std::optional<WholeDays> disabilityIn(WholeDays year, std::span<const WholeDays> decisions) {
    std::optional<WholeDays> run;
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

std::optional<DueLimit> additionalLimit(const LimitYear &year, WholeDays disability, TDateTime yearWorkedOn,
                                        double fraction) {
    TDateTime due = std::max(yearWorkedOn + 1, year.days().from);
    if (yearWorkedOn == 0 || year.employment.to <= due || disability.to <= due)
        return {};
    due = std::max(due, year.employment.from);
    if (!year.days().contains(due))
        return {};

    const auto lost = year.timeLost(
        [](int code) { return code == kpUrlopBezpl || code == kpUrlopWych || code == kpSlWojsk; });
    const double part =
        std::max(0, year.monthsEmployed() - (lost.daysOfWholeMonths + lost.otherDays) / daysOfLostMonth) /
        12.0;
    const auto [taken, work] = earlierAdditionalLeave(year, due);
    const double left = RDod(additionalDays - taken);
    fraction = MyRound(fraction, -4);
    if (work.from == year.days().from && work.to + 1 == due && taken > 0) { // straight from other employers
        const int months = int((work.to - work.from) / _SredniaIloscDniWMiesiacu);
        const double credited =
            std::min<double>(taken, daysRoundedUp((13 - months) / 12.0 * additionalDays * fraction));
        if (const int rest = daysRoundedUp(left * fraction); credited + rest <= additionalDays)
            return plainLimit(due, std::min(rest, daysRoundedUp(part * additionalDays * fraction)));
    }
    return plainLimit(due, daysRoundedUp(left * part * fraction));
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
        if (whole.contains(period.from))
            due = period.from;
        covered = {std::min(covered.from, period.from), std::max(covered.to, period.to)};
    }
    if (std::ranges::none_of(periods, [&](WholeDays period) { return period.contains(due); }))
        return {};
    covered = covered.within(whole);
    return plainLimit(due, daysRoundedUp(daysAYear * std::min(1.0, (covered.to - covered.from + 1) / 365)));
}

int agencyDaysCarried(TDateTime start, std::span<const AgencyPeriod> earlier) {
    constexpr int longestBreak = 30;
    TDateTime carried = 0;
    for (const auto &[days, lastLimit, atSamePlace] : earlier) {
        if (lastLimit == 0)
            carried += start < days.to ? start - days.from : days.to - days.from + 1;
        else if (atSamePlace && start - days.to <= longestBreak && days.to - lastLimit <= longestBreak)
            carried = days.to - lastLimit;
    }
    return int(carried);
}
