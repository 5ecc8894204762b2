/*
 * Checks the calculations behind calendars and cards with plain values: free days, settlement
 * periods, durations, fractions of full time, day codes and time off. No database or fixture is
 * involved, so the tests don't depend on each other. Most compare small tables of input and
 * expected result, where a new case is one more entry.
 */
#include "support/print_qstring.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/calendars/calendars.h"
#include "worktime/calendars/durations.h"
#include "worktime/calendars/holidays.h"
#include "worktime/cards/contract_days.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/worked_time.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

TEST(Holidays, AreThoseOfTheLawInItsYears) {
    // A free day is 9999, a Saturday 0 and a working day 1. The last column changes only plain
    // Sundays and Easter Sunday, to 0; 1 May 2022 was a Sunday too but stays 9999. A holiday on a
    // Saturday, as on 6 January 2024, also counts as 9999.
    const struct {
        int year, month, day, kind, withSundayOff;
    } cases[] = {
        {2010, 1, 6, 1, 1},         {2011, 1, 6, 9999, 9999},  {2018, 11, 12, 9999, 9999},
        {2019, 11, 12, 1, 1},       {2024, 3, 9, 0, 0},        {2024, 3, 10, 9999, 0},
        {2024, 3, 31, 9999, 0},     {2024, 4, 1, 9999, 9999},  {2024, 5, 30, 9999, 9999},
        {2022, 5, 1, 9999, 9999},   {2024, 1, 6, 9999, 9999},  {2003, 4, 21, 1, 1},
        {2031, 4, 14, 9999, 9999},  {2031, 6, 12, 9999, 9999}, {2024, 12, 24, 1, 1},
        {2025, 12, 24, 9999, 9999},
    };
    for (const auto &each : cases) {
        SCOPED_TRACE(testing::Message() << each.year << '-' << each.month << '-' << each.day);
        EXPECT_EQ(Calendars::GetWolne(each.year, each.month, each.day, false), each.kind);
        EXPECT_EQ(Calendars::GetWolne(each.year, each.month, each.day, true), each.withSundayOff);
    }
}

TEST(Holidays, MeetTheCalendarInTheNominalKind) {
    // Gives one digit where the calendar's value agrees with the kind of day, and two where they
    // differ: 450 minutes on a working day is 3, on a Saturday 32.
    const auto kinds = [](int value) {
        return std::vector{nominalKind(value, workingDay), nominalKind(value, saturday),
                           nominalKind(value, sundayOrHoliday)};
    };
    EXPECT_THAT(kinds(0), testing::ElementsAre(23, 2, 13));
    EXPECT_THAT(kinds(9999), testing::ElementsAre(13, 23, 1));
    EXPECT_THAT(kinds(450), testing::ElementsAre(3, 32, 31));
}

TEST(CalendarYear, HasTheWorkingDaysOfTheLaw) {
    // 2024 has 262 weekdays, 10 of them holidays.
    EXPECT_EQ(CalendarYear::statutory(2024, 480).equivalentFactor(), 21.0);
}

TEST(SettlementPeriods, RunBothWaysFromTheFirst) {
    const auto ends = [](int year, CardMonth first, int length) {
        std::vector<int> months;
        for (int month = 1; month <= 12; ++month)
            if (endsSettlementPeriod({year, month}, first, length))
                months.push_back(month);
        return months;
    };
    EXPECT_THAT(ends(2024, {2020, 1}, 3), testing::ElementsAre(3, 6, 9, 12));
    // The year lies before the first period, so the count runs backwards: October 2019 to January
    // 2020 is one period, and the ones before it end in September and May.
    EXPECT_THAT(ends(2019, {2020, 2}, 4), testing::ElementsAre(1, 5, 9));
    // A length of 0 makes every month an end and must not lead to a division by zero.
    EXPECT_EQ(ends(2024, {2020, 1}, 0).size(), 12U);
}

