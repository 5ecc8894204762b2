/*
 * These tests run user-defined actions that write computed values into a record. AkcjeClick starts
 * from a row of an open query and finds the record through the action's key column, while
 * PozUserActionClick is given a workflow position and the record's key. Both report through their
 * result and mainLastError, and the tests also check what is left behind: filters, edits,
 * transactions and the rows on which the host's tables stand. The fixture keeps the host on
 * another employee than the one whose child is changed.
 */
#include "hr/general_module.h"
#include "interface/table_handles.h"
#include "main/data.h"
#include "main/r_data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

// Nowak has a daughter Ola, Kot a son Jan. A host stands on Kot and sees the children's names in a query.
class ActionsOnRecords : public Staff {
protected:
    // Kot is hired last, so the employees' table stands on him while the query's first row is Ola,
    // a child of Nowak. An action on her therefore has to reach a record outside the host's
    // current employee.
    void SetUp() override {
        Staff::SetUp();
        hire(u"Nowak");
        ola = add(*PDM->DzieciT, {{u"Imie", u"Ola"}, {u"Nazwisko", u"Nowak"}});
        hire(u"Kot");
        add(*PDM->DzieciT, {{u"Imie", u"Jan"}, {u"Nazwisko", u"Kot"}});
        add(*GDM->tblZestawienia, {{u"NAZWA", u"Dzieci"}});
        // The alias Dziecko is what the action's KEY refers to. A handle of 0 means that the query
        // could not be opened.
        children = RApi::OpenQuery(u"SELECT [X_I] AS [Dziecko], [Imie] FROM DZIECI ORDER BY [X_I]"_s, false);
        ASSERT_NE(children, 0) << mainLastError.toStdString();
    }

    // Of the current statement, on the child that the query's row names.
    static void defineAction(Values values) {
        // The given values are set after the defaults, so a caller can replace the name, the table
        // or the key as well.
        RADOTable &actions = *GDM->tblActZest;
        actions.Reopen();
        actions.Insert();
        actions[u"NAZWA"].SetAsString(u"Zmień"_s);
        actions[u"TABLENAME"].SetAsString(u"Członkowie rodziny"_s);
        actions[u"KEY"].SetAsString(u"[Dziecko]"_s);
        for (const auto &[name, value] : values)
            actions.FieldByName(name).SetValue(value);
        actions.Post();
    }
    bool run(bool check = false, const QString &name = u"Zmień"_s) const {
        // AkcjeClick is given a clean message, so what the tests read afterwards comes from this
        // run.
        mainLastError.clear();
        return GDM->AkcjeClick(*RApi::GetTable(children), name, check, false);
    }
    static QStringList names() { return stored(u"SELECT Imie, Nazwisko FROM DZIECI ORDER BY X_I"_s); }

    int ola = 0, children = 0;
};

TEST_F(ActionsOnRecords, AnActionChangesTheRecordThatTheRowNames) {
    // The first value is built from the record and its employee: Ola, a plus, Nowak, and <NOW>,
    // which comes out as 1 here. The employee is the child's own and not Kot, on whom the host
    // stood. The second value is a query without rows, and it leaves the surname as it was instead
    // of emptying it.
    defineAction({{u"CONDITION", u"[Imie]={Imie}"},
                  {u"FIELDNAME", u"Imie"},
                  {u"VALUE", u"{Imie}+'+'+{PRACOWNICY.Nazwisko}+'<NOW>'"},
                  {u"FIELDNAME2", u"Nazwisko"},
                  {u"VALUE2", u"select [Nazwisko] from PRACOWNK where 1=0"}});
    // The filter hides Ola from the host's table, yet the action must find her and put the filter
    // back afterwards.
    PDM->DzieciT->SetFilter(u"[Imie]='Jan'"_s, {}); // the host's
    EXPECT_TRUE(run()) << mainLastError.toStdString();
    EXPECT_EQ(mainLastError, u""_s);
    EXPECT_THAT(names(), ElementsAre(u"Ola+Nowak1|Nowak"_s, u"Jan|Kot"_s));
    // The open query shows the new name without being opened again by the test.
    EXPECT_EQ(RApi::GetTable(children)->FieldByName(u"Imie").AsString(), u"Ola+Nowak1"_s);
    // After a successful action the employees' table stands on the parent of the changed child and
    // no longer on Kot.
    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Nowak"_s);
    EXPECT_EQ(PDM->DzieciT->Filter(), u"[Imie]='Jan'"_s);
    EXPECT_FALSE(PDM->DzieciT->InAction);
}

