// Ways by which a user could get more than his group may do.

#include "interface/beside_ewa.h"
#include "interface/pay_list_host.h"
#include "interface/printed_page.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Nowak was paid 5,000.00 in March 2024.
class RoadsAroundRights : public BesideEwa<HostWhoPays> {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        hire(u"Nowak", u"Anna");
        signContract(dateOf(2024, 1, 1), 5000);
        define(u"Główna", {basicPay});
        addRegister();
        openLists();
        payList(dateOf(2024, 3, 29));
    }

    QString storedPay() const { return onCompany(u"SELECT CAST(WW AS int) FROM POZLSKL"_s).join(u','); }

    int basicPay = 0;
};

} // namespace

TEST_F(RoadsAroundRights, WhoMayNotChangeGroupsWritesNoSql) {
    const auto mayWrite = [](const char16_t *name) {
        const int table = *name == u'_' ? OpenIntTable(name + 1, false) : OpenTable(name, false);
        EXPECT_TRUE(succeeded(table));
        const bool inserts = TableInsert(table);
        TableCancel(table);
        return inserts;
    };
    const auto registers = {u"POLA UŻYTKOWNIKA",
                            u"WYZWALACZE UŻYTKOWNIKA",
                            u"WIDOKI UŻYTKOWNIKA",
                            u"FUNKCJE UŻYTKOWNIKA",
                            u"TABELE UŻYTKOWNIKA",
                            u"OBIEG DOKUMENTÓW",
                            u"_PozUserActsT",
                            u"ZESTAWIENIA SQL",
                            u"AKCJE ZESTAWIEŃ SQL",
                            u"_UserPracT",
                            u"WYJĄTKI ZAMYKANIA EWIDENCJI"};
    workWithout({u"BANKI"});
    for (const char16_t *name : registers)
        EXPECT_TRUE(mayWrite(name)) << QString::fromUtf16(name).toStdString();
    workAgainWithout({u"GRUPY PRAW DOSTĘPU"});
    for (const char16_t *name : registers)
        EXPECT_FALSE(mayWrite(name)) << QString::fromUtf16(name).toStdString();
    EXPECT_TRUE(mayWrite(u"_MakT")) << "templates can only read";
}

TEST_F(RoadsAroundRights, AFilterDoesNotEndTheConditionOfTheRights) {
    workWithout({u"PRACOWNICY"});
    const int employees = OpenTable(u"PRACOWNICY", false);
    for (const char16_t *condition : {u"[X_I]=0) OR (1=1", u"[X_I]=0) OR 1=1 --"}) {
        TableFilter(employees, u"", condition);
        EXPECT_NE(lastError(), QString());
        EXPECT_EQ(TableRecordCount(employees), 0);
    }
}

TEST_F(RoadsAroundRights, ATemplateChangesNothing) {
    const QString change = u"UPDATE Kadry_bin.dbo.USERS SET Imie='%1'"_s;
    const QStringList lines = {
        u"[$SQL{%1; SELECT 'a'}]"_s.arg(change.arg(u"A")),
        u"[$SQL{%1; COMMIT; %1; SELECT 'b'}]"_s.arg(change.arg(u"B")),
        u"[$SQL{EXEC('%1; COM'+'MIT; %1')}]"_s.arg(change.arg(u"C").replace(u'\'', u"''"_s)),
        u"[$SQL{DROP DATABASE Kadry_dane_1}]"_s,
        u"{^SQL}%1; SELECT 'd'"_s.arg(change.arg(u"D")),
        u"[$SQL{SELECT Nazwisko FROM PRACOWNK}]"_s,
    };
    ASSERT_TRUE(succeeded(CreateMakiety()));
    const int documents = OpenIntTable(u"MakietyT", false), templates = OpenIntTable(u"MakT", false);
    ASSERT_TRUE(succeeded(TableInsert(documents) && SetTableFieldAsString(documents, u"Dokument", u"List") &&
                          TablePost(documents)));
    ASSERT_TRUE(TableLocate(templates, u"NAZWA", variant(u"0900.rml"), true) && TableEdit(templates));
    const QString body =
        textIn(templates, u"MAKIETA").replace(u"</BODY>"_s, lines.join(u"\r\n"_s) + u"\r\n"_s);
    ASSERT_TRUE(succeeded(SetTableFieldAsString(templates, u"MAKIETA", wide(body)) && TablePost(templates)));

    const QString page = printed(900);
    EXPECT_TRUE(page.contains(u"[Nowak]")) << page.toStdString();
    EXPECT_THAT(onCommon(u"SELECT Imie FROM USERS"_s), ElementsAre(u""_s));
    EXPECT_EQ(storedPay(), u"5000"_s);
}

