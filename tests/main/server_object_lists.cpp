/*
 * Checks when procedures, functions and views are installed in the common database and in a firm,
 * and when they are left alone. A test changes the stored scripts, the stored version or the
 * objects themselves, connects the company again and looks at what the firm's database then holds.
 * The library's own objects come with a lower stored version or a set-up, whereas users' scripts
 * from USERFUNCS and USERVIEWS are compared at each connection. Most tests therefore need
 * connectCompany after every change, as nothing reaches the firm before it.
 */
#include "main/connected_modules.h"
#include "main/setup.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

class Installing : public ConnectedModules {
protected:
    static void addUserRoutine(const QString &name, int kind, const QString &script) {
        ExecQuery(u"INSERT INTO USERFUNCS ([Nazwa],[Rodzaj],[Funkcja]) VALUES (:Name,:Kind,:Script)"_s,
                  {{u"Name"_s, name}, {u"Kind"_s, kind}, {u"Script"_s, script}}, true, 60);
    }
    // The version is kept in the common database. With 9 there, the next connection takes the
    // library for newer and installs its objects; the count makes sure that there was a row to
    // change.
    static void makeCompanyOlder() {
        ASSERT_EQ(onCommon(u"UPDATE VERS SET [VER_MAJOR]=9 WHERE [X_TABLENAME]='StoredProcT'"_s), 1);
    }
    static void setUpCompany() {
        ::Setup([](const QString &) {}).addCompany(Installation::firmName.toString());
    }
    // Goes by the name alone, so a table that bears a function's name counts too.
    static bool companyHas(const QString &object) {
        return !rowsOf(u"SELECT name FROM sysobjects WHERE name='%1'"_s.arg(object), false).isEmpty();
    }
};

} // namespace

TEST_F(Installing, TheSetUpLeavesEveryObjectAndNoConnectionRepeatsIt) {
    EXPECT_EQ(DM->ZAStoredProc->entries.size(), 18);
    EXPECT_EQ(DM->ZAView->entries.size(), 0);
    EXPECT_EQ(DM->ZAFunc->entries.size(), 60);
    const QString objects = u"SELECT name FROM sysobjects WHERE type IN ('P','FN') ORDER BY name"_s;
    EXPECT_EQ(rowsOf(objects).join(u' '),
              u"fn_Byte fn_Kod fn_Ord fn_Podsw GetNextI SetLock SetRefs WriteProgramIni WriteSystemIni"_s);
    connectCompany();
    // The types P and FN leave out views and functions that return tables, so this is fewer than
    // the entries of the lists.
    EXPECT_EQ(rowsOf(objects, false).size(), 4 + 54);

    // With the version up to date a connection doesn't miss the function; only the set-up installs
    // regardless of it.
    onCompany(u"DROP FUNCTION fn_Max"_s);
    connectCompany();
    EXPECT_FALSE(companyHas(u"fn_Max"_s));
    setUpCompany();
    EXPECT_TRUE(companyHas(u"fn_Max"_s));

    onCompany(u"DROP FUNCTION fn_Max"_s);
    makeCompanyOlder();
    // NoCreate outweighs even an older version.
    NoCreate = true;
    connectCompany();
    EXPECT_FALSE(companyHas(u"fn_Max"_s));
}

TEST_F(Installing, ANewerLibraryBringsUsersObjectsAndColumnsOnce) {
    connectCompany();
    // An object of this name is no longer wanted in a firm and has to go with the update, just as
    // the dropped column has to return.
    onCompany(u"CREATE PROCEDURE DPKartyPracy AS SELECT 1"_s);
    onCompany(u"ALTER TABLE HISTORIA DROP COLUMN BDo"_s);
    // The name tries the quoting: within brackets a closing bracket is doubled. In the text,
    // dane_0 and <BIN> have to become the names of the firm's and the common database.
    addUserRoutine(
        u"O'Neil [1]"_s, 0,
        u"CREATE FUNCTION [O'Neil [1]]]() RETURNS varchar(50) AS\nBEGIN RETURN 'dane_0 <BIN>' END"_s);
    addUserRoutine(u"Own"_s, 1, u"CREATE PROCEDURE Own AS SELECT 7"_s);
    addUserRoutine(u"Other"_s, 2, u"CREATE PROCEDURE Other AS SELECT 7"_s);
    // A user's function can't displace a built-in one: the call below passes an argument, which
    // this one wouldn't take.
    addUserRoutine(u"fn_Kod_Chor"_s, 0, u"CREATE FUNCTION fn_Kod_Chor() RETURNS int AS BEGIN RETURN 1 END"_s);
    addUserRoutine(u"fn_Podziel"_s, 0, u"CREATE nonsense"_s);
    onCommon(u"INSERT INTO USERVIEWS ([Nazwa],[Funkcja]) "
             u"VALUES ('Firmy', 'CREATE VIEW Firmy AS SELECT Nazwa FROM <BIN>.FIRM')"_s);
    makeCompanyOlder();
    ASSERT_TRUE(DM->ConnectBinToSQLServer());
    connectCompany();

    EXPECT_THAT(rowsOf(u"SELECT dbo.[O'Neil [1]]](), dbo.fn_Kod_Chor(1), Nazwa FROM Firmy"_s, false),
                ElementsAre(u"dane_1 Kadry_bin.dbo|A|Żuraw"_s));
    EXPECT_EQ(failureOf([] { rowsOf(u"SELECT BDo FROM HISTORIA"_s, false); }), QString());
    EXPECT_TRUE(companyHas(u"Own"_s));
    EXPECT_FALSE(companyHas(u"Other"_s) || companyHas(u"DPKartyPracy"_s));

    // A user's broken script is no reason to install everything at each connection.
    onCompany(u"DROP PROCEDURE Own"_s);
    connectCompany();
    EXPECT_FALSE(companyHas(u"Own"_s));
}

