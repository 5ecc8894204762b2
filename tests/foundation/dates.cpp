#include "foundation/dates/calendar_dates.h"
#include "foundation/dates/working_days.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {
TDateTime january(int day) { return encodeDate(2024, 1, day); }
} // namespace

TEST(Dates, RangesMeet) {
    const struct {
        TDateTime from1, to1, from2, to2;
        std::optional<DateRange> common;
    } cases[] = {
        {january(1), january(10), january(10), january(20), DateRange{january(10), january(10), 1}},
        {january(1), january(10), january(11), january(20), {}},
        {january(5), january(7), january(1), 0, DateRange{january(5), january(7), 3}},
        {january(1), january(31), january(5), january(7), DateRange{january(5), january(7), 3}},
        {january(5) + 0.5, january(5), january(1), january(9), DateRange{january(5) + 0.5, january(5), 1}},
        {january(3), 0, january(5), 0, DateRange{january(5), 0, 99999 - int(january(5)) + 1}},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(ZawOkresy(c.from1, c.to1, c.from2, c.to2), c.common);
        EXPECT_EQ(ZawOkresy(c.from2, c.to2, c.from1, c.to1), c.common);
        EXPECT_EQ(CommonPeriods(c.from1, c.to1, c.from2, c.to2), c.common.has_value());
    }
    EXPECT_TRUE(DateInPeriod(january(9), january(1), 0));
    EXPECT_FALSE(DateInPeriod(january(9), january(1), january(8)));
    EXPECT_THROW(ValidateDateFromTo(january(2), january(1)), Exception);
    EXPECT_NO_THROW(ValidateDateFromTo(january(2), 0));
}

TEST(Dates, RoundToTheMinute) {
    EXPECT_EQ(MyRoundMin(january(5) + encodeTime(10, 15, 29, 999)), january(5) + encodeTime(10, 15, 0));
    EXPECT_EQ(MyRoundMin(january(5) + encodeTime(10, 15, 30)), january(5) + encodeTime(10, 16, 0));
    EXPECT_NEAR(MyRoundMin(january(5) + encodeTime(23, 59, 30)), january(6), 1e-9);
}

TEST(Dates, PeriodsOfTheList) {
    const int thisYear = decodeDate(today()).year;
    const TDateTime leapDay = encodeDate(2024, 2, 29), march = encodeDate(2024, 3, 5);
    const struct {
        int year, code;
        int resultYear;
        TDateTime from, to;
    } cases[] = {
        {2023, 2, 2023, encodeDate(2023, 2, 1), encodeDate(2023, 2, 28)},
        {2023, 13, 2023, encodeDate(2023, 1, 1), encodeDate(2023, 12, 31)},
        {2028, 14, 2028, encodeDate(2028, 2, 29), encodeDate(2028, 3, 5)},
        {2023, 14, 2023, leapDay, march}, // 2023 has no such day: nothing moves
        {2023, 15, 0, 0, 0},
        {2023, 16, 2023, leapDay, march},
        {thisYear + 101, 1, 2024, january(1), january(31)},
    };
    for (const auto &c : cases) {
        int year = c.year;
        TDateTime from = leapDay, to = march;
        PeriodToDates(year, c.code, from, to, january(1));
        EXPECT_EQ(year, c.resultYear) << c.code;
        EXPECT_EQ(from, c.from) << c.code;
        EXPECT_EQ(to, c.to) << c.code;
    }
}

TEST(Dates, DaysAndTimes) {
    EXPECT_EQ(MyLib::DaysPerMonth(2000, 2), 29);
    EXPECT_EQ(MyLib::DaysPerMonth(1900, 2), 28);
    EXPECT_EQ(MyLib::DaysPerMonth(2024, 13), 0);
    EXPECT_EQ(MyLib::DaysPerMonth(0, 1), 0);
    int year = 2023, month = 12, day = 30;
    IncADay(year, month, day, 3);
    EXPECT_EQ(encodeDate(year, month, day), encodeDate(2024, 1, 2));
    EXPECT_EQ(MyEncodeTime(24, 5, 0, 0), encodeTime(23, 59, 0));
    EXPECT_EQ(EncodeTime24(24, 0, 0, 0), 1);
    EXPECT_THROW(EncodeTime24(25, 0, 0, 0), Exception);
    EXPECT_EQ(DayOfWeekToStr(0, january(1)), u"poniedziałek"_s);
    EXPECT_EQ(DayOfWeekToStr(2, january(7)), u"Nd"_s);
    EXPECT_EQ(DateToHtml(0), u"&nbsp;"_s);
}

TEST(Dates, WorkingDays) {
    const struct {
        int year, month, day, kind;
    } cases[] = {
        {2015, 4, 6, sundayOrHoliday}, // Easter Monday
        {2021, 4, 5, sundayOrHoliday},  {2003, 4, 21, workingDay},
        {2024, 5, 30, sundayOrHoliday}, // Corpus Christi
        {2024, 5, 3, sundayOrHoliday},  {2024, 5, 2, workingDay},
        {2024, 1, 6, saturday}, // Epiphany is none here
        {2025, 1, 6, workingDay},       {2024, 11, 10, sundayOrHoliday},
    };
    for (const auto &c : cases)
        EXPECT_EQ(WhatDay(encodeDate(c.year, c.month, c.day)), c.kind)
            << c.year << '-' << c.month << '-' << c.day;
    EXPECT_EQ(easterSunday(2038), encodeDate(2038, 4, 25)); // as late as it can be
    EXPECT_EQ(easterSunday(2285), encodeDate(2285, 3, 22)); // as early as it can be
}
