/*
 * Checks how an open table keeps up with changes made elsewhere, and what reading it again
 * preserves. Table REFS holds a counter by table name and firm: SetRef raises it, CheckRef
 * compares it with the value the table last knew, and the refreshing calls use it to avoid
 * needless reads. The later tests requery without a key or after an error, reopen against another
 * database or a changed table, and ask for the first and last record.
 */
#include "platform/system/machine.h"
#include "tables/description/create_sql.h"
#include "tables/staff.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

class Refreshing : public Staff {
protected:
    // One row by firm, as "firm|counter". The true makes select read the database in which REFS
    // lives rather than the company's.
    QString counters() {
        return select(u"SELECT X_FIRMIDE, X_LASTREF FROM REFS WHERE X_TABLENAME='OSOBA' ORDER BY 1"_s, true);
    }

    // As another program does it: through connections of its own.
    void changeElsewhere(const QString &sql) {
        // The change and the counter are in two databases and are written separately. The UPDATE
        // adds no row, so the counter must exist already, and it raises the counters of this table
        // for all firms.
        server.open(u"T_dane_1"_s)->execute(sql);
        server.open(u"T_bin"_s)
            ->execute(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1 WHERE X_TABLENAME='OSOBA'"_s);
    }
};

} // namespace

TEST_F(Refreshing, AnothersChangeIsNoticedOnce) {
    people.Open();
    EXPECT_FALSE(people.CheckRef());
    changeElsewhere(u"UPDATE OSOBA SET Nazwisko='Lis' WHERE X_I=3"_s);
    EXPECT_TRUE(people.CheckRef());
    EXPECT_FALSE(people.CheckRef());
    people.SetRef(true); // its own change
    EXPECT_FALSE(people.CheckRef());
    // The counter began at 0, the other program made it 1 and the table's own SetRef made it 2.
    EXPECT_EQ(people.GetLastRef(), 2);

    // The counter goes to 3 here and to 4 by SetRef. Had the table simply taken over 4 as known,
    // the deletion would go unnoticed.
    changeElsewhere(u"DELETE FROM OSOBA WHERE X_I=3"_s);
    people.SetRef(true);
    EXPECT_TRUE(people.CheckRef()) << "its own change hides nobody else's";
}

TEST_F(Refreshing, AnUnmovedCounterCostsOneQueryAndAMovedOneKeepsTheRow) {
    goTo(3);
    statements.clear();
    people._Refresh(false, false);
    EXPECT_EQ(statements.size(), 1);
    // Row 2 goes away before row 3, so a position kept by row number would now be wrong. The key
    // has to lead back to row 3.
    changeElsewhere(u"UPDATE OSOBA SET Nazwisko='Lis' WHERE X_I=3 DELETE FROM OSOBA WHERE X_I=2"_s);
    people._Refresh(false, false);
    EXPECT_EQ(name(), u"Lis"_s);
    changeElsewhere(u"DELETE FROM OSOBA WHERE X_I=3"_s);
    people.CheckedRequery();
    EXPECT_EQ(name(), QString());
}

TEST_F(Refreshing, WhatAnotherEntersDuringAnOpenIsReadAtTheNextLook) {
    // The handler runs when the rows have already been read. The counter must therefore be
    // remembered as it was before reading, or this change would pass for known.
    people.AfterOpen = [this](TDataSet &) {
        changeElsewhere(u"UPDATE OSOBA SET Nazwisko='Lis' WHERE X_I=3"_s);
    };
    people.Open();
    people.CheckedRequery();
    goTo(3);
    EXPECT_EQ(name(), u"Lis"_s);
}

TEST_F(Refreshing, CountersStartAtZeroForEachFirmAndRestInATransaction) {
    // The first call for a firm creates its counter at 0. After the switch to firm 2, CheckRef
    // reports a change, and the next SetRef raises that firm's counter to 1 while firm 1 stays at
    // 0. In a transaction the counter rests unless ForceSetRef is set.
    people.SetRef(true);
    mainFirmaIde = 2;
    EXPECT_TRUE(people.CheckRef());
    people.SetRef(false);
    EXPECT_EQ(counters(), u"1|0; 2|1"_s);
    people.SetTrans(tsOps::tsBegin);
    people.SetRef(false);
    EXPECT_EQ(counters(), u"1|0; 2|1"_s);
    people.ForceSetRef = true;
    people.SetRef(false);
    EXPECT_EQ(counters(), u"1|0; 2|2"_s);
}

