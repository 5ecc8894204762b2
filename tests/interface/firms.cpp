#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class HostWithFirms : public HostWhoPays {
protected:
    static int addFirm(const dadeve_char *name) {
        const int firms = OpenTable(u"FIRMY", false);
        EXPECT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", name) &&
                              TablePost(firms)));
        return GetTableFieldAsInteger(firms, u"X_I");
    }
    static bool setOfFirm(int firm, const dadeve_char *column, bool value) {
        const int firms = OpenTable(u"FIRMY", false);
        return TableLocate(firms, u"X_I", variant(firm), false) && TableEdit(firms) &&
               SetTableFieldAsBoolean(firms, column, value) && TablePost(firms);
    }
};

} // namespace

TEST_F(HostWithFirms, AddsAFirmThatItCanWorkIn) {
    EXPECT_TRUE(FreePolaSys()); // as the guide tells hosts to do
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(TableInsert(firms)) << lastError().toStdString();
    EXPECT_TRUE(SetTableFieldAsString(firms, u"Nazwa", u"Łoś"));
    EXPECT_FALSE(SetTableFieldAsString(firms, u"NIP", u"526-025-02-75"));
    EXPECT_EQ(lastError(), u"Niepoprawny numer NIP (SetTableFieldAsString(%1,NIP))"_s.arg(firms));
    EXPECT_TRUE(SetTableFieldAsString(firms, u"NIP", u"526-025-02-74"));
    EXPECT_TRUE(SetTableFieldAsString(firms, u"KontoZus", u"56 6000 0002 0260 0152 6025 0274"));
    EXPECT_FALSE(TablePost(firms));
    EXPECT_EQ(lastError(), u"Liczba kontrolna w koncie ZUS (pierwsze dwie cyfry) jest nieprawidłowa"_s);
    EXPECT_TRUE(SetTableFieldAsString(firms, u"KontoZus", u"55 6000 0002 0260 0152 6025 0274"));
    ASSERT_TRUE(TablePost(firms)) << lastError().toStdString();
    EXPECT_EQ(GetTableFieldAsInteger(firms, u"X_I"), 2);
    EXPECT_EQ(textOf(GetTableFieldAsString, firms, u"Kraj"), u"Polska"_s);

    const QString allAccounts = u"SELECT [X_IFirma],[Nazwa],[Domyslny] FROM BANKACC ORDER BY [X_I]"_s;
    EXPECT_THAT(onCommon(allAccounts), ElementsAre(u"1|Główny|1"_s, u"2|Główny|1"_s));
    const int accounts = OpenTable(u"RACHUNKI BANKOWE", false);
    ASSERT_TRUE(TableInsert(accounts)) << lastError().toStdString();
    EXPECT_TRUE(SetTableFieldAsString(accounts, u"Nazwa", u"Płace"));
    EXPECT_TRUE(SetTableFieldAsString(accounts, u"Konto", u"94109015220000000052255177"));
    EXPECT_TRUE(SetTableFieldAsBoolean(accounts, u"Domyslny", true));
    ASSERT_TRUE(TablePost(accounts)) << lastError().toStdString();
    EXPECT_THAT(onCommon(allAccounts), ElementsAre(u"1|Główny|1"_s, u"2|Główny|0"_s, u"2|Płace|1"_s));
    EXPECT_THAT(onCommon(u"SELECT [X_TABLENAME] FROM LOCKS"_s), testing::IsEmpty());

    ASSERT_TRUE(ConnectDaneX(2)) << lastError().toStdString();
    EXPECT_NE(OpenTable(u"PRACOWNICY", false), 0) << lastError().toStdString();
    onCommon(u"DELETE FROM Kraje"_s);
    ApiFinalize();
    ASSERT_TRUE(connect());
    ASSERT_EQ(logInAsAdministrator(), 1) << lastError().toStdString();
    EXPECT_EQ(TableRecordCount(OpenTable(u"KRAJE", false)), 246);
}

TEST_F(HostWithFirms, ANewFirmDoesNotReplacePeopleWhoseFirmIsMissing) {
    ASSERT_EQ(addFirm(u"Druga"), 2);
    onCommon(u"INSERT INTO Kadry_dane_2.dbo.PRACOWNK (Nazwisko, Imie) VALUES ('Żak', 'Ewa'); "
             "DELETE FROM FIRM WHERE X_I=2"_s); // as when yesterday's common database was restored
    EXPECT_EQ(addFirm(u"Druga"), 3);
    EXPECT_THAT(onCommon(u"SELECT Nazwisko FROM Kadry_dane_2.dbo.PRACOWNK"_s), ElementsAre(u"Żak"_s));
}

