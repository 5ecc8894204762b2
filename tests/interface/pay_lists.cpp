#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

// Nowak earns 5,000.00 from the start of 2024. A definition has his pay and a bonus of a tenth of it.
class HostWithPayLists : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        bonus = addComponent(u"Premia", 41, 0, u"[%1]*0.1"_s.arg(basicPay));
        hire(u"Nowak", u"Anna");
        signContract(dateOf(2024, 1, 1), 5000);
        define(u"Główna", {basicPay, bonus});
        addRegister();
        openLists();
    }

    int basicPay = 0, bonus = 0;
};

constexpr char basicPayOnly[200] = {1}; // X_Indeks of a definition

} // namespace

TEST_F(HostWithPayLists, TheNextUserFindsNoAmountsOfTheOneBefore) {
    payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(), u"5000 500"_s);
    onCommon(
        u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) SELECT 7, 'EWA', 'tajne', X_IRights FROM USERS"_s);
    ASSERT_EQ(LoginUser(u"EWA", u"tajne"), 7) << lastError().toStdString();
    EXPECT_EQ(GetPozList(columnCount, 0, nullptr), 0);
}

TEST_F(HostWithPayLists, HePaysFixesAnAmountAndCorrectsIt) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(
        succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"RemExpl", true) && TablePost(firms)));

    const int march = payList(dateOf(2024, 4, 10));
    const std::pair<const dadeve_char *, QStringView> fields[] = {
        {u"Numer", u"1/24"},    {u"Od", u"01-03-2024"},   {u"Do", u"31-03-2024"},
        {u"Okres", u"03-2024"}, {u"IdeZUS", u"01042024"},
    };
    for (const auto &[name, text] : fields)
        EXPECT_EQ(textIn(lists, name), text.toString());
    EXPECT_TRUE(
        refusedWith(WstawPracownikaNaListe(false), u"Pracownik Nowak Anna już istnieje na tej liście."_s));
    EXPECT_EQ(amounts(), u"5000 500"_s);
    PreparePozList(2);
    EXPECT_TRUE(
        textIn(OpenTable(u"WYJAŚNIENIA POZYCJI LISTY", false), u"Wyjasnienia").contains(u"days00=21|"));

    PrzeliczPozListy(99);
    EXPECT_EQ(lastError(), u"Nie znaleziono pozycji listy (PrzeliczPozListy(99))"_s);
    EXPECT_EQ(GetPozList(computedValue, 3, nullptr), -1);
    EXPECT_EQ(amounts(), u"5000 500"_s);

    ApiFinalize();
    HostAtWork::SetUp();
    EXPECT_EQ(GetPozList(0, 0, nullptr), 0) << "amounts of the company that was connected before";
    openLists();
    ASSERT_TRUE(goTo(march));
    EXPECT_EQ(amounts(), u"5000 500"_s);

    // The bonus is typed in, and stays.
    PreparePozList(1);
    ASSERT_TRUE(succeeded(TableEdit(positions)));
    SetPozList(2, 0, 800, 1);
    PreparePozList(3);
    ASSERT_TRUE(succeeded(TablePost(positions)));
    compute();
    EXPECT_EQ(amounts(), u"5000 800"_s);

    const int lastBonus = addComponent(u"Poprzednia premia", 41, 0, u"dskl(%1,1,1)"_s.arg(bonus));
    payList(dateOf(2024, 5, 10), define(u"Po miesiącu", {basicPay, lastBonus}));
    EXPECT_EQ(amounts(), u"5000 800"_s);

    payList(dateOf(2024, 5, 20), 0, march);
    EXPECT_EQ(amounts(), u"0 -300"_s);
    ASSERT_TRUE(goTo(march));
    EXPECT_TRUE(refusedWith(TableEdit(positions), u"Pozycja jest skorygowana"_s));

    // Nor does it lose its amounts to another definition.
    const int definitions = OpenTable(u"DEFINICJE LIST PŁAC", false);
    ASSERT_TRUE(
        succeeded(TableLocate(definitions, u"Nazwa", variant(u"Główna"), false) && TableEdit(definitions) &&
                  SetTableFieldAsBytes(definitions, u"X_Indeks", basicPayOnly) && TablePost(definitions)));
    EXPECT_EQ(amounts(), u"5000 800"_s);
    ASSERT_TRUE(succeeded(TableEdit(lists) && SetTableFieldAsInteger(lists, u"X_IDefList", 2)));
    EXPECT_TRUE(refusedWith(TablePost(lists), u"Pozycja jest skorygowana"_s));
}