TEST_F(RoadsAroundRights, PasswordsAreForThoseWhoKeepThem) {
    const auto password = [](const char16_t *table, const char16_t *field) {
        return textOf(GetTableFieldAsDecodedString, OpenTable(table, false), field);
    };
    onCompany(u"UPDATE PRACOWNK SET Password='cdc'"_s);
    onCommon(u"UPDATE FIRM SET HasloPUE='cdc'"_s);
    workWithout({u"FIRMY"}, false);
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    const QString refusal = u"Nie masz praw do odczytu pola %1 w tabeli %2"_s;
    for (const auto &[name, mayRead] : {std::pair(u"ADMIN", false), std::pair(u"EWA", true)}) {
        ASSERT_TRUE(TableLocate(users, u"Nazwa", variant(name), false));
        EXPECT_EQ(textIn(users, u"Haslo").isEmpty(), !mayRead);
        EXPECT_EQ(lastError().contains(refusal.arg(u"Haslo", u"UŻYTKOWNICY")), !mayRead);
    }
    EXPECT_FALSE(TableLocate(users, u"Haslo", variant(u"tajne"), false)) << "standing on her own row";
    EXPECT_FALSE(TableOrder(users, u"Haslo"));
    EXPECT_EQ(password(u"PRACOWNICY", u"Password"), u"abc"_s) << lastError().toStdString();
    EXPECT_EQ(password(u"PRACOWNICY (LOOKUP)", u"Password"), QString());
    EXPECT_EQ(password(u"FIRMY", u"HasloPUE"), QString());
}

TEST_F(RoadsAroundRights, StoredPayIsChangedByThoseWhoMayEditIt) {
    const auto setPay = [&](double amount) {
        SetPozListSkladnik(basicPay, amount, amount, amount, 0);
        return lastError();
    };
    const auto setRaw = [](int amount) {
        const int values = OpenTable(u"WARTOŚCI SKŁADNIKÓW", false);
        SetTableParam(values, u"IPozL", variant(1));
        TableRequery(values);
        const QString reason =
            TableEdit(values) && SetTableFieldAsInteger(values, u"WW", amount) && TablePost(values)
                ? QString()
                : lastError();
        TableCancel(values);
        return reason;
    };
    EXPECT_EQ(setPay(1), QString());
    EXPECT_EQ(setRaw(2), QString());
    EXPECT_EQ(storedPay(), u"2"_s);

    onCompany(u"UPDATE LISTA SET Zamknieta=1"_s);
    TableRequery(lists);
    EXPECT_TRUE(setPay(3).startsWith(u"Lista jest zamknięta"));
    EXPECT_TRUE(setRaw(4).startsWith(u"Lista jest zamknięta"));
    onCompany(u"UPDATE LISTA SET Zamknieta=0"_s);

    workWithout({u"PLANY PRACY"});
    openLists();
    EXPECT_EQ(setPay(5), QString());
    SetGrafik();
    EXPECT_TRUE(lastError().startsWith(u"Nie masz praw do poprawiania (PLANY PRACY)"));
    workAgainWithout({u"POZYCJE LISTY"});
    EXPECT_NE(setPay(6), QString());
    setRaw(7); // he sees no row there
    EXPECT_EQ(storedPay(), u"5"_s);
}

