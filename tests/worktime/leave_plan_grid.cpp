/*
 * Checks a monthly leave grid, from marks on single days to rows of KART_URL. Two tests work in
 * memory: how marked days join into periods, and how card rows add up to balances. The others go
 * through the database in a fixed order: plan the month, load the grid, set days or merely ask
 * about them, save. Loading takes a picture of the card, and saving may change just what was set
 * since then. Balances are in minutes, 480 to a day.
 */
#include "hr/plans/leave_plan_balance.h"
#include "hr/plans/leave_plan_days.h"
#include "worktime/on_work_plan.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// January 2024: the 1st is a holiday and a Monday, the 6th a holiday on a Saturday.
class LeavePlan : public OnPlan {
protected:
    void SetUp() override {
        OnPlan::SetUp();
        plan = planMonth(*BDM->GrafikUrlPlanyT, *BDM->GrafikUrlPracT, 2024, 1);
        grant(rdUrlopWypoczynkowy, day(2024, 1, 1), 20);
    }

    // The messages are read once before loading, so that what the set-up reported isn't taken for
    // a message of the load, which has to be silent.
    static void fill() {
        reported();
        RApi::GetGrafikPlanUrlopowy(2024, 1, 0, 0, 0, 0);
        EXPECT_EQ(reported(), u"");
    }
    // Works on row 0 and stops at the first refused day, so the days after it stay as they were
    // when this returns false.
    static bool set(int kind, std::initializer_list<int> days, bool onlyPlanned = false) {
        return std::ranges::all_of(days, [&](int number) {
            return RApi::UstawHarmonogramPlanUrlopowy(0, number, kind, false, onlyPlanned);
        });
    }
    // The same call as in set(), but with the fourth argument true it answers without changing the
    // grid, so several questions can be asked of one state.
    static bool may(int kind, int number, bool onlyPlanned = false) {
        return RApi::UstawHarmonogramPlanUrlopowy(0, number, kind, true, onlyPlanned);
    }

    int plan = 0;
};

TPracownik inJanuary(std::initializer_list<std::pair<int, int>> leave) {
    TPracownik employee;
    employee.Urlop.items.fill(noLeave);
    // The 6th and 7th and the days whole weeks after them are free, as in January 2024. The 1st is
    // a working day here, unlike in the fixture.
    for (int day = 1; day <= 31; ++day)
        employee.arrDniNominalne[day].NDP = day % 7 == 6 || day % 7 == 0 ? dnNomWolne : dnNomDniPracy;
    for (const auto &[day, kind] : leave)
        employee.Urlop[day] = kind;
    return employee;
}

} // namespace

// A period goes on until a working day without its kind or a locked day. The 11th, 12th and 15th
// become 11 to 15, though the weekend isn't marked. Marks on the 12th, 13th and 14th give just the
// 12th, as free days at the end are dropped. A kind of -1 or 0 opens no period.
TEST(LeavePlanDays, APeriodRunsOverFreeDaysToItsLastWorkingDay) {
    const struct {
        const char *name;
        std::initializer_list<std::pair<int, int>> leave;
        int locked;
        std::vector<std::array<int, 3>> periods;
    } cases[] = {
        {"over a weekend", {{11, 12}, {12, 12}, {15, 12}}, 0, {{11, 15, 12}}},
        {"up to the Friday", {{12, 12}, {13, 12}, {14, 12}}, 0, {{12, 12, 12}}},
        {"kinds apart", {{11, 12}, {12, 15}, {15, 12}}, 0, {{11, 11, 12}, {12, 12, 15}, {15, 15, 12}}},
        {"a day of work between", {{9, 12}, {11, 12}}, 0, {{9, 9, 12}, {11, 11, 12}}},
        {"a locked day between", {{9, 12}, {10, 12}, {11, 12}}, 10, {{9, 9, 12}, {11, 11, 12}}},
        {"cleared days", {{9, -1}, {10, 0}, {31, 24}}, 0, {{31, 31, 24}}},
    };
    for (const auto &[name, leave, locked, expected] : cases) {
        TPracownik employee = inJanuary(leave);
        if (locked > 0)
            employee.UrlopBlokada[locked] = true;
        std::vector<std::array<int, 3>> periods;
        for (const LeavePeriod &period : leavePeriods(employee, 31))
            periods.push_back({period.first, period.last, period.kind});
        EXPECT_EQ(periods, expected) << name;
    }
}