TEST_F(HostWithPayLists, WhatHeAddsToADefinitionIsPaid) {
    const int allowance = addComponent(u"Dodatek", 1, 0, u"70"_s);
    const int definitions = OpenTable(u"DEFINICJE LIST PŁAC", false);
    constexpr int gross = 68;
    ASSERT_TRUE(
        succeeded(TableEdit(definitions) && SetTableFieldAsInteger(definitions, u"X_ISkl07", allowance) &&
                  SetTableFieldAsInteger(definitions, u"X_ISys003", gross) && TablePost(definitions)));
    EXPECT_EQ(GetTableFieldAsInteger(definitions, u"X_ISkl07"), allowance);
    payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(), u"5000 500 70 5570"_s);
}

TEST_F(HostWithPayLists, HePutsManyOnAList) {
    for (const dadeve_char *surname : {u"Lis", u"Wilk", u"Żuk"})
        hire(surname, u"Ewa");
    TableRequery(allEmployments);
    const auto selected = [this](int table) {
        QStringList surnames;
        for (TableFirst(table); !TableEOF(table); TableNext(table))
            if (TableSelectedRecord(table))
                surnames += textIn(table, u"Nazwisko");
        return surnames.join(u',');
    };
    enum Entered { one = 1, chosen, all };
    const auto enter = [](Entered whom) {
        constexpr int payList = 1;
        InsertNewZatr(payList, whom, false);
        EXPECT_EQ(lastError(), QString());
    };
    const auto addList = [this] {
        ASSERT_TRUE(succeeded(TableInsert(lists) &&
                              SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(2024, 4, 10)) &&
                              TablePost(lists)));
    };
    addList();
    TableLocate(allEmployments, u"Nazwisko", variant(u"Lis"), false);
    enter(one);
    EXPECT_EQ(textIn(allEmployments, u"Nazwisko"), u"Wilk"_s);
    TableSelectRecord(allEmployments);
    enter(chosen);
    EXPECT_EQ(walk(positions, u"Nazwisko"), u"Lis,Wilk"_s);

    const int employees = OpenTable(u"PRACOWNICY", false);
    enum Marking { add = 1, remove, only, none };
    HighlightEmployee(only);
    EXPECT_EQ(selected(employees), u"Lis,Wilk"_s);
    addList();
    enter(all);
    EXPECT_EQ(walk(positions, u"Nazwisko"), u"Nowak,Lis,Wilk,Żuk"_s);
    HighlightEmployee(add);
    EXPECT_EQ(selected(employees), u"Nowak,Lis,Wilk,Żuk"_s);
    HighlightEmployee(none);
    EXPECT_EQ(selected(employees), QString());
    TableLocate(employees, u"Nazwisko", variant(u"Nowak"), false);
    HighlightPayList(add);
    EXPECT_EQ(onCompany(u"SELECT X_I FROM Lista WHERE X_P>0"_s), QStringList{u"2"_s});

    TableLocate(positions, u"Nazwisko", variant(u"Nowak"), false);
    CountEmployee();
    EXPECT_EQ(lastError(), QString());
    SetPozListSkladnik(bonus, 1, 2, 300, 0.5);
    EXPECT_EQ(lastError(), QString());
    EXPECT_EQ(amounts(), u"5000 300"_s);
    PrzeliczKoszty(GetTableFieldAsInteger(positions, u"X_I"));
    EXPECT_EQ(lastError(), QString());

    // A list that was made already would pay them once more, also that of another group, but no bonuses.
    const int ofDrivers = define(u"Kierowcy", {basicPay}), ofBonuses = define(u"Premie", {bonus}, {}, false);
    for (const auto &[definition, isSimilar] : {std::pair(ofBonuses, false), {ofDrivers, true}, {1, true}}) {
        addList();
        ASSERT_TRUE(succeeded(TableEdit(lists) && SetTableFieldAsInteger(lists, u"X_IDefList", definition) &&
                              TablePost(lists)));
        TableLocate(allEmployments, u"Nazwisko", variant(u"Lis"), false);
        InsertNewZatr(1, one, true);
        EXPECT_EQ(lastError(), isSimilar ? u"Pracownik Lis Ewa już istnieje na innych listach z tym samym "
                                           u"okresem wynagrodzeń i definicją. (Ostrzeżenie)"_s
                                         : QString());
    }
    EXPECT_EQ(walk(positions, u"Nazwisko"), u"Lis"_s);
    const int corrected = GetTableFieldAsInteger(lists, u"X_I");
    ASSERT_TRUE(succeeded(TableInsert(lists) && SetTableFieldAsBoolean(lists, u"Korekta2", true) &&
                          SetTableFieldAsInteger(lists, u"X_IKorLista2", corrected) && TablePost(lists)));
    InsertNewZatr(1, all, true);
    EXPECT_EQ(lastError(), QString()) << "a correction has the same people";
}

