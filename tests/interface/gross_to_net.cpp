// Pay lists from gross to net, by the rates that the set-up stores.

#include "interface/pay_list_host.h"
#include "interface/printed_page.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

enum Field {
    partOfFullTime = 3,
    leaveAverage = 9,
    leavePay = 11,
    hoursOfEquivalent = 17,
    leaveEquivalent = 18,
    topUp = 21,
    mandate = 23,
    pensionBase = 32,
    sicknessBase = 33,
    employersPension = 36,
    benefitForCareOfChild = 64,
    taxedBenefits = 67,
    grossIncome = 70,
    socialInsurance = 74,
    healthInsurance = 77,
    costs = 79,
    taxRelief = 81,
    incomeTax = 84,
    netPay = 92,
    equivalentAverage = 109,
    equivalentCoefficient = 131,
    abovePensionLimit = 172,
    deductibleContributions = 212,
};

// clang-format off
const std::vector<int> fieldsOfMandates = {23, 32, 33, 70, 71, 72, 73, 74, 75, 77, 79, 80, 81, 83, 84, 91, 92, 107, 113};
// clang-format on

class HostFromGrossToNet : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        addRegister();
        openLists();
    }

    static void signMandate(double amount = 3000, bool ofAuthor = false) {
        const int mandates = OpenTable(u"UMOWY ZLECENIA", false);
        ASSERT_TRUE(
            succeeded(TableInsert(mandates) &&
                      SetTableFieldAsDate(mandates, u"Data_zawarcia_umowy", dateOf(2025, 10, 6)) &&
                      SetTableFieldAsDate(mandates, u"Data_zakonczenia_pracy", dateOf(2025, 10, 31)) &&
                      SetTableFieldAsFloat(mandates, u"Kwota", amount) &&
                      SetTableFieldAsBoolean(mandates, u"Prawa_autorskie", ofAuthor) &&
                      SetTableFieldAsBoolean(mandates, u"Zus", true) &&
                      SetTableFieldAsBoolean(mandates, u"Kasa_chorych", true) && TablePost(mandates)));
    }

    static int defineBonuses() {
        const int bonus = addComponent(u"Premia", 41, 0, u"1000"_s);
        std::vector<int> withoutTopUp = usualFields; // which would make a minimum wage of the bonus
        std::erase(withoutTopUp, topUp);
        return define(u"Premie", {bonus}, inOrder(withoutTopUp), false);
    }

    // The whole month's pay, in place of what is computed.
    void typeIn(float pay) const {
        ASSERT_TRUE(succeeded(TableEdit(positions)));
        SetPozList(1, 0, pay, 1);
        PreparePozList(3);
        ASSERT_TRUE(succeeded(TablePost(positions)));
    }

    static void expect(const char *what, std::initializer_list<std::pair<Field, double>> values) {
        PreparePozList(0);
        for (const auto &[field, value] : values)
            EXPECT_DOUBLE_EQ(valueOf(field), value) << what << ", field " << field;
    }

    int basicPay = 0;
};

} // namespace

TEST_F(HostFromGrossToNet, HePaysASalary) {
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    payList(dateOf(2021, 3, 31), salaries);
    expect("in March 2021",
           {{socialInsurance, 685.50}, {healthInsurance, 388.31}, {incomeTax, 313}, {netPay, 3613.19}});
    payList(dateOf(2025, 10, 31), salaries);
    expect("in October 2025",
           {{socialInsurance, 685.50}, {healthInsurance, 388.31}, {incomeTax, 188}, {netPay, 3738.19}});
}

TEST_F(HostFromGrossToNet, HePaysTheYoungSavesForAPensionAndAddsABonus) {
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    const dadeve_date october = dateOf(2025, 10, 31);
    hireBorn(2001, 5000);
    payList(october, salaries);
    expect("at 24", {{incomeTax, 0}, {netPay, 3926.19}});

    hireBorn(1985, 5000);
    payList(october, salaries);
    payList(october, defineBonuses());
    expect("bonus on a second list",
           {{costs, 0}, {taxRelief, 0}, {employersPension, 97.60}, {incomeTax, 104}, {netPay, 681.24}});

    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableEdit(firms) && SetTableFieldAsFloat(firms, u"PPK", 1.5) && TablePost(firms)));
    hireBorn(1985, 5000);
    const int plans = OpenTable(u"PRACOWNICZE PLANY KAPITAŁOWE", false);
    ASSERT_TRUE(succeeded(TableInsert(plans) && SetTableFieldAsDate(plans, u"Data", dateOf(2025, 1, 1)) &&
                          SetTableFieldAsFloat(plans, u"Proc_PPK", 2) && TablePost(plans)));
    payList(october, salaries);
    expect("with the capital plan", {{grossIncome, 5075}, {incomeTax, 197}, {netPay, 3629.19}});
}