// A limit with nothing added to its rest is summed with the earlier one: 9600 and 2880 give 12480.
// A rest above the limit already holds the earlier ones: 1920 is February's 1120 plus 800, so it
// stands alone. In the first case, 10080 less the limit of 9600 is the 480 carried over.
TEST(LeavePlanBalance, TakesTheLimitsOfTheYearUpToTheMonth) {
    const auto limit = [](int month, int minutes, int left, int kind = rdUrlopWypoczynkowy) {
        return CardLeave{
            .kind = kind, .from = day(2024, month, 1), .isLimit = true, .limit = minutes, .left = left};
    };
    // Up to March 480, 960 and 240 make 1680, of which 1440 lie before March. Those with status 1,
    // 960 and 240, make the 1200 planned. April's 60 count nowhere.
    const auto taken = [](int month, int minutes, int status = 0) {
        return CardLeave{.from = day(2024, month, 8), .status = status, .taken = minutes};
    };
    const struct {
        const char *name;
        std::vector<CardLeave> rows;
        int available, carried, additional, used, usedBefore, planned;
    } cases[] = {
        {"with what was left", {limit(1, 9600, 10080)}, 10080, 480, 0, 0, 0, 0},
        {"a later limit is added", {limit(1, 9600, 9600), limit(3, 2880, 2880)}, 12480, 0, 0, 0, 0, 0},
        {"by the month", {limit(1, 800, 800), limit(2, 800, 1120), limit(3, 800, 1920)}, 1920, 0, 0, 0, 0, 0},
        {"another pool", {limit(1, 9600, 9600), limit(1, 4800, 4800, 3)}, 9600, 0, 4800, 0, 0, 0},
        {"and not a later month's", {limit(1, 9600, 9600), limit(4, 480, 480)}, 9600, 0, 0, 0, 0, 0},
        {"used",
         {taken(1, 480), taken(2, 960, 1), taken(3, 240, 1), taken(4, 60)},
         0,
         0,
         0,
         1680,
         1440,
         1200},
    };
    for (const auto &[name, rows, available, carried, additional, used, usedBefore, planned] : cases) {
        TPracownik employee;
        showBalance(employee, rows, {2024, 3});
        EXPECT_THAT((std::array{employee.Dostepne[1], employee.DostepnePoprzOkres[1], employee.Dostepne[2],
                                employee.UzyteWszystkie[1], employee.UzyteWszystkie0[1],
                                employee.UzyteWszystkiePlan[1]}),
                    ElementsAre(available, carried, additional, used, usedBefore, planned))
            << name;
    }
}