TEST_F(HostWithPayLists, HisListsFollowWhatOtherUsersDefine) {
    const auto elsewhere = [this](const QString &statement) {
        onCommon(statement + u"; UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    };
    payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(), u"5000 500"_s);
    elsewhere(u"UPDATE DEFLIST SET X_Indeks=CAST(0x0201 AS BINARY(200))"_s);
    EXPECT_EQ(amounts(), u"500 5000"_s);

    // While he edits a position, which is stored first.
    ASSERT_TRUE(succeeded(TableEdit(positions) && SetTableFieldAsInteger(positions, u"X_Lp", 7)));
    elsewhere(u"UPDATE DEFLIST SET X_Indeks=CAST(0x01 AS BINARY(200))"_s);
    EXPECT_EQ(amounts(), u"5000"_s);
    EXPECT_TRUE(succeeded(TablePost(positions)));
    EXPECT_EQ(GetTableFieldAsInteger(positions, u"X_Lp"), 7);

    onCompany(
        u"INSERT INTO Rejestr (Nazwa, Uklad_numeru, Pierwszy, W_roku) VALUES ('Inny', '00/RRRR', 5, 2024)"_s);
    elsewhere(u"INSERT INTO DEFLIST (Nazwa, X_ISkl01, X_Indeks) "
              u"VALUES ('Inna', %1, CAST(0x01 AS BINARY(200)))"_s.arg(bonus));
    ASSERT_TRUE(succeeded(TableInsert(lists) &&
                          SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(2024, 5, 10)) &&
                          SetTableFieldAsInteger(lists, u"X_IDefList", 2) &&
                          SetTableFieldAsInteger(lists, u"X_IRejestr", 2) && TablePost(lists)));
    EXPECT_EQ(textIn(lists, u"Numer"), u"05/2024"_s);
}

// The server puts in that it is not cancelled.
TEST_F(HostWithPayLists, HePaysALumpSumThatHeHasJustEntered) {
    const int washing = addComponent(u"Pranie", 41, 0, u"rycz(2)"_s);
    const int sums = OpenTable(u"RYCZAŁTY I EKWIWALENTY", false);
    TableFilter(sums, u"[Anuluj]=0", u"");
    enum { ofWashing = 1 };
    ASSERT_TRUE(succeeded(TableInsert(sums) && SetTableFieldAsDate(sums, u"OD", dateOf(2024, 3, 1)) &&
                          SetTableFieldAsInteger(sums, u"RODZAJ", ofWashing) &&
                          SetTableFieldAsFloat(sums, u"WARTOSC", 60) && TablePost(sums)));
    EXPECT_FALSE(GetTableFieldIsNull(sums, u"Anuluj"));
    EXPECT_EQ(TableRecordCount(sums), 1);
    payList(dateOf(2024, 4, 10), define(u"Dodatki", {washing}));
    EXPECT_EQ(amounts(), u"60"_s);
}

TEST_F(HostWithPayLists, HeDeletesAListWithThePositionsThatHisFilterHides) {
    payList(dateOf(2024, 4, 10));
    TableFilter(positions, u"[Nazwisko]='Lis'", u"");
    EXPECT_TRUE(succeeded(TableDelete(lists)));
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM NPOZLIST"_s), QStringList{u"0"_s});
}