TEST(Durations, AreWrittenInWorkingDays) {
    // The second number is the length of a working day: 960 minutes at 450 a day are 2 days and 60
    // minutes. With a length of 0 there are no days to count, and 570 minutes stay 9 hours 30.
    const struct {
        int minutes, day;
        QString longText, shortText;
    } cases[] = {
        {0, 480, u""_s, u"0"_s},
        {1, 480, u" 1 min."_s, u"0D 0G 1"_s},
        {480, 480, u"1 dzień"_s, u"1"_s},
        {500, 480, u"1 dzień 20 min."_s, u"1D 0G 20"_s},
        {960, 450, u"2 dni 1 godz."_s, u"2D 1G"_s},
        {-30, 480, u"minus  30 min."_s, u"-0D 0G 30"_s},
        {570, 0, u" 9 godz. 30 min."_s, u"9G 30"_s},
        {0, 0, u""_s, u""_s},
    };
    for (const auto &each : cases) {
        EXPECT_EQ(Duration::of(each.minutes, each.day).longText(), each.longText);
        EXPECT_EQ(Duration::of(each.minutes, each.day).shortText(each.day != 0), each.shortText);
    }
    // Refused are an empty text, a sign alone, decimals, a blank next to a unit, units in the
    // wrong order and a number too large for an int.
    for (const QString &text :
         {u""_s, u"-"_s, u"x"_s, u"1,5"_s, u"1D "_s, u"1 D"_s, u"2G1D"_s, u"99999999999"_s})
        EXPECT_FALSE(Duration::read(text)) << text.toStdString();
}

TEST(Fractions, OfAYearGainByRoundingEachStretch) {
    YearFractions year = {{{1, 1, 1, 1, 1, 1, .5, .5, .5, .5, .5, .5}}};
    EXPECT_EQ(year.average(), 0.75);
    EXPECT_EQ(year.roundingGain(20), 0);
    // Six months at full time give 13 of the 26 days and six at half time give 6.5, rounded to 7.
    // That is 20 instead of 19.5. With 20 days both parts are whole, 10 and 5, and nothing is
    // gained.
    EXPECT_EQ(year.roundingGain(26), 0.5);
    // Months of 0 are also left out of the average, or it would come out far below 0.75.
    year = {{{0, 0, .75, .75, 0, .75}}}; // a pause splits nothing
    EXPECT_EQ(year.average(), 0.75);
    EXPECT_EQ(year.roundingGain(26), 0);

    std::vector<double> days = {0, .5, 0, 1, 0};
    // Gaps at either end take the nearest fraction, while the one in the middle stays 0.
    extendFractions(days);
    EXPECT_THAT(days, testing::ElementsAre(.5, .5, 0, 1, 1));
}

TEST(DayCodes, FollowFromTheKindsOfLeaveAndSickness) {
    std::vector<int> leave, sickness;
    // Begins at -1, so the first expected code belongs to that kind and not to 0. Kinds beyond the
    // known ones, here -1 and 12, give 0.
    for (int kind = -1; kind <= 12; ++kind)
        leave.push_back(TranslateUrlToKp(kind));
    for (int kind = 0; kind <= 22; ++kind)
        sickness.push_back(TranslateChorToKp(kind));
    EXPECT_EQ(leave, (std::vector{0, 12, 13, 14, 15, 16, 24, 2, 26, 2, 16, 27, 16, 0}));
    EXPECT_EQ(sickness,
              (std::vector{4, 5, 6, 7, 8, 9, 10, 11, 23, 25, 7, 11, 25, 11, 11, 11, 11, 11, 4, 11, 4, 9, 0}));
    EXPECT_EQ(rodzaj_dnia(27).abbreviation + rodzaj_dnia(28).name + rodzaj_dnia(99).abbreviation, u"Ur--"_s);
}

TEST(TimeOff, ComesOffTheDearerOvertimeFirst) {
    // The lambda has its own copies, which takeTimeOff changes in place. Of 3 hours, 2 use up the
    // overtime at 100 and the third comes off the 5 at 50. Hours beyond both are dropped, and with
    // 0 hours even a negative balance stays as it is.
    const auto left = [](double hours, double at50, double at100) {
        takeTimeOff(hours, at50, at100);
        return std::pair(at50, at100);
    };
    EXPECT_EQ(left(3, 5, 2), std::pair(4.0, 0.0));
    EXPECT_EQ(left(3, 5, 5), std::pair(5.0, 2.0));
    EXPECT_EQ(left(9, 5, 2), std::pair(0.0, 0.0));
    EXPECT_EQ(left(0, -1, 2), std::pair(-1.0, 2.0));
}
