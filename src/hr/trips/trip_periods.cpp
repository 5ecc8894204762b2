/*
 * Works out the sums of a trip from its legs, breaks and expenses, in whole minutes. sumTrip cuts
 * the trip into settlement periods, assigns the nights of each bill to one of them and then adds
 * up period by period. Per diems and started days are rounded within a period, so cutting a trip
 * differently changes its result: two domestic periods of 14 hours give 2 per diems, but 28 hours
 * in one give 1.5.
 */
#include "hr/trips/trip_periods.h"

#include "hr/trips/trip_prices.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

constexpr TimeSpan allTime = {.from = 0, .to = 99999 * minutesOfDay};

int wholeDays(Minutes time) { return int(std::max<Minutes>(time, 0) / minutesOfDay); }
// One minute makes a started day and 1441 minutes make two, while zero or negative time makes
// none.
int startedDays(Minutes time) { return wholeDays(time + minutesOfDay - 1); }

// The first period begins before every leg, so that it holds the bills of the first day.
std::vector<TimeSpan> settlementPeriods(const std::vector<TripLeg> &legs, bool splitsOnReturn) {
    std::vector<TimeSpan> periods;
    std::optional<Minutes> open = allTime.from;
    const auto close = [&](Minutes end) { periods.push_back({*std::exchange(open, std::nullopt), end}); };
    const TripLeg *previous = nullptr;
    for (const TripLeg &leg : legs) {
        // The period ends with the arrival of the last leg abroad, and the next one begins with
        // the next leg that has a time. If that arrival is at 3000 and the way home starts at
        // 3100, the periods are 0 to 3000 and 3100 onwards. Nothing is closed when the leg abroad
        // has already ended its period.
        if (splitsOnReturn && open && previous && !previous->time.isEmpty() && previous->isAbroad &&
            !leg.isAbroad)
            close(previous->time.to);
        previous = &leg;
        if (leg.time.isEmpty())
            continue;
        if (!open)
            open = leg.time.from;
        if (leg.endsPeriod)
            close(leg.time.to);
    }
    if (open)
        close(allTime.to);
    return periods;
}

struct Nights {
    int atHome = 0, abroad = 0;
};

// Returns the nights that the bill covers, which are none for other expenses, so that the caller
// can deduct them in the right period.
Nights addExpense(TripSums &sums, const TripExpense &expense) {
    sums.attachments += expense.isAttached ? 1 : 0;
    if (!isAccommodation(expense.kind)) {
        sums.otherExpenses += expense.cost;
        return {};
    }
    sums.accommodation += expense.cost;
    sums.overLimit += expense.overLimit;
    return isForeignExpense(expense.kind) ? Nights{.abroad = expense.nights}
                                          : Nights{.atHome = expense.nights};
}

Minutes common(const TimeSpan &one, const TimeSpan &other) {
    return std::max<Minutes>(one.within(other).length(), 0);
}

// Those between the first and the last day, each on the side of the border where more of it was spent. Nobody
// needs a bed for a night that he has mostly spent at home: after a late return, or in a break.
Nights nightsOf(const TimeSpan &whole, const TimeSpan &abroad, const std::vector<TripBreak> &breaks) {
    constexpr Minutes evening = 3 * minutesOfHour, morning = 7 * minutesOfHour; // from 21:00 to 7:00
    const bool hasHours = whole.from % minutesOfDay != 0 || whole.to % minutesOfDay != 0; // else only days
    // A return at 2:00 leaves 5 hours from 21:00, which is no night, while one at 3:00 leaves 6
    // and is. Without hours a trip ends at midnight and its last night has only 3, so there one
    // minute must do.
    const Minutes leastOfNight = hasHours ? 6 * minutesOfHour : 1;
    Nights nights;
    for (Minutes midnight = (whole.from / minutesOfDay + 1) * minutesOfDay; midnight <= whole.to;
         midnight += minutesOfDay) {
        const TimeSpan night = TimeSpan{midnight - evening, midnight + morning}.within(whole);
        Minutes away = night.length(), foreign = common(night, abroad);
        for (const TripBreak &each : breaks) {
            away -= common(night, each.time);
            foreign -= each.isAbroad ? common(night, each.time) : 0;
        }
        // A night spent half on either side counts as one at home.
        if (away >= leastOfNight)
            ++(2 * foreign > away ? nights.abroad : nights.atHome);
    }
    return nights;
}