TEST_F(HostFromGrossToNet, HeHearsOfTheListsThatHaveTakenSomebodyForYoungerOrOlder) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    struct Case {
        const char *what;
        int born, isBorn;
        double pay;
        bool namesList;
    };
    for (const Case &each :
         {Case{"taxed at 27", 2001, 1998, 5000, true}, Case{"exempt at 24", 1998, 2001, 5000, true},
          Case{"at 23, too", 2001, 2002, 5000, false},
          Case{"all of the year's exemption is used", 2001, 2002, 90000, false},
          Case{"the funds get nothing at 65", 1980, 1960, 5000, true},
          Case{"and their part at 45", 1960, 1980, 5000, true}}) {
        hireBorn(each.born, each.pay);
        payList(dateOf(2025, 10, 31));
        payList(dateOf(2025, 11, 30));
        const int persons = OpenTable(u"DANE PERSONALNE", false);
        ASSERT_TRUE(TableEdit(persons) &&
                    SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(each.isBorn, 5, 20)) &&
                    TablePost(persons));
        EXPECT_EQ(lastError().contains(u"byłoby teraz inne"_s), each.namesList) << each.what;
    }
}

TEST_F(HostFromGrossToNet, HeHearsThatTheFundsGetTheirPartOfAMandateAt45) {
    constexpr int baseOfLabourFund = 34;
    hire(u"Lis", u"Jan");
    setBirthday(dateOf(1960, 5, 20));
    signMandate();
    const int mandates = OpenTable(u"UMOWY ZLECENIA", false), persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(succeeded(TableEdit(mandates) && SetTableFieldAsBoolean(mandates, u"Fundusz_pracy", true) &&
                          TablePost(mandates)));
    std::vector<int> fields = fieldsOfMandates;
    fields.push_back(baseOfLabourFund);
    payList(dateOf(2025, 10, 31), define(u"Zlecenia", {}, inOrder(fields)));
    ASSERT_TRUE(TableEdit(persons) && SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(1980, 5, 20)) &&
                TablePost(persons));
    EXPECT_TRUE(lastError().startsWith(u"Wynagrodzenie na liście 1/25 byłoby teraz inne"_s));
}

// Who is too young to pay tax himself.
TEST_F(HostFromGrossToNet, HePaysASalaryWhileHeLooksAtACandidate) {
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    const int posts = OpenTable(u"STANOWISKA", false), candidates = OpenTable(u"REKRUTACJA", false);
    ASSERT_TRUE(succeeded(
        TableInsert(posts) && SetTableFieldAsString(posts, u"Nazwa", u"Tokarz") && TablePost(posts) &&
        TableInsert(candidates) && SetTableFieldAsString(candidates, u"Nazwisko", u"Kot") &&
        SetTableFieldAsString(candidates, u"Imie", u"Jan") &&
        SetTableFieldAsInteger(candidates, u"X_IStanowisko", GetTableFieldAsInteger(posts, u"X_I")) &&
        TablePost(candidates)));
    PrepareRekrutDetails(true);
    const int persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(succeeded(TableInsert(persons) &&
                          SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(2005, 5, 20)) &&
                          TablePost(persons)));
    payList(dateOf(2025, 10, 31), salaries);
    expect("at 40", {{incomeTax, 188}, {netPay, 3738.19}});
    EXPECT_EQ(GetTableFieldAsDate(persons, u"Data_urodzenia"), dateOf(2005, 5, 20));
}

TEST_F(HostFromGrossToNet, HePaysByTheEmployeesDataWhateverHeHasFilteredOrDetached) {
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(2001, 5000);
    const int persons = OpenTable(u"DANE PERSONALNE", false),
              taxes = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false);
    const auto filter = [&](const dadeve_char *person, const dadeve_char *tax, int rows) {
        TableFilter(persons, person, u"");
        TableFilter(taxes, tax, u"");
        EXPECT_EQ(TableRecordCount(persons) + TableRecordCount(taxes), rows);
    };
    filter(u"[X_IPracownik]<0", u"[X_I_PRAC]<0", 0);
    payList(dateOf(2025, 10, 31), salaries);
    expect("at 24", {{incomeTax, 0}, {netPay, 3926.19}});
    EXPECT_EQ(TableRecordCount(persons) + TableRecordCount(taxes), 0);

    filter(u"", u"", 2);
    hireBorn(1985, 5000);
    filter(u"[X_IPracownik]<0", u"[X_I_PRAC]<0", 0);
    payList(dateOf(2025, 10, 31), salaries);
    expect("at 40", {{costs, 250}, {taxRelief, 300}, {incomeTax, 188}, {netPay, 3738.19}});

    // The details stay with the younger one.
    const int employees = OpenTable(u"PRACOWNICY", false);
    const int older = GetTableFieldAsInteger(employees, u"X_I");
    TableFirst(employees);
    ASSERT_NE(GetTableFieldAsInteger(employees, u"X_I"), older);
    ASSERT_TRUE(TableDisableMasterDetail(employees, true));
    compute();
    expect("at 40, beside somebody else's details", {{incomeTax, 188}, {netPay, 3738.19}});
}