TEST_F(LeavePlan, BecomesPlannedLeaveOnTheCard) {
    fill();
    EXPECT_THAT((std::array{leave(0, 0), leave(26, 1), leave(31, 11), leave(23, 11)}),
                ElementsAre(1, 9600, 480, 0));
    EXPECT_TRUE(set(kpUrlopWyp, {11, 12, 15}));
    leave(201, 0);
    // Three days take 1440 of the 9600 minutes and leave 8160, though nothing is stored yet. Value
    // 32 is 1 while there are changes to save and 0 again after the save.
    EXPECT_THAT((std::array{leave(28, 1), leave(29, 1), leave(200, 11, 1), leave(200, 32, 1), leave(32, 0)}),
                ElementsAre(1440, 8160, 1, 3, 1));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    const QString columns = u"L, STATUS, R_DNIA, DAY(OD), DAY(DO), IL_DNI"_s;
    // The three days become one row from the 11th to the 15th with 3 days, since the weekend
    // inside it isn't counted.
    EXPECT_THAT(onCard(columns), ElementsAre(u"1|0|0|1||"_s, u"0|1|0|11|15|3"_s));
    EXPECT_THAT((std::array{leave(32, 0), leave(23, 15), leave(25, 15), leave(28, 1)}),
                ElementsAre(0, 12, 0, 1440));

    // What is there already stays the same row, the rest is taken back.
    sql(u"UPDATE KART_URL SET OPIS='Góry' WHERE L=0"_s);
    // The text put into the row of the 11th would be lost if saving deleted the row and inserted
    // it anew.
    EXPECT_TRUE(set(kpUrlopWyp, {18}) && RApi::ZapiszGrafikPlanUrlopowy());
    EXPECT_THAT(onCard(u"DAY(OD), OPIS"_s), ElementsAre(u"1|"_s, u"11|Góry"_s, u"18|"_s));
    EXPECT_TRUE(set(-1, {11, 12, 15}) && RApi::ZapiszGrafikPlanUrlopowy());
    EXPECT_THAT(onCard(u"DAY(OD)"_s), ElementsAre(u"1"_s, u"18"_s));
}

// The day on demand was the last one of the old year.
TEST_F(LeavePlan, CarriesOverOnlyWhatLeaveOnDemandHasLeft) {
    // Two days less the one taken in June leave 480 minutes. Leave on demand draws on the same
    // pool, so the second load finds 0.
    grant(rdUrlopWypoczynkowy, day(2023, 1, 1), 2);
    take(rdUrlopWypoczynkowy, day(2023, 6, 5), day(2023, 6, 5));
    fill();
    EXPECT_EQ(BDM->Pracownik[0].DostepnePoprzOkres[annualLeavePool], 480);
    take(rdUrlopWypChor, day(2023, 12, 4), day(2023, 12, 4));
    fill();
    EXPECT_EQ(BDM->Pracownik[0].DostepnePoprzOkres[annualLeavePool], 0);
}

// 20 days of this year and 2 of the last one.
TEST_F(LeavePlan, TakesNoLeaveThatNobodyHasLeft) {
    grant(rdUrlopWypoczynkowy, day(2023, 1, 1), 2);
    // 22 days granted less these 21 leave a single day for the whole test.
    take(rdUrlopWypoczynkowy, day(2024, 2, 1), day(2024, 2, 29)); // 21 days
    fill();
    EXPECT_TRUE(set(kpUrlopWyp, {11}));
    EXPECT_FALSE(may(kpUrlopWyp, 12) || may(kpUrlopChor, 12) || may(kpUrlopWyp, 12, true));
    // The 11th has to be given back before the 12th can be set, so the order within the condition
    // matters. Asking about a day already set is allowed, as it takes nothing more.
    EXPECT_TRUE(may(kpUrlopWyp, 11) && set(-1, {11}) && set(kpUrlopWyp, {12}));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_FALSE(may(kpUrlopWyp, 11));
    EXPECT_TRUE(may(kpUrlopWyp, 12));

    planMonth(*BDM->GrafikUrlPlanyT, *BDM->GrafikUrlPracT, 2024, 3);
    RApi::GetGrafikPlanUrlopowy(2024, 3, 0, 0, 0, 0);
    EXPECT_FALSE(may(kpUrlopWyp, 5));

    planMonth(*BDM->GrafikUrlPlanyT, *BDM->GrafikUrlPracT, 2023, 12);
    // Seen from December the two days of 2023 look unused, but February's leave has drawn on them,
    // so later leave counts here too.
    RApi::GetGrafikPlanUrlopowy(2023, 12, 0, 0, 0, 0);
    EXPECT_FALSE(may(kpUrlopWyp, 5)) << "what was left has been taken in the new year";

    planMonth(*BDM->GrafikUrlPlanyT, *BDM->GrafikUrlPracT, 2025, 1);
    RApi::GetGrafikPlanUrlopowy(2025, 1, 0, 0, 0, 0);
    EXPECT_TRUE(may(kpUrlopWyp, 7)) << "a new year brings its limit";
}

