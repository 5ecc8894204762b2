/*
 * Checks how pay lists pick up the costs of business trips, and when they release them again. A
 * list claims a trip by leaving its own X_I in the trip's X_I_LISTY, where 0 means that no list
 * pays it. The tests enter trips, make or recompute lists, and compare the amounts with these
 * claims. Closed lists, corrections, rejected trips and missing currency rates are covered as
 * well.
 */
#include "interface/pay_list_host.h"
#include "support/page_server.h"

#include <functional>

using namespace Qt::StringLiterals;

namespace {

// A definition pays what business trips cost whose approved bill is of the list's period.
class HostWhoPaysTrips : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        hire(u"Nowak", u"Anna");
        signContract(dateOf(2020, 1, 1), 5000);
        define(u"Delegacje", {addComponent(u"Delegacje", 41, 0, u"dlg(1,22)"_s)});
        addRegister();
        openLists();
        trips = OpenTable(u"DELEGACJE", false);
        bills = OpenTable(u"RACHUNKI DELEGACJI", false);
        ASSERT_TRUE(succeeded(trips != 0 && bills != 0));
    }

    static constexpr int otherExpense = 1, otherForeignExpense = 3;

    // On a day of March 2024, with a bill.
    void travel(int day, double cost) const {
        // The trip has no legs, so its cost is just that of the bill, and the bill's date is the
        // day of the trip. The posted trip stays current for goAbroad() and spendEuro(). A failed
        // ASSERT leaves only this helper; the test itself goes on.
        ASSERT_TRUE(succeeded(TableInsert(trips) &&
                              SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, day))));
        ASSERT_TRUE(succeeded(TableInsert(bills) && SetTableFieldAsInteger(bills, u"RODZAJ", otherExpense) &&
                              SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", cost) && TablePost(bills) &&
                              TablePost(trips)));
    }
    // To a country that pays in euro.
    void goAbroad(const dadeve_char *field, double value) const {
        // Needs enterEuro() to have run, since country is 0 until then.
        ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsInteger(trips, u"PODROZ", 1) &&
                              SetTableFieldAsInteger(trips, u"X_I_KRAJDOC", country) &&
                              SetTableFieldAsFloat(trips, field, value) && TablePost(trips)));
    }
    void spendEuro(double amount) const {
        ASSERT_TRUE(succeeded(
            TableEdit(trips) && TableInsert(bills) &&
            SetTableFieldAsInteger(bills, u"RODZAJ", otherForeignExpense) &&
            SetTableFieldAsInteger(bills, u"X_I_WALUTY",
                                   GetTableFieldAsInteger(OpenTable(u"WALUTY", false), u"X_I")) &&
            SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", amount) && TablePost(bills) && TablePost(trips)));
    }
    // No rate of it is known.
    void enterEuro() {
        onCompany(u"DELETE FROM WALUTY INSERT INTO WALUTY (NAZWA_NUM, NAZWA) VALUES (144, 'EUR')"_s);
        const int currencies = OpenTable(u"WALUTY", false), countries = OpenTable(u"KRAJE DOCELOWE", false);
        // The currency was written by SQL past the table, so the rows are read again before its
        // X_I is taken.
        TableRequery(currencies);
        ASSERT_TRUE(succeeded(
            TableInsert(countries) && SetTableFieldAsString(countries, u"PANSTWO", u"Niemcy") &&
            SetTableFieldAsInteger(countries, u"X_I_WALUTY", GetTableFieldAsInteger(currencies, u"X_I")) &&
            TablePost(countries)));
        country = GetTableFieldAsInteger(countries, u"X_I");
    }
    // Gives the list of each trip in the order of the table, such as "0,0,7" when two trips are
    // unpaid.
    QString payers() const { return walk(trips, u"X_I_LISTY"); }
    // Takes the number from the current row of lists, so it has to be called while the list in
    // question is current.
    QString listIsOutdated() const {
        return u"Wynagrodzenie na liście %1 byłoby teraz inne. Po tej zmianie należy ją przeliczyć lub "
               u"skorygować. "
               u"(Ostrzeżenie)"_s.arg(textIn(lists, u"Numer"));
    }

    int trips = 0, bills = 0, country = 0;
};

} // namespace