TEST_F(HostFromGrossToNet, HeCorrectsACorrection) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    int list = payList(dateOf(2025, 10, 10));
    for (const int day : {20, 25}) {
        list = payList(dateOf(2025, 10, day), 0, list);
        expect("nothing has changed",
               {{socialInsurance, 0}, {costs, 0}, {taxRelief, 0}, {incomeTax, 0}, {netPay, 0}});
    }
}

TEST_F(HostFromGrossToNet, HePaysAMandateAndPrintsTheBill) {
    constexpr int billOfMandate = 12;
    ASSERT_TRUE(CreateMakiety()) << lastError().toStdString();
    hire(u"Lis", u"Jan");
    signMandate();
    EXPECT_EQ(printed(billOfMandate), QString());
    EXPECT_THAT(lastError().toStdString(),
                testing::StartsWith("Jeszcze nic nie wypłacono. Przed wydrukiem "));

    payList(dateOf(2025, 10, 31), define(u"Zlecenia", {}, inOrder(fieldsOfMandates)));
    expect("mandate", {{mandate, 3000}, {costs, 532.44}, {incomeTax, 256}, {netPay, 2166.60}});
    const QString bill = printed(billOfMandate);
    for (const QStringView text :
         {u"do umowy zlecenia", u"31-10-2025", u"3\u00A0000,00 zł", u"337,80 zł", u"532,44 zł", u"256,00 zł",
          u"2\u00A0166,60 zł", u"dwa tysiące sto sześćdziesiąt sześć złotych sześćdziesiąt groszy"})
        EXPECT_TRUE(bill.contains(text)) << text.toUtf8().data();
}

// Health insurance is no more than 17 % of 2,219.00, the tax of 2021: 9 % of 4,437.00 would be 399.33.
TEST_F(HostFromGrossToNet, HePaysAnAuthorsMandate) {
    hire(u"Lis", u"Jan");
    signMandate(5000, true);
    const int october = payList(dateOf(2025, 10, 31), define(u"Zlecenia", {}, inOrder(fieldsOfMandates)));
    expect("mandate", {{costs, 2218.50}, {healthInsurance, 377.23}, {incomeTax, 266}});
    payList(dateOf(2025, 11, 5), 0, october);
    EXPECT_EQ(onCompany(u"SELECT K50 FROM NPOZLIST ORDER BY X_I"_s), QStringList({u"2218,5"_s, u"0"_s}))
        << "a correction that changes nothing uses up no more of the year's costs";
}

// Of her costs by the rules of 2021, 5,528.00 are left. So the tax of that year is 17 % of 3,550.00 on the
// first half, and enough on the other to take 9 % of both, less what was taken.
TEST_F(HostFromGrossToNet, HePaysAnAuthorsMandateWithAnAnnex) {
    hire(u"Lis", u"Jan");
    signMandate(100, true);
    const int mandates = OpenTable(u"UMOWY ZLECENIA", false),
              hours = OpenTable(u"RATY DO UMOWY ZLECENIA", false),
              taxes = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false);
    const auto work = [hours] {
        ASSERT_TRUE(TableInsert(hours) && SetTableFieldAsFloat(hours, u"Ile", 80) && TablePost(hours))
            << lastError().toStdString();
    };
    ASSERT_TRUE(succeeded(TableEdit(taxes) && SetTableFieldAsFloat(taxes, u"Koszty_50", 80'000) &&
                          TablePost(taxes) && TableEdit(mandates) &&
                          SetTableFieldAsBoolean(mandates, u"Wg_kwoty", false) && TablePost(mandates)));
    work();
    const int definition = define(u"Zlecenia", {}, inOrder(fieldsOfMandates));
    payList(dateOf(2025, 10, 15), definition);
    expect("before the annex", {{healthInsurance, 603.50}});
    const int contract = GetTableFieldAsInteger(mandates, u"X_I");
    ASSERT_TRUE(succeeded(TableInsert(mandates) && SetTableFieldAsBoolean(mandates, u"Aneks", true) &&
                          SetTableFieldAsInteger(mandates, u"X_IUmowy", contract) &&
                          SetTableFieldAsDate(mandates, u"Data_aneksu", dateOf(2025, 10, 16)) &&
                          TablePost(mandates)));
    work();
    payList(dateOf(2025, 10, 31), definition);
    expect("after it", {{healthInsurance, 674.36}});
}

