#include "interface/pay_list_host.h"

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

    static constexpr int otherExpense = 1;

    // On a day of March 2024, with a bill.
    void travel(int day, double cost) const {
        ASSERT_TRUE(succeeded(TableInsert(trips) &&
                              SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, day)) &&
                              SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, day))));
        ASSERT_TRUE(succeeded(TableInsert(bills) && SetTableFieldAsInteger(bills, u"RODZAJ", otherExpense) &&
                              SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", cost) && TablePost(bills) &&
                              TablePost(trips)));
    }
    QString payers() const { return walk(trips, u"X_I_LISTY"); }

    int trips = 0, bills = 0;
};

} // namespace

TEST_F(HostWhoPaysTrips, EachTripOnce) {
    travel(5, 100);
    travel(12, 20);
    const int first = payList(dateOf(2024, 4, 8));
    EXPECT_EQ(amounts(), u"120"_s);
    compute();
    EXPECT_EQ(amounts(), u"120"_s);
    travel(19, 3);
    const int second = payList(dateOf(2024, 4, 9));
    EXPECT_EQ(amounts(), u"3"_s);
    EXPECT_EQ(payers(), u"%1,%1,%2"_s.arg(first).arg(second));

    ASSERT_TRUE(goTo(first));
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(payers(), u"0,0,%1"_s.arg(second));
    ASSERT_TRUE(goTo(second));
    compute();
    EXPECT_EQ(amounts(), u"123"_s);
    TableFirst(trips);
    ASSERT_TRUE(
        succeeded(TableEdit(trips) && SetTableFieldAsString(trips, u"W_CELU", u"targi") && TablePost(trips)));
    EXPECT_EQ(payers(), u"%1,%1,%1"_s.arg(second));
    ASSERT_TRUE(succeeded(TableDelete(lists)));
    EXPECT_EQ(payers(), u"0,0,0"_s);
}

TEST_F(HostWhoPaysTrips, WhatATripCostsMoreIsPaidByACorrection) {
    travel(5, 100);
    const int first = payList(dateOf(2024, 4, 8));
    ASSERT_TRUE(succeeded(TableEdit(trips) && TableEdit(bills) &&
                          SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 130) && TablePost(bills) &&
                          TablePost(trips)));
    payList(dateOf(2024, 4, 9), 0, first);
    EXPECT_EQ(amounts(), u"30"_s);
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(payers(), QString::number(first));
    payList(dateOf(2024, 4, 9));
    EXPECT_EQ(amounts(), u"0"_s);
}