TEST_F(ActionsOnRecords, ACheckOnlyTellsWhetherTheConditionHolds) {
    defineAction({{u"FIELDNAME", u"Imie"}, {u"VALUE", u"'X'"}});
    // A plain condition is judged for the record of the row, Ola, so one that is true of Jan alone
    // fails. A condition that is a whole SELECT holds when it gives a row, even one about another
    // child. An unknown column counts as not holding and leaves no message.
    const std::pair<QStringView, bool> conditions[] = {
        {u"", true},
        {u"[Imie]='Ola'", true},
        {u"{Imie}='Ola'", true},
        {u"[Imie]='Jan'", false},
        {u"1=0 OR [Imie]='Jan'", false}, // true of another record
        {u"SELECT 1 FROM DZIECI WHERE [Imie]='Jan'", true},
        {u"SELECT 1 WHERE 1=0", false},
        {u"[Nieznana]=1", false},
    };
    for (const auto &[condition, holds] : conditions) {
        change(*GDM->tblActZest, {{u"CONDITION", condition.toString()}});
        EXPECT_EQ(run(true), holds) << condition.toString().toStdString();
        EXPECT_EQ(mainLastError, u""_s);
    }
    // The action still has the condition on the unknown column, so a real run refuses too and
    // changes no name.
    EXPECT_FALSE(run()); // the last one doesn't hold
    // When only checking, an unknown action gives false without a message. A real run reports it,
    // as the next test shows.
    EXPECT_FALSE(run(true, u"Nieznana"_s));
    EXPECT_EQ(mainLastError, u""_s);
    EXPECT_THAT(names(), ElementsAre(u"Ola|Nowak"_s, u"Jan|Kot"_s));
}

TEST_F(ActionsOnRecords, AFailureIsReportedAndChangesNothing) {
    // The second column doesn't exist, so this action fails even when its first value is good.
    // That shows whether the first assignment is undone.
    defineAction(
        {{u"FIELDNAME", u"Imie"}, {u"VALUE", u"'X'"}, {u"FIELDNAME2", u"Nieznana"}, {u"VALUE2", u"1"}});
    // Puts one faulty value into the action, runs it and restores the old value, so each case
    // starts from the same definition. The message is copied before the restoring edit.
    const auto reasonWith = [&](QStringView column, const QString &value) {
        const QString before = GDM->tblActZest->FieldByName(column).AsString();
        change(*GDM->tblActZest, {{column, value}});
        EXPECT_FALSE(run());
        const QString reason = mainLastError;
        change(*GDM->tblActZest, {{column, before}});
        return reason;
    };
    EXPECT_FALSE(run(false, u"Nieznana"_s));
    EXPECT_EQ(mainLastError, u"Nie można zlokalizować żądanej akcji"_s);
    EXPECT_EQ(reasonWith(u"TABLENAME", u"Nieznana"_s), u"Nie można zlokalizować tabeli żądanej akcji"_s);
    EXPECT_TRUE(reasonWith(u"KEY", u"Nieznana"_s).startsWith(u"Problem z wykonaniem żądanej akcji ("_s));
    EXPECT_TRUE(reasonWith(u"VALUE", u"[Nieznana]"_s).startsWith(u"Problem z wykonaniem żądanej akcji ("_s));
    // Here the value itself is valid and the failure comes from the unknown second column.
    EXPECT_TRUE(reasonWith(u"VALUE", u"'Y'"_s).startsWith(u"Problem z wykonaniem żądanej akcji ("_s));
    // No failed run may leave the record open for editing with a half-made change.
    EXPECT_FALSE(PDM->DzieciT->Editing());

    // Locating Nowak brings her child into the detail table, so Delete removes Ola. The query
    // opened earlier still has her row, and its key now leads nowhere.
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s);
    PDM->DzieciT->Delete();
    EXPECT_FALSE(run());
    EXPECT_EQ(mainLastError, u"Problem z odnalezieniem właściwego rekordu"_s);
    EXPECT_THAT(names(), ElementsAre(u"Jan|Kot"_s));
}