TEST_F(LeavePlan, LeavesAllOtherRowsOfTheCardAlone) {
    const auto put = [](int from, int to, Values more) {
        putLeave(rdUrlopWypoczynkowy, day(2024, 1, from), day(2024, 1, to), more);
    };
    put(3, 3, {{u"STATUS", 0}});
    put(4, 4, {{u"STATUS", 1}, {u"X_I_LISTY", 7}});
    put(8, 8, {{u"STATUS", 2}});
    put(9, 9, {{u"STATUS", 1}, {u"ANULUJ", true}});
    putLeave(rdUrlopOkoliczn, day(2024, 1, 10), day(2024, 1, 10), {{u"STATUS", 1}});
    putLeave(rdUrlopWypoczynkowy, day(2024, 1, 29), day(2024, 2, 2), {{u"STATUS", 1}});
    const QStringList before = onCard(u"X_I"_s);
    fill();
    // The annulled row of the 9th doesn't lock its day, unlike those of the 3rd and 4th, so the
    // 9th can be planned anew below.
    EXPECT_THAT((std::array{leave(24, 3), leave(24, 4), leave(24, 9),
                            double(BDM->Pracownik[0].UrlopOdrzucony[8]), leave(25, 30)}),
                ElementsAre(1, 1, 0, 0, 255));
    // Refused are a day with a row of status 0, a day with another kind of leave, and two
    // holidays.
    EXPECT_FALSE(may(kpUrlopWyp, 3) || may(kpUrlopWyp, 10) || may(kpUrlopWyp, 6) || may(kpUrlopWyp, 1));
    EXPECT_TRUE(set(kpUrlopWyp, {9}));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_EQ(onCard(u"X_I"_s).size(), before.size() + 1);
}

TEST_F(LeavePlan, StoresAllChangedRowsOrNone) {
    setOptions({u"PlanUrl"});
    takeOn(u"Zych", day(2020, 1, 1));
    addToPlan(*BDM->GrafikUrlPracT);
    grant(rdUrlopWypoczynkowy, day(2024, 1, 1), 20);
    const int trip = put(u"DELEGACJE", {{u"X_I_HISTORII", employment()},
                                        {u"CZAS_OD_KP", day(2024, 1, 11)},
                                        {u"CZAS_DO_KP", day(2024, 1, 17)},
                                        {u"STATUS", 0}});
    fill();
    for (const int row : {0, 1})
        EXPECT_TRUE(RApi::UstawHarmonogramPlanUrlopowy(row, 12, kpUrlopWyp, false, false));
    // A day set with onlyPlanned goes to GRAFIKUDZIEN instead of the card, so a failed save has
    // two tables to leave untouched.
    EXPECT_TRUE(set(kpUrlopWyp, {16}, true));
    EXPECT_FALSE(RApi::ZapiszGrafikPlanUrlopowy());
    EXPECT_EQ(reported(), u"Urlop pokrywa się z delegacją");
    const QString leaves = u"SELECT X_I FROM KART_URL WHERE L=0"_s;
    const QString days = u"SELECT Dzien, Rodzaj FROM GRAFIKUDZIEN"_s;
    EXPECT_THAT(stored(leaves) + stored(days), IsEmpty());

    sql(u"DELETE FROM DELEGACJE WHERE X_I=%1"_s.arg(trip));
    // The refused save has kept the changes in the grid; saving again stores them without setting
    // a day anew.
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_EQ(stored(leaves).size(), 2);
    EXPECT_THAT(stored(days), ElementsAre(u"16|12"_s));
    // Row 0 has 960 minutes, for the 12th and the merely planned 16th, and row 1 has 480. Both are
    // away on the 12th, hence the 2.
    EXPECT_THAT((std::array{leave(33, 16), leave(28, 1), leave(28, 1, 1), leave(200, 12, 1)}),
                ElementsAre(12, 960, 480, 2));
}