// They have her title of insurance, but each is limited by its own tax of 2021. That is 17 % of 2,219.00 for
// the author's, and holds nothing of the tax on the benefit that her salary's list pays.
TEST_F(HostFromGrossToNet, HePaysMandatesBesideTheSalary) {
    for (const dadeve_char *setting : {u"ZUSAuto", u"OgrKasaChorBezZUS"})
        WriteProgramIniBool(u"Zaawansowane", setting, true);
    ASSERT_TRUE(ConnectDaneX(1));
    openLists();
    hireBorn(1985, 5000);
    const int firms = OpenTable(u"FIRMY", false), notes = OpenTable(u"KARTA ZASIŁKOWA", false),
              taxes = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false);
    constexpr int childIll = 5;
    ASSERT_TRUE(succeeded(
        TableEdit(firms) && SetTableFieldAsBoolean(firms, u"UprWypZas", true) && TablePost(firms) &&
        TableEdit(taxes) && SetTableFieldAsBoolean(taxes, u"RyczaltWgProgu", true) && TablePost(taxes) &&
        TableInsert(notes) && SetTableFieldAsDate(notes, u"OKRES_OD", dateOf(2025, 10, 1)) &&
        SetTableFieldAsDate(notes, u"OKRES_DO", dateOf(2025, 10, 20)) &&
        SetTableFieldAsInteger(notes, u"R_NIEOB", childIll) &&
        SetTableFieldAsString(notes, u"SERIA", u"ZA") && SetTableFieldAsString(notes, u"NR", u"1") &&
        TablePost(notes)));
    for (const bool ofAuthor : {true, false})
        signMandate(5000, ofAuthor);
    std::vector<int> fields = usualFields;
    fields.insert(fields.end(), {benefitForCareOfChild, taxedBenefits});
    payList(dateOf(2025, 10, 31), define(u"Płace", {basicPay}, inOrder(fields)));
    const int mandates = define(u"Zlecenia", {}, inOrder(fieldsOfMandates), false);
    payList(dateOf(2025, 10, 31), mandates, 0,
            u"Pracownik Nowak Anna: Lista nie wypłaca wszystkiego, co należy się z umów zlecenia (pozostaje "
            u"5\u00A0000,00 zł) (Ostrzeżenie)"_s);
    expect("the author's", {{healthInsurance, 377.23}});
    payList(dateOf(2025, 10, 31), mandates);
    expect("the other", {{healthInsurance, 399.33}});
}

// 95,000.00 from elsewhere: above the threshold of 2021, with whose rules the tax is compared, but not above
// that of 2025.
TEST_F(HostFromGrossToNet, HeSetsTheTaxOfAnEmploymentByItself) {
    hireBorn(1985, 5000);
    const int common = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false),
              employment = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    ASSERT_TRUE(succeeded(TableEdit(common) && SetTableFieldAsBoolean(common, u"GLOBAL", false) &&
                          TablePost(common)));
    ASSERT_TRUE(succeeded(TableEdit(employment) && SetTableFieldAsFloat(employment, u"Kwota_progu", 95'000) &&
                          TablePost(employment)));
    signMandate();
    payList(dateOf(2025, 10, 31), define(u"Zlecenia", {}, inOrder(fieldsOfMandates), false));
    expect("mandate at a flat rate", {{taxRelief, 0}, {incomeTax, 256}});
    payList(dateOf(2025, 10, 31), define(u"Płace", {basicPay}, inOrder(usualFields)));
    expect("salary of the same month", {{taxRelief, 300}, {incomeTax, 188}});
}

// Of the salary 3,000.00 lie below the threshold, whichever of the month's lists is computed last.
TEST_F(HostFromGrossToNet, HeComputesAListAnewInTheMonthOfTheThreshold) {
    const dadeve_date october = dateOf(2025, 10, 31);
    const QString warning = u"Pracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s;
    hireBorn(1985, 5000);
    const int settings = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false);
    ASSERT_TRUE(succeeded(TableEdit(settings) && SetTableFieldAsFloat(settings, u"Kwota_progu", 117'000) &&
                          TablePost(settings)));
    const int salary = payList(october, define(u"Płace", {basicPay}, inOrder(usualFields)), 0, warning);
    expect("salary", {{incomeTax, 401}});
    payList(october, defineBonuses(), 0, warning);
    expect("bonus", {{incomeTax, 276}});
    ASSERT_TRUE(goTo(salary));
    compute(warning);
    expect("salary after the bonus", {{incomeTax, 401}});
}