// A statement that names groups is theirs, and the administrators'.
TEST_F(ActionsOnRecords, GroupsOfAStatementLimitItsActions) {
    defineAction({{u"FIELDNAME", u"Imie"}, {u"VALUE", u"'X'"}});
    // The user, group and group name are globals, and the rollbacks restore them when the lambda
    // returns. Running as a check keeps the record unchanged.
    const auto runAs = [&](int user, int group) {
        const QScopedValueRollback who(mainUserIde, user), in(mainUserRights, group);
        const QScopedValueRollback groupName(mainUserRightsName, u"Kadry"_s);
        return run(true);
    };
    // With no groups named for the statement, a user of group 50 may run its actions.
    EXPECT_TRUE(runAs(7, 50));
    ExecQuery(u"INSERT INTO UPRZESTSQL (X_I_ZEST, RODZAJ, X_I_GRUPY) SELECT X_I, 1, 51 FROM ZESTAWIENIASQL"_s,
              true, 60);
    // Now group 51 is named, so group 50 is refused and 51 passes. User 1 passes although his
    // group is 50, so it is his number that counts there.
    EXPECT_FALSE(runAs(7, 50));
    EXPECT_TRUE(runAs(7, 51));
    EXPECT_TRUE(runAs(1, 50));
}

class WorkflowPositions : public ActionsOnRecords {
protected:
    // Gives the position's key.
    static int definePosition(const QString &table, const QString &columns, const QString &values) {
        // The position is tied to the newest header through MAX(X_I), which holds because nothing
        // else inserts in between. Columns and values are pasted into the SQL as they are, so a
        // quote within an expression must be doubled: '''Ewa''' is stored as 'Ewa'.
        ExecQuery(u"INSERT INTO OBIEGDOK (Tabela) VALUES ('%1') INSERT INTO POZOBIEGDOK (X_IAction, %2) "
                  u"SELECT MAX(X_I), %3 FROM OBIEGDOK"_s.arg(table, columns, values),
                  true, 60);
        return ParseSQL(u"SELECT MAX(X_I) FROM POZOBIEGDOK"_s, true, 60)->Fields().front()->AsInteger();
    }
};

TEST_F(WorkflowPositions, OneSetsItsColumnsInAnyRecord) {
    // The first column has no value and keeps its content. The second becomes Ola followed by the
    // position's own key.
    const int position = definePosition(u"CZŁONKOWIE RODZINY"_s, u"Pole_1, Pole_2, Wartosc_2"_s,
                                        u"'Nazwisko', 'Imie', '{Imie}+''<POZOBIEGIDE>'''"_s);
    // A successful call must leave an earlier message alone, unlike run, which clears it first.
    mainLastError = u"earlier"_s;
    EXPECT_TRUE(GDM->PozUserActionClick(position, ola));
    EXPECT_EQ(mainLastError, u"earlier"_s);
    EXPECT_THAT(names(), ElementsAre(u"Ola%1|Nowak"_s.arg(position), u"Jan|Kot"_s));
    EXPECT_EQ(mainPozUserActionIde, 0);
    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Kot"_s); // the windows find their rows again

    // The two failures differ: here the position exists but the record doesn't, and below it is
    // the position that is missing, as position was the highest key.
    EXPECT_FALSE(GDM->PozUserActionClick(position, ola + 100));
    EXPECT_EQ(mainLastError, u"Problem z odnalezieniem właściwego rekordu"_s);
    EXPECT_FALSE(GDM->PozUserActionClick(position + 1, ola));
    EXPECT_EQ(mainLastError, u"Nie można zlokalizować żądanej akcji"_s);
}