// They are nobody's request for this month alone: over the new year, given in hours, approved meanwhile.
TEST_F(LeavePlan, DoesNotStumbleOverLeavesThatItMayNotChange) {
    putLeave(rdUrlopWypoczynkowy, day(2023, 12, 28), day(2024, 1, 3), {{u"STATUS", 0}});
    putLeave(rdUrlopWypoczynkowy, day(2024, 1, 9), day(2024, 1, 9),
             {{u"STATUS", 1}, {u"EKWIWALENT", true}, {u"IL_GODZ", 480}});
    putLeave(rdUrlopWypoczynkowy, day(2024, 1, 17), day(2024, 1, 17), {{u"STATUS", 1}});
    putLeave(rdUrlopWypoczynkowy, day(2024, 1, 30), day(2024, 3, 8), {{u"STATUS", 1}});
    fill();
    EXPECT_THAT((std::array{leave(23, 3), leave(23, 9), leave(23, 17), leave(23, 31)}),
                testing::Each(kpUrlopWyp));
    EXPECT_FALSE(may(-1, 3) || may(-1, 9) || may(-1, 31));
    // This row could still be changed when the grid was loaded; it gets its new status behind the
    // grid's back.
    sql(u"UPDATE KART_URL SET STATUS=0 WHERE DAY(OD)=17"_s);
    // These days touch the leaves of the 3rd, 9th, 17th and 30th. They have to become rows of
    // their own, as joining them would alter rows that may not change.
    EXPECT_TRUE(set(kpUrlopWyp, {4, 10, 18, 29}));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_THAT(onCard(u"DAY(OD), DAY(DO)"_s), ElementsAre(u"28|3"_s, u"1|"_s, u"4|4"_s, u"9|9"_s, u"10|10"_s,
                                                           u"17|17"_s, u"18|18"_s, u"29|29"_s, u"30|8"_s));
}

TEST_F(LeavePlan, KeepsWhatOthersHaveEnteredMeanwhile) {
    const auto ask = [](int from, int to) {
        return putLeave(rdUrlopWypoczynkowy, day(2024, 1, from), day(2024, 1, to), {{u"STATUS", 1}});
    };
    ask(4, 4);
    ask(16, 18);
    putSickness(0, day(2024, 1, 17), day(2024, 1, 17));
    fill();
    sql(u"DELETE FROM KART_URL WHERE DAY(OD)=4"_s);
    ask(22, 23);
    // Saving goes by what was set since loading. Comparing the whole grid with the card would
    // bring the deleted 4th back and remove the 22nd and 23rd, which the grid hasn't seen. The
    // sickness on the 17th must not split the leave around it either.
    EXPECT_TRUE(set(kpUrlopWyp, {11}));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_THAT(onCard(u"DAY(OD), DAY(DO)"_s), ElementsAre(u"1|"_s, u"11|11"_s, u"16|18"_s, u"22|23"_s));
}

TEST_F(LeavePlan, TakesBackATeachersLeaveWithItsWeekend) {
    setKindOfFirm(1);
    setEmployment({{u"Grupa_zawodowa", 1}});
    ASSERT_TRUE(dtmTabele->IsTeacher());
    putLeave(rdUrlopWypoczynkowy, day(2024, 1, 11), day(2024, 1, 15), {{u"STATUS", 1}});
    fill();
    EXPECT_EQ(leave(23, 13), kpUrlopWyp);
    // The weekend stays marked when the working days are cleared. It can't stand as a leave by
    // itself, so the whole row has to go.
    EXPECT_TRUE(set(-1, {11, 12, 15}));
    EXPECT_TRUE(RApi::ZapiszGrafikPlanUrlopowy()) << reported().toStdString();
    EXPECT_THAT(onCard(u"DAY(OD)"_s), ElementsAre(u"1"_s));
}
