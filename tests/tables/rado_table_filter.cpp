/*
 * Checks how a table's filters and sorts are pushed, popped and reset, and what this costs in
 * reads. The first argument of SetFilter and ResetFilter is a client filter, the second a
 * condition for the server. The tests share four people, list them through ids(), and look at the
 * statements sent to tell a read from a change made in memory.
 */
#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

class Filters : public Staff {
protected:
    Filters() { people.Open(); }
    QString ids() { return shown(people, u"X_I"); }
};

} // namespace

TEST_F(Filters, ArePushedAndPoppedKeepingTheRow) {
    int handlers = 0;
    people.BeforeOpen = people.AfterOpen = [&](TDataSet &) { ++handlers; };
    goTo(4);
    people.SetFilter(u"[X_IDzial]=2"_s, {});
    EXPECT_EQ(name(), u"kowal"_s);
    people.SetDisableEvents(true); // the new condition must reach the server all the same
    // Passing the current filter on keeps it in force beside the new condition: rows 2 and 4 pass
    // the first, and of these 2 passes the second.
    people.SetFilter(people.Filter(), u"@I<4"_s);
    EXPECT_TRUE(people.DisableEvents());
    EXPECT_EQ(ids(), u"2"_s);
    people.RestoreFilter();
    EXPECT_EQ(ids(), u"2,4"_s);
    people.RestoreFilter();
    // Two levels were pushed, so this third pop finds none and must change nothing. The row is 4
    // again although the second condition had hidden it.
    people.RestoreFilter();
    EXPECT_EQ(name(), u"kowal"_s);
    EXPECT_EQ(ids(), u"1,2,3,4"_s);
    EXPECT_FALSE(people.Filtered());
    EXPECT_EQ(handlers, 0);
}

TEST_F(Filters, ANewConditionReadsTheRowsOnce) {
    statements.clear();
    people.SetFilter({}, u"X_I>1"_s);
    EXPECT_EQ(readsOf(u"OSOBA"_s), 1);
    // The same condition is pushed without a read. No clear stands between the two counts, so
    // readsOf has to forget what it has counted.
    people.SetFilter({}, u"X_I>1"_s);
    EXPECT_EQ(readsOf(u"OSOBA"_s), 0);
}

TEST_F(Filters, StacksHoldTwentyLevels) {
    for (int i = 0; i < 20; ++i) {
        people.SetFilter({}, {});
        people.SetSort(u"X_I"_s);
        people.DisableLForm();
    }
    // Even empty pushes take a level, so the 21st fails, and the message carries the table's name.
    EXPECT_EQ(errorOf([&] { people.SetFilter({}, {}); }), u"Przekroczony zakres SetFilter (OsobaT)"_s);
    EXPECT_EQ(errorOf([&] { people.SetSort({}); }), u"Przekroczony zakres SetSort (OsobaT)"_s);
    EXPECT_EQ(errorOf([&] { people.DisableLForm(); }), u"Przekroczony zakres DisableLForm (OsobaT)"_s);
}

TEST_F(Filters, AWrongClientFilterIsIgnoredAWrongConditionIsReported) {
    people.SetFilter(u"[Brak]=1"_s, {});
    EXPECT_EQ(ids(), u"1,2,3,4"_s);
    people.RestoreFilter();
    EXPECT_THAT(errorOf([&] { people.SetFilter({}, u"X_I=="_s); }).toStdString(),
                testing::StartsWith("Błąd otwarcia tabeli: OSOBA (DM.OsobaT)\r\n"));
    EXPECT_FALSE(people.Active() || people.ControlsDisabled());
    EXPECT_EQ(ids(), u"1,2,3,4"_s);
}