// Of 51,524.00 for each month, 16,952.00 of March lie below the threshold.
TEST_F(HostFromGrossToNet, HeCorrectsAMonthAfterTheThreshold) {
    const QString warning = u"Pracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s;
    const int bonus = addComponent(u"Premia", 41, 0);
    define(u"Płace", {basicPay, bonus}, inOrder(usualFields));
    hireBorn(1985, 60'000);
    payList(dateOf(2025, 1, 31));
    const int february = payList(dateOf(2025, 2, 28)), march = payList(dateOf(2025, 3, 31), 0, 0, warning);

    const struct {
        const char *what;
        int corrected;
        dadeve_date paid;
        QString warning;
        float bonus;
        double tax;
    } cases[] = {
        {"above the threshold", february, dateOf(2025, 4, 15), {}, 10'000, 2761},
        {"in the next year", march, dateOf(2026, 1, 15), warning, 10'000, 13'833 - 12'797},
    };
    for (const auto &row : cases) {
        payList(row.paid, 0, row.corrected, row.warning);
        expect(row.what, {{incomeTax, 0}, {netPay, 0}});
        ASSERT_TRUE(succeeded(TableEdit(positions)));
        SetPozList(2, 0, row.bonus, 1);
        PreparePozList(3);
        ASSERT_TRUE(TablePost(positions)) << lastError().toStdString();
        expect(row.what, {{grossIncome, 10'000}, {incomeTax, row.tax}});
    }
}

// Of 42,895.00 for each month, 8,685.00 of March lie above the threshold. Taking 17,258.00 back from February
// leaves 8,573.00 below it for April.
TEST_F(HostFromGrossToNet, HeTakesPayBackAfterTheThreshold) {
    const QString warning = u"Pracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s;
    define(u"Płace", {basicPay, addComponent(u"Premia", 41, 0)}, inOrder(usualFields));
    hireBorn(1985, 50'000);
    payList(dateOf(2025, 1, 31));
    const int february = payList(dateOf(2025, 2, 28));
    payList(dateOf(2025, 3, 31), 0, 0, warning);
    payList(dateOf(2025, 4, 15), 0, february);
    ASSERT_TRUE(succeeded(TableEdit(positions)));
    SetPozList(2, 0, -20'000, 1);
    PreparePozList(3);
    ASSERT_TRUE(succeeded(TablePost(positions)));
    expect("February", {{grossIncome, -20'000}, {incomeTax, -3808}});
    payList(dateOf(2025, 4, 30), 0, 0, warning);
    expect("April", {{incomeTax, 11'712}});
}

// Of the yearly limit of 260,190.00, 50,190.00 are left for August and September, in each of which 30,000.00
// were paid. With 10,000.00 more in August, September has 10,190.00 instead of 20,190.00.
TEST_F(HostFromGrossToNet, HeCorrectsAMonthBeforeThePensionLimit) {
    const QString limitReached = u"Przekroczone ograniczenie wymiaru składki E-R (Ostrzeżenie)"_s;
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 30'000);
    const int balances = OpenTable(u"BILANS OTWARCIA", false);
    ASSERT_TRUE(succeeded(TableInsert(balances) &&
                          SetTableFieldAsDate(balances, u"DOCHODY_DO", dateOf(2025, 7, 31)) &&
                          SetTableFieldAsFloat(balances, u"PODST_ER", 210'000) && TablePost(balances)));
    const int august = payList(dateOf(2025, 8, 29)),
              september = payList(dateOf(2025, 9, 30), 0, 0, limitReached);
    expect("September", {{pensionBase, 20'190}, {employersPension, 1970.54}});

    payList(dateOf(2025, 11, 14), 0, august);
    expect("nothing has changed", {{pensionBase, 0}, {employersPension, 0}});
    ASSERT_TRUE(TableEdit(positions));
    SetPozList(1, 0, 40'000, 1);
    PreparePozList(3);
    const QString september2025 = u"Pracownik Nowak Anna: Ta korekta przesuwa miesiąc, w którym podstawa "
                                  u"składek E-R przekracza roczne ograniczenie. Skoryguj też listy "
                                  u"wypłacone w miesiącu: 09.2025 (Ostrzeżenie)"_s;
    EXPECT_EQ(lastError(), september2025);
    SetPozList(1, 0, 180'000, 1);
    PreparePozList(3);
    EXPECT_EQ(lastError(),
              september2025 + u"\r\n"_s + limitReached +
                  u"\r\nPracownik Nowak Anna: Przekroczony pierwszy próg podatkowy (Ostrzeżenie)"_s);
    SetPozList(1, 0, 40'000, 1);
    PreparePozList(3);
    EXPECT_EQ(lastError(), september2025);
    ASSERT_TRUE(TablePost(positions));
    expect("August", {{pensionBase, 10'000}, {employersPension, 976}});

    payList(dateOf(2025, 11, 14), 0, september, limitReached);
    expect("September again", {{pensionBase, -10'000}, {employersPension, -976}, {grossIncome, 0}});
}

// Of 35,000.00 for December, 15,528.00 were exempt.
TEST_F(HostFromGrossToNet, HeCorrectsInTheNextYearWhatSomebodyYoungWasPaid) {
    define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(2002, 35'000);
    payList(dateOf(2025, 10, 31));
    payList(dateOf(2025, 11, 28));
    const int december = payList(dateOf(2025, 12, 31));
    payList(dateOf(2026, 1, 15), 0, december);
    expect("nothing has changed", {{incomeTax, 0}, {netPay, 0}});
}

// She turned 26 in May, so 1,000.00 more for April are taxed, less contributions of 137.10. June pays its own
// costs and relief.
TEST_F(HostFromGrossToNet, HeAddsTaxedPayToAnExemptMonth) {
    std::vector<int> fields = usualFields;
    std::erase(fields, topUp);
    fields.push_back(deductibleContributions);
    define(u"Płace", {basicPay}, inOrder(fields));
    hireBorn(2000, 6000);
    const int april = payList(dateOf(2026, 4, 30));
    expect("April", {{incomeTax, 0}});
    payList(dateOf(2026, 6, 10), 0, april);
    expect("nothing has changed", {{incomeTax, 0}, {netPay, 0}});
    typeIn(7000);
    expect("April's addition", {{costs, 0}, {taxRelief, 0}, {incomeTax, 104}});
    payList(dateOf(2026, 6, 30));
    expect("June", {{costs, 250}, {taxRelief, 300}, {incomeTax, 291}});

    hireBorn(2000, 6000);
    const int emptied = payList(dateOf(2026, 5, 12), 0, payList(dateOf(2026, 4, 30)));
    typeIn(0);
    payList(dateOf(2026, 6, 10), 0, emptied);
    expect("paid again", {{costs, 0}, {taxRelief, 0}, {incomeTax, 621}});

    hireBorn(2002, 45'000);
    const int october = payList(dateOf(2025, 10, 31));
    payList(dateOf(2025, 11, 28)); // uses the exemption up
    payList(dateOf(2025, 12, 10), 0, october);
    typeIn(46'000);
    expect("October's addition", {{costs, 0}, {taxRelief, 0}, {incomeTax, 104}});

    hireBorn(1996, 4000);
    payList(dateOf(2022, 7, 29), 0, payList(dateOf(2022, 4, 29)));
    typeIn(5000);
    expect("17 % until June, then 12 %", {{costs, 0}, {taxRelief, 0}, {incomeTax, 104}});
}

// Less contributions of 13.71 %, 155,322.00 are taxed: 14,400.00 and 32 % of what lies above 120,000.00.
TEST_F(HostFromGrossToNet, HeAddsToAnExemptMonthWithoutItsShareOfTheThreshold) {
    std::vector<int> fields = usualFields;
    fields.push_back(deductibleContributions);
    define(u"Płace", {basicPay}, inOrder(fields));
    hireBorn(2000, 10'000);
    const int december = payList(dateOf(2025, 12, 31));
    payList(dateOf(2026, 6, 10), 0, december);
    typeIn(190'000);
    expect("December's addition", {{incomeTax, 25'703}});
}

TEST_F(HostFromGrossToNet, HeKeepsToLimits) {
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    const dadeve_date october = dateOf(2025, 10, 31);
    hireBorn(1985, 5000);
    const int balances = OpenTable(u"BILANS OTWARCIA", false);
    ASSERT_TRUE(succeeded(TableInsert(balances) &&
                          SetTableFieldAsDate(balances, u"DOCHODY_DO", dateOf(2025, 9, 30)) &&
                          SetTableFieldAsFloat(balances, u"PODST_ER", 257'250) && TablePost(balances)));
    payList(october, salaries, 0, u"Przekroczone ograniczenie wymiaru składki E-R (Ostrzeżenie)"_s);
    expect(
        "across the yearly limit",
        {{pensionBase, 2940}, {abovePensionLimit, 2060}, {sicknessBase, 5000}, {employersPension, 286.94}});

    hireBorn(1985, 4500);
    payList(october, salaries);
    expect("below the minimum wage", {{topUp, 166}, {netPay, 3510.92}});
}

TEST_F(HostFromGrossToNet, HePaysLeaveByTheAverageOfEarlierMonths) {
    const int bonus = addComponent(u"Premia", 31, 0);
    const int salaries = define(u"Płace", {basicPay, bonus}, inOrder(usualFields));
    hireBorn(1985, 5000);
    // 6,500.00 for the 520 hours of July to September.
    for (const auto &[month, lastDay, amount] : {std::tuple(7, 31, 2000), {8, 29, 2000}, {9, 30, 2500}}) {
        const int components = OpenTable(u"SKŁADNIKI", false);
        ASSERT_TRUE(
            succeeded(TableLocate(components, u"X_I", variant(bonus), false) && TableEdit(components) &&
                      SetTableFieldAsString(components, u"Definicja", wide(QString::number(amount))) &&
                      TablePost(components)));
        payList(dateOf(2025, month, lastDay), salaries);
    }
    const int leaves = OpenTable(u"KARTA URLOPOWA", false);
    ASSERT_TRUE(succeeded(TableInsert(leaves) && SetTableFieldAsBoolean(leaves, u"L", true) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 1, 1)) &&
                          SetTableFieldAsInteger(leaves, u"LIMIT", 26) && TablePost(leaves)));
    ASSERT_TRUE(succeeded(TableInsert(leaves) && SetTableFieldAsDate(leaves, u"OD", dateOf(2025, 10, 6)) &&
                          SetTableFieldAsDate(leaves, u"DO", dateOf(2025, 10, 7)) && TablePost(leaves)));
    payList(dateOf(2025, 10, 31), salaries);
    expect("two days of leave", {{leaveAverage, 12.50}, {leavePay, 200}});
}

TEST_F(HostFromGrossToNet, HePaysForLeaveThatWasNotTaken) {
    hireBorn(1985, 5000);
    const int leaves = OpenTable(u"KARTA URLOPOWA", false);
    constexpr int equivalentOfAnnualLeave = 6, minutes = 16 * 60;
    ASSERT_TRUE(succeeded(TableInsert(leaves) && SetTableFieldAsBoolean(leaves, u"L", true) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2023, 1, 1)) &&
                          SetTableFieldAsInteger(leaves, u"LIMIT", 26) && TablePost(leaves)));
    ASSERT_TRUE(succeeded(TableInsert(leaves) &&
                          SetTableFieldAsInteger(leaves, u"R_DNIA", equivalentOfAnnualLeave) &&
                          SetTableFieldAsDate(leaves, u"OD", dateOf(2023, 10, 31)) &&
                          SetTableFieldAsInteger(leaves, u"IL_GODZ", minutes) && TablePost(leaves)));
    const std::vector<int> fields = {partOfFullTime, hoursOfEquivalent, leaveEquivalent, equivalentAverage,
                                     equivalentCoefficient};
    payList(dateOf(2023, 10, 31), define(u"Płace", {basicPay}, inOrder(fields)));
    // 5,000.00 / 20.83 / 8
    expect("equivalent", {{equivalentCoefficient, 20.83}, {equivalentAverage, 30}, {leaveEquivalent, 480}});
}

// October was paid before anybody knew that he had left in September.
TEST_F(HostFromGrossToNet, HePaysLeaveThatWasNotTakenWithTheLastMonthAlsoWhenALaterOneIsCorrectedFirst) {
    constexpr int termination = 3, equivalentOfAnnualLeave = 6, minutes = 16 * 60;
    const dadeve_date end = dateOf(2025, 9, 30);
    hireBorn(1985, 5000);
    const int salaries = define(u"Płace", {basicPay},
                                inOrder({partOfFullTime, hoursOfEquivalent, leaveEquivalent,
                                         equivalentAverage, equivalentCoefficient, grossIncome})),
              september = payList(end, salaries), october = payList(dateOf(2025, 10, 31), salaries);
    const int contracts = OpenTable(u"UMOWY O PRACĘ", false), leaves = OpenTable(u"KARTA URLOPOWA", false);
    ASSERT_TRUE(UmPracaBeforeInsert(termination) && TableInsert(contracts) &&
                SetTableFieldAsInteger(contracts, u"Tryb_wypow_um", 0) &&
                SetTableFieldAsDate(contracts, u"Data_wypow_um", end) &&
                SetTableFieldAsDate(contracts, u"Data_zakonczenia_pracy", end) && TablePost(contracts));
    ASSERT_TRUE(TableInsert(leaves) && SetTableFieldAsInteger(leaves, u"R_DNIA", equivalentOfAnnualLeave) &&
                SetTableFieldAsDate(leaves, u"OD", end) &&
                SetTableFieldAsInteger(leaves, u"IL_GODZ", minutes) && TablePost(leaves));
    EXPECT_TRUE(lastError().startsWith(u"Wynagrodzenie na listach 1/25, 2/25 byłoby teraz inne"_s));
    payList(dateOf(2025, 11, 5), 0, october);
    expect("October", {{grossIncome, -5000}, {leaveEquivalent, 0}});
    payList(dateOf(2025, 11, 6), 0, september);
    // 16 hours at 5,000.00 / 20.75 / 8
    expect("September", {{grossIncome, 481.92}, {leaveEquivalent, 481.92}});
}

TEST_F(HostFromGrossToNet, HeCertifiesWhatHeHasPaid) {
    constexpr int certificate = 24;
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    for (const auto &[month, day] : {std::pair(9, 30), std::pair(10, 31)})
        payList(dateOf(2025, month, day), salaries);
    ASSERT_TRUE(CreateMakiety()) << lastError().toStdString();
    const auto choose = [](const dadeve_char *option, int value) {
        WriteUserIniInt(u"Zaświadczenie", option, value);
    };
    choose(u"certYearFrom", 2025);
    choose(u"certMonthFrom", 9);
    choose(u"certYearTo", 2025);
    choose(u"certMonthTo", 10);
    WriteUserIniBool(u"Zaświadczenie", u"certPrintEarnings", true);

    const QString months = printed(certificate);
    EXPECT_NE(months, QString()) << lastError().toStdString();
    for (const QStringView text : {u"188,00", u"685,50", u"388,31", u"3\u00A0738,19"})
        EXPECT_EQ(months.count(text), 2) << text.toUtf8().data();
    for (const QStringView total : {u"10\u00A0000,00", u"7\u00A0476,38"})
        EXPECT_EQ(months.count(total), 1) << total.toUtf8().data();

    choose(u"certEarningsTable", 0);
    const QString totals = printed(certificate);
    for (const QStringView text : {u"10\u00A0000,00", u"7\u00A0476,38", u"5\u00A0000,00", u"3\u00A0738,19"})
        EXPECT_EQ(totals.count(text), 1) << text.toUtf8().data();

    // Nothing was paid then, whatever position the host stands on.
    choose(u"certMonthFrom", 1);
    choose(u"certMonthTo", 8);
    EXPECT_EQ(printed(certificate).count(u">0,00"), 4);
    choose(u"certDateBasis", 3);
    EXPECT_EQ(printed(certificate), QString());
    EXPECT_EQ(lastError(), u"Zaświadczenie: nieznany sposób zaliczania list płac (3)");
    choose(u"certDateBasis", 0);
    choose(u"certMonthFrom", 9);
    EXPECT_EQ(printed(certificate), QString());
    EXPECT_EQ(lastError(), u"Zaświadczenie: koniec okresu wypada przed jego początkiem");
}

TEST_F(HostFromGrossToNet, HeAnswersABailiff) {
    constexpr int bailiffsCertificate = 64;
    const int salaries = define(u"Płace", {basicPay}, inOrder(usualFields));
    hireBorn(1985, 5000);
    for (const auto &[month, day] : {std::pair(8, 29), {9, 30}, {10, 31}})
        payList(dateOf(2025, month, day), salaries);
    const int orders = OpenTable(u"KOMORNIK", false);
    ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", dateOf(2025, 9, 1)) &&
                          SetTableFieldAsString(orders, u"OPIS", u"KM 7/25 <A & B>") &&
                          SetTableFieldAsFloat(orders, u"KWOTA", 2000) && TablePost(orders)));
    ASSERT_TRUE(succeeded(CreateMakiety()));
    EXPECT_EQ(printed(bailiffsCertificate), QString());
    EXPECT_EQ(lastError(), u"Zaświadczenie: miesiąc spoza zakresu 1-12") << "nobody has chosen a period";
    const auto choose = [](const dadeve_char *option, int value) {
        WriteUserIniInt(u"Zaświadczenie", option, value);
    };
    choose(u"mainZaswRokOd", 2025);
    choose(u"mainZaswMiesOd", 8);
    choose(u"mainZaswRokDo", 2025);
    choose(u"mainZaswMiesDo", 10);
    choose(u"mainZaswTabelka", 1);

    QString page = printed(bailiffsCertificate);
    EXPECT_EQ(page.count(u"3\u00A0738,19"), 3) << lastError().toStdString();
    EXPECT_EQ(page.count(u"11\u00A0214,57"), 1);
    EXPECT_EQ(page.count(u"KM 7/25 &lt;A &amp; B&gt;"), 1) << "the case that he answers, not yet paid";
    EXPECT_FALSE(page.contains(u"ZAJĘCIA KOMORNICZE"));

    const int settlements = OpenTable(u"POZYCJE KOMORNIKA", false);
    ASSERT_TRUE(succeeded(TableInsert(settlements) &&
                          SetTableFieldAsDate(settlements, u"DATA_ZAPL", dateOf(2025, 9, 15)) &&
                          SetTableFieldAsFloat(settlements, u"KWOTA", 500) && TablePost(settlements)));
    page = printed(bailiffsCertificate);
    EXPECT_EQ(page.count(u"KM 7/25 &lt;A &amp; B&gt;"), 2);
    EXPECT_TRUE(page.remove(QRegularExpression(u"<[^>]*>"_s)).contains(u"500,00 zł"));

    choose(u"mainZaswWgOkresu", 3);
    EXPECT_EQ(printed(bailiffsCertificate), QString());
    EXPECT_EQ(lastError(), u"Zaświadczenie: nieznany sposób zaliczania list płac (3)");
}