TEST_F(HostWhoPaysTrips, EachTripOnce) {
    travel(5, 100);
    travel(12, 20);
    const int first = payList(dateOf(2024, 4, 8));
    EXPECT_EQ(amounts(), u"120"_s);
    // Recomputing a list must count the trips it has claimed itself, or the amount would drop to
    // 0.
    compute();
    EXPECT_EQ(amounts(), u"120"_s);
    travel(19, 3);
    const int second = payList(dateOf(2024, 4, 9));
    EXPECT_EQ(amounts(), u"3"_s);
    EXPECT_EQ(payers(), u"%1,%1,%2"_s.arg(first).arg(second));

    ASSERT_TRUE(goTo(first));
    // Deleting the positions frees the trips, although the list remains. The second list takes
    // them up when it is recomputed: 100 + 20 + 3 = 123.
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(payers(), u"0,0,%1"_s.arg(second));
    ASSERT_TRUE(goTo(second));
    compute();
    EXPECT_EQ(amounts(), u"123"_s);
    TableFirst(trips);
    // Editing an unrelated field of a paid trip must not lose its claim.
    ASSERT_TRUE(
        succeeded(TableEdit(trips) && SetTableFieldAsString(trips, u"W_CELU", u"targi") && TablePost(trips)));
    EXPECT_EQ(payers(), u"%1,%1,%1"_s.arg(second));
    ASSERT_TRUE(succeeded(TableDelete(lists)));
    EXPECT_EQ(payers(), u"0,0,0"_s);
}

// Each list pays the month before. What was entered before the first one may have been settled otherwise.
TEST_F(HostWhoPaysTrips, ATripThatComesTooLateForItsMonthIsOnTheNextList) {
    travel(5, 7);
    payList(dateOf(2024, 5, 8));
    EXPECT_EQ(amounts(), u"0"_s);
    // Entered after the May list was made, so the June list pays it although its date is in March.
    // The trip of the 5th was there before the first list and stays unpaid.
    travel(12, 100);
    const int next = payList(dateOf(2024, 6, 7));
    EXPECT_EQ(amounts(), u"100"_s);
    compute();
    EXPECT_EQ(amounts() + u' ' + payers(), u"100 0,%1"_s.arg(next));
    // The third argument names the list that is corrected. The trip has been paid there in full,
    // so nothing is left for the correction.
    payList(dateOf(2024, 6, 10), 0, next);
    EXPECT_EQ(amounts(), u"0"_s);
    payList(dateOf(2024, 7, 8));
    EXPECT_EQ(amounts() + u' ' + payers(), u"0 0,%1"_s.arg(next));
}

TEST_F(HostWhoPaysTrips, ALateTripIsPaidAgainWhenItsListIsMadeAnew) {
    const int before = payList(dateOf(2024, 5, 8));
    travel(12, 100);
    const int next = payList(dateOf(2024, 6, 7));
    ASSERT_TRUE(goTo(before));
    // Recomputing the earlier list after the trip was entered must not make the trip look as if it
    // had been known to that list; otherwise the new June list would leave it out.
    compute();
    ASSERT_TRUE(succeeded(goTo(next) && TableDelete(lists)));
    payList(dateOf(2024, 6, 7));
    EXPECT_EQ(amounts(), u"100"_s);
}

TEST_F(HostWhoPaysTrips, ATripStaysWhenAnotherProgramHasClosedItsList) {
    travel(5, 100);
    payList(dateOf(2024, 4, 8));
    // The list is closed in the database alone, so the refusal cannot rest on what the open tables
    // have loaded.
    onCompany(u"UPDATE LISTA SET Zamknieta=1"_s);
    EXPECT_TRUE(refusedWith(TableDelete(trips), u"Lista zamknięta, nie wolno kasować delegacji."_s));
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM DELEGACJE"_s), QStringList{u"1"_s});
}

TEST_F(HostWhoPaysTrips, WhatATripCostsMoreIsPaidByACorrection) {
    travel(5, 100);
    const int first = payList(dateOf(2024, 4, 8));
    ASSERT_TRUE(succeeded(TableEdit(lists) && SetTableFieldAsBoolean(lists, u"Zamknieta", true) &&
                          TablePost(lists) && TableEdit(trips) && TableEdit(bills) &&
                          SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 130) && TablePost(bills)));
    // Built before the post, while lists still stands on the closed list.
    const QString warning = listIsOutdated();
    // The post succeeds and still sets an error text, so a warning must not be taken for a
    // refusal.
    EXPECT_TRUE(TablePost(trips));
    EXPECT_EQ(lastError(), warning);
    payList(dateOf(2024, 4, 9), 0, first);
    // The correction pays the difference, 130 - 100. Deleting it leaves the trip with the first
    // list, and an ordinary new list does not pay the rest.
    EXPECT_EQ(amounts(), u"30"_s);
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(payers(), QString::number(first));
    payList(dateOf(2024, 4, 9));
    EXPECT_EQ(amounts(), u"0"_s);
}