TEST_F(Filters, ResetDropsThePushedOnes) {
    people.SetFilter(u"[X_IDzial]=2"_s, u"X_I<4"_s);
    people.ResetFilter({}, {});
    people.RestoreFilter();
    EXPECT_EQ(ids(), u"1,2,3,4"_s);

    people.ResetFilter(u"[X_IDzial]=1"_s, u"X_I>1"_s);
    EXPECT_EQ(ids(), u"3"_s);
    statements.clear();
    // The condition is the one already in force, so dropping the client filter is enough to show
    // 2, 3 and 4.
    people.ResetFilter({}, u"X_I>1"_s);
    EXPECT_EQ(readsOf(u"OSOBA"_s), 0);
    EXPECT_EQ(ids(), u"2,3,4"_s);

    people.EmptyCFilter();
    people.ForceReopen();
    EXPECT_EQ(people.RecordCount(), 0);
    people.ClearCFilter();
    people.Close();
    people.CFilter = u"X_I=2"_s; // as a host gives it when it opens the table
    people.Open();
    // A reset drops pushed filters but leaves CFilter in force, hence row 2 alone.
    people.ResetFilter({}, {});
    EXPECT_EQ(ids(), u"2"_s);
}

TEST_F(Filters, TheViewOfSelectedRowsRestsWhileOneIsPushed) {
    run(u"UPDATE OSOBA SET X_P=4 WHERE X_I IN (2, 3)"_s);
    people.Requery();
    people.ShowHighOnly = true;
    people.ResetFilter({}, {});
    EXPECT_EQ(ids(), u"2,3"_s);
    EXPECT_FALSE(goTo(1));
    EXPECT_EQ(name(), u"Żak"_s);
    // An empty push is enough to suspend the selection, and the pop brings it back.
    people.SetFilter({}, {});
    EXPECT_EQ(ids(), u"1,2,3,4"_s);
    people.RestoreFilter();
    EXPECT_EQ(people.SelectedRecordCount(), 2);
}

TEST_F(Filters, SortsArePushedAndSurviveANewCondition) {
    EXPECT_TRUE(people.SetOrder(u"Dzial DESC;Nazwisko"_s));
    EXPECT_EQ(people.Sort(), u"Dzial DESC, Nazwisko"_s);
    // Nowak, row 1, stays current though the new order puts it third.
    EXPECT_EQ(name(), u"Nowak"_s);
    people.SetSort(u"X_I DESC"_s);
    people.SetFilter({}, u"X_I>1"_s);
    EXPECT_EQ(ids(), u"4,3,2"_s);
    people.RestoreFilter();
    EXPECT_NE(errorOf([&] { people.SetSort(u"Brak"_s); }), QString());
    // The failed sort took no level, so one pop gets past X_I DESC. Otherwise the order would be
    // 4,3,2,1.
    people.RestoreSort();
    EXPECT_EQ(ids(), u"4,2,1,3"_s);
}

TEST_F(Filters, AnOrderThatCannotBeAppliedIsReported) {
    EXPECT_FALSE(people.SetOrder(u"Brak DESC;X_I DESC"_s));
    EXPECT_EQ(mainLastError, u"Nie można uporządkować po polach: \"Brak, X_I DESC\""_s);
    EXPECT_FALSE(people.SetOrder(u"Brak"_s));
    EXPECT_EQ(mainLastError, u"Nie można uporządkować po polu: \"Brak\""_s);
}

TEST_F(Filters, AReducedSelectHasEachNeededColumnOnce) {
    EXPECT_EQ(people.CloneQuery(u"[Nazwisko]"_s), u"SELECT [X_I], [Nazwisko] FROM OSOBA WITH (NOLOCK)"_s);
    people.SetFilter(u"([X_IDzial]=1) AND ([X_I]>2) OR ([X_IDzial]=3)"_s, u"X_I IN (SELECT 3 FROM DZIAL)"_s);
    people.SetSort(u"Dzial;Nazwisko DESC"_s);
    EXPECT_EQ(people.GetFieldsFromFilter(), u"[X_IDzial], [X_I]"_s);
    // Row 3 gives X_I, X_ISzef, X_IDzial, Dzial and Nazwisko. Nazwisko is both asked for and
    // sorted by, yet comes once.
    EXPECT_EQ(select(people.CloneQuery(u"[X_ISzef], [Nazwisko]"_s)), u"3|2|1|Kadry|Żak"_s);
    EXPECT_EQ(select(u"SELECT %1 FROM OSOBA WHERE X_I=2"_s.arg(people.GetFieldsFromSort())),
              u"Płace|Kowalski"_s);
}
