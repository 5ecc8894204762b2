/*
 * Tests how tables and queries are opened, found by name, filtered and closed, and what handle or
 * error text comes back. A refused opening gives 0 and leaves its reason in lastError(). Many
 * tests start from banks, the handle of BANKI that the fixture has opened, and change the data
 * beneath it by SQL to see which calls read anew.
 */
#include "interface/table_host.h"

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::StartsWith;

using Opening = HostWithBanks;

TEST_F(Opening, EverySpellingFindsTheSameTable) {
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    ASSERT_TRUE(succeeded(users));
    EXPECT_EQ(OpenTable(u"użytkownicy", false), users);
    EXPECT_EQ(OpenTableEx(u"Uzytkownicy", false, nullptr), users);
    EXPECT_EQ(OpenIntTable(u"usert", false), users);
    EXPECT_NE(users, banks);
    EXPECT_EQ(walk(users, u"nazwa"), u"ADMIN"_s);
    EXPECT_EQ(textOf(GetTableName, users), u"UŻYTKOWNICY"_s);
    EXPECT_EQ(textOf(GetTableDBName, users), u"USERS"_s);
    EXPECT_THAT(textOf(GetTableSQL, users).toStdString(), HasSubstr("FROM USERS WITH (NOLOCK)"));

    // OpenTableEx took this spelling without the Polish Ż, OpenTable does not. OpenMemTable wants
    // the outward name and OpenIntTable the inner one, so either refuses the name that suits the
    // other.
    EXPECT_TRUE(refusedWith(OpenTable(u"Uzytkownicy", false), u"Brak tabeli o nazwie Uzytkownicy"_s));
    EXPECT_TRUE(refusedWith(OpenMemTable(u"UserT"), u"Brak tabeli o nazwie UserT"_s));
    EXPECT_TRUE(refusedWith(OpenIntTable(u"BANKI", false), u"Brak tabeli o wewnętrznej nazwie BANKI"_s));
    // Auxiliary tables have an empty outward name, and queries an empty one of their own.
    ASSERT_TRUE(OpenQuery(u"SELECT 1", true));
    EXPECT_TRUE(refusedWith(OpenTable(nullptr, false), u"Brak tabeli o nazwie "_s));
    EXPECT_TRUE(refusedWith(OpenIntTable(u"", false), u"Brak tabeli o wewnętrznej nazwie "_s));
}