TEST_F(HostWithPayLists, NobodyGetsOnAListThatAnotherUserHasDeleted) {
    payList(dateOf(2024, 4, 10));
    onCompany(u"DELETE FROM LISTA DELETE FROM NPOZLIST"_s);
    const QString reason =
        u"Nie można zapisać pozycji (POZYCJE LISTY) bez zapisanej pozycji nadrzędnej (LISTY PŁAC)"_s;
    EXPECT_EQ(WstawPracownikaNaListe(false), 0);
    EXPECT_EQ(lastError(), reason);
    InsertNewZatr(1, 3, false);
    EXPECT_EQ(lastError(), reason);
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM NPOZLIST"_s), QStringList{u"0"_s});
}

TEST_F(HostWithPayLists, HisPositionsKeepToTheirListWhileNoDetailsFollow) {
    const int march = payList(dateOf(2024, 4, 10));
    const int april = payList(dateOf(2024, 5, 10));
    const auto stored = [this] {
        return onCompany(u"SELECT X_ILista FROM NPOZLIST ORDER BY X_I"_s).join(u' ');
    };
    ASSERT_TRUE(goTo(march) && TableRecordCount(positions) == 1);
    ASSERT_TRUE(
        succeeded(TableEdit(lists) && SetTableFieldAsBoolean(lists, u"Zamknieta", true) && TablePost(lists)));
    ASSERT_TRUE(TableDisableMasterDetail(lists, true) && goTo(april));
    EXPECT_TRUE(refusedWith(TableDelete(positions), u"Lista jest zamknięta"_s));
    ASSERT_TRUE(goTo(april));
    EXPECT_TRUE(succeeded(TableDelete(lists)));
    EXPECT_EQ(stored(), QString::number(march));
}

TEST_F(HostWithPayLists, KeepsAComponentWhileAnyFirmHasPaidIt) {
    payList(dateOf(2024, 4, 10));
    const int definitions = OpenTable(u"DEFINICJE LIST PŁAC", false), firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          TablePost(firms)));
    const int components = OpenTable(u"SKŁADNIKI", false);
    const auto deleteBonus = [&] {
        return TableLocate(components, u"X_I", variant(bonus), false) && TableDelete(components);
    };
    const auto usedBy = [](int count, const QString &tables) {
        return u"Tej pozycji nie można usunąć, gdyż jest ona używana %1 w tabelach:\r\n%2"_s.arg(
            count == 1 ? u"1 raz"_s : u"%1 razy"_s.arg(count), tables);
    };
    const QString inLists = u"LISTY PŁAC%1.[X_ISkl01 - X_ISkl50] (1)"_s;
    EXPECT_TRUE(
        refusedWith(deleteBonus(),
                    usedBy(2, inLists.arg(u""_s) + u"\r\nDEFINICJE LIST PŁAC.[X_ISkl01 - X_ISkl50] (1)"_s)));
    EXPECT_FALSE(TableCanDelete(components));
    TableEdit(definitions);
    ASSERT_TRUE(succeeded(SetTableFieldAsInteger(definitions, u"X_ISkl02", 0) &&
                          SetTableFieldAsBytes(definitions, u"X_Indeks", basicPayOnly) &&
                          TablePost(definitions)));
    EXPECT_TRUE(refusedWith(deleteBonus(), usedBy(1, inLists.arg(u""_s))));
    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    EXPECT_TRUE(refusedWith(deleteBonus(), usedBy(1, inLists.arg(u" (Żuraw)"_s))));

    onCompany(u"DELETE FROM LISTA"_s);
    EXPECT_TRUE(succeeded(deleteBonus()));
}

