// A host whose people were paid elsewhere until June 2025 enters that after July's list.

#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

class HostWithOpeningBalances : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        std::vector<int> fields = usualFields;
        fields.insert(fields.end(), {sickDays, sickPay});
        define(u"Płace", {addComponent(u"Zasadnicza", 1, 1)}, inOrder(fields));
        addRegister();
        openLists();
    }

    static bool setBalance(const dadeve_char *column, double amount) {
        const int balances = OpenTable(u"BILANS OTWARCIA", false);
        const bool isNew = TableRecordCount(balances) == 0;
        return (isNew ? TableInsert(balances) : TableEdit(balances)) &&
               SetTableFieldAsDate(balances, u"DOCHODY_DO", dateOf(2025, 6, 30)) &&
               SetTableFieldAsFloat(balances, column, amount) && TablePost(balances);
    }

    static constexpr int sickDays = 43, sickPay = 47;
    const QString listIsOutdated = u"Wynagrodzenie na liście %1/25 byłoby teraz inne. Po tej zmianie należy "
                                   u"ją przeliczyć lub skorygować. (Ostrzeżenie)"_s;
};

} // namespace

// The year's limits are 260,190.00 for the pension base, and 85,528.00 for the exempt income of the young.
TEST_F(HostWithOpeningBalances, HeHearsWhichListsAYearlyLimitChanges) {
    hireBorn(1985, 30'000);
    payList(dateOf(2025, 7, 31));
    ASSERT_TRUE(setBalance(u"PODST_ER", 180'000));
    EXPECT_EQ(lastError(), QString());
    ASSERT_TRUE(setBalance(u"PODST_ER", 250'000));
    EXPECT_EQ(lastError(), listIsOutdated.arg(1));
    compute(u"Przekroczone ograniczenie wymiaru składki E-R (Ostrzeżenie)"_s);
    ASSERT_TRUE(setBalance(u"WYNAGR_PR", 250'000));
    EXPECT_EQ(lastError(), QString()) << "the tax rate is left to the yearly return";
    ASSERT_TRUE(setBalance(u"PODST_ER", 180'000));
    EXPECT_EQ(lastError(), listIsOutdated.arg(1)) << "it could charge more again";

    hireBorn(2002, 14'000);
    payList(dateOf(2025, 7, 31));
    ASSERT_TRUE(setBalance(u"WYNAGR26_PR_ZWL", 71'528));
    EXPECT_EQ(lastError(), QString());
    ASSERT_TRUE(setBalance(u"WYNAGR26_PR_ZWL", 84'000));
    EXPECT_EQ(lastError(), listIsOutdated.arg(2));
}

TEST_F(HostWithOpeningBalances, HeHearsThatAnotherProgramHasPaidTheMonth) {
    const QString isPaidTwice =
        u"Pracownik Nowak Anna: Lista %1/25 wypłaca ponownie okres sprzed końca bilansu "
        u"otwarcia (Ostrzeżenie)"_s;
    hireBorn(1985, 6000);
    ASSERT_TRUE(setBalance(u"PODST_ER", 36'000));
    payList(dateOf(2025, 7, 10), 0, 0, isPaidTwice.arg(1));
    payList(dateOf(2025, 7, 31));
    hireBorn(1985, 6000);
    lastError();
    payList(dateOf(2025, 7, 10));
    ASSERT_TRUE(setBalance(u"PODST_ER", 36'000));
    EXPECT_EQ(lastError(), isPaidTwice.arg(3));
}

// Five days at 80 % of a thirtieth of the base: 690.30 by the contract's 5,177.40, and 800.00 by 6,000.00.
TEST_F(HostWithOpeningBalances, HeHearsWhichSickPayItChanges) {
    hireBorn(1985, 6000);
    const int notes = OpenTable(u"KARTA ZASIŁKOWA", false);
    ASSERT_TRUE(TableInsert(notes) && SetTableFieldAsDate(notes, u"OKRES_OD", dateOf(2025, 7, 7)) &&
                SetTableFieldAsDate(notes, u"OKRES_DO", dateOf(2025, 7, 11)) && TablePost(notes));
    lastError();
    payList(dateOf(2025, 7, 31));
    PreparePozList(0);
    EXPECT_EQ(valueOf(sickPay), 690.3);

    const int balances = OpenTable(u"BILANS OTWARCIA", false),
              months = OpenTable(u"POZYCJE BO (KARTA ZASIŁKOWA)", false);
    ASSERT_TRUE(succeeded(TableInsert(balances) &&
                          SetTableFieldAsDate(balances, u"KARTA_ZAS_DO", dateOf(2025, 6, 30)) &&
                          TablePost(balances)));
    TableFirst(months); // the days worked alone tell enough where nobody was on leave
    ASSERT_TRUE(TableEdit(months) && SetTableFieldAsInteger(months, u"NDP", 20) &&
                SetTableFieldAsInteger(months, u"DP", 20) && SetTableFieldAsFloat(months, u"ETAT", 1) &&
                SetTableFieldAsFloat(months, u"PODST_CHOR", 6000) && TablePost(months));
    EXPECT_EQ(lastError(), listIsOutdated.arg(1));
    compute();
    PreparePozList(0);
    EXPECT_EQ(valueOf(sickPay), 800);
}

TEST_F(HostWithOpeningBalances, HeEntersOneForAnEmployment) {
    hireBorn(1985, 6000);
    const int balances = OpenTable(u"BILANS OTWARCIA", false);
    ASSERT_TRUE(succeeded(TableInsert(balances)));
    // Another program is quicker.
    onCompany(u"INSERT INTO Bo (X_I_HISTORII) SELECT X_I FROM HISTORIA SELECT 1"_s);
    const QString refusal = u"To zatrudnienie ma już bilans otwarcia: proszę go poprawić"_s;
    EXPECT_TRUE(refusedWith(TablePost(balances), refusal));
    TableCancel(balances);
    EXPECT_TRUE(refusedWith(TableInsert(balances), refusal));
}

// Formulas name them by number, and a firm may come from an installation that has others.
TEST_F(HostWithOpeningBalances, HeHearsOfRowsThatFormulasMiss) {
    const QString atNight = u"godz(4,0,0)*[1]"_s, byYears = u"staz(1)*[1]"_s;
    define(u"Z dodatkami",
           {1, addComponent(u"Nocne", 9, 256, atNight), addComponent(u"Staż", 11, 0, byYears)},
           inOrder(usualFields));
    hireBorn(1985, 6000);
    payList(dateOf(2025, 7, 31), 2, 0,
            u"Nie znaleziono wiersza karty pracy nr 4 (składnik Nocne: %1) (Ostrzeżenie)\r\n"
            u"Nie znaleziono definicji stażu nr 1 (składnik Staż: %2) (Ostrzeżenie)"_s.arg(atNight, byYears));
    const int rows = OpenTable(u"PARAMETRY KARTY", false), rates = OpenTable(u"STAŻE", false);
    ASSERT_TRUE(succeeded(TableInsert(rows) && SetTableFieldAsString(rows, u"NAZWA", u"Nocne") &&
                          TablePost(rows) && TableInsert(rates) &&
                          SetTableFieldAsString(rates, u"NAZWA", u"Staż") && TablePost(rates)));
    ApiFinalize();
    HostAtWork::SetUp();
    openLists();
    compute();
}