TEST_F(Opening, TheFourWaysDifferOnAnOpenTable) {
    // One row goes by SQL while the open table still holds four. OpenIntTable and OpenMemTable
    // hand the table back as it stands, so the count stays 4; OpenTable reads again and gives 3.
    onCommon(u"DELETE FROM BANK WHERE Swift='M2' UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    EXPECT_EQ(OpenIntTable(u"BankT", false), banks);
    EXPECT_EQ(OpenMemTable(u"BANKI"), banks);
    EXPECT_EQ(TableRecordCount(banks), 4);
    EXPECT_EQ(OpenTable(u"BANKI", false), banks);
    EXPECT_EQ(TableRecordCount(banks), 3);
    EXPECT_EQ(OpenTableEx(u"BANKI", false, u"[Nr_banku]>'1100'"), banks);
    EXPECT_EQ(walk(banks, u"Swift"), u"MI,RO"_s);
    // An empty condition lifts the one set before, so the count is back at 3.
    EXPECT_EQ(OpenTableEx(u"BANKI", false, u""), banks);
    EXPECT_EQ(TableRecordCount(banks), 3);

    TableClose(banks);
    EXPECT_EQ(TableState(banks), 0);
    // On a closed table OpenMemTable gives one without the rows of the database. The row PA posted
    // there stays in memory, which is why the last query finds SL, MI and RO alone.
    EXPECT_EQ(OpenMemTable(u"BANKI"), banks);
    EXPECT_TRUE(
        succeeded(TableInsert(banks) && SetTableFieldAsString(banks, u"Swift", u"PA") && TablePost(banks)));
    EXPECT_EQ(walk(banks, u"Swift"), u"PA"_s);
    EXPECT_THAT(onCommon(u"SELECT Swift FROM BANK"_s), testing::ElementsAre(u"SL"_s, u"MI"_s, u"RO"_s));
}

TEST_F(Opening, ARefusedConditionDoesNotStayOnTheTable) {
    EXPECT_EQ(OpenTableEx(u"banki", false, u"Nazwa = = 1"), 0);
    EXPECT_THAT(lastError().toStdString(),
                StartsWith("Błąd przy otwieraniu tabeli banki (Błąd otwarcia tabeli"));
    // Opens without a condition and succeeds, so the refused one has not been kept.
    EXPECT_EQ(OpenTable(u"BANKI", false), banks);

    ASSERT_TRUE(TableLocate(banks, u"Swift", variant(u"RO"), false));
    // Done twice because a refused filter left on the table might show only at the next call.
    for (int attempt = 0; attempt < 2; ++attempt) {
        TableFilter(banks, u"", u"Nazwa = = 1");
        EXPECT_TRUE(lastError().endsWith(u" (TableFilter(%1))"_s.arg(banks)));
        EXPECT_EQ(textIn(banks, u"Swift"), u"RO"_s); // open again, on the same row
    }
    EXPECT_EQ(walk(banks, u"Swift"), u"SL,MI,RO,M2"_s);
    // Closed first, since OpenIntTable hands back an open table as it stands and might not notice
    // that BANK is gone.
    TableClose(banks);
    onCommon(u"DROP TABLE BANK"_s);
    EXPECT_EQ(OpenIntTable(u"BankT", false), 0);
    EXPECT_THAT(lastError().toStdString(), StartsWith("Błąd przy otwieraniu wewnętrznej tabeli BankT ("));
}

TEST_F(Opening, QueriesKeepTheirOwnHandlesAndTexts) {
    const int first = OpenQuery(u"SELECT Swift, X_I*10 AS Razy FROM BANK WHERE Nazwa=:Nazwa", true);
    const int second = OpenQuery(u"SELECT Nazwa FROM KALENDAR", false);
    EXPECT_EQ(first, 1000001);
    EXPECT_EQ(second, 1000002);
    EXPECT_EQ(GetTableFieldCount(first), 2);
    EXPECT_EQ(textIn(second, u"Nazwa"), u"Główny"_s);

    // Sets the parameter by its place, counted from 0, and the requery brings it into effect.
    // Miejski fits the banks with X_I 2 and 4, so Razy gives 20 and 40.
    TableSetParam(first, 0, variant(u"Miejski"));
    TableRequery(first);
    EXPECT_EQ(walk(first, u"Razy"), u"20,40"_s);
    SetTableParam(first, u"nazwa", variant(u"Rolny"));
    TableClose(first);
    SetTableParam(first, u"Nazwa", variant(u"Śląski")); // closed: not taken
    // RO is the bank called Rolny: the value set while the query was open counts, the one set
    // after closing does not.
    EXPECT_EQ(walk(first, u"Swift"), u"RO"_s);
    TableSetParam(first, 1, variant(1));
    EXPECT_TRUE(lastError().endsWith(u" (TableSetParam(1000001))"));

    // QueryClose ends queries but leaves a table such as banks open. TableState gives 1 for open,
    // 0 for closed with the handle still valid, and -1 for a handle that no longer exists.
    QueryClose(first);
    QueryClose(banks);
    EXPECT_EQ(TableState(banks), 1);
    EXPECT_EQ(TableState(first), -1);
    // The freed 1000001 is not given out again while the second query lives. Numbering starts
    // afresh once all queries are closed, as the last check shows.
    EXPECT_EQ(OpenQuery(u"SELECT 3", true), 1000003);
    EXPECT_EQ(OpenQuery(u"SELECT * FROM NieMa", true), 0);
    QueryClose(77); // leaves the reason alone
    EXPECT_THAT(lastError().toStdString(),
                StartsWith("Błąd przy otwieraniu zapytania SELECT * FROM NieMa ("));
    QueryClose(second);
    QueryClose(1000003);
    EXPECT_EQ(OpenQuery(u"SELECT 1", true), 1000001);
}

TEST_F(Opening, AQueryRunsOnceAndChangesNothingItself) {
    onCompany(u"CREATE TABLE Kolejka (X_I int IDENTITY PRIMARY KEY, X_J int)"_s);
    // Running this text a second time would insert two more rows, and the walk would give 4,3,2,1.
    const int query = OpenQuery(
        u"INSERT INTO Kolejka VALUES (0), (0) SELECT X_I, X_J FROM Kolejka ORDER BY X_I DESC", false);
    EXPECT_TRUE(succeeded(query));
    EXPECT_EQ(walk(query, u"X_I"), u"2,1"_s);
    EXPECT_THAT(onCompany(u"SELECT X_J FROM Kolejka"_s), testing::ElementsAre(u"0"_s, u"0"_s));
}

// Open queries count as tables of their module, and so shift the places of all tables behind it.
TEST_F(Opening, NoTwoLivingTablesShareAHandle) {
    const int query = OpenQuery(u"SELECT 1", true);
    const int first = OpenIntTable(u"PracownikT", true);
    ASSERT_TRUE(succeeded(first));
    QueryClose(query);
    const int second = OpenTable(u"DZIAŁY", true); // stands where the employees stood a moment ago
    EXPECT_EQ(second, first + 1);
    EXPECT_EQ(textOf(GetTableName, first), u"PRACOWNICY"_s);

    // Frees the module with the employees, so their handle turns to -1, while banks lies outside
    // it and stays open.
    EXPECT_TRUE(FreeDataModule(u"PData"));
    EXPECT_EQ(TableState(first), -1);
    EXPECT_EQ(TableState(banks), 1);
}

TEST_F(HostWithBanks, AQueryRunsOnceAndWritesNothingOfItsOwn) {
    const QStringList versions = onCommon(u"SELECT * FROM VERS"_s);
    EXPECT_NE(OpenQuery(u"SELECT Nazwa FROM BANK", true), 0);
    EXPECT_NE(OpenQuery(u"SELECT Nazwisko FROM PRACOWNK", false), 0);
    // The INSERT ahead of the failing SELECT takes effect. A count of 1 shows that the batch was
    // not tried again after the error.
    EXPECT_EQ(OpenQuery(u"INSERT INTO BANK (Nazwa) VALUES ('Nowy') SELECT Brak FROM BANK", true), 0);
    EXPECT_THAT(lastError().toStdString(), testing::HasSubstr("Invalid column name 'Brak'"));
    EXPECT_THAT(onCommon(u"SELECT COUNT(*) FROM BANK WHERE Nazwa='Nowy'"_s), testing::ElementsAre(u"1"_s));
    EXPECT_EQ(onCommon(u"SELECT * FROM VERS"_s), versions);
}

TEST_F(Host, WithoutAFirmItsTablesSaySo) {
    ASSERT_TRUE(connect() && logInAsAdministrator());
    EXPECT_EQ(OpenTable(u"PRACOWNICY", false), 0);
    EXPECT_THAT(lastError().toStdString(), testing::HasSubstr("Żadna firma nie jest podłączona"));
    EXPECT_EQ(OpenQuery(u"SELECT 1", false), 0);
    EXPECT_THAT(lastError().toStdString(), testing::HasSubstr("Żadna firma nie jest podłączona"));
    // The same table opens once a firm is connected, so the earlier refusal does not stick.
    EXPECT_TRUE(ConnectDaneX(1) && OpenTable(u"PRACOWNICY", false)) << lastError().toStdString();
}

TEST_F(HostWithBanks, ClosingTellsOfWhatWasBeingEntered) {
    // An edit in which no field was set closes without a word. Once Swift has been set, closing
    // leaves a message with the table's outward name in brackets.
    ASSERT_TRUE(TableEdit(banks));
    TableClose(banks);
    EXPECT_EQ(lastError(), QString()) << "nothing had been entered";
    OpenTable(u"BANKI", false);
    ASSERT_TRUE(TableEdit(banks) && SetTableFieldAsString(banks, u"Swift", u"XX"));
    TableClose(banks);
    EXPECT_EQ(lastError(), u"Wprowadzane dane nie zostały zapisane (BANKI)"_s);
}
