// A payroll officer keeps his program open while people of HR work in theirs.

#include "interface/pay_list_host.h"
#include "support/process.h"

#include <thread>

using namespace Qt::StringLiterals;

namespace {

enum Field {
    grossIncome = 70,
    costs = 79,
    taxRelief = 81,
    incomeTax = 84,
    netPay = 92,
    guaranteeFund = 115
};

bool edit(const dadeve_char *table, const std::function<bool(int table)> &change) {
    const int rows = OpenTable(table, false);
    return TableEdit(rows) && change(rows) && TablePost(rows);
}

// With two dates or one, and an amount or none.
bool add(const dadeve_char *table, const std::vector<std::pair<const dadeve_char *, dadeve_date>> &dates,
         const std::vector<std::pair<const dadeve_char *, double>> &numbers = {}) {
    const int rows = OpenTable(table, false);
    bool done = TableInsert(rows);
    for (const auto &[field, date] : dates)
        done = done && SetTableFieldAsDate(rows, field, date);
    for (const auto &[field, number] : numbers)
        done = done && SetTableFieldAsFloat(rows, field, number);
    return done && TablePost(rows);
}

// Anna Nowak, born in 1985, earns 6,000 and is on the list for October 2025.
class HostBesideAnother : public HostWhoPays {
protected:
    struct Step {
        const char *what;
        std::function<bool()> work;
    };

    void SetUp() override {
        HostWhoPays::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        addRegister();
        openLists();
        std::vector<int> fields = usualFields;
        for (const int field : {43, 47, 49, 50, 87, 148, 187}) // sickness, loans, bailiffs, savings
            fields.push_back(field);
        define(u"Płace", {basicPay}, inOrder(fields));
        hireBorn(1985, 6000);
        october = payList(dateOf(2025, 10, 31));
        onCommon(u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) "
                 u"SELECT 7, 'EWA', 'cdc', X_IRights FROM USERS"_s);
        ApiFinalize(); // a copy of an open database would believe in its parent's locks
    }

    // The other program takes a step whenever it is let go on. It looks at the tables first, as it would
    // after hours of work.
    Process programOfHR(const std::vector<Step> &steps) const {
        return Process([this, &steps](const auto &finishedStep) {
            if (!ConnectBin(wide(installation.folder())) || LoginUser(u"EWA", u"abc") != 7 ||
                !ConnectDaneX(1))
                throw std::runtime_error(lastError().toStdString());
            OpenTable(u"PRACOWNICY", false);
            for (const auto &[what, work] : steps) {
                Process::pause();
                if (!work())
                    throw std::runtime_error(what + (": " + lastError().toStdString()));
                finishedStep();
            }
        });
    }

    void connectAgain() {
        HostAtWork::SetUp();
        openLists();
        ASSERT_TRUE(goTo(october));
    }

    int basicPay = 0, october = 0;
};

} // namespace

