// What an employee has chosen for his tax, as his relief, and has chosen otherwise since.

#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

// Pays an employee month by month, changes his choice of tax costs and relief in between, and
// checks what each list grants him. A choice holds for the lists computed after it, while a later
// correction of a paid list must come to zero, since it goes by the choice with which that list
// was last computed. The tests therefore depend on the order in which choices, lists and moves of
// pay days follow each other. The last two tests ask the same of the firm's accident rate and of a
// choice entered in another table.
class HostWhoIsToldOfTaxes : public HostWhoPays {
protected:
    // Numbers by which the tests read single values of the current position.
    enum { accidents = 38, costs = 79, relief = 81, tax = 84, toPay = 107 };
    // With 1 a full month is expected to have costs of 250, with 2 costs of 300.
    enum { usualCosts = 1, raisedCosts = 2 };

    void SetUp() override {
        HostWhoPays::SetUp();
        define(u"Płace", {addComponent(u"Zasadnicza", 1, 1)}, inOrder(usualFields));
        addRegister();
        openLists();
        hireBorn(1985, 6000);
    }

    // Edits the row on which the table stands, without a search. One relief is expected to give
    // 300, none 0.
    static void choose(int costsOfMonth, int reliefs) {
        const int taxes = OpenTable(u"ODLICZENIA OD PODATKU (PRACOWNIK)", false);
        ASSERT_TRUE(succeeded(TableEdit(taxes) &&
                              SetTableFieldAsInteger(taxes, u"Koszty_uzyskania", costsOfMonth) &&
                              SetTableFieldAsInteger(taxes, u"Ulga_podatkowa", reliefs) && TablePost(taxes)));
    }
    // Moves the pay day of a list that exists already. It has to be the current one before the
    // edit.
    void payOn(dadeve_date day, int list) const {
        ASSERT_TRUE(succeeded(goTo(list) && TableEdit(lists) &&
                              SetTableFieldAsDate(lists, u"Data_wyplaty", day) && TablePost(lists)));
    }
    // "250 300": costs and relief of the current position.
    static QString granted() {
        // The position must be prepared before its values are read.
        PreparePozList(0);
        return u"%1 %2"_s.arg(valueOf(costs)).arg(valueOf(relief));
    }
    QStringList history() const {
        return onCompany(u"SELECT [Value] FROM FIELDHIST WHERE X_FieldName='Ulga_podatkowa' ORDER BY X_I"_s);
    }
    // Makes a list on a later day for the earlier one. Zero costs, relief, tax and pay mean that
    // the month was reckoned just as before.
    void expectNothingToCorrect(int list, dadeve_date paid) const {
        payList(paid, 0, list);
        EXPECT_EQ(granted(), u"0 0"_s);
        EXPECT_EQ(valueOf(tax), 0);
        EXPECT_EQ(valueOf(toPay), 0);
    }
};

} // namespace

TEST_F(HostWhoIsToldOfTaxes, CorrectionsGoByTheChoiceByWhichTheMonthWasPaid) {
    choose(usualCosts, 0);
    choose(usualCosts, 1);
    EXPECT_EQ(history(), QStringList()) << "nobody was paid by it";

    const int march = payList(dateOf(2025, 3, 31)), april = payList(dateOf(2025, 4, 30)),
              may = payList(dateOf(2025, 5, 30));
    EXPECT_EQ(granted(), u"250 300"_s);
    choose(raisedCosts, 0);
    const int june = payList(dateOf(2025, 6, 30));
    EXPECT_EQ(granted(), u"300 0"_s);
    // Computing anew takes the present choice, so April changes from 250 and 300 to 300 and 0.
    ASSERT_TRUE(goTo(april));
    compute();
    EXPECT_EQ(granted(), u"300 0"_s) << "computed anew";

    // Two changes with no pay in between. The corrections below must pass over both, and the list
    // of July 31 takes the last.
    choose(usualCosts, 2);
    choose(usualCosts, 1);
    for (const int list : {march, april, may, june})
        expectNothingToCorrect(list, dateOf(2025, 7, 15));
    payList(dateOf(2025, 7, 31));
    EXPECT_EQ(granted(), u"250 300"_s);
}