TEST_F(Refreshing, WithoutAKeyTheRowNumberIsKept) {
    people.NoIdeField = true;
    people.Last();
    // The table stood on row 4 of 4, so it ends on 3, the last that is left. Prior leads to 2, and
    // after the next deletion the second row is person 4, kowal, where a key would have kept
    // person 3.
    run(u"DELETE FROM OSOBA WHERE X_I=1"_s);
    people._Requery(false, true, false);
    EXPECT_EQ(people.RecNo(), 3);
    people.Prior();
    run(u"DELETE FROM OSOBA WHERE X_I=2"_s);
    people._Requery(false, true, false);
    EXPECT_EQ(name(), u"kowal"_s);
}

TEST_F(Refreshing, AFailedRequeryLeavesTheTableAsItWas) {
    goTo(2);
    run(u"DROP TABLE DZIAL"_s);
    EXPECT_NE(errorOf([&] { people._Requery(false, true, true); }), QString());
    EXPECT_FALSE(people.DisableEvents() || people.ControlsDisabled());
    EXPECT_EQ(name(), u"Kowalski"_s);
}

TEST_F(Refreshing, ReopenFollowsTheLibraryToAnotherCompany) {
    EXPECT_TRUE(contracts.Reopen());
    EXPECT_FALSE(contracts.Reopen());
    server.createDatabase(u"T_dane_2"_s);
    TADOConnection second;
    second.ConnectionString = server.connectionString(u"T_dane_2"_s);
    // Declared after the connection, so it is destroyed first and the global pointer is put back
    // before the connection goes.
    const QScopedValueRollback otherCompany(mainDaneXConnection, &second);
    EXPECT_FALSE(contracts.TableExists());
    run(tables::createWithRows(staff::contracts));
    EXPECT_TRUE(contracts.TableExists());
    EXPECT_TRUE(contracts.Reopen());
    EXPECT_TRUE(contracts.NoRecords());
}

TEST_F(Refreshing, ReopenCreatesAColumnThatIsMissingDespiteTheRecordedVersion) {
    mainApplicationExeName = mainDLLName = programFile();
    contracts.BeforeOpen = [&](TDataSet &) {
        contracts.CreateField(u"Numer"_s, TFieldType::String, 20, true, 0, false);
    };
    contracts.Open();
    EXPECT_EQ(select(u"SELECT X_TABLENAME FROM VERS"_s, true), u"UmowaT"_s);
    contracts.Close();
    // VERS still says that the table is up to date, so the recorded version alone would keep the
    // column from being created.
    run(u"ALTER TABLE UMOWA DROP COLUMN Numer"_s);

    contracts.CRCRestricted = true;
    // Only the start and the end are compared, as the server's own message stands between them.
    EXPECT_THAT(
        errorOf([&] { contracts.Reopen(); }).toStdString(),
        testing::AllOf(testing::StartsWith("Błąd otwarcia tabeli: UMOWA (DM.UmowaT)\r\nInvalid column name"),
                       testing::EndsWith("\r\nZamknij program i spróbuj go uruchomić ponownie")));
    contracts.CRCRestricted = false;
    delete contracts.FindField(u"X_CRC");
    EXPECT_TRUE(contracts.Reopen());
    EXPECT_EQ(shown(contracts, u"Numer"), u",,,"_s);
}

TEST_F(Refreshing, FirstAndLastMeanTheOrderOfTheFirstOpen) {
    people.IndexFieldNames = u"Dzial DESC;Nazwisko"_s; // kowal, Kowalski, Nowak, Żak
    people.PFilter = u"[X_I]<=:Ost"_s;
    people.InitializeParameters = [&](TDataSet &) { people.Parameters[0].Value = 3; };
    people.Open();
    // By X_I person 1 would be first. In the order of the first open it is Kowalski, person 2,
    // because the filter leaves out person 4, and person 3 is last.
    people.SetOrder(u"X_I"_s);
    goTo(1);
    EXPECT_FALSE(people.FirstRecord());
    EXPECT_TRUE(people.GotoFirstLastRecord(flrOps::flrFirst));
    EXPECT_EQ(name(), u"Kowalski"_s);
    goTo(3);
    EXPECT_TRUE(people.LastRecord());

    link(contracts, u"X_IOsoba"_s, people); // no order, and no rows for this person
    contracts.Open();
    EXPECT_TRUE(contracts.LastRecord());
    goTo(2);
    EXPECT_TRUE(contracts.FirstRecord());
    EXPECT_FALSE(contracts.LastRecord());
}