void addPeriod(TripSums &sums, const TripContents &trip, const TimeSpan &period, const Nights &billed) {
    TimeSpan whole, abroad;
    bool publicAtHome = false, publicAbroad = false;
    for (const TripLeg &leg : trip.legs) {
        const TimeSpan time = leg.time.within(period);
        if (time.isEmpty())
            continue;
        // The span also covers the gaps between legs, so a stay counts as time away. The time
        // abroad likewise runs from the first leg abroad to the end of the last one.
        whole.extendOver(time);
        if (leg.isAbroad)
            abroad.extendOver(time);
        (leg.isAbroad ? publicAbroad : publicAtHome) |= leg.byPublicTransport;
    }
    // The time sums are taken before the breaks are deducted, the per diems and started days after
    // it.
    Minutes home = whole.length() - abroad.length(), foreign = abroad.length();
    sums.timeAtHome += home;
    sums.timeAbroad += foreign;
    for (const TripBreak &each : trip.breaks) {
        const Minutes length = common(each.time, period);
        (each.isAbroad ? sums.breaksAbroad : sums.breaksAtHome) += length;
        (each.isAbroad ? foreign : home) -= length;
    }
    const Nights nights = nightsOf(whole, abroad, trip.breaks);
    // Each side stops at zero, so too many billed nights at home don't reduce those abroad.
    sums.nights += std::max(nights.atHome - billed.atHome, 0);
    sums.nightsAbroad += std::max(nights.abroad - billed.abroad, 0);
    sums.transport += publicAtHome ? startedDays(home) : 0;
    sums.transportAbroad += publicAbroad ? startedDays(foreign) : 0;
    sums.stationsAbroad += publicAbroad && foreign > 0 ? 1 : 0;
    sums.perDiems += domesticPerDiems(home);
    sums.perDiemsAbroad += foreignPerDiems(foreign);
}

constexpr Money half = Money::fromTenThousandths(5000), third = Money::fromTenThousandths(3333);

} // namespace

// A stored moment may lie a fraction of a second beside its minute.
Minutes toMinutes(TDateTime moment) {
    // The tolerance is one second: 7:59:59.5 still becomes 8:00, whereas 8:00:30 is cut down to
    // it.
    constexpr double tolerance = 1. / 60;
    return Minutes(std::floor(moment * minutesOfDay + tolerance));
}

TimeSpan TimeSpan::within(const TimeSpan &other) const {
    return {std::max(from, other.from), std::min(to, other.to)};
}

void TimeSpan::extendOver(const TimeSpan &other) {
    *this = isEmpty() ? other : TimeSpan{std::min(from, other.from), std::max(to, other.to)};
}

// Within the first day, less than 8 hours give nothing, 8 to 12 a half and more a whole one. After
// a full day any started rest gives at least a half: 26 hours make 1.5 and 33 hours make 2.
Money domesticPerDiems(Minutes time) {
    const int days = wholeDays(time);
    const Minutes rest = std::max<Minutes>(time, 0) % minutesOfDay;
    const Money whole = Money::fromInteger(days), oneMore = Money::fromInteger(days + 1);
    if (days == 0)
        return rest > 12 * minutesOfHour ? oneMore : rest >= 8 * minutesOfHour ? half : whole;
    return rest > 8 * minutesOfHour ? oneMore : rest > 0 ? whole + half : whole;
}

// Here the first day has no rule of its own: a rest of up to 8 hours gives a third, up to 12 a
// half and more a whole one. 30 hours make 1.3333.
Money foreignPerDiems(Minutes time) {
    const int days = wholeDays(time);
    const Minutes rest = std::max<Minutes>(time, 0) % minutesOfDay;
    const Money whole = Money::fromInteger(days);
    if (rest > 12 * minutesOfHour)
        return Money::fromInteger(days + 1);
    return rest > 8 * minutesOfHour ? whole + half : rest > 0 ? whole + third : whole;
}

TripSums sumTrip(const TripContents &trip, bool splitsOnReturn) {
    const std::vector<TimeSpan> periods = settlementPeriods(trip.legs, splitsOnReturn);
    TripSums sums;
    for (const TripLeg &leg : trip.legs) // here, as legs that overlap may lie in two periods
        if (!leg.time.isEmpty()) {
            sums.journeys += leg.cost;
            sums.attachments += leg.isAttached ? 1 : 0;
        }
    // Billed nights are gathered for all periods first, as addPeriod deducts them from the nights
    // it counts.
    std::vector<Nights> billed(periods.size());
    for (const TripExpense &expense : trip.expenses) {
        // A bill of the last day may be dated after the last period.
        const auto holds = [&](const TimeSpan &period) { return period.to >= expense.day; };
        // Takes the first period that ends on or after the bill's moment, so a bill from a gap
        // between two periods goes to the later one.
        const size_t place =
            std::min<size_t>(std::ranges::find_if(periods, holds) - periods.begin(), periods.size() - 1);
        const Nights nights = addExpense(sums, expense);
        billed[place].atHome += nights.atHome;
        billed[place].abroad += nights.abroad;
    }
    for (size_t i = 0; i < periods.size(); ++i)
        addPeriod(sums, trip, periods[i], billed[i]);
    return sums;
}