TEST_F(HostWithFirms, AHalfEnteredFirmIsGivenUpWithTheChange) {
    ASSERT_EQ(addFirm(u"Druga"), 2);
    const int firms = OpenTable(u"FIRMY", false);
    for (const dadeve_char *name : {u"", u"Połowa"}) {
        ASSERT_TRUE(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", name));
        EXPECT_TRUE(succeeded(ConnectDaneX(2)));
        EXPECT_THAT(onCommon(u"SELECT Nazwa FROM FIRM WHERE X_I>1"_s), ElementsAre(u"Druga"_s));
    }
}

TEST_F(HostWithFirms, WhatHeOpenedInOneFirmEndsThere) {
    addFirm(u"Druga");
    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    hire(u"Lis", u"Jan");
    hire(u"Żak", u"Ewa");
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    const int query = OpenQuery(u"UPDATE PRACOWNK SET Imie='Obcy' SELECT X_I FROM PRACOWNK", false);
    const int common = OpenQuery(u"SELECT Nazwa FROM FIRM", true);
    const int employees = OpenTable(u"PRACOWNICY", false);
    TableFilter(employees, u"", u"[Nazwisko]='Lis'");
    ASSERT_TRUE(succeeded(query != 0 && common != 0));

    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    EXPECT_EQ(walk(employees, u"Imie"), u"Jan,Ewa"_s);
    TableRequery(query);
    EXPECT_EQ(lastError(), u"Błędny uchwyt tabeli (TableRequery(%1))"_s.arg(query));
    EXPECT_EQ(walk(common, u"Nazwa"), u"Żuraw,Druga"_s);
    TableRequery(employees);
    EXPECT_EQ(walk(employees, u"Imie"), u"Jan,Ewa"_s);
    const int next = OpenQuery(u"SELECT 1", false);
    QueryClose(query); // he may still do so, and closes no other
    EXPECT_EQ(TableRecordCount(next), 1);
}

// Another program deletes the firm in which he works, and adds one that gets its number.
TEST_F(HostWithFirms, NothingOfHisLandsInTheNextFirm) {
    addFirm(u"Druga");
    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    const int employees = OpenTable(u"PRACOWNICY", false);
    ASSERT_TRUE(succeeded(TableInsert(employees) && SetTableFieldAsString(employees, u"Nazwisko", u"Lis") &&
                          SetTableFieldAsString(employees, u"Imie", u"Jan")));
    onCommon(u"DROP DATABASE Kadry_dane_2"_s);
    onCommon(u"CREATE DATABASE Kadry_dane_2"_s);
    onCommon(u"CREATE TABLE Kadry_dane_2.dbo.PRACOWNK (X_I int, Nazwisko varchar(30))"_s);
    EXPECT_TRUE(
        refusedWith(TablePost(employees),
                    u"Cannot open database \"Kadry_dane_2\" requested by the login. The login failed."_s));
    EXPECT_THAT(onCommon(u"SELECT Nazwisko FROM Kadry_dane_2.dbo.PRACOWNK"_s), testing::IsEmpty());

    EXPECT_EQ(walk(OpenTable(u"FIRMY", false), u"Nazwa"), u"Żuraw,Druga"_s) << "to choose another";
    EXPECT_EQ(logInAsAdministrator(), 1) << lastError().toStdString();
    EXPECT_TRUE(succeeded(ConnectDaneX(1)));
    EXPECT_EQ(TableRecordCount(OpenTable(u"PRACOWNICY", false)), 0);
}

TEST_F(HostWithFirms, EmployersThatCountAsFirmsStayInTheirFirm) {
    addFirm(u"Druga");
    ASSERT_TRUE(succeeded(setOfFirm(2, u"LocalDef", true)));
    for (const dadeve_char *option : {u"Pracodawcy", u"PracAsFirm"})
        WriteProgramIniBool(u"Zaawansowane/2", option, true);
    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    const int employees = OpenTable(u"PRACOWNICY", false);
    EXPECT_EQ(GetTableFieldAsInteger(employees, u"X_IPCD"), 0);
    EXPECT_EQ(lastError(), QString());
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    EXPECT_TRUE(succeeded(OpenTable(u"PRACOWNICY", false) == employees));
}

TEST_F(HostWithFirms, DefinitionsOfItsOwnAreThoseOfTheDayOnWhichTheFirmTakesThem) {
    addComponent(u"Zasadnicza", 1, 1);
    ASSERT_TRUE(succeeded(setOfFirm(1, u"LocalDef", true) && ConnectDaneX(1)));
    onCommon(u"DELETE FROM SKLADNIK; DELETE FROM ANGAZ"_s);
    EXPECT_EQ(walk(OpenTable(u"SKŁADNIKI", false), u"Nazwa"), u"Zasadnicza"_s);
    EXPECT_GT(TableRecordCount(OpenTable(u"ANGAŻE", false)), 0) << "looked at for the first time";
}

TEST_F(HostWithFirms, ListsKeepTheMeaningOfTheirComponents) {
    const int pay = addComponent(u"Zasadnicza", 1, 1);
    hireBorn(1985, 5000);
    define(u"Płace", {pay});
    addRegister();
    openLists();
    payList(dateOf(2024, 4, 10));
    ASSERT_TRUE(setOfFirm(1, u"LocalDef", true)) << lastError().toStdString();
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    const int components = OpenTable(u"SKŁADNIKI", false);
    ASSERT_TRUE(succeeded(TableEdit(components)));
    const QString lock = u"SELECT X_FIRMIDE FROM LOCKS WHERE X_TABLENAME='SKLADNIK' AND X_IDE=%1"_s.arg(pay);
    EXPECT_THAT(onCommon(lock), ElementsAre(u"1"_s));
    ASSERT_TRUE(
        succeeded(SetTableFieldAsString(components, u"Nazwa", u"Godzinowa") && TablePost(components)));

    EXPECT_FALSE(setOfFirm(1, u"LocalDef", false));
    EXPECT_EQ(lastError(), u"Nie można zmienić lokalnych definicji naliczania: listy płac tej firmy używają "
                           "pozycji, których tam brakuje lub które znaczą co innego (Godzinowa)"_s);
    TableCancel(OpenTable(u"FIRMY", false));
    ASSERT_TRUE(succeeded(TableEdit(components) &&
                          SetTableFieldAsString(components, u"Nazwa", u"Zasadnicza") &&
                          TablePost(components)));
    EXPECT_TRUE(succeeded(setOfFirm(1, u"LocalDef", false)));
}
