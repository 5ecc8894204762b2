/*
 * Checks how a user's selection of records is kept, and how a table is detached from its window
 * while its rows are walked. A selection lives either in a bit of the X_P column or, with
 * mainUserMaskEx set, as rows of HIGHLIGHTS that name table, record, firm and user. The Selection
 * tests change it through the table and read it back from the server. The Detaching tests nest the
 * Disable and Enable calls, which must pair up to restore filter, row and window handle.
 */
#include "tables/record_selection.h"
#include "tables/staff.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class Selection : public Staff {
protected:
    QString bits() { return select(u"SELECT X_P FROM OSOBA ORDER BY X_I"_s); }
    // The sort goes by column position, record first and then user, so that marks of two users on
    // one record come in a fixed order.
    QString marks() {
        return select(u"SELECT X_TABLENAME, X_IREC, X_FIRMIDE, X_USERIDE FROM HIGHLIGHTS ORDER BY 2, 4"_s,
                      true);
    }
};

} // namespace

TEST_F(Selection, ChangesOnlyTheUsersBitInTheRowsOfTheQuery) {
    // The 9 is made of bits 1 and 8, which belong to others. This user's bit is 4, and the filter
    // covers persons 2 and 4, so selecting gives 9+4=13 and 0+4=4.
    run(u"UPDATE OSOBA SET X_P=9 WHERE X_I IN (1, 2)"_s);
    people.CFilter = u"X_I>1 AND X_IDzial IN (SELECT X_I FROM DZIAL WHERE Nazwa='Płace')"_s;
    goTo(4);
    people.SelectAllRecords();
    EXPECT_EQ(bits(), u"9; 13; 0; 4"_s);
    EXPECT_EQ(people._SelectedRecordCount(), 2);
    EXPECT_EQ(name(), u"kowal"_s);
    ListWindow window(people);
    people.ChangeRecordSelection();
    EXPECT_THAT(window.take(), ElementsAre(1100));
    // Person 4 was switched off by the single change before, so the two rows swap: person 2 goes
    // from 13 to 9 and person 4 from 0 to 4.
    people.ChangeAllRecordsSelection();
    EXPECT_EQ(bits(), u"9; 9; 0; 4"_s);
    people.UnSelectAllRecords();
    EXPECT_EQ(bits(), u"9; 9; 0; 0"_s);
}

TEST_F(Selection, InTheListCoversTheRowsOfTheMasterAtAnyLengthOfCondition) {
    mainUserMaskEx = 1;
    run(u"INSERT INTO HIGHLIGHTS (X_TABLENAME, X_IREC, X_FIRMIDE, X_USERIDE) VALUES ('OsobaT', 1, 1, 8)"_s,
        true);
    link(people, u"X_IDzial"_s, departments);
    // Nobody has this name, so the condition leaves out no row. Its purpose is its length of more
    // than 1200 characters.
    people.PFilter = u"Nazwisko<>'%1'"_s.arg(QString(1200, u'x'));
    departments.Open();
    people.SelectAllRecords();
    EXPECT_EQ(marks(), u"OsobaT|1|1|3; OsobaT|1|1|8; OsobaT|3|1|3"_s);
    // Takes the mark from person 1, the current row. Changing both rows then marks person 1 again
    // and clears person 3, while the mark of user 8 stays.
    people.UnselectRecord();
    people.ChangeAllRecordsSelection();
    EXPECT_EQ(marks(), u"OsobaT|1|1|3; OsobaT|1|1|8"_s);
    people.UnSelectAllRecords();
    EXPECT_EQ(marks(), u"OsobaT|1|1|8"_s);
    EXPECT_FALSE(people.DisableEvents() || people.ControlsDisabled());
}

TEST_F(Selection, IsAskedForAndFilteredInBothWaysOfKeepingIt) {
    const auto chosen = [](const QString &filter) {
        return select(u"SELECT E.X_I FROM OSOBA E WHERE "_s + filter + u"ORDER BY 1"_s);
    };
    // 12 is 8+4, so person 2 passes the mask 8 and the others, without that bit, don't.
    run(u"UPDATE OSOBA SET X_P=12 WHERE X_I=2"_s);
    mainUserMask = 8;
    people.Open();
    EXPECT_FALSE(IsRecordSelected(people, false));
    goTo(2);
    EXPECT_TRUE(IsRecordSelected(people, false));
    EXPECT_EQ(SelectedRecordsFilter(u"E"_s, {}), u"((E.[X_P] & 8)<>0) "_s);
    EXPECT_EQ(chosen(SelectedRecordsFilter(u"E"_s, {})), u"2"_s);

    mainUserMaskEx = 1;
    // For user 3 in firm 1 only the first mark counts under OsobaT: the second is another user's
    // and the third another firm's. The last one belongs to a different table name.
    run(u"INSERT INTO HIGHLIGHTS (X_TABLENAME, X_IREC, X_FIRMIDE, X_USERIDE) VALUES "
        u"('OsobaT', 1, 1, 3), ('OsobaT', 2, 1, 8), ('OsobaT', 2, 5, 3), ('InnaT', 2, 0, 3)"_s,
        true);
    EXPECT_FALSE(IsRecordSelected(people, false));
    EXPECT_TRUE(IsRecordSelected(people, true, u"InnaT"_s));
    EXPECT_EQ(chosen(SelectedRecordsFilter(u"E"_s, u"OsobaT"_s)), u"1"_s);
    EXPECT_EQ(SelectedRecordsFilter(u"E"_s, {}), QString());

    const QScopedValueRollback employers(mainPracAsFirm, true);
    const QScopedValueRollback employer(mainPcdIde, 6);
    EXPECT_TRUE(SelectedRecordsFilter({}, u"OsobaT"_s).endsWith(u")  and ([X_IPCD]=6) "));
}