// Without the hidden rows they would declare something wrong.
TEST_F(RoadsAroundRights, PapersThatCountHiddenRowsAreRefused) {
    constexpr int certificate = 24, ofMonth = 141, ofWork = 10;
    const auto choose = [](const dadeve_char *option, int value) {
        WriteUserIniInt(u"Zaświadczenie", option, value);
    };
    const auto print = [&](int document) {
        EXPECT_TRUE(succeeded(CreateMakiety()));
        choose(u"certYearFrom", 2024);
        choose(u"certYearTo", 2024);
        choose(u"certMonthTo", 12); // else that of today
        WriteUserIniBool(u"Zaświadczenie", u"certPrintEarnings", true);
        int32_t *days[32];
        GetKartaPracy(2024, 3, days);
        return printed(document);
    };
    const int contracts = OpenTable(u"UMOWY O PRACĘ", false);
    constexpr int termination = 3;
    ASSERT_TRUE(UmPracaBeforeInsert(termination) && TableInsert(contracts) &&
                SetTableFieldAsDate(contracts, u"Data_zakonczenia_pracy", dateOf(2024, 3, 31)) &&
                TablePost(contracts));
    workWithout({u"KARTA ZASIŁKOWA", u"KOMORNIK"});
    for (const int document : {certificate, ofMonth, ofWork})
        EXPECT_NE(print(document), QString()) << lastError().toStdString();
    onCompany(u"INSERT INTO KOMOR (X_I, X_I_PRACOWNIK) SELECT 1, X_I FROM PRACOWNK"_s);
    EXPECT_EQ(print(ofWork), QString());
    workAgainWithout({u"POZYCJE LISTY"});
    for (const int document : {certificate, ofMonth}) {
        EXPECT_EQ(print(document), QString());
        EXPECT_TRUE(lastError().contains(u"nie masz pełnych praw do przeglądania tabeli POZYCJE LISTY"));
    }
}

// The directory could let her in as ADMIN, everybody's mail passwords stand among the settings, and others
// decide what people are paid.
TEST_F(RoadsAroundRights, SettingsOfOthersAreForWhoKeepsRights) {
    const auto storedIn = [&](const dadeve_char *section) {
        WriteProgramIniBool(section, u"Active", true);
        return GetProgramIniBool(section, u"Active", false);
    };
    const auto addsForProgram = [] {
        const int settings = OpenTable(u"USTAWIENIA UŻYTKOWNIKA", false);
        const bool added = TableInsert(settings) && SetTableFieldAsInteger(settings, u"X_IUSER", 0) &&
                           SetTableFieldAsString(settings, u"SECTION", u"LDAP") && TablePost(settings);
        TableCancel(settings);
        return added;
    };
    EXPECT_TRUE(OpenIntTable(u"UserInitAllT", false));
    workWithout({u"GRUPY PRAW DOSTĘPU"}, false);
    EXPECT_FALSE(OpenIntTable(u"UserInitAllT", false));
    EXPECT_FALSE(storedIn(u"LDAP") || storedIn(u"ldap ") || addsForProgram());
    for (const dadeve_char *section :
         {u"Zaawansowane", u"Zaawansowane/1", u"Ewidencje", u"EwidencjeGoście", u"F1Ewidencje",
          u"F1EwidencjeGoście", u"NBP", u"Definicje plac", u"WWW"})
        EXPECT_FALSE(storedIn(section)) << QString::fromUtf16(section).toStdString();
    EXPECT_TRUE(storedIn(u"Komunikaty") && storedIn(u"Moje ewidencje"));
    workAgainWithout({u"BANKI"});
    EXPECT_TRUE(storedIn(u"LDAP") && OpenIntTable(u"UserInitAllT", false));
}

TEST_F(RoadsAroundRights, OnlyAdminTouchesWhatTheSystemNeeds) {
    workWithout({u"BANKI"});
    for (const dadeve_char *name : {u"WersjaT", u"VersionT", u"VerT", u"RefT", u"UserLogT", u"KodyT"}) {
        const int table = OpenIntTable(name, false);
        EXPECT_FALSE(table != 0 && (TableDelete(table) || TableEdit(table) || TableInsert(table)))
            << QString::fromUtf16(name).toStdString();
    }
    ASSERT_TRUE(succeeded(logInAsAdministrator()));
    const int log = OpenTable(u"LOGI UŻYTKOWNIKÓW", false);
    EXPECT_TRUE(succeeded(TableDelete(log)));
}

// Payslips go out as attachments.
TEST_F(RoadsAroundRights, MailsAreSeenByWhoeverSentThem) {
    onCompany(
        u"INSERT INTO MAILBOX (X_I, Temat, X_F7) VALUES (1, 'Pasek', 1), (2, 'Urlop', 7), (3, 'Dawny', NULL)"_s);
    const auto subjects = [] { return walk(OpenTable(u"MAIL BOX", false), u"Temat"); };
    EXPECT_EQ(subjects(), u"Pasek,Urlop,Dawny"_s);
    workWithout({u"BANKI"});
    EXPECT_EQ(subjects(), u"Urlop"_s);
}

