// Whose row is current, and so gets the next entries, when the rows change under the user.

#include "tables/editing.h"
#include "tables/staff.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

const QString goneRow = u"Ten rekord został usunięty przez innego użytkownika"_s;

// Three ways to hide rows of people; narrow() maps byRights to RFilter, byFilter to the first
// argument of ResetFilter and byCondition to the second.
enum class Narrowed { byFilter, byCondition, byRights };

class CurrentRow : public Staff, public testing::WithParamInterface<Narrowed> {
protected:
    // Only the first department is seen.
    void narrow() {
        // RFilter is set before Open and the other two after it, so the narrowing starts at
        // different moments. The contracts are linked last, to rows that are already narrowed.
        const QString firstDepartment = u"[X_IDzial]=1"_s;
        if (GetParam() == Narrowed::byRights)
            people.RFilter = firstDepartment;
        people.Open();
        if (GetParam() == Narrowed::byFilter)
            people.ResetFilter(firstDepartment, {});
        if (GetParam() == Narrowed::byCondition)
            people.ResetFilter({}, firstDepartment);
        link(contracts, u"X_IOsoba"_s, people, true);
        contracts.Open();
    }
    // Writes over connections of its own, past the components under test, and then raises
    // X_LASTREF in T_bin by one, whatever table the statement touched.
    void asAnotherProgram(const QString &sql) {
        server.open(u"T_dane_1"_s)->execute(sql);
        server.open(u"T_bin"_s)->execute(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    }
};

INSTANTIATE_TEST_SUITE_P(Narrowed, CurrentRow,
                         testing::Values(Narrowed::byFilter, Narrowed::byCondition, Narrowed::byRights));

// Person 1 is posted into department 2, which the narrowing hides. She must stay current through
// each of these events, with her own contracts, until Next leaves her.
TEST_P(CurrentRow, OneThatIsPostedOutOfSightStaysUntilItIsLeft) {
    const std::pair<const char *, std::function<void()>> meanwhile[] = {
        {"nothing", [] {}},
        {"a requery", [&] { people.Requery(); }},
        {"another's change",
         [&] {
             asAnotherProgram(u"UPDATE OSOBA SET X_ISzef=4 WHERE X_I=3"_s);
             people.CheckedRequery();
         }},
        {"a rule's walk",
         [&] {
             // The walk's condition leaves person 1 out and its order differs, with a requery at
             // each step. She has to be current again once walk goes out of scope.
             const TableWalk walk(people, {.condition = u"[X_I]>1"_s, .order = u"Nazwisko DESC"_s});
             for (people.First(); !people.Eof(); people.Next())
                 people.Requery();
         }},
        {"a sort",
         [&] {
             people.SetSort(u"Nazwisko"_s);
             people.RestoreSort();
         }},
        {"an edit that is given up",
         [&] {
             people.Edit();
             people.Cancel();
         }},
        {"an insert that is given up",
         [&] {
             people.Insert();
             people.Cancel();
         }},
    };
    // Adds a second visible person after Żak, so that keys 3 and 5 remain once person 1 has left
    // department 1.
    run(u"INSERT INTO OSOBA (Nazwisko, X_IDzial) VALUES ('Lis', 1)"_s);
    narrow();
    for (const auto &[what, happens] : meanwhile) {
        SCOPED_TRACE(what);
        // The round before left her as Nowicka in department 2, so name and department are put
        // back before she is looked up.
        run(u"UPDATE OSOBA SET X_IDzial=1, Nazwisko='Nowak' WHERE X_I=1"_s);
        people.Requery();
        goTo(1);
        change(people, {{u"X_IDzial"_s, 2}});
        happens();
        EXPECT_EQ(people[u"X_I"].AsInteger(), 1);
        EXPECT_EQ(shown(contracts, u"Numer"), u"A1,A2"_s);
        // A second edit of the hidden row must reach key 1 and not a neighbour that slid into its
        // place; the SELECT checks where the new name landed.
        change(people, {{u"Nazwisko"_s, u"Nowicka"_s}});
        EXPECT_EQ(select(u"SELECT X_I FROM OSOBA WHERE Nazwisko='Nowicka'"_s), u"1"_s);
        people.Next();
        EXPECT_EQ(name(), u"Żak"_s) << "who followed her";
        EXPECT_EQ(shown(people, u"X_I"), u"3,5"_s);
    }
}

TEST_P(CurrentRow, ANewOneStaysToo) {
    narrow();
    for (const bool rulesRead : {false, true}) {
        // In the second round the rule requeries twice while the new row, in department 2, is
        // already hidden; in the first round the handler does nothing.
        people.AfterPost = [&](TDataSet &) {
            for (int time = 0; rulesRead && time < 2; ++time)
                people.Requery();
        };
        insert(people, {{u"Nazwisko"_s, u"Nowy"_s}, {u"X_IDzial"_s, 2}});
        EXPECT_EQ(name(), u"Nowy"_s);
        people.First();
        EXPECT_EQ(people.RecordCount(), 2);
        EXPECT_EQ(shown(people, u"X_I"), u"1,3"_s);
    }
}

// Each person starts with X_ISzef 100 and gains 10 per visit, so a skipped row would show 100 and
// one visited twice 120. Places 3 and 6 move to department 2 on the way, which leaves 4 of the 6
// in sight.
TEST_P(CurrentRow, AWalkChangesEveryRowOnce) {
    for (const QString &order : {u""_s, u"Nazwisko DESC"_s}) {
        run(u"DELETE FROM OSOBA"_s);
        for (int i = 1; i <= 6; ++i)
            run(u"INSERT INTO OSOBA (Nazwisko, X_IDzial, X_ISzef) VALUES ('%1', 1, 100)"_s.arg(i));
        // narrow() opens people and links the contracts anew, so the table is closed and the old
        // link taken off first.
        people.Close();
        contracts.SetMasterSource(nullptr);
        narrow();
        people.SetSort(order);
        int place = 0;
        for (people.First(); !people.Eof(); people.Next())
            change(people, {{u"X_ISzef"_s, people[u"X_ISzef"].AsInteger() + 10},
                            {u"X_IDzial"_s, ++place % 3 == 0 ? 2 : 1}});
        EXPECT_EQ(select(u"SELECT X_ISzef FROM OSOBA"_s), u"110; 110; 110; 110; 110; 110"_s);
        EXPECT_EQ(people.RecordCount(), 4);
    }
}

TEST_P(CurrentRow, NobodyTakesThePlaceOfOneThatOthersTookAway) {
    const QString deleted = u"DELETE FROM OSOBA WHERE X_I=1"_s,
                  moved = u"UPDATE OSOBA SET X_IDzial=2 WHERE X_I=1"_s;
    const struct {
        const char *what;
        QString change;
        std::function<void()> before = [] {};
    } cases[] = {
        {"deleted", deleted},
        {"moved", moved},
        {"deleted after a rollback", deleted,
         [&] {
             people.Connection()->BeginTrans();
             people.Connection()->RollbackTrans();
         }},
        {"deleted after an own change", deleted,
         [&] {
             ::change(people, {{u"Nazwisko"_s, u"Nowicka"_s}});
         }},
    };
    for (const auto &[what, change, before] : cases) {
        if (GetParam() == Narrowed::byFilter && change.startsWith(u"UPDATE"))
            continue; // the user's own filter: he sees that her department has changed
        SCOPED_TRACE(what);
        // Puts person 1 back under her old key for the next case. The DELETE comes first because
        // she may still exist, as after "moved", and IDENTITY_INSERT lets the statement choose key
        // 1.
        run(u"SET IDENTITY_INSERT OSOBA ON DELETE FROM OSOBA WHERE X_I=1 "
            u"INSERT INTO OSOBA (X_I, Nazwisko, X_IDzial) VALUES (1, 'Nowak', 1) SET IDENTITY_INSERT OSOBA OFF"_s);
        people.Close();
        contracts.SetMasterSource(nullptr);
        narrow();
        people.IsFormActive = true;
        goTo(1);
        before();
        asAnotherProgram(change);
        // The second round asks the same after a walk to the last row: the refusal must not wear
        // off and let Edit or Delete fall on Żak. Until the user moves, the current row is empty,
        // with RecNo -1 and no contracts.
        for (int time = 0; time < 2; ++time) {
            EXPECT_EQ(errorOf([&] { people.Edit(); }), goneRow);
            EXPECT_EQ(errorOf([&] { people.Delete(); }), goneRow);
            EXPECT_TRUE(people[u"X_I"].IsNull() && people.RecNo() == -1);
            EXPECT_EQ(contracts.RecordCount(), 0);
            EXPECT_EQ(people.RecordCount(), 1);
            const TableWalk walk(people);
            people.Last();
        }
        // Next goes to the row that followed the lost one, not past it, and Prior then stops there
        // at the beginning, since nothing stands before Żak any more.
        people.Next();
        EXPECT_EQ(name(), u"Żak"_s);
        people.Prior();
        EXPECT_TRUE(people.Bof() && name() == u"Żak"_s);
    }
}

} // namespace