TEST_F(HostWithPayLists, AmountsTypedInAreStoredWhenHeMovesOn) {
    for (const dadeve_char *surname : {u"Lis", u"Wilk"}) {
        hire(surname, u"Ewa");
        signContract(dateOf(2024, 1, 1), 4000);
    }
    payList(dateOf(2024, 4, 10));
    TableRequery(allEmployments);
    InsertNewZatr(1, 3, false);
    for (const bool opensTheRow : {true, false}) {
        const float typedIn = opensTheRow ? 300 : 400;
        PreparePozList(0);
        for (TableFirst(positions); !TableEOF(positions); TableNext(positions)) {
            if (opensTheRow) {
                ASSERT_TRUE(succeeded(TableEdit(positions)));
            }
            SetPozList(2, 0, typedIn, 1);
            PreparePozList(3);
            EXPECT_EQ(lastError(), QString());
        }
        EXPECT_THAT(onCompany(u"SELECT CAST(WW AS int) FROM POZLSKL WHERE X_I_SKL=%1"_s.arg(bonus)),
                    testing::AllOf(testing::SizeIs(3), testing::Each(QString::number(typedIn))));
    }
}

TEST_F(HostWithPayLists, AmountsTypedInStayWhateverHappensBeforeThePost) {
    payList(dateOf(2024, 4, 10));
    const int position = GetTableFieldAsInteger(positions, u"X_I");
    const std::pair<const char *, std::function<void()>> steps[] = {
        {"PrzeliczPozListy", [&] { PrzeliczPozListy(position); }},
        {"CountEmployee", [] { CountEmployee(); }},
        {"PreparePozList(0)", [] { PreparePozList(0); }},
        {"PreparePozList(1)", [] { PreparePozList(1); }},
        {"CreatePozListPola", [] { CreatePozListPola(); }},
    };
    int typedIn = 600;
    for (const auto &[what, step] : steps)
        for (const bool isComputed : {true, false}) {
            SCOPED_TRACE(what);
            PreparePozList(0);
            SetPozList(2, 0, float(++typedIn), 1);
            if (isComputed)
                PreparePozList(3);
            step();
            EXPECT_EQ(lastError(), QString());
            EXPECT_TRUE(succeeded(TablePost(positions)));
            EXPECT_EQ(amounts(), u"5000 %1"_s.arg(typedIn));
        }
    SetPozList(2, 0, 1, 1);
    EXPECT_TRUE(succeeded(TableCancel(positions)));
    EXPECT_EQ(amounts(), u"5000 %1"_s.arg(typedIn));
}

TEST_F(HostWithPayLists, HisNextEntryIsAboutTheEmployeeWhomHeHadChosen) {
    payList(dateOf(2024, 4, 10));
    const int position = GetTableFieldAsInteger(positions, u"X_I"),
              employees = OpenTable(u"PRACOWNICY", false),
              employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    hire(u"Wilk", u"Ewa");
    ASSERT_TRUE(succeeded(TableInsert(employments) && TablePost(employments)));
    TableFirst(employments);
    const int employment = GetTableFieldAsInteger(employments, u"X_I"),
              trips = OpenTable(u"DELEGACJE", false);
    for (const int day : {3, 6})
        ASSERT_TRUE(succeeded(
            TableInsert(trips) && SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2025, 3, 3)) &&
            SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2025, 3, day)) &&
            SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2025, 3, day + 1)) && TablePost(trips)));
    const int trip = GetTableFieldAsInteger(trips, u"X_I");
    const std::pair<const char *, std::function<void()>> steps[] = {
        {"PrzeliczPozListy", [&] { PrzeliczPozListy(position); }},
        {"CountEmployee", [] { CountEmployee(); }},
        {"PrzeliczKoszty", [&] { PrzeliczKoszty(position); }},
        {"TableEdit", [&] { EXPECT_TRUE(TableEdit(positions)); }},
        {"PreparePozList", [] { PreparePozList(3); }},
        {"TableCancel", [&] { EXPECT_TRUE(TableCancel(positions)); }},
        {"a post", [&] { EXPECT_TRUE(TableEdit(positions) && TablePost(positions)); }},
        {"TableDelete", [&] { EXPECT_TRUE(TableDelete(positions)); }},
    };
    for (const auto &[what, step] : steps) {
        SCOPED_TRACE(what);
        step();
        EXPECT_EQ(lastError(), QString());
        EXPECT_EQ(textIn(employees, u"Nazwisko"), u"Wilk"_s);
        EXPECT_EQ(GetTableFieldAsInteger(employments, u"X_I"), employment);
        EXPECT_EQ(GetTableFieldAsInteger(trips, u"X_I"), trip);
    }
}