TEST_F(RoadsAroundRights, AHiddenEmploymentIsHiddenAmongAllToo) {
    const auto employments = [] {
        return TableRecordCount(OpenTable(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)", false));
    };
    EXPECT_EQ(employments(), 1);
    workWithout({u"AKTUALNE ZATRUDNIENIE"});
    EXPECT_EQ(employments(), 0);
}

TEST_F(RoadsAroundRights, OtherViewsOfARegisterNeedItsRight) {
    const auto changes = [](int view) {
        const bool changed =
            TableEdit(view) && SetTableFieldAsString(view, u"Identyfikator", u"9") && TablePost(view);
        TableCancel(view);
        return changed;
    };
    const auto ofEmployee = [] {
        OpenTable(u"PRACOWNICY", false);
        return OpenTable(u"POZYCJE LIST PRACOWNIKA", false);
    };
    EXPECT_TRUE(changes(ofEmployee())) << lastError().toStdString();
    onCompany(u"UPDATE LISTA SET Zamknieta=1"_s);
    EXPECT_FALSE(changes(ofEmployee()) || TableDelete(ofEmployee()));
    onCompany(u"UPDATE LISTA SET Zamknieta=0"_s);

    workWithout({u"BANKI"}, false);
    EXPECT_TRUE(changes(ofEmployee()));
    for (const dadeve_char *copy : {u"TmpPozListT", u"TmpListaT"})
        EXPECT_FALSE(TableEdit(OpenIntTable(copy, false)));
    const auto valuesOfFirstPosition = [] {
        const int values = OpenTable(u"WARTOŚCI SKŁADNIKÓW", false);
        SetTableParam(values, u"IPozL", variant(1));
        TableRequery(values);
        return TableRecordCount(values);
    };
    EXPECT_EQ(valuesOfFirstPosition(), 1);
    workAgainWithout({u"POZYCJE LISTY"});
    EXPECT_EQ(TableRecordCount(ofEmployee()) + valuesOfFirstPosition(), 0);
    EXPECT_FALSE(changes(ofEmployee()));
}

TEST_F(RoadsAroundRights, RightsOutlastTheRulesThatAHostSwitchesOff) {
    const auto changes = [](const dadeve_char *name, const dadeve_char *field) {
        const int table = OpenTable(name, false);
        TableDisableEvents(table, true);
        const bool changed = TableEdit(table) && SetTableFieldAsInteger(table, field, 1) && TablePost(table);
        TableCancel(table);
        TableDisableEvents(table, false);
        return changed;
    };
    workWithout({u"GRUPY PRAW DOSTĘPU", u"POZYCJE LISTY"}, false);
    EXPECT_FALSE(changes(u"UŻYTKOWNICY", u"X_IRights"));
    EXPECT_FALSE(changes(u"PRAWA DOSTĘPU", u"F6"));
    EXPECT_FALSE(changes(u"POZYCJE LISTY", u"X_Lp"));
    EXPECT_TRUE(changes(u"PRACOWNICY", u"Identyfikator")) << lastError().toStdString();

    const int users = OpenTable(u"UŻYTKOWNICY", false);
    ASSERT_TRUE(TableLocate(users, u"Nazwa", variant(u"EWA"), false) && TableEdit(users));
    EXPECT_FALSE(TableDisableEvents(users, true)) << "within her own row she could give herself a group";
    TableCancel(users);
    TableClose(users);
    EXPECT_FALSE(OpenMemTable(u"UŻYTKOWNICY")) << "a login would believe the rows that she enters there";
}

TEST_F(RoadsAroundRights, WhatIsHiddenIsNotAskedForEither) {
    const auto daysOfLeave = [] {
        GetKartaPracy(2024, 3, nullptr);
        return lastError();
    };
    workWithout({u"BANKI"});
    OpenTable(u"PRACOWNICY", false);
    EXPECT_EQ(daysOfLeave(), QString());
    EXPECT_FALSE(OpenTableEx(u"PRACOWNICY", false,
                             u"EXISTS (SELECT * FROM Kadry_bin.dbo.USERS WHERE [Haslo] LIKE 'a%')"));
    EXPECT_TRUE(OpenTableEx(u"PRACOWNICY", false, u"[X_I] IN (SELECT [X_IPracownik] FROM HISTORIA)"));
    workAgainWithout({u"KARTA PRACY"});
    OpenTable(u"PRACOWNICY", false);
    EXPECT_TRUE(daysOfLeave().startsWith(u"Nie masz praw do przeglądania (KARTA PRACY)"));
}

TEST_F(RoadsAroundRights, WhoLogsInTakesOverNoRow) {
    onCommon(
        u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) SELECT 7, 'EWA', 'tajne', X_IRights FROM USERS"_s);
    const int users = OpenTable(u"UŻYTKOWNICY", false), employees = OpenTable(u"PRACOWNICY", false);
    for (const int table : {users, employees})
        ASSERT_TRUE(TableEdit(table) && SetTableFieldAsString(table, u"Imie", u"Nowa"));
    ASSERT_EQ(LoginUser(u"EWA", u"tajne"), 7) << lastError().toStdString();
    EXPECT_EQ(TableState(employees), 1);
    EXPECT_THAT(onCompany(u"SELECT Imie FROM PRACOWNK"_s), ElementsAre(u"Anna"_s));
    EXPECT_THAT(onCommon(u"SELECT COUNT(*) FROM USERS WHERE Imie='Nowa'"_s), ElementsAre(u"0"_s));
}

TEST_F(RoadsAroundRights, PayOfHiddenEmployeesIsNotChanged) {
    workWithout({u"PRACOWNICY"});
    openLists();
    SetPozListSkladnik(basicPay, 1, 1, 1, 0);
    EXPECT_NE(lastError(), QString());
    EXPECT_EQ(storedPay(), u"5000"_s);
}

TEST_F(RoadsAroundRights, AHiddenEmployeeIsGivenNoRow) {
    const int hidden = GetTableFieldAsInteger(OpenTable(u"PRACOWNICY", false), u"X_I"),
              hiddenJob = GetTableFieldAsInteger(OpenTable(u"AKTUALNE ZATRUDNIENIE", false), u"X_I");
    hire(u"Lis", u"Jan");
    signContract(dateOf(2024, 1, 1), 5000);
    const int courses = OpenTable(u"KURSY BHP", false), relatives = OpenTable(u"CZŁONKOWIE RODZINY", false);
    ASSERT_TRUE(succeeded(TableInsert(courses) &&
                          SetTableFieldAsDate(courses, u"Data_kursu", dateOf(2024, 1, 2)) &&
                          TablePost(courses)));
    ASSERT_TRUE(succeeded(TableInsert(relatives) && SetTableFieldAsString(relatives, u"Imie", u"Ewa") &&
                          TablePost(relatives)));
    workWithout({u"BANKI"}, true, u"[Nazwisko]='Lis'");
    const int employees = OpenTable(u"PRACOWNICY", false);
    EXPECT_EQ(walk(employees, u"Nazwisko"), u"Lis"_s);
    TableFirst(employees);
    const int own = GetTableFieldAsInteger(employees, u"X_I");

    const auto gives = [](const dadeve_char *name, const dadeve_char *column, int owner) {
        const int rows = OpenTable(name, false);
        if (TableRecordCount(rows) == 0 && !(TableInsert(rows) && TablePost(rows)))
            return u"no row: "_s + lastError();
        const bool given = TableEdit(rows) && SetTableFieldAsInteger(rows, column, owner) && TablePost(rows);
        const QString reason = given ? QString() : lastError();
        TableCancel(rows);
        return reason;
    };
    const QString refusal = u"Nie znaleziono pracownika"_s;
    for (const dadeve_char *name : {u"KURSY BHP", u"CZŁONKOWIE RODZINY", u"ADRESY"}) {
        EXPECT_EQ(gives(name, u"X_IPracownik", hidden), refusal) << QString::fromUtf16(name).toStdString();
        EXPECT_EQ(gives(name, u"X_IPracownik", own), QString());
    }
    EXPECT_EQ(gives(u"KARTA URLOPOWA", u"X_I_HISTORII", hiddenJob), refusal);
    EXPECT_EQ(gives(u"UMOWY O PRACĘ", u"X_IPracownik", hidden), refusal);
    EXPECT_EQ(gives(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)", u"X_IPracownik", hidden), refusal);
    for (const dadeve_char *name : {u"DZIAŁY", u"JEDNOSTKI"}) // who leads it doesn't own it
        EXPECT_EQ(gives(name, u"X_IPracownika", hidden), QString()) << QString::fromUtf16(name).toStdString();
    EXPECT_EQ(gives(u"EZLA", u"X_IPracownik", hidden), QString()); // ZUS sends the notes of all
}