// What he has had already would count as nothing, so he would get all his costs once more. A settlement in
// euro would be nothing itself, and never be paid.
TEST_F(HostWhoPaysTrips, ATripWaitsForTheRateThatItsSettlementNeeds) {
    const int rest = define(u"Rozliczenia", {addComponent(u"Rozliczenie", 41, 0, u"dlg(1,24)"_s)});
    const int rates = OpenTable(u"KURSY WALUT", false);
    enterEuro();
    const struct {
        std::function<void()> needEuro;
        QString due;
    } cases[] = {
        {[&] { goAbroad(u"KWOTA_ZAL", 50); }, u"285"_s}, // 500 - 50 * 4.3
        {[&] { goAbroad(u"DYSPOZYCJA_WAL", 50); }, u"285"_s},
        {[&] { goAbroad(u"ROZLICZENIE", 1); }, u"116.28"_s}, // 500 / 4.3
        {[&] { spendEuro(100); }, u"930"_s},                 // at home
    };
    // The cases are a week apart, and each rate is dated the day before its trip. The rate of 4
    // March therefore does not serve the trip of the 12th, and every case starts out waiting.
    // Trips of earlier cases are already claimed, so each new list shows one trip's amount.
    for (int day = 5; const auto &[needEuro, due] : cases) {
        travel(day, 500);
        needEuro();
        const QString warning =
            u"Pracownik Nowak Anna: delegacja od %1-03-2024 czeka z wypłatą na kurs waluty (Ostrzeżenie)"_s
                .arg(day, 2, 10, QChar(u'0'));
        const int list = payList(dateOf(2024, 4, 8), rest, 0, warning);
        // A waiting trip is neither paid nor claimed, so recomputing the same list can take it up
        // once the rate is there.
        EXPECT_EQ(amounts() + u' ' + textIn(trips, u"X_I_LISTY"), u"0 0"_s);

        ASSERT_TRUE(succeeded(TableInsert(rates) &&
                              SetTableFieldAsDate(rates, u"DATA", dateOf(2024, 3, day - 1)) &&
                              SetTableFieldAsFloat(rates, u"KURS", 4.3) && TablePost(rates)));
        compute();
        EXPECT_EQ(amounts() + u' ' + textIn(trips, u"X_I_LISTY"), u"%1 %2"_s.arg(due).arg(list));
        // The table shows a decimal comma, the amounts a point.
        EXPECT_EQ(textIn(trips, u"DO_WYPLATY").replace(u',', u'.'), due);
        day += 7;
    }
}

TEST_F(HostWhoPaysTrips, TheBankIsAskedForTheRateOfAWaitingTrip) {
    const int rest = define(u"Rozliczenia", {addComponent(u"Rozliczenie", 41, 0, u"dlg(1,0)"_s)});
    enterEuro();
    travel(5, 500);
    goAbroad(u"KWOTA_ZAL", 50);
    // Without a rate the total is known, but the amount to be paid stays empty.
    EXPECT_EQ(textIn(trips, u"OGOLEM") + u'|' + textIn(trips, u"DO_WYPLATY"), u"500|"_s);
    PageServer bank{{{"/Kursy/KursyA.html", "tabele"},
                     {"/Kursy/xml/a045z240304.xml", "<numer_tabeli>045/A/NBP/2024</numer_tabeli>\n"
                                                    "<data_publikacji>2024-03-04</data_publikacji>\n"
                                                    "<kod_waluty>EUR</kod_waluty>\n"
                                                    "<kurs_sredni>4,3000</kurs_sredni>\n"}}};
    // The address is set after the trip was posted, so it is the making of the list that fetches
    // the rate. The two requests are the index page and the table of 4 March, the day before the
    // trip.
    WriteProgramIniString(u"NBP", u"Adres", wide(bank.address()));
    const int list = payList(dateOf(2024, 4, 8), rest);
    EXPECT_EQ(amounts() + u' ' + payers(), u"285 %1"_s.arg(list)); // 500 - 50 * 4.3
    EXPECT_EQ(bank.takeRequests().size(), 2);
}

TEST_F(HostWhoPaysTrips, ATripThatWasRejectedIsNotPaid) {
    constexpr int rejected = 2, approved = 1;
    const auto decide = [this](int status) {
        ASSERT_TRUE(TableEdit(trips) && SetTableFieldAsInteger(trips, u"STATUS", status) && TablePost(trips));
    };
    travel(5, 100);
    const int list = payList(dateOf(2024, 4, 8));
    // Taken while the list is current; rejecting a trip that it pays must give this very warning.
    const QString warning = listIsOutdated();
    decide(rejected);
    EXPECT_EQ(lastError(), warning);
    // The rejection alone does not change the list; recomputing it drops the amount and frees the
    // trip. Approval and another run bring both back.
    compute();
    EXPECT_EQ(amounts() + u' ' + payers(), u"0 0"_s);
    decide(approved);
    compute();
    EXPECT_EQ(amounts() + u' ' + payers(), u"100 %1"_s.arg(list));

    ASSERT_TRUE(
        succeeded(TableEdit(lists) && SetTableFieldAsBoolean(lists, u"Zamknieta", true) && TablePost(lists)));
    TableRequery(trips);
    EXPECT_TRUE(refusedWith(TableDelete(trips), u"Lista zamknięta, nie wolno kasować delegacji."_s));
    EXPECT_EQ(payers(), QString::number(list));
}