TEST_F(Installing, WhatUsersWriteReachesAFirmWithItsNextConnection) {
    connectCompany();
    addUserRoutine(u"fn_Stawka"_s, 0, u"CREATE FUNCTION fn_Stawka() RETURNS int AS BEGIN RETURN 5 END"_s);
    // Also the name of a built-in function, this time without a newer version; the built-in one
    // has to stay.
    addUserRoutine(u"fn_Max"_s, 0, u"CREATE FUNCTION fn_Max() RETURNS int AS BEGIN RETURN 5 END"_s);
    onCommon(
        u"INSERT INTO USERVIEWS ([Nazwa],[Funkcja]) VALUES ('Wizyty', 'CREATE VIEW Wizyty AS SELECT N FROM "
        u"WIZYTA')"_s);
    const QString built = u"SELECT dbo.fn_Max(2,3)"_s, rate = u"SELECT dbo.fn_Stawka()"_s;
    const QStringList before = rowsOf(built, false);
    connectCompany();
    EXPECT_THAT(rowsOf(rate, false), ElementsAre(u"5"_s));
    EXPECT_EQ(rowsOf(built, false), before);
    // WIZYTA doesn't exist yet, so the view can't be made. It is tried again at later connections
    // until it succeeds.
    EXPECT_FALSE(companyHas(u"Wizyty"_s));

    onCompany(u"CREATE TABLE WIZYTA (N int)"_s);
    onCommon(u"UPDATE USERFUNCS SET [Funkcja]=REPLACE([Funkcja],'5','7') WHERE [Nazwa]='fn_Stawka'"_s);
    connectCompany();
    EXPECT_THAT(rowsOf(rate, false), ElementsAre(u"7"_s));
    EXPECT_TRUE(companyHas(u"Wizyty"_s));
    // The script is the same as at the last success, so the view isn't made again.
    onCompany(u"DROP VIEW Wizyty"_s);
    connectCompany();
    EXPECT_FALSE(companyHas(u"Wizyty"_s)) << "nothing has changed";

    mainLastError.clear();
    onCommon(u"UPDATE USERFUNCS SET [Funkcja]='CREATE nonsense' WHERE [Nazwa]='fn_Stawka'"_s);
    connectCompany();
    EXPECT_TRUE(mainLastError.startsWith(u"fn_Stawka: ")) << mainLastError.toStdString();
    // The new script fails, yet the function from the last good one still answers.
    EXPECT_THAT(rowsOf(rate, false), ElementsAre(u"7"_s));
}

TEST_F(Installing, WhatUsersDeleteOrRenameLeavesAFirmWithItsNextConnection) {
    const QString function = u"CREATE FUNCTION %1() RETURNS int AS BEGIN RETURN 5 END"_s;
    for (const QString &name : {u"fn_Stawka"_s, u"fn_Premia"_s, u"fn_Zmieniona"_s})
        addUserRoutine(name, 0, function.arg(name));
    onCommon(u"INSERT INTO USERVIEWS ([Nazwa],[Funkcja]) VALUES ('Osoby', 'CREATE VIEW Osoby AS SELECT X_I "
             u"FROM PRACOWNK')"_s);
    connectCompany();
    onCompany(function.arg(u"fn_Administratora"_s));
    onCompany(u"DROP FUNCTION fn_Zmieniona"_s);
    // The function now returns 6 and not 5, so it is no longer the one that was installed, and
    // deleting its script must not remove it.
    onCompany(function.arg(u"fn_Zmieniona"_s).replace(u'5', u'6')); // by the site's administrator

    // A rename in both the name and the script: the new function comes and the former one goes.
    onCommon(
        u"UPDATE USERFUNCS SET [Nazwa]='fn_Dodatek', [Funkcja]=REPLACE([Funkcja],'fn_Premia','fn_Dodatek') "
        u"WHERE [Nazwa]='fn_Premia'"_s);
    onCommon(u"DELETE FROM USERFUNCS WHERE [Nazwa] IN ('fn_Stawka','fn_Zmieniona')"_s);
    onCommon(u"DELETE FROM USERVIEWS"_s);
    connectCompany();
    for (const QString &gone : {u"fn_Stawka"_s, u"fn_Premia"_s, u"Osoby"_s})
        EXPECT_FALSE(companyHas(gone)) << gone.toStdString();
    // What stays has a script, was changed on the spot, never came from a script, or is built in.
    for (const QString &stays : {u"fn_Dodatek"_s, u"fn_Zmieniona"_s, u"fn_Administratora"_s, u"fn_Max"_s})
        EXPECT_TRUE(companyHas(stays)) << stays.toStdString();
    onCommon(u"DELETE FROM USERFUNCS"_s);
    connectCompany();
    EXPECT_FALSE(companyHas(u"fn_Dodatek"_s));
}