TEST_F(HostBesideAnother, HePaysByWhatIsStored) {
    const std::vector<Step> steps = {
        {"an option: tax in grosze",
         [] {
             const int options = OpenTable(u"USTAWIENIA PÓL SYSTEMOWYCH", false);
             SetTableParam(options, u"Section", variant(u"PodatDoch"));
             TableRequery(options);
             return TableLocate(options, u"KEY", variant(u"jak_zaokr_pod"), false) && TableEdit(options) &&
                    SetTableFieldAsString(options, u"VALUE", u"0") && TablePost(options);
         }},
        {"a formula",
         [] {
             const int fields = OpenTable(u"POLA SYSTEMOWE", false);
             return TableLocate(fields, u"X_I", variant(costs), false) && TableEdit(fields) &&
                    SetTableFieldAsString(fields, u"Definicja", u"100") && TablePost(fields);
         }},
        {"a raise",
         [] {
             const int contracts = OpenTable(u"UMOWY O PRACĘ", false);
             constexpr int changeOfTerms = 1;
             return UmPracaBeforeInsert(changeOfTerms) && TableInsert(contracts) &&
                    SetTableFieldAsDate(contracts, u"Data_zmiany_warunkow", dateOf(2025, 10, 1)) &&
                    SetTableFieldAsFloat(contracts, u"X_01Zadany", 7000) && TablePost(contracts);
         }},
        {"a fund that the firm needn't pay",
         [] {
             return edit(u"FIRMY",
                         [](int firms) { return SetTableFieldAsBoolean(firms, u"NieNalFGSP", true); });
         }},
        {"no relief",
         [] {
             return edit(u"ODLICZENIA OD PODATKU (PRACOWNIK)",
                         [](int taxes) { return SetTableFieldAsInteger(taxes, u"Ulga_podatkowa", 0); });
         }},
        {"a birth date", [] {
             return edit(u"DANE PERSONALNE", [](int persons) {
                 return SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(2001, 5, 20));
             });
         }}};
    // 6,000: 12 % of 4,927 less 300
    // 7,000: tax of 12 % on 7,000 - 959.70 - 250 = 5,790, less 300
    constexpr std::pair<Field, double> expected[] = {{incomeTax, 291.24}, {costs, 100},
                                                     {grossIncome, 7000}, {guaranteeFund, 0},
                                                     {taxRelief, 0},      {incomeTax, 0}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    compute();
    amounts();
    EXPECT_EQ(valueOf(grossIncome), 6000);
    EXPECT_GT(valueOf(guaranteeFund), 0);
    for (size_t step = 0; step < steps.size(); ++step) {
        other.goOn();
        ASSERT_TRUE(other.awaitStep()) << steps[step].what;
        compute();
        amounts();
        EXPECT_EQ(valueOf(expected[step].first), expected[step].second) << steps[step].what;
    }
    const QString paid = amounts();
    ApiFinalize();
    connectAgain();
    compute();
    EXPECT_EQ(amounts(), paid) << "in a new session";
}

