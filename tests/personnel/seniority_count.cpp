#include "personnel/seniority/seniority_count.h"

#include "personnel/period_texts.h"
#include "personnel/staff.h"
#include "worktime/registrations/hours_text.h"

using namespace Qt::StringLiterals;

namespace {

constexpr SeniorityKinds fourKinds = 0b1111, forLeave = 1 << stazUrlop;

ServicePeriod worked(TDateTime from, TDateTime to, Activity activity = Activity::privateSector) {
    return {.from = from, .to = to, .counts = fourKinds, .activity = activity};
}

ServicePeriod employedHere(TDateTime from, TDateTime to = 0) {
    return {.ide = 7, .from = from, .to = to, .counts = fourKinds, .current = true, .inThisFirm = true};
}

QString counted(const std::vector<ServicePeriod> &periods, const SeniorityQuestion &question,
                stazOps kind = stazStaz) {
    return periodText(countSeniority(periods, question).lengths.Okres[kind]);
}

} // namespace

TEST(PeriodLength, CountsBothDaysInCalendarMonths) {
    const struct {
        TDateTime from, to;
        QStringView inFirstMonth, inLastMonth;
    } cases[] = {
        {day(2021, 3, 3), day(2021, 3, 3), u"0/0/1", u"0/0/1"},
        {day(2021, 3, 3), day(2021, 3, 2), u"0/0/0", u"0/0/0"},
        {day(2020, 1, 1), day(2020, 12, 31), u"1/0/0", u"1/0/0"},
        {day(2021, 1, 15), day(2021, 3, 14), u"0/2/0", u"0/2/0"},
        {day(2021, 1, 15), day(2021, 3, 13), u"0/1/30", u"0/1/27"},
        {day(2020, 1, 31), day(2020, 2, 28), u"0/0/29", u"0/0/29"},
        {day(2021, 1, 31), day(2021, 3, 1), u"0/1/2", u"0/1/2"},
        {day(2019, 2, 20), day(2021, 2, 9), u"1/11/18", u"1/11/21"},
    };
    for (const auto &each : cases) {
        EXPECT_EQ(periodText(coCountOkres(each.from, each.to, OddDays::inFirstMonth)), each.inFirstMonth);
        EXPECT_EQ(periodText(coCountOkres(each.from, each.to, OddDays::inLastMonth)), each.inLastMonth);
    }
    EXPECT_EQ(coCountDzien(day(2021, 1, 31), {.Month = 1}), day(2021, 3, 3));
    EXPECT_EQ(coCountDzien(day(2021, 11, 10), {1, 3, 5}), day(2023, 2, 15));
}

TEST(SeniorityCount, JoinsWhatOverlapsAndAddsUpTheRuns) {
    EXPECT_EQ(
        counted({worked(day(2003, 1, 1), day(2010, 12, 31)), worked(day(2000, 1, 1), day(2005, 12, 31))}, {}),
        u"11/0/0");
    // Measured apart they would be 0/0/14 and 0/0/14; together they are February.
    EXPECT_EQ(
        counted({worked(day(2021, 2, 15), day(2021, 2, 28)), worked(day(2021, 2, 1), day(2021, 2, 14))}, {}),
        u"0/1/0");
    EXPECT_EQ(
        counted({worked(day(2021, 1, 1), day(2021, 1, 20)), worked(day(2021, 1, 22), day(2021, 2, 10))}, {}),
        u"0/1/10");
    EXPECT_EQ(counted({worked(day(2020, 1, 1), day(2020, 12, 31)), worked(day(2022, 1, 1), day(2021, 6, 1))},
                      {.to = day(2024, 1, 1)}),
              u"1/0/0");
}

TEST(SeniorityCount, KeepsToTheDaysAskedFor) {
    const std::vector history = {worked(day(2010, 1, 1), day(2011, 12, 31)), employedHere(day(2020, 1, 1))};
    EXPECT_EQ(counted(history, {.from = day(2011, 7, 1), .to = day(2020, 3, 31)}), u"0/9/0");
    EXPECT_EQ(counted(history, {.to = day(2009, 12, 31)}), u"0/0/0");
    EXPECT_EQ(counted(history, {.employment = earlierEmploymentsOnly}), u"0/0/0"); // one is still open
    EXPECT_FALSE(countSeniority(history, {.to = day(2010, 1, 1) + longestHistory}).tooLong);
    const SeniorityQuestion tooFar = {.to = day(2010, 1, 1) + longestHistory + 1};
    EXPECT_TRUE(countSeniority(history, tooFar).tooLong);
    EXPECT_TRUE(countSeniority(history, {.to = std::numeric_limits<TDateTime>::infinity()}).tooLong);
    EXPECT_EQ(counted(history, tooFar), u"0/0/0");
}