TEST_F(HostWhoIsToldOfTaxes, ADayMayBePaidByTwoChoices) {
    choose(usualCosts, 2);
    const int salary = payList(dateOf(2025, 4, 30));
    EXPECT_LT(valueOf(relief), 600) << "something is left of it";
    choose(raisedCosts, 0);
    // The costs are now 300 for the month and the first list took 250, which leaves 50.
    const int second = payList(dateOf(2025, 4, 30));
    EXPECT_EQ(granted(), u"50 0"_s) << "what the first has left of the costs";
    for (const int list : {salary, second})
        expectNothingToCorrect(list, dateOf(2025, 7, 15));
    choose(usualCosts, 1);
    payList(dateOf(2025, 8, 29));
    EXPECT_EQ(granted(), u"250 300"_s);
}

TEST_F(HostWhoIsToldOfTaxes, PayKeepsItsChoicesWhenItsDayIsMoved) {
    const int april = payList(dateOf(2025, 4, 25)), may = payList(dateOf(2025, 5, 28));
    choose(usualCosts, 0);
    const int june = payList(dateOf(2025, 6, 27));
    // By its new day June comes before April, though it was paid by a later choice. A search for
    // the choice by pay day alone would mix them up.
    payOn(dateOf(2025, 5, 30), may);
    payOn(dateOf(2025, 3, 31), june);
    choose(raisedCosts, 2);
    for (const int list : {april, may, june})
        expectNothingToCorrect(list, dateOf(2025, 8, 15));
}

// Offices enter the rates of all their firms in one go.
TEST_F(HostWhoIsToldOfTaxes, AMonthKeepsTheAccidentRateOfTheFirmWhereverTheNewOneIsEntered) {
    const int march = payList(dateOf(2025, 3, 31));
    PreparePozList(0);
    const double charged = valueOf(accidents);
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          TablePost(firms)));
    // Starts the program's session anew, so that the rate is entered with no firm chosen.
    const auto beginAgain = [this] {
        ApiFinalize();
        return connect() && logInAsAdministrator();
    };
    const std::pair<const char *, std::function<bool()>> places[] = {
        {"no firm", beginAgain},
        {"another firm", [] { return ConnectDaneX(2); }},
        {"the firm", [] { return ConnectDaneX(1); }},
    };
    // Goes up with each place, 3, 4 and 5, so that no place enters the rate of the one before.
    double rate = 3;
    for (const auto &[place, go] : places) {
        SCOPED_TRACE(place);
        ASSERT_TRUE(succeeded(go()));
        // Clears the rate and its history, so that each place starts without what the former one
        // has entered.
        onCommon(u"UPDATE FIRM SET Skladka_wypadkowa=NULL WHERE X_I=1"_s);
        onCompany(u"DELETE FROM FIELDHIST"_s);
        const int all = OpenTable(u"FIRMY", false);
        TableRequery(all);
        ASSERT_TRUE(succeeded(TableLocate(all, u"X_I", variant(1), false) && TableEdit(all) &&
                              SetTableFieldAsFloat(all, u"Skladka_wypadkowa", rate++) && TablePost(all) &&
                              ConnectDaneX(1)));
        openLists();
        // March is computed after the new rate is in, and must still be charged the old amount.
        ASSERT_TRUE(goTo(march));
        compute();
        PreparePozList(0);
        EXPECT_EQ(valueOf(accidents), charged);
    }
}

// The employment of his own register isn't read again for that.
TEST_F(HostWhoIsToldOfTaxes, AChoiceMadeAmongAllEmploymentsHoldsAtOnce) {
    taxEachJobByItsOwnChoices();
    payList(dateOf(2025, 4, 30));
    EXPECT_EQ(granted(), u"250 300"_s);
    // The relief is changed through the table of all employments, and the next computing must see
    // it without a reading in between.
    ASSERT_TRUE(succeeded(TableEdit(allEmployments) &&
                          SetTableFieldAsInteger(allEmployments, u"Ulga_podatkowa", 0) &&
                          TablePost(allEmployments)));
    compute();
    EXPECT_EQ(granted(), u"250 0"_s);
}