TEST_F(HostBesideAnother, HePaysByEveryRegisterAsANewSessionWould) {
    const std::vector<Step> steps = {
        {"leave",
         [] {
             return add(u"KARTA URLOPOWA", {{u"OD", dateOf(2025, 10, 6)}, {u"DO", dateOf(2025, 10, 8)}});
         }},
        {"a sick note",
         [] {
             return add(u"KARTA ZASIŁKOWA",
                        {{u"OKRES_OD", dateOf(2025, 10, 13)}, {u"OKRES_DO", dateOf(2025, 10, 17)}},
                        {{u"SERIA", 1}, {u"NR", 1234567}});
         }},
        {"an unpaid absence",
         [] {
             return add(u"NIEOBECNOŚCI", {{u"Od", dateOf(2025, 10, 20)}, {u"Do", dateOf(2025, 10, 21)}});
         }},
        {"a loan",
         [] {
             return add(u"EWIDENCJA POTRĄCEŃ", {{u"DATA", dateOf(2025, 1, 1)}},
                        {{u"KWOTA", 1200}, {u"IL_RAT", 12}});
         }},
        {"savings",
         [] {
             return add(u"EWIDENCJA WKŁADÓW", {{u"DATA", dateOf(2025, 1, 1)}}, {{u"WKLAD", 50}});
         }},
        {"a bailiff's order", [] {
             return add(u"KOMORNIK", {{u"OD", dateOf(2025, 1, 1)}}, {{u"KWOTA", 3000}});
         }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    compute();
    QString paid = amounts();
    for (const Step &step : steps) {
        other.goOn();
        ASSERT_TRUE(other.awaitStep()) << step.what;
        PrzeliczPozListy(GetTableFieldAsInteger(positions, u"X_I"));
        const QString before = std::exchange(paid, amounts());
        EXPECT_NE(paid, before) << step.what;
    }
    ApiFinalize();
    connectAgain();
    PrzeliczPozListy(GetTableFieldAsInteger(positions, u"X_I"));
    EXPECT_EQ(amounts(), paid);
}

TEST_F(HostBesideAnother, HePaysWhomTheyHaveHired) {
    const std::vector<Step> steps = {{"a hire", [] {
                                          hire(u"Lis", u"Ewa");
                                          signContract(dateOf(2025, 10, 1), 5000);
                                          return edit(u"DANE PERSONALNE", [](int persons) {
                                              return SetTableFieldAsDate(persons, u"Data_urodzenia",
                                                                         dateOf(1990, 5, 20));
                                          });
                                      }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    compute();
    other.goOn();
    ASSERT_TRUE(other.awaitStep());
    ASSERT_TRUE(succeeded(TableInsert(lists) &&
                          SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(2025, 11, 30)) &&
                          TablePost(lists)));
    enum { payLists = 1, everybody = 3 };
    InsertNewZatr(payLists, everybody, false);
    EXPECT_EQ(walk(positions, u"Nazwisko"), u"Nowak,Lis"_s);
    for (TableFirst(positions); !TableEOF(positions); TableNext(positions))
        compute();
    PreparePozList(0);
    TableLast(positions);
    amounts();
    EXPECT_EQ(valueOf(grossIncome), 5000);
}

// They give the firm definitions of its own, and change one there.
TEST_F(HostBesideAnother, HePaysByNoDefinitionsThatTheFirmHasLeft) {
    const auto fixCosts = [] {
        const int fields = OpenTable(u"POLA SYSTEMOWE", false);
        return TableLocate(fields, u"X_I", variant(costs), false) && TableEdit(fields) &&
               SetTableFieldAsString(fields, u"Definicja", u"100") && TablePost(fields);
    };
    const std::vector<Step> steps = {
        {"own definitions", [&] {
             return edit(u"FIRMY",
                         [](int firms) { return SetTableFieldAsBoolean(firms, u"LocalDef", true); }) &&
                    ConnectDaneX(1) && fixCosts();
         }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    compute();
    const QString paid = amounts();
    other.goOn();
    ASSERT_TRUE(other.awaitStep());
    compute(u"Nie można przeliczyć pracownika NOWAK ANNA (1)\r\n\r\n"
            u"Firma nalicza teraz według innych definicji: połącz się z nią ponownie"_s);
    EXPECT_EQ(amounts(), paid);
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    openLists();
    ASSERT_TRUE(goTo(october));
    compute();
    amounts();
    EXPECT_EQ(valueOf(costs), 100);
}

// A loan of 1,000 in four instalments. While somebody considers eight smaller ones, the next is taken.
TEST_F(HostBesideAnother, HeTakesTheInstalmentsOfStoredLoansOnly) {
    constexpr int instalmentOfLoan = 87;
    const auto loans = [] { return OpenTable(u"EWIDENCJA POTRĄCEŃ", false); };
    const std::vector<Step> steps = {
        {"a loan",
         [] {
             return add(u"EWIDENCJA POTRĄCEŃ", {{u"DATA", dateOf(2025, 1, 1)}},
                        {{u"KWOTA", 1000}, {u"IL_RAT", 4}, {u"N_PLAN", 1}});
         }},
        {"other terms", [&] { return TableEdit(loans()) && SetTableFieldAsInteger(loans(), u"IL_RAT", 8); }},
        {"second thoughts", [&] { return TableCancel(loans()); }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    const auto taken = [&](int month) {
        payList(dateOf(2026, month, 30));
        amounts();
        return valueOf(instalmentOfLoan);
    };
    for (int month = 3; const Step &step : steps) {
        other.goOn();
        ASSERT_TRUE(other.awaitStep()) << step.what;
        EXPECT_EQ(taken(month++), 250) << step.what;
    }
    EXPECT_EQ(taken(6), 250);
    EXPECT_EQ(onCompany(u"SELECT SALDO FROM POTRCN"_s), QStringList{u"0"_s});
}

// Ten hours at 40, which somebody is about to correct or take back.
TEST_F(HostBesideAnother, WhatHeHasPaidOfAMandateStays) {
    constexpr int amountOfMandate = 23;
    const auto hours = [] { return OpenTable(u"RATY DO UMOWY ZLECENIA", false); };
    const auto addHours = [=](int count) {
        return TableInsert(hours()) && SetTableFieldAsInteger(hours(), u"Ile", count) && TablePost(hours());
    };
    const auto correct = [=] { return TableEdit(hours()) && SetTableFieldAsInteger(hours(), u"Ile", 12); };
    const std::vector<Step> steps = {
        {"a correction",
         [&] {
             const int mandates = OpenTable(u"UMOWY ZLECENIA", false);
             return TableInsert(mandates) &&
                    SetTableFieldAsDate(mandates, u"Data_zawarcia_umowy", dateOf(2025, 10, 1)) &&
                    SetTableFieldAsDate(mandates, u"Data_zakonczenia_pracy", dateOf(2025, 12, 31)) &&
                    SetTableFieldAsBoolean(mandates, u"Wg_kwoty", false) &&
                    SetTableFieldAsFloat(mandates, u"Kwota", 40) && TablePost(mandates) && addHours(10) &&
                    correct();
         }},
        {"its refusal, and more hours",
         [&] { return !TablePost(hours()) && TableCancel(hours()) && !TableEdit(hours()) && addHours(5); }},
        {"another refusal", [&] { return !TableDelete(hours()) && !correct(); }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    const int mandates = define(u"Zlecenia", {}, inOrder({amountOfMandate, grossIncome, netPay}), false);
    for (int month = 10; const Step &step : steps) {
        other.goOn();
        ASSERT_TRUE(other.awaitStep()) << step.what;
        if (month == 12)
            break;
        payList(dateOf(2025, month, 30), mandates);
        amounts();
        EXPECT_EQ(valueOf(amountOfMandate), month++ == 10 ? 400 : 200) << step.what;
    }
    EXPECT_EQ(onCompany(u"SELECT Ile, Kwota FROM RatyUm ORDER BY X_I"_s),
              QStringList({u"10|400"_s, u"5|200"_s}));
}

// A list that has paid them is computed once more while they are being changed.
TEST_F(HostBesideAnother, HeLeavesPaidAbsencesToWhoeverChangesThem) {
    const auto sickness = [] { return OpenTable(u"KARTA ZASIŁKOWA", false); };
    const auto leave = [] { return OpenTable(u"KARTA URLOPOWA", false); };
    const std::vector<Step> steps = {
        {"sickness",
         [] {
             return add(u"KARTA ZASIŁKOWA",
                        {{u"OKRES_OD", dateOf(2025, 10, 13)}, {u"OKRES_DO", dateOf(2025, 10, 17)}},
                        {{u"SERIA", 1}, {u"NR", 1234567}});
         }},
        {"leave",
         [] {
             return add(u"KARTA URLOPOWA", {{u"OD", dateOf(2025, 10, 6)}, {u"DO", dateOf(2025, 10, 8)}});
         }},
        {"another number",
         [=] { return TableEdit(sickness()) && SetTableFieldAsInteger(sickness(), u"NR", 7654321); }},
        {"its post, and a remark",
         [=] {
             return TablePost(sickness()) && TableEdit(leave()) &&
                    SetTableFieldAsString(leave(), u"OPIS", u"w górach");
         }},
        {"its post", [=] { return TablePost(leave()); }}};
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    for (const Step &step : steps) {
        other.goOn();
        ASSERT_TRUE(other.awaitStep()) << step.what;
        PrzeliczPozListy(GetTableFieldAsInteger(positions, u"X_I"));
    }
    EXPECT_EQ(onCompany(u"SELECT NR FROM KART_ZAS WHERE X_I_POZ_L_WD<>0"_s), QStringList{u"7654321"_s});
    EXPECT_EQ(onCompany(u"SELECT OPIS FROM KART_URL WHERE X_I_POZ_LISTY<>0"_s), QStringList{u"w górach"_s});
}

// A pay list of theirs that is being stored keeps everybody else from the company's database.
TEST_F(HostBesideAnother, HeComesAndGoesWhileTheySave) {
    Process other = programOfHR({{"a transaction", [] { return OpenQuery(u"begin tran", false) || true; }},
                                 {"its end", [] { return OpenQuery(u"rollback", false) || true; }}});
    other.awaitPause();
    other.goOn();
    ASSERT_TRUE(other.awaitStep());
    HostAtWork::SetUp();
    EXPECT_TRUE(succeeded(LogoffUser(u"ADMIN")));
    other.goOn();
    EXPECT_TRUE(other.awaitStep());
}

// Anna's position is on his screen while somebody else types a bonus into it, and then he types in another.
// Of 6,600.00, 904.86 go to social insurance, 512.56 to health insurance and 353.00 to tax.
TEST_F(HostBesideAnother, WhatTheyHaveTypedInStays) {
    int list = 0;
    const auto typeIn = [&](int column, float amount) {
        SetPozList(column, 0, amount, 1);
        PreparePozList(3);
        return TablePost(OpenTable(u"POZYCJE LISTY", false));
    };
    const std::vector<Step> steps = {
        {"a bonus", [&] {
             return TableLocate(OpenTable(u"LISTY PŁAC", false), u"X_I", variant(list), false) &&
                    OpenTable(u"POZYCJE LISTY", false) != 0 && (PreparePozList(0), typeIn(1, 500));
         }}};
    connectAgain();
    const int theirs = addComponent(u"Premia", 41, 0), his = addComponent(u"Nagroda", 41, 0);
    list = payList(dateOf(2025, 11, 28),
                   define(u"Premie", {theirs, basicPay, his}, inOrder(usualFields), false));
    ApiFinalize();
    Process other = programOfHR(steps);
    other.awaitPause();
    connectAgain();
    ASSERT_TRUE(goTo(list));
    EXPECT_EQ(amounts().section(u' ', 0, 2), u"0 6000 0");
    other.goOn();
    ASSERT_TRUE(other.awaitStep());
    EXPECT_TRUE(typeIn(3, 100)) << lastError().toStdString();
    EXPECT_EQ(amounts().section(u' ', 0, 2), u"500 6000 100");
    EXPECT_EQ(valueOf(netPay), 4829.58);
}

// Both write to the firm's database and to the common one. Going opposite ways, one would be refused.
TEST_F(HostBesideAnother, HeEntersTheAccidentRateOfAnotherFirmWhileItsPeopleWork) {
    Process other = programOfHR(
        {{"a transaction",
          [] { return OpenQuery(u"begin tran; update PRACOWNK set Imie='Ewa'", false) || true; }},
         {"its end", [] {
              std::this_thread::sleep_for(std::chrono::milliseconds(500)); // the rate is being posted by then
              const int banks = OpenTable(u"BANKI", false);
              return TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", u"Bank") &&
                     SetTableFieldAsString(banks, u"Nr_banku", u"10101010") && TablePost(banks) &&
                     (OpenQuery(u"commit", false) || true);
          }}});
    other.awaitPause();
    HostAtWork::SetUp();
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          TablePost(firms) && ConnectDaneX(2) &&
                          TableLocate(firms, u"X_I", variant(1), false) && TableEdit(firms) &&
                          SetTableFieldAsFloat(firms, u"Skladka_wypadkowa", 3)));
    other.goOn();
    ASSERT_TRUE(other.awaitStep());
    other.goOn();
    EXPECT_TRUE(succeeded(TablePost(firms)));
    EXPECT_TRUE(other.awaitStep());
    EXPECT_EQ(onCompany(u"SELECT X_FieldName FROM FIELDHIST WHERE X_TableName='FIRM'"_s),
              QStringList{u"Skladka_wypadkowa"_s});
}
