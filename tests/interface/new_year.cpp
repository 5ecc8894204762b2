// Pay around New Year: what belongs to one year must not reach into the next.

#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

enum Field {
    leavePay = 11,
    leaveEquivalent = 18,
    topUpToMinimumWage = 21,
    pensionBase = 32,
    healthInsurance = 77,
    costs = 79,
    taxRelief = 81,
    incomeTax = 84,
    netPay = 92,
    authorsCosts = 114,
    equivalentCoefficient = 131,
    garnished = 148,
    deductibleContributions = 212,
    capitalPlan = 242,
    moreForPlan = 243,
    exemptIncome = 249,
};

class HostWhoPaysInJanuary : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        addRegister();
        openLists();
    }

    static void expect(const char *what, std::initializer_list<std::pair<Field, double>> values) {
        PreparePozList(0);
        for (const auto &[field, value] : values)
            EXPECT_DOUBLE_EQ(valueOf(field), value) << what << ", field " << field;
    }

    static void enter(const dadeve_char *table, const dadeve_char *column, double amount) {
        const int row = OpenTable(table, false);
        ASSERT_TRUE(succeeded(TableEdit(row) && SetTableFieldAsFloat(row, column, amount) && TablePost(row)));
    }

    static void takeLeave(dadeve_date from, dadeve_date to) {
        const int leaves = OpenTable(u"KARTA URLOPOWA", false);
        ASSERT_TRUE(succeeded(TableInsert(leaves) && SetTableFieldAsDate(leaves, u"OD", from) &&
                              SetTableFieldAsDate(leaves, u"DO", to) && TablePost(leaves)));
    }
    static void fallIll(dadeve_date from, dadeve_date to) {
        const int notes = OpenTable(u"KARTA ZASIŁKOWA", false);
        ASSERT_TRUE(succeeded(TableInsert(notes) && SetTableFieldAsDate(notes, u"OKRES_OD", from) &&
                              SetTableFieldAsDate(notes, u"OKRES_DO", to) &&
                              SetTableFieldAsString(notes, u"SERIA", u"ZA") &&
                              SetTableFieldAsString(notes, u"NR", u"1234567") && TablePost(notes)));
    }
    static void setLeaveLimit(int year) {
        const int leaves = OpenTable(u"KARTA URLOPOWA", false);
        ASSERT_TRUE(succeeded(TableInsert(leaves) && SetTableFieldAsBoolean(leaves, u"L", true) &&
                              SetTableFieldAsDate(leaves, u"OD", dateOf(year, 1, 1)) &&
                              SetTableFieldAsInteger(leaves, u"LIMIT", 26) && TablePost(leaves)));
    }

    // By the current correction of December, which counts in January. pay: of the whole month.
    void payOnTop(double pay) const {
        ASSERT_TRUE(succeeded(TableEdit(lists) &&
                              SetTableFieldAsDate(lists, u"Data_wyplaty_ZUS", dateOf(2026, 1, 12)) &&
                              TablePost(lists)));
        typeInPay(pay);
    }
    void typeInPay(double pay) const {
        ASSERT_TRUE(succeeded(TableEdit(positions)));
        SetPozList(1, 0, float(pay), 1);
        PreparePozList(3);
        ASSERT_TRUE(succeeded(TablePost(positions))) << lastError().toStdString();
    }

    int basicPay = 0;
};

} // namespace