TEST_F(Selection, OfAReportsRowsGoesByTheirNumbersUnderItsName) {
    RADOTable &report = declare(u"ProbaTable"_s, {.hasKey = false,
                                                  .columns = {{.name = u"X_P", .type = Type::integer},
                                                              {.name = u"X_R", .type = Type::integer}}});
    report.TempName = u"Raport"_s;
    report.SetSQL(report.ChangeUserConsts(u"SELECT <HIGHLIGHT> FROM OSOBA WHERE X_I>2"_s));
    report.Open();
    report.SelectAllRecords();
    // The query reads persons 3 and 4, but the marks hold 1 and 2, the numbers of the rows in the
    // report.
    EXPECT_EQ(marks(), u"Raport|1|1|3; Raport|2|1|3"_s);
    EXPECT_EQ(report._SelectedRecordCount(), 2);
    report.UnSelectAllRecords();
    EXPECT_EQ(marks(), QString());
}

TEST_F(Selection, NeedsItsColumn) {
    contracts.Open();
    statements.clear();
    contracts.SelectAllRecords();
    contracts.ChangeRecordSelection();
    // The contracts have no X_P, so nothing may be sent to the server and the count must be 0.
    EXPECT_EQ(statements.size() + contracts._SelectedRecordCount(), 0);
}

using Detaching = Staff;

TEST_F(Detaching, TheWindowHearsNothingOfTheWalk) {
    goTo(2);
    ListWindow window(people);
    // Person 2 isn't in department 1, so the walk runs without the row on which the table stood.
    // Kowalski must be current again after the last Enable.
    people.DisableLFormBMRmF(u"[X_IDzial]=1"_s, {});
    people.DisableLForm();
    EXPECT_EQ(shown(people, u"X_I"), u"1,3"_s);
    people.EnableLForm();
    people.EnableLFormBMRmF();
    people.EnableLForm(); // one too many
    // The inner pair and the surplus call add no messages: what the window gets comes from the
    // outermost level alone.
    EXPECT_THAT(window.take(), ElementsAre(1042, 1043, 1040));
    EXPECT_EQ(name(), u"Kowalski"_s);
    EXPECT_EQ(people._LFormHandle, window.handle);
}

TEST_F(Detaching, HandlersMayDetachWhileItHappens) {
    goTo(2);
    ListWindow window(people);
    bool inHandler = false;
    people.AfterScroll = [&](TDataSet &) {
        // Detaching scrolls the table and would call this handler again without end. The nested
        // call finds the flag set and returns.
        if (std::exchange(inHandler, true))
            return;
        people.DisableLFormBMRmF(people.Filter(), people.CFilter);
        people.EnableLFormBMRmF();
        inHandler = false;
    };
    people.DisableLFormAll(u"[X_IDzial]=1"_s, {});
    people.EnableLFormAll();
    EXPECT_EQ(name(), u"Kowalski"_s);
    EXPECT_EQ(people._LFormHandle, window.handle);
    // Four rows mean that the outer filter is gone, even though the handler passed it on as its
    // own.
    EXPECT_EQ(people.RecordCount(), 4);
}

TEST_F(Detaching, AFailureOnEitherSideLeavesTheTableAttached) {
    people.Open();
    ListWindow window(people);
    const auto isAttached = [&] {
        return people._LFormHandle == window.handle && !people.ControlsDisabled() &&
               !people.DisableMasterDetail;
    };
    for (const int refused : {1042, 1043, 1040}) {
        window.refused = refused;
        // The inner parentheses make one macro argument of both calls. When the first throws, the
        // second isn't reached, so the table must restore itself without it.
        EXPECT_THROW((people.DisableLFormAll(u"[X_I]=2"_s, {}), people.EnableLFormAll()), AbortException);
        EXPECT_TRUE(isAttached()) << refused;
        EXPECT_EQ(people.RecordCount(), 4) << refused;
    }
    window.refused = 0;
    // The condition isn't valid SQL, so here the failure comes from the rows being read and not
    // from the window.
    EXPECT_THROW(people.DisableLFormAll({}, u"X_I=="_s), Exception);
    EXPECT_TRUE(isAttached());
    window.take();
    // The failed calls must have taken back their level, or this call would still find one to
    // close and send a message.
    people.EnableLFormAll(); // no level is left
    EXPECT_TRUE(window.take().empty());
}