TEST_F(WorkflowPositions, ARowBeingEnteredThatCantBeStoredIsLeftToTheHost) {
    const int position =
        definePosition(u"CZŁONKOWIE RODZINY"_s, u"Pole_1, Wartosc_1"_s, u"'Imie', '''Ewa'''"_s);
    RADOTable &employees = *PDM->PracownikT;
    // The action would have to move the employees' table, and the unfinished row stands in the
    // way. The call must fail and leave the row in insert mode with what was typed.
    employees.Insert(); // has no name yet
    employees[u"Imie"].SetAsString(u"Jan"_s);
    EXPECT_FALSE(GDM->PozUserActionClick(position, ola));
    EXPECT_EQ(employees.State(), TDataSetState::Insert);
    EXPECT_EQ(employees[u"Imie"].AsString(), u"Jan"_s);
    // An early way out must also switch scroll events and controls back on in the tables of all
    // modules.
    for (const RADOTable *table : tablesOfAllModules())
        EXPECT_FALSE(table->DisableScrollEvents() || table->ControlsDisabled()) << table->Name.toStdString();
}

// The master transacts itself, so both are saved or none.
TEST_F(WorkflowPositions, AMasterIsSavedWithItsDetail) {
    // Registers a user's table as a detail of the children, so changing a toy also involves the
    // child above it.
    ExecQuery(
        u"INSERT INTO USERTABLES (NAME, TABLENAME, KIND, MASTERTABLE, BIN, AUTO, READONLY, ADDON) VALUES "
        u"('Zabawki', 'ZABAWKI', 4, 'CZŁONKOWIE RODZINY', 0, 0, 0, 0)"_s,
        true, 60);
    ASSERT_TRUE(RApi::ConnectDaneX(1) && RApi::OpenTable(u"PRACOWNICY"_s, false) &&
                RApi::OpenTable(u"CZŁONKOWIE RODZINY"_s, false) && RApi::OpenTable(u"ZABAWKI"_s, false))
        << mainLastError.toStdString();
    // The toy is added while Nowak is current, so it belongs to Ola. Moving to Kot afterwards
    // makes the action find the toy's master by itself.
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s);
    RADOTable &toys = *RADOTable::FindTableByName(u"ZABAWKI"_s);
    const int toy = add(toys, {});
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Kot"_s);
    const QString toyOfOla = u"SELECT X_P FROM ZABAWKI WHERE X_IMaster=%1"_s.arg(ola);

    // The value is an expression, so '2+3' is stored as 5.
    EXPECT_TRUE(
        GDM->PozUserActionClick(definePosition(u"Zabawki"_s, u"Pole_1, Wartosc_1"_s, u"'X_P', '2+3'"_s), toy))
        << mainLastError.toStdString();
    EXPECT_THAT(stored(toyOfOla), ElementsAre(u"5"_s));
    // The handler runs when the action begins to edit the master and sets the toy to 8 behind the
    // program's back. The result must be 8 + 1 = 9, so the value has to be computed from the row
    // as it is after that moment. Working from the 5 read earlier would give 6.
    PDM->DzieciT->BeforeEdit = [](TDataSet &) { // another user is a moment faster
        ExecQuery(u"UPDATE ZABAWKI SET X_P=8"_s, false, 60);
        ExecQuery(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s, true, 60);
    };
    EXPECT_TRUE(GDM->PozUserActionClick(
        definePosition(u"Zabawki"_s, u"Pole_1, Wartosc_1"_s, u"'X_P', '{X_P}+1'"_s), toy));
    EXPECT_THAT(stored(toyOfOla), ElementsAre(u"9"_s));
    PDM->DzieciT->BeforeEdit = {};
    // Failing in the master's post shows that the detail goes back with it: the toy stays at 9 and
    // doesn't become 6.
    PDM->DzieciT->BeforePost = [](TDataSet &) { throw Exception(u"Nie dziś"_s); };
    EXPECT_FALSE(
        GDM->PozUserActionClick(definePosition(u"Zabawki"_s, u"Pole_1, Wartosc_1"_s, u"'X_P', '6'"_s), toy));
    EXPECT_EQ(mainLastError, u"Problem z wykonaniem żądanej akcji (Nie dziś)"_s);
    EXPECT_THAT(stored(toyOfOla), ElementsAre(u"9"_s));
    // Both edits and the shared transaction must be closed after the failure, or the next change
    // would run inside them.
    EXPECT_FALSE(PDM->DzieciT->Editing() || toys.Editing() || mainDaneXConnection->InTransaction());
    EXPECT_EQ(PDM->DzieciT->_LFormHandle, 0);
}

} // namespace
