/*
 * Computes when an issued item is due for replacement and what is lost when it is liquidated
 * early. Both results come from the arguments alone. Replacement adds service and extension to the
 * issue date and may then move the day to the start of a season; liquidation tries the return
 * period first and then the item's way of writing off.
 */
#include "hr/equipment/service_life.h"

#include <algorithm>
#include <optional>

namespace {

bool isMonth(int number) { return number >= 1 && number <= 12; }

struct Days {
    TDateTime first, last;
    bool contain(TDateTime day) const { return first <= day && day <= last; }
};

bool runsOverNewYear(Season season) { return season.lastMonth < season.firstMonth; }

// Between January and its end, a season over the new year began in the year before. Nothing for the months
// between two such seasons.
std::optional<int> yearsSinceItBegan(Season season, int month) {
    if (!runsOverNewYear(season) || month >= season.firstMonth)
        return 0;
    return month <= season.lastMonth ? std::optional(1) : std::nullopt;
}

// From November to February, 2023 gives 1 November 2023 to 29 February 2024. The month's length is
// taken in the year the season ends, which matters in leap years.
Days seasonFrom(Season season, int year) {
    const int lastYear = runsOverNewYear(season) ? year + 1 : year;
    return {encodeDate(year, season.firstMonth, 1),
            encodeDate(lastYear, season.lastMonth, daysInMonth(lastYear, season.lastMonth))};
}

Money lossByMonths(const IssuedItem &item, TDateTime day) {
    const int monthsOfService = wholeMonths(item.service);
    if (monthsOfService < 1)
        return {};
    // Only full months count, since the cast cuts off the rest. A value of 120 over 12 months,
    // with 3 served, has worn by 30 and loses 90.
    const int monthsServed = int((day - item.issued) / _SredniaIloscDniWMiesiacu);
    const Money worn = item.value * monthsServed / Money::fromInteger(monthsOfService);
    // An item used beyond its service has worn by more than its value, and the loss must not go
    // below zero.
    return std::max(item.value - worn, Money());
}

} // namespace

int wholeMonths(TOkres period) { return period.Year * 12 + period.Month; }

TDateTime replacementDay(TDateTime issued, TOkres service, TOkres extension, Season season) {
    // 0 means no replacement day: the item isn't issued yet or serves without end.
    if (issued == 0 || service.Year == TOkres::endless || extension.Year == TOkres::endless)
        return 0;
    const TDateTime due = DodajOkresDoDaty(extension, true, DodajOkresDoDaty(service, true, issued));
    if (!isMonth(season.firstMonth) || !isMonth(season.lastMonth))
        return due;
    const DateParts issue = decodeDate(issued);
    const auto yearsBefore = yearsSinceItBegan(season, issue.month);
    if (!yearsBefore || !seasonFrom(season, issue.year - *yearsBefore).contain(issued))
        return due;
    // Within the season of the issue itself nothing can be due earlier than it was issued.
    const Days lastSeason = seasonFrom(season, decodeDate(due).year - *yearsBefore);
    // With a season from October to March, an issue in mid-January 2024 and two years of service,
    // the due day falls in January 2026 and moves to 1 October 2025, so he has the item for the
    // whole season.
    return lastSeason.contain(due) && lastSeason.first > issued ? lastSeason.first : due;
}

Liquidation liquidate(const IssuedItem &item, TDateTime day) {
    // Comes before the ways of writing off: within the return period, its last day included, the
    // item goes back and there is no loss.
    if (day <= DodajOkresDoDaty(item.returnable, false, item.issued))
        return {.returned = true};
    switch (item.writeOff) {
    case WriteOff::half:
        if (day <= DodajOkresDoDaty(item.halfValue, false, item.issued))
            return {.loss = item.value / Money::fromInteger(2)};
        return {};
    case WriteOff::monthlyUpTo75Percent:
        // From three quarters of the service on, nothing is lost; before that the loss falls month
        // by month, as in the case below.
        if (day >= DodajOkresDoDaty(MultiplyOkres(item.service, 0.75), false, item.issued))
            return {};
        [[fallthrough]];
    case WriteOff::monthly:
        return {.loss = lossByMonths(item, day)};
    }
    return {};
}