// 255,000.00 of the limit of 260,190.00 are used up elsewhere, and 117,000.00 of the first 120,000.00.
TEST_F(HostWhoPaysInJanuary, HeCountsWhatWasEarnedElsewhereInItsYearOnly) {
    const QString limit = u"Przekroczone ograniczenie wymiaru składki E-R (Ostrzeżenie)"_s,
                  threshold = u"Pracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s;
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 20'000);
    const int employment = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    ASSERT_TRUE(succeeded(
        TableEdit(employment) && SetTableFieldAsInteger(employment, u"Przekroczenie_ZUS", 1) &&
        SetTableFieldAsFloat(employment, u"Kwota_przekroczenia", 255'000) && TablePost(employment)));
    const int december = payList(dateOf(2025, 12, 31), 0, 0, limit);
    expect("in December", {{pensionBase, 5190}});
    payList(dateOf(2026, 1, 30));
    expect("in January", {{pensionBase, 20'000}});
    payList(dateOf(2026, 2, 27));
    expect("in February", {{pensionBase, 20'000}});
    ASSERT_TRUE(goTo(december));
    compute(limit);
    expect("December again", {{pensionBase, 5190}});

    hireBorn(1985, 5000);
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"Kwota_progu", 117'000);
    payList(dateOf(2025, 12, 31), 0, 0, threshold);
    expect("above the threshold", {{incomeTax, 401}});
    payList(dateOf(2026, 1, 30));
    expect("below it", {{incomeTax, 188}});
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"Kwota_progu", 117'000 - 4065); // January's tax base
    payList(dateOf(2026, 2, 27), 0, 0, threshold);
    expect("above it in the new year", {{incomeTax, 401}});

    hireBorn(1985, 5000);
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"Kwota_progu", 117'000);
    const int january = payList(dateOf(2026, 1, 30), 0, 0, threshold);
    payList(dateOf(2025, 12, 31));
    expect("on a list of the past that is added later", {{incomeTax, 188}});
    ASSERT_TRUE(goTo(january));
    compute(threshold);
    expect("which takes nothing away", {{incomeTax, 401}});
}

// Both of 2025 are used up when 1,400.00 more are paid for December.
TEST_F(HostWhoPaysInJanuary, WhatACorrectionAddsHasTheLimitAndTheExemptionOfItsOwnYear) {
    const QString limit = u"Przekroczone ograniczenie wymiaru składki E-R (Ostrzeżenie)"_s;
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(2003, 10'000);
    enter(u"AKTUALNE ZATRUDNIENIE", u"Przekroczenie_ZUS", 1);
    enter(u"AKTUALNE ZATRUDNIENIE", u"Kwota_przekroczenia", 260'190);
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"PrzychZwol26", 85'528);
    const int december = payList(dateOf(2025, 12, 31), 0, 0, limit);
    expect("December", {{pensionBase, 0}, {exemptIncome, 0}, {incomeTax, 841}});
    const int correction = payList(dateOf(2026, 1, 12), 0, december, limit);
    expect("nothing has changed", {{pensionBase, 0}, {exemptIncome, 0}, {incomeTax, 0}});

    for (const auto &[pay, base] : {std::pair(9000, 0), {11'400, 1400}}) {
        payOnTop(pay);
        expect("what is paid on top", {{pensionBase, base}, {exemptIncome, base}});
    }
    payList(dateOf(2026, 1, 14), 0, correction);
    expect("and taken back", {{pensionBase, -1400}, {exemptIncome, -1400}});
}

// October's 7,500.00 use up the exemption, and 500.00 more are taxed with the contributions off, 431.45.
TEST_F(HostWhoPaysInJanuary, WhatIsAddedToTheExemptPayOfAnAuthorHasNoneOfHisCosts) {
    const int fee = addComponent(u"Honorarium", 41, 0, u"2500"_s),
              components = OpenTable(u"SKŁADNIKI", false);
    ASSERT_TRUE(succeeded(TableEdit(components) && SetTableFieldAsInteger(components, u"Kod_WPO", 2) &&
                          TablePost(components)));
    std::vector<int> fields = usualFields;
    fields.insert(fields.end(), {authorsCosts, deductibleContributions});
    define(u"Płace", {basicPay, fee}, inOrder(fields));
    hireBorn(2003, 5000);
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"PrzychZwol26", 78'028);
    const int october = payList(dateOf(2025, 10, 31));
    expect("October", {{exemptIncome, 7500}, {authorsCosts, 0}, {incomeTax, 0}});
    payList(dateOf(2025, 11, 12), 0, october);
    typeInPay(5500);
    expect("500.00 more", {{exemptIncome, 0}, {authorsCosts, 0}, {incomeTax, 52}});
}

// Of 7,000.00 for October, 5,528.00 are exempt. The costs and the relief of November are for its own pay, so
// the other 1,472.00 are taxed with the contributions off, 959.70.
TEST_F(HostWhoPaysInJanuary, WhatIsAddedAboveTheExemptionOfTheYoungHasNoCostsAndReliefOfItsOwn) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(2003, 5000);
    enter(u"ODLICZENIA OD PODATKU (PRACOWNIK)", u"PrzychZwol26", 80'000);
    const int october = payList(dateOf(2025, 10, 31));
    payList(dateOf(2025, 11, 12), 0, october);
    typeInPay(7000);
    expect("what is paid on top", {{exemptIncome, 528}, {costs, 0}, {taxRelief, 0}, {incomeTax, 61}});
}

// Whom December's list has left out. Income is exempt until the 26th birthday, and counts when it is paid.
TEST_F(HostWhoPaysInJanuary, WhoeverIsFirstPaidByACorrectionHasTheExemptionOfThatDay) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    const int december = payList(dateOf(2025, 12, 31));
    for (const auto &[birthday, exempt] : {std::pair(5, 0), {20, 5000}}) {
        hire(u"Lis", u"Jan");
        setBirthday(dateOf(2000, 1, birthday));
        signContract(dateOf(2025, 12, 1), 5000);
        payList(dateOf(2026, 1, 12), 0, december);
        expect("paid on 12 January", {{exemptIncome, exempt}});
    }
}

// 117,000.00 were a typing error, and the first 120,000.00 are taxed at 12 %.
TEST_F(HostWhoPaysInJanuary, HeCorrectsAnAmountFromElsewhereOnAListOfThePast) {
    const QString threshold = u"Pracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s;
    const dadeve_char *settings = u"ODLICZENIA OD PODATKU (PRACOWNIK)", *usedUp = u"Kwota_progu";
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    enter(settings, usedUp, 117'000);
    const int june = payList(dateOf(2024, 6, 28), 0, 0, threshold);
    payList(dateOf(2024, 7, 31), 0, 0, threshold);
    enter(settings, usedUp, 17'000);
    ASSERT_TRUE(goTo(june));
    compute();
    expect("the first list again", {{incomeTax, 188}});
    payList(dateOf(2024, 8, 30));
    expect("the next one", {{incomeTax, 188}});

    hireBorn(1985, 5000);
    enter(settings, usedUp, 117'000);
    const int december = payList(dateOf(2024, 12, 31), 0, 0, threshold);
    enter(settings, usedUp, 17'000);
    payList(dateOf(2025, 1, 31));
    expect("the next year has an amount of its own", {{incomeTax, 188}});
    ASSERT_TRUE(goTo(december));
    compute(threshold);
    expect("and leaves the last its", {{incomeTax, 401}});
}

// The same as in a register that is open, also for the average of a later leave.
TEST_F(HostWhoPaysInJanuary, HePaysDecemberWhileItsWorkCardsAreClosed) {
    const int bonus = addComponent(u"Premia", 31, 0, u"500"_s);
    std::vector<int> fields = usualFields;
    fields.insert(fields.end(), {43, 47, 49, 50}); // sick pay
    define(u"Płace", {basicPay, bonus}, inOrder(fields));
    QStringList paid;
    for (const bool closed : {false, true}) {
        hireBorn(1985, 5000);
        setLeaveLimit(2025);
        setLeaveLimit(2026);
        payList(dateOf(2025, 11, 28));
        takeLeave(dateOf(2025, 12, 8), dateOf(2025, 12, 9));
        fallIll(dateOf(2025, 12, 15), dateOf(2025, 12, 17));
        WriteProgramIniBool(u"Ewidencje", u"checkKartPracy", closed);
        WriteProgramIniDate(u"Ewidencje", u"dataKartPracy", dateOf(2025, 12, 31));
        payList(dateOf(2026, 1, 8));
        const QString december = amounts();
        payList(dateOf(2026, 1, 30));
        takeLeave(dateOf(2026, 2, 9), dateOf(2026, 2, 10));
        payList(dateOf(2026, 2, 27));
        EXPECT_GT(valueOf(leavePay), 0);
        paid += december + u" | "_s + amounts();
    }
    EXPECT_EQ(paid.first(), paid.last());
}

// 160 hours at 40.00 less three, as somebody has typed in five hours for the 5th.
TEST_F(HostWhoPaysInJanuary, HePaysHoursTypedIntoDecemberThoughItsWorkCardsAreClosed) {
    constexpr int perHour = 6, ofDays = 1, worked = 2;
    const int byTheHour = define(u"Godziny", {addComponent(u"Stawka", perHour, 1)});
    for (const bool closed : {false, true}) {
        hireBorn(1985, 0);
        const int contracts = OpenTable(u"UMOWY O PRACĘ", false), cards = OpenTable(u"KARTA PRACY", false);
        ASSERT_TRUE(succeeded(TableEdit(contracts) && SetTableFieldAsFloat(contracts, u"X_02Zadany", 40) &&
                              TablePost(contracts)));
        WriteProgramIniBool(u"Ewidencje", u"checkKartPracy", false);
        GetKartaPracy(2025, 12, nullptr);
        ASSERT_TRUE(succeeded(TableInsert(cards)));
        GetCalendarForKartaPracy(u"Główny", 2025, 12);
        SetKPDay(ofDays, 5, worked, 300);
        ASSERT_TRUE(succeeded(TablePost(cards)));
        WriteProgramIniBool(u"Ewidencje", u"checkKartPracy", closed);
        WriteProgramIniDate(u"Ewidencje", u"dataKartPracy", dateOf(2025, 12, 31));
        payList(dateOf(2026, 1, 8), byTheHour);
        EXPECT_EQ(amounts().section(u' ', 0, 0), u"6280"_s) << closed;
    }
}

// The net minimum wage of 2026 is 3,605.85. Of 7,000.00 gross the month's first pay leaves 5,101.67, and the
// second, without costs and relief, 4,771.68.
TEST_F(HostWhoPaysInJanuary, HeLeavesADebtorTheFreeAmountOfThePaydayFromEachMonthsPay) {
    std::vector<int> fields = usualFields;
    fields.push_back(garnished);
    define(u"Płace", {basicPay}, inOrder(fields));
    hireBorn(1985, 7000);
    const int orders = OpenTable(u"KOMORNIK", false);
    ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", dateOf(2025, 1, 1)) &&
                          SetTableFieldAsFloat(orders, u"KWOTA", 100'000) && TablePost(orders)));
    payList(dateOf(2026, 1, 8));
    expect("of December", {{garnished, 1495.82}});
    payList(dateOf(2026, 1, 30));
    expect("of January", {{garnished, 1165.83}});
}

// Of 6,000.00 and 3,000.00 more, 909.51 and 2,044.72 can be taken.
TEST_F(HostWhoPaysInJanuary, WhatACorrectionAddsGoesToTheBailiffsOfItsOwnPayday) {
    std::vector<int> fields = usualFields;
    fields.push_back(garnished);
    define(u"Płace", {basicPay}, inOrder(fields));
    struct Case {
        const char *order;
        dadeve_date from, to;
        double ofDecember, ofAddition;
    };
    for (const Case &each : {Case{"ended", dateOf(2025, 11, 5), dateOf(2026, 1, 5), 909.51, 0},
                             Case{"begun", dateOf(2026, 1, 5), 0, 0, 2044.72},
                             Case{"in force on both days", dateOf(2025, 11, 5), 0, 909.51, 2044.72}}) {
        hireBorn(1985, 6000);
        const int orders = OpenTable(u"KOMORNIK", false);
        ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", each.from) &&
                              (each.to == 0 || SetTableFieldAsDate(orders, u"DO", each.to)) &&
                              SetTableFieldAsFloat(orders, u"KWOTA", 50'000) && TablePost(orders)));
        const int december = payList(dateOf(2025, 12, 31));
        expect(each.order, {{garnished, each.ofDecember}});
        payList(dateOf(2026, 1, 12), 0, december);
        expect(each.order, {{garnished, 0}});
        payOnTop(9000);
        expect(each.order, {{garnished, each.ofAddition}});
    }
}

TEST_F(HostWhoPaysInJanuary, WhatACorrectionAddsHasTheCapitalPlanOfItsOwnPayday) {
    std::vector<int> fields = usualFields;
    fields.push_back(moreForPlan);
    define(u"Płace", {basicPay}, inOrder(fields));
    constexpr int joining = 0, resignation = 2;
    const auto declare = [](dadeve_date day, int kind, double additional = 0) {
        const int plans = OpenTable(u"PRACOWNICZE PLANY KAPITAŁOWE", false);
        ASSERT_TRUE(succeeded(TableInsert(plans) && SetTableFieldAsInteger(plans, u"Rodzaj", kind) &&
                              SetTableFieldAsDate(plans, u"Data", day) &&
                              SetTableFieldAsFloat(plans, u"Proc_PPK", kind == joining ? 2 : 0) &&
                              SetTableFieldAsFloat(plans, u"Proc_PPK_Dod", additional) && TablePost(plans)));
    };
    struct Case {
        const char *what;
        bool joinedBefore;
        int kind;
        double additional;
        double ofDecember, ofAddition, additionalOfAddition;
    };
    for (const Case &each :
         {Case{"resigns", true, resignation, 0, 120, 0, 0}, Case{"joins", false, joining, 0, 0, 60, 0},
          Case{"pays more from now on", true, joining, 1, 120, 60, 30}}) {
        hireBorn(1985, 6000);
        if (each.joinedBefore)
            declare(dateOf(2025, 11, 1), joining);
        const int december = payList(dateOf(2025, 12, 31));
        expect(each.what, {{capitalPlan, each.ofDecember}, {moreForPlan, 0}});
        declare(dateOf(2026, 1, 2), each.kind, each.additional);
        payList(dateOf(2026, 1, 12), 0, december);
        expect(each.what, {{capitalPlan, 0}, {moreForPlan, 0}});
        payOnTop(9000);
        expect(each.what, {{capitalPlan, each.ofAddition}, {moreForPlan, each.additionalOfAddition}});
    }

    hireBorn(1985, 6000);
    const int december = payList(dateOf(2025, 12, 31)),
              correction = payList(dateOf(2026, 1, 12), 0, december);
    payOnTop(9000);
    declare(dateOf(2026, 1, 2), joining);
    payList(dateOf(2026, 1, 20), 0, correction);
    payOnTop(9000);
    expect("had joined before the first correction", {{capitalPlan, 60}});
}

// Of January's 85,528.00 nothing is used up.
TEST_F(HostWhoPaysInJanuary, HeExemptsDecemberLaterByTheLimitOfItsYear) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 50'000);
    const int december = payList(dateOf(2025, 12, 31));
    expect("taken for older", {{exemptIncome, 0}});
    const int persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(TableEdit(persons) && SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(2003, 5, 5)) &&
                TablePost(persons));
    EXPECT_TRUE(lastError().startsWith(u"Wynagrodzenie na liście 1/25 byłoby teraz inne"_s));
    payList(dateOf(2026, 1, 12), 0, december);
    expect("December", {{exemptIncome, 50'000}});
    payList(dateOf(2026, 1, 30));
    expect("January", {{exemptIncome, 50'000}});
}

TEST_F(HostWhoPaysInJanuary, HePaysTheLeaveOfWhoeverLeftByTheYearInWhichHeLeft) {
    hireBorn(1985, 5000);
    setLeaveLimit(2025);
    constexpr int equivalentOfAnnualLeave = 6, minutes = 16 * 60;
    const int leaves = OpenTable(u"KARTA URLOPOWA", false);
    ASSERT_TRUE(succeeded(TableInsert(leaves) &&
                          SetTableFieldAsInteger(leaves, u"R_DNIA", equivalentOfAnnualLeave) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 12, 31)) &&
                          SetTableFieldAsInteger(leaves, u"IL_GODZ", minutes) && TablePost(leaves)));
    payList(dateOf(2026, 1, 8), define(u"Płace", {basicPay}, inOrder({3, 17, 18, 109, 131})));
    // 5,000.00 / 20.75 / 8 = 30.12
    expect("equivalent", {{equivalentCoefficient, 20.75}, {leaveEquivalent, 481.92}});
}

TEST_F(HostWhoPaysInJanuary, HeTaxesWhoeverTurns26BesideTheExemptPayOfTheSameMonth) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(2000, 5000);
    setBirthday(dateOf(2000, 1, 20));
    const int exempt = payList(dateOf(2026, 1, 8));
    expect("at 25", {{costs, 0}, {taxRelief, 0}, {incomeTax, 0}, {netPay, 3926.19}});
    payList(dateOf(2026, 1, 30));
    expect("at 26", {{costs, 250}, {taxRelief, 300}, {incomeTax, 188}});
    ASSERT_TRUE(goTo(exempt));
    compute();
    expect("at 25, computed again", {{costs, 0}, {taxRelief, 0}, {incomeTax, 0}, {netPay, 3926.19}});
}

// By the tax of 2021, that of both payments covers 9 % of 1,725.80: the month has its costs and relief once.
TEST_F(HostWhoPaysInJanuary, WhoeverTurns26BetweenTwoPaymentsHasHealthInsuranceOfBoth) {
    std::vector<int> fields = usualFields;
    std::erase(fields, topUpToMinimumWage);
    define(u"Płace", {basicPay}, inOrder(fields));
    hireBorn(2000, 1000);
    setBirthday(dateOf(2000, 1, 20));
    const int exempt = payList(dateOf(2026, 1, 8));
    expect("at 25", {{healthInsurance, 60.45}});
    payList(dateOf(2026, 1, 30));
    expect("at 26", {{healthInsurance, 94.87}});
    ASSERT_TRUE(goTo(exempt));
    compute();
    expect("at 25, computed again", {{healthInsurance, 60.45}});
}
