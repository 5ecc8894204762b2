// How papers put the terms of an employment contract into words.

#include "documents/contracts/contract_wording.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/seniority/period_length.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

TEST(ContractWording, NoticeGrowsWithTheServiceAndTheLengthOfATrial) {
    const TDateTime march = encodeDate(2024, 3, 1);
    const auto trialUpTo = [&](int month, int day) {
        return coCountOkres(march, encodeDate(2024, month, day), OddDays::inFirstMonth);
    };
    const struct {
        int kind;
        TOkres counted;
        QStringView text;
    } cases[] = {
        {ruNieokreslony, {.Month = 5, .Day = 30}, u"2 tygodnie"},
        {ruNieokreslony, {.Month = 6}, u"1 miesiąc"},
        {ruNieokreslony, {.Year = 2, .Month = 11, .Day = 30}, u"1 miesiąc"},
        {ruNieokreslony, {.Year = 3}, u"3 miesiące"},
        {ruOkresProbny, trialUpTo(3, 14), u"3 dni robocze"},
        {ruOkresProbny, trialUpTo(3, 15), u"1 tydzień"},
        {ruOkresProbny, trialUpTo(5, 30), u"1 tydzień"},
        {ruOkresProbny, trialUpTo(5, 31), u"2 tygodnie"},
        {ruOkreslony, {.Year = 5}, u"2 tygodnie jeśli zawarto taką klauzulę"},
        {ruPorodu, {.Year = 5}, u""},
    };
    for (const auto &each : cases)
        EXPECT_EQ(noticeText(each.kind, each.counted), each.text) << each.kind;
}

TEST(ContractWording, NormOfWorkIsTheCalendarsDayInProportion) {
    const struct {
        WorkingTime time;
        int minutesOfDay;
        QStringView text;
    } cases[] = {
        {{4, 8}, 480, u"norma dobowa czasu pracy wynosi <b> 4 godz.</b>"},
        {{7.5, 8}, 480, u"norma dobowa czasu pracy wynosi <b> 7 godz. 30 min.</b>"},
        {{40, 40, HoursOf::week}, 480, u"norma tygodniowa czasu pracy wynosi <b>40</b>"},
        {{84.5, 168, HoursOf::month}, 0, u"norma miesięczna czasu pracy wynosi <b>84,5</b>"},
        {{8, 0}, 480, u""},
        {{8, 8}, 0, u""},
    };
    for (const auto &each : cases)
        EXPECT_EQ(workingTimeNorm(each.time, each.minutesOfDay), each.text);
}

TEST(ContractWording, TeachersGetASchoolYearAndAnAllowance) {
    EXPECT_EQ(schoolYear(encodeDate(2023, 9, 1)), u"2023/2024");
    EXPECT_EQ(schoolYear(encodeDate(2024, 6, 30)), u"2023/2024");
    EXPECT_EQ(schoolYear(encodeDate(2024, 7, 1)), u"2024/2025");
    for (const auto &[years, percent] : {std::pair{2, 0}, {3, 3}, {20, 20}, {25, 20}})
        EXPECT_EQ(seniorityAllowance(years), percent) << years;
}

} // namespace
