/*
 * Checks tables that users define themselves: how their rows hang on a master, who may use them,
 * and what happens when a table or field gets a new name. Definitions and rights are entered
 * through the table functions or straight by SQL, then the tables are opened and read as a user
 * would see them. Tests of rights end the session and log in as EWA, because rights hold from the
 * login. A rename has to reach the stored rows, rights, filters, triggers and templates together.
 */
#include "interface/host_with_glasses.h"

using namespace Qt::StringLiterals;

TEST_F(HostWithGlasses, HasATableForEachEmployee) {
    const int glasses = OpenTable(u"OKULARY", false);
    // The row goes to the employee who is current now, so it vanishes from view once Kot is hired
    // and returns with TablePrior.
    add(glasses, {});
    hire(u"Kot");
    EXPECT_EQ(TableRecordCount(glasses), 0);
    TablePrior(employees);
    EXPECT_EQ(TableRecordCount(glasses), 1);
}

TEST_F(HostWithGlasses, RightsToTheTableHoldFromTheLogin) {
    forbidEwaToAddGlasses();
    ApiFinalize();
    ASSERT_TRUE(succeeded(connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
    const int glasses = OpenTable(u"OKULARY", false);
    EXPECT_TRUE(
        refusedWith(TableCanInsert(glasses), u"Nie masz praw do tworzenia nowych pozycji (OKULARY)"_s));
    // Only adding was forbidden, so the other rights must stay as they were.
    EXPECT_TRUE(succeeded(TableCanEdit(glasses)));
}

// Also where the firm has rights of its own.
class HostWhoRenamesATable : public HostWithPricedGlasses, public testing::WithParamInterface<bool> {};

TEST_P(HostWhoRenamesATable, KeepsItsFieldsAndItsRights) {
    add(glasses, {{u"Cena", u"249,50"}});
    forbidEwaToAddGlasses();
    if (GetParam()) {
        // The firm is switched behind the host's back, so the session is started again before the
        // rename.
        onCommon(u"UPDATE FIRM SET LocalRights=1"_s);
        ApiFinalize();
        HostAtWork::SetUp();
    }
    // The glasses shown are those of the current employee, so the employees are opened first, here
    // and after EWA's login.
    OpenTable(u"PRACOWNICY", false);
    const int definitions = OpenTable(u"TABELE UŻYTKOWNIKA", false);
    ASSERT_TRUE(succeeded(TableEdit(definitions) && SetTableFieldAsString(definitions, u"NAME", u"Szkła") &&
                          TablePost(definitions)));
    EXPECT_EQ(textIn(OpenTable(u"SZKŁA", false), u"Razem"), u"249,5"_s);
    // The former name must no longer open anything, or the table would answer to two.
    EXPECT_EQ(OpenTable(u"OKULARY", false), 0);

    ApiFinalize();
    ASSERT_TRUE(succeeded(connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
    OpenTable(u"PRACOWNICY", false);
    glasses = OpenTable(u"SZKŁA", false);
    EXPECT_EQ(textIn(glasses, u"Razem"), u"249,5"_s);
    // The ban was entered for OKULARY; it has to follow the table, and the message gives the new
    // name.
    EXPECT_TRUE(refusedWith(TableCanInsert(glasses), u"Nie masz praw do tworzenia nowych pozycji (SZKŁA)"_s));
}

INSTANTIATE_TEST_SUITE_P(OwnRights, HostWhoRenamesATable, testing::Bool());

// In all firms.
TEST_F(HostWithPricedGlasses, ARenamedFieldKeepsWhatWasEnteredAndWhoMaySeeIt) {
    add(glasses, {{u"Cena", u"249,50"}});
    const int firms = OpenTable(u"FIRMY", false);
    add(firms, {{u"Nazwa", u"Druga"}});
    goToFirm(2);
    hire(u"Kot");
    // The second firm has a database of its own, with its own column to be renamed.
    add(glasses, {{u"Cena", u"100"}});
    goToFirm(1);
    forbidEwaToAddGlasses();
    // The right to the field hangs on the right to the table through X_I_TABLE, so
    // forbidEwaToAddGlasses, which enters the table's right, has to come first.
    onCommon(u"INSERT INTO FDRIGHTS (X_I_TABLE, FIELDNAME, KIND) SELECT X_I, 'Cena', 2 FROM TBRIGHTS WHERE "
             "TABLENAME='OKULARY'"_s);
    // The filter names the field too, so it must be rewritten with it.
    const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, u"");
    ASSERT_TRUE(succeeded(TableLocate(rights, u"TABLENAME", variant(u"OKULARY"), false) &&
                          TableEdit(rights) && SetTableFieldAsString(rights, u"FILTR", u"[Cena]>200") &&
                          TablePost(rights)));

    ASSERT_TRUE(succeeded(changeField(u"Cena", {{u"FIELDNAME", u"Kwota"}})));
    TableRequery(glasses); // it was open all the time
    EXPECT_EQ(textIn(glasses, u"Kwota"), u"249,5"_s);
    // Ilosc is 1 by default, so Razem = 30 shows that the formula already uses Kwota.
    add(glasses, {{u"Kwota", u"30"}});
    EXPECT_EQ(textIn(glasses, u"Razem"), u"30"_s);
    goToFirm(2);
    EXPECT_EQ(textIn(glasses, u"Kwota"), u"100"_s);

    ApiFinalize();
    ASSERT_TRUE(succeeded(connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
    OpenTable(u"PRACOWNICY", false);
    glasses = OpenTable(u"OKULARY", false);
    // Of 249,5 and 30 only the first is above 200, so the filter still works under the new name.
    // The field itself stays hidden from EWA and reads as empty.
    EXPECT_EQ(TableRecordCount(glasses), 1);
    EXPECT_EQ(textIn(glasses, u"Kwota"), QString());
}

// They ask for the table by a SELECT of their own; what stands in quotes is no column.
TEST_F(HostWithPricedGlasses, RightsToOtherTablesFollowANewName) {
    add(glasses, {{u"Cena", u"249,50"}});
    hire(u"Kot");
    forbidEwaToAddGlasses();
    const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, u"");
    // The filter hides employees who have glasses dearer than 200. The first one has a pair for
    // 249,50 and is left out; Kot has none and remains. With the former name the inner SELECT
    // would ask for a column that is gone.
    ASSERT_TRUE(succeeded(TableLocate(rights, u"TABLENAME", variant(u"PRACOWNICY"), false) &&
                          TableEdit(rights) &&
                          SetTableFieldAsString(rights, u"FILTR",
                                                u"[X_I] not in (select [X_IPracownik] from OKULARY where "
                                                u"[Cena]>200) and [Imie] not like '[Cena]'") &&
                          TablePost(rights)));
    ASSERT_TRUE(succeeded(changeField(u"Cena", {{u"FIELDNAME", u"Kwota"}})));
    ApiFinalize();
    ASSERT_TRUE(succeeded(connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
    EXPECT_EQ(walk(OpenTable(u"PRACOWNICY", false), u"Nazwisko"), u"Kot"_s);
}

TEST_F(HostWithPricedGlasses, TriggersOfOtherTablesAndTemplatesFollowANewName) {
    // The trigger belongs to the employees and the template to no table, so a rename that looked
    // only at the glasses' own definitions would miss both.
    onCommon(u"INSERT INTO USERTRIGGERS (TABLENAME, [TRIGGER], [TYPE], ACTIVE, DEF, KOMUNIKAT) VALUES "
             "('PRACOWNICY', 4, 4, 1, 'SELECT 1 WHERE {OKULARY.Cena}>100', 'Za drogie')"_s);
    onCommon(u"INSERT INTO MAKIETY (NAZWA, MAKIETA) VALUES ('0900.rml', '#LOOP Okulary# {OKULARY.Cena}')"_s);
    add(glasses, {{u"Cena", u"249,50"}});
    // Finds the definition by its former name and writes the new one into the same column. The
    // assertions leave only the lambda.
    const auto rename = [](const dadeve_char *table, const dadeve_char *column, const dadeve_char *former,
                           const dadeve_char *name) {
        const int definitions = OpenTable(table, false);
        ASSERT_TRUE(succeeded(TableLocate(definitions, column, variant(former), false) &&
                              TableEdit(definitions) && SetTableFieldAsString(definitions, column, name) &&
                              TablePost(definitions)));
    };
    rename(u"POLA UŻYTKOWNIKA", u"FIELDNAME", u"Cena", u"Kwota");
    // The names change one at a time: {OKULARY.Cena} becomes {OKULARY.Kwota} and then
    // {LUPY.Kwota}.
    EXPECT_EQ(onCommon(u"SELECT DEF FROM USERTRIGGERS"_s),
              QStringList(u"SELECT 1 WHERE {OKULARY.Kwota}>100"_s));
    rename(u"TABELE UŻYTKOWNIKA", u"NAME", u"Okulary", u"Lupy");
    EXPECT_EQ(onCommon(u"SELECT DEF FROM USERTRIGGERS"_s), QStringList(u"SELECT 1 WHERE {LUPY.Kwota}>100"_s));
    // Read after both renames. The loop takes the name as it was entered, Lupy, while the field
    // reference takes it in capitals.
    EXPECT_EQ(onCommon(u"SELECT MAKIETA FROM MAKIETY WHERE NAZWA='0900.rml'"_s),
              QStringList(u"#LOOP Lupy# {LUPY.Kwota}"_s));
}

TEST_F(HostWithGlasses, ATableKeepsItsPlaceWhileItHasRows) {
    add(OpenTable(u"OKULARY", false), {});
    const int tables = OpenTable(u"TABELE UŻYTKOWNIKA", false);
    // KIND and the name change in the same edit. KIND is refused because the table has a row; with
    // KIND back at 1, the new name alone goes through.
    ASSERT_TRUE(succeeded(TableEdit(tables) && SetTableFieldAsInteger(tables, u"KIND", 0) &&
                          SetTableFieldAsString(tables, u"NAME", u"Szkła")));
    EXPECT_TRUE(refusedWith(TablePost(tables), u"Tabela zawiera dane, więc nie można zmienić: KIND"_s));
    ASSERT_TRUE(succeeded(SetTableFieldAsInteger(tables, u"KIND", 1)));
    EXPECT_TRUE(succeeded(TablePost(tables)));
}

// Nobody would ever see such a row again.
TEST_F(HostWithGlasses, NoRowIsStoredUnderAMasterThatDoesNotExist) {
    // The definition goes in by SQL, which lets it name a master table that does not exist. The
    // row can still be begun, and only its post is refused.
    onCommon(u"INSERT INTO USERTABLES (NAME, TABLENAME, KIND, MASTERTABLE, BIN, AUTO, READONLY, ADDON) "
             u"VALUES ('Sieroty', 'SIEROTY', 4, 'Nieznana', 0, 0, 0, 0)"_s);
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    const int orphans = OpenTable(u"SIEROTY", false);
    ASSERT_TRUE(succeeded(TableInsert(orphans)));
    EXPECT_TRUE(refusedWith(TablePost(orphans),
                            u"Nie można zapisać pozycji (SIEROTY) bez zapisanej pozycji nadrzędnej"_s));
}

TEST_F(HostWithGlasses, TheTableIsNotShownWithoutTheModuleOfItsMaster) {
    int glasses = OpenTable(u"OKULARY", false);
    add(glasses, {});
    hire(u"Kot");
    ASSERT_TRUE(succeeded(FreeDataModule(u"PData")));
    // The table is closed first, so that OpenTable has to open it anew and finds its master's
    // module gone.
    TableClose(glasses);
    EXPECT_EQ(OpenTable(u"OKULARY", false), 0);
    EXPECT_TRUE(refusedWith(DoPozUserAction(1, 1), u"Brak modułu danych (DoPozUserAction(1))"_s));
    ASSERT_TRUE(succeeded(CreateDataModule(u"PData")));
    // The module is a new one, so both handles are fetched again before they are used.
    employees = OpenTable(u"PRACOWNICY", false);
    glasses = OpenTable(u"OKULARY", false);
    // Kot, hired last, has no glasses; the first employee has one. The link between the tables
    // works again.
    TableLast(employees);
    EXPECT_EQ(TableRecordCount(glasses), 0);
    TableFirst(employees);
    EXPECT_EQ(TableRecordCount(glasses), 1);
}

TEST_F(HostWithGlasses, FiltersNameWhoeverIsLoggedIn) {
    // <USERIDE> in the filter stands for the number of whoever is logged in, so the same table
    // shows different rows to 1 and to 7.
    onCommon(u"INSERT INTO USERTABLES (NAME, TABLENAME, KIND, BIN, AUTO, READONLY, ADDON, PFILTER) "
             u"VALUES ('Notatki', 'NOTATKI', 0, 0, 1, 0, 0, '[X_P]=<USERIDE>')"_s);
    onCommon(
        u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) SELECT 7, 'EWA', 'tajne', X_IRights FROM USERS"_s);
    // Connecting the firm has to come before the rows: so far NOTATKI is only defined, and the
    // INSERT needs it to exist in the firm's database.
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    onCompany(u"INSERT INTO NOTATKI (X_I, X_P) VALUES (1, 1), (2, 7)"_s);
    EXPECT_EQ(walk(OpenTable(u"NOTATKI", false), u"X_P"), u"1"_s);

    // ADMIN has left a definition half entered.
    ASSERT_TRUE(succeeded(TableInsert(OpenTable(u"TABELE UŻYTKOWNIKA", false))));
    // LoginUser returns the user's number. It has to succeed without ApiFinalize and despite the
    // unfinished entry, and the filter must then use 7 instead of 1.
    EXPECT_EQ(LoginUser(u"EWA", u"tajne"), 7) << lastError().toStdString();
    EXPECT_EQ(walk(OpenTable(u"NOTATKI", false), u"X_P"), u"7"_s);
    // The same unfinished entry must not keep the firm from being connected again.
    ASSERT_TRUE(succeeded(TableInsert(OpenTable(u"TABELE UŻYTKOWNIKA", false))));
    EXPECT_TRUE(succeeded(ConnectDaneX(1)));
}

TEST_F(HostWithGlasses, RunsActionsOfStatementsAndPositionsOfWorkflows) {
    add(OpenTable(u"ZESTAWIENIA SQL", false), {{u"NAZWA", u"Osoby"}});
    // KEY ties a row of the query to a record of TABLENAME, so the query below has to select X_I.
    // VALUE is an expression over the row: Anna gives Anna Maria.
    add(OpenTable(u"AKCJE ZESTAWIEŃ SQL", false), {{u"NAZWA", u"Dopisz"},
                                                   {u"TABLENAME", u"PRACOWNICY"},
                                                   {u"KEY", u"X_I"},
                                                   {u"CONDITION", u"[Imie]='Anna'"},
                                                   {u"FIELDNAME", u"Imie"},
                                                   {u"VALUE", u"{Imie}+' Maria'"}});
    const int people = OpenQuery(u"SELECT X_I, Imie FROM PRACOWNK", false);
    // With true the action is only asked whether it could run. Had it run, Imie would no longer be
    // Anna and the second call would fail; the query shows Maria added once. The third call is
    // refused for just that reason.
    EXPECT_TRUE(succeeded(TableAkcjeClick(people, u"Dopisz", true)));
    EXPECT_TRUE(succeeded(TableAkcjeClick(people, u"Dopisz", false)));
    EXPECT_EQ(textIn(people, u"Imie"), u"Anna Maria"_s);
    EXPECT_TRUE(refusedWith(TableAkcjeClick(people, u"Dopisz", true), u""_s));
    EXPECT_TRUE(
        refusedWith(TableAkcjeClick(people, u"Skreśl", false), u"Nie można zlokalizować żądanej akcji"_s));

    // Wartosc_2 holds an SQL expression, so the name needs quotes of its own: '''Ewa''' is stored
    // as 'Ewa'.
    onCommon(
        u"INSERT INTO OBIEGDOK (Tabela) VALUES ('PRACOWNICY') INSERT INTO POZOBIEGDOK (X_IAction, Pole_2, "
        u"Wartosc_2) SELECT X_I, 'Imie', '''Ewa''' FROM OBIEGDOK"_s);
    const int position = onCommon(u"SELECT X_I FROM POZOBIEGDOK"_s).value(0).toInt();
    EXPECT_TRUE(DoPozUserAction(position, GetTableFieldAsInteger(employees, u"X_I")));
    EXPECT_EQ(textIn(employees, u"Imie"), u"Ewa"_s);
    // Here the position exists and the record does not; in the next call it is the position that
    // is missing, and the message differs.
    EXPECT_TRUE(refusedWith(DoPozUserAction(position, 0), u"Problem z odnalezieniem właściwego rekordu"_s));
    EXPECT_TRUE(refusedWith(DoPozUserAction(0, 1), u"Nie można zlokalizować żądanej akcji"_s));
}

// The masters go to the record, so its computed field sees its own row.
TEST_F(HostWithPricedGlasses, APositionChangesTheGlassesOfAnotherEmployee) {
    add(glasses, {{u"Cena", u"249,50"}, {u"Ilosc", u"2"}});
    // The number is taken before Kot is hired, because afterwards the pair is no longer among the
    // rows shown.
    const int pair = GetTableFieldAsInteger(glasses, u"X_I");
    hire(u"Kot");

    onCommon(u"INSERT INTO OBIEGDOK (Tabela) VALUES ('OKULARY') INSERT INTO POZOBIEGDOK (X_IAction, Pole_1, "
             u"Wartosc_1) SELECT X_I, 'Ilosc', '1' FROM OBIEGDOK"_s);
    EXPECT_TRUE(DoPozUserAction(onCommon(u"SELECT X_I FROM POZOBIEGDOK"_s).value(0).toInt(), pair))
        << lastError().toStdString();
    // Ilosc goes from 2 to 1, so Razem falls from 499 to 249,5: it was computed from the pair's
    // own price.
    EXPECT_EQ(onCompany(u"SELECT Ilosc, Razem FROM OKULARY"_s).join(u','), u"1|249,5"_s);
    // The action had to visit another employee, but whoever works here must find Kot still
    // current.
    EXPECT_EQ(textIn(employees, u"Nazwisko"), u"Kot"_s);
}