TEST_F(Installing, AFunctionThatIsRenamedInTwoStepsLeavesNoFormerOne) {
    // The comment before CREATE and the prefix dbo. must not mislead the search for the name that
    // the script really creates.
    addUserRoutine(
        u"fn_Stawka"_s, 0,
        u"-- CREATE VIEW Stawki\nCREATE FUNCTION dbo.fn_Stawka() RETURNS int AS BEGIN RETURN 5 END"_s);
    connectCompany();
    // Only the name in the list changes; the script still makes fn_Stawka. That name has to be
    // remembered, or the next step would leave the function behind.
    onCommon(u"UPDATE USERFUNCS SET [Nazwa]='fn_Kwota'"_s);
    connectCompany();
    EXPECT_THAT(rowsOf(u"SELECT dbo.fn_Stawka()"_s, false), ElementsAre(u"5"_s));
    onCommon(u"UPDATE USERFUNCS SET [Funkcja]=REPLACE([Funkcja],'fn_Stawka','fn_Kwota')"_s);
    connectCompany();
    EXPECT_THAT(rowsOf(u"SELECT dbo.fn_Kwota()"_s, false), ElementsAre(u"5"_s));
    EXPECT_FALSE(companyHas(u"fn_Stawka"_s));
}

TEST_F(Installing, WhatFailedIsTriedAgainAtTheNextConnection) {
    connectCompany();
    // fn_Max can't be made while a table has its name, but fn_PozFtr can, so one failure must not
    // stop the rest.
    onCompany(u"DROP FUNCTION fn_Max; DROP FUNCTION fn_PozFtr; CREATE TABLE fn_Max (A int)"_s);
    makeCompanyOlder();
    DM->freeServerObjectLists(); // as a host does
    connectCompany();
    EXPECT_TRUE(companyHas(u"fn_PozFtr"_s));

    // The table of that name is in the function's way.
    const QString told = failureOf(setUpCompany);
    EXPECT_TRUE(told.contains(u"fn_Max: There is already an object")) << told.toStdString();
    EXPECT_TRUE(companyHas(u"fn_PozFtr"_s));

    // The version isn't lowered again: after a failure the installation still counts as
    // unfinished, so a plain connection completes it.
    onCompany(u"DROP TABLE fn_Max"_s);
    connectCompany();
    EXPECT_TRUE(companyHas(u"fn_Max"_s));
}

TEST_F(Installing, OldServersAndOldDatabasesGetWhatTheyLack) {
    onCommon(u"DROP TABLE USERVIEWS; ALTER TABLE USERFUNCS DROP COLUMN Rodzaj"_s);
    onCommon(u"INSERT INTO USERFUNCS ([Nazwa]) VALUES ('Own')"_s);
    ASSERT_TRUE(DM->ConnectBinToSQLServer()) << mainDatabaseError.toStdString();
    // The row without a kind is read all the same, and users' routines come before the library's.
    EXPECT_EQ(DM->ZAFunc->entries.front().Name, u"Own"_s);

    // DATEFROMPARTS came with SQL Server 2012, so for this server the library adds a function of
    // its own: 61 instead of 60, plus the user's one. Scripts that need it have to call it in
    // place of the server's.
    const QScopedValueRollback old(ServerInfo, u"Microsoft SQL Server 2008 R2 (SP3) - 10.50.6000.34"_s);
    // The lists depend on the server's version, so they have to be built again after it changes.
    DM->CreateFunctions();
    ASSERT_EQ(DM->ZAFunc->entries.size(), 1 + 61);
    EXPECT_TRUE(DM->ZAFunc->entries[49].SQL.join(u' ').contains(u"dbo.fn_DateFromParts(2009,1,1)"));
    makeCompanyOlder();
    connectCompany();
    EXPECT_THAT(rowsOf(u"SELECT CONVERT(varchar, dbo.fn_DateFromParts(2009,2,13), 112)"_s, false),
                ElementsAre(u"20090213"_s));
}