TEST(SeniorityCount, AdmitsRowsByTheQuestion) {
    // 1, 2, 4 ... years long, so that the sum tells which were counted.
    std::vector history = {worked(day(1950, 1, 1), day(1950, 12, 31), Activity::unemployed),
                           worked(day(1952, 1, 1), day(1953, 12, 31), Activity::farming),
                           worked(day(1955, 1, 1), day(1958, 12, 31), Activity::schooling),
                           worked(day(1960, 1, 1), day(1967, 12, 31), Activity::trainee),
                           employedHere(day(1970, 1, 1), day(1985, 12, 31)),
                           worked(day(1990, 1, 1), day(2021, 12, 31))};
    history.back().temporary = true;
    const std::pair<SeniorityQuestion, int> cases[] = {
        {{}, 63},
        {{.temporary = false}, 31},
        {{.temporary = true}, 32},
        {{.activities = {}}, 8 + 16},
        {{.activities = {rzRolnictwo, rzPrywatny, rzSzkola}}, 4 + 8 + 16},
        {{.activities = {rzPozostale}, .withoutTraineeships = true}, 2 + 16 + 32},
        {{.employment = 7}, 16},
        {{.employment = earlierEmploymentsOnly}, 63 - 16},
    };
    for (const auto &[question, years] : cases)
        EXPECT_EQ(counted(history, question), u"%1/0/0"_s.arg(years));
}

TEST(SeniorityCount, TakesOffAbsencesAndContractsByKind) {
    ServicePeriod here = employedHere(day(2020, 1, 1), day(2020, 12, 31));
    here.absences = {{day(2020, 1, 1), day(2020, 3, 31), forLeave}};
    here.contracts = {{day(2020, 1, 1), day(2020, 6, 30), false, false}, {day(2020, 11, 1), 0, true, true}};
    const SeniorityQuestion yearEnd = {.to = day(2020, 12, 31)};
    EXPECT_EQ(counted({here}, yearEnd), u"1/0/0");
    EXPECT_EQ(counted({here}, yearEnd, stazUrlop), u"0/9/1"); // the first day stays
    EXPECT_EQ(counted({here}, yearEnd, stazStanowiskowy), u"0/6/0");
    EXPECT_EQ(counted({here}, yearEnd, stazWylaczony), u"0/2/0");
    EXPECT_EQ(counted({here}, {}, stazWylaczony), u"0/0/0"); // an open contract runs to the day asked for
    // Another row that covers the days gives them back.
    EXPECT_EQ(counted({here, worked(day(2020, 1, 1), day(2020, 3, 31))}, yearEnd, stazUrlop), u"1/0/0");

    // Unexcused days pass over those that an absence has taken already: 2 to 10 January and 1 to 28 February.
    here.absences = {{day(2020, 1, 11), day(2020, 1, 31), 1 << stazStaz}};
    here.unexcusedDays = 9 + 28;
    EXPECT_EQ(counted({here}, yearEnd), u"0/10/2");                    // a day, and 0/10/1 from 29 February
    EXPECT_EQ(counted({here}, yearEnd, stazJubileuszowy), u"0/10/23"); // and the 21 days of the absence
}

TEST(SeniorityCount, FindsTheDayOfALengthOnlyInARunThatPassesIt) {
    const std::vector history = {worked(day(2010, 1, 1), day(2011, 12, 31)), employedHere(day(2020, 1, 1))};
    const std::pair<TOkres, TDateTime> cases[] = {
        {{0, 0, 1}, day(2010, 1, 1)},
        {{1, 11, 30}, day(2011, 12, 30)},
        {{2, 0, 0}, 0},
        {{2, 0, 1}, day(2020, 1, 1)},
        {{40, 0, 0}, day(2057, 12, 31)},
        {{0, 1, 29}, 0}, // February is short
        {{95, 0, 0}, 0},
    };
    for (const auto &[sought, found] : cases)
        EXPECT_EQ(countSeniority(history, {.sought = sought}).day, found) << periodText(sought).toStdString();
}

TEST(HoursText, IsReadAsPeopleTypeIt) {
    const std::tuple<QString, bool, double> cases[] = {
        {u""_s, true, 0},       {u"8"_s, true, 8},         {u"1:30"_s, true, 1.5}, {u"-2'15"_s, true, -2.25},
        {u"24:00"_s, true, 24}, {u"24:30"_s, false, 24.5}, {u"abc"_s, false, 0},   {u"1:x"_s, false, 0},
    };
    for (const auto &[text, good, hours] : cases) {
        double value = -1;
        EXPECT_EQ(StrHoursToFloat(text, value, true), good) << text.toStdString();
        EXPECT_EQ(value, hours) << text.toStdString();
    }
}
