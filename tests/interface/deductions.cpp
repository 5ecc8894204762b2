/*
 * Drives pay lists through the host interface and checks what they withhold for loans, bailiffs
 * and savings, and what that leaves in the registers. A typical case defines a list template,
 * fills a register, pays a list with payList, then compares the amounts of the position with the
 * balances that the withholding has left. Amounts come from the computed position, while balances
 * come from the open tables or straight from SQL. A correction is a further list whose third
 * argument is the list that it corrects, so the order in which lists are paid and deleted decides
 * the expected numbers.
 */
#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

TEST_F(HostWhoPays, HisListsRepayALoan) {
    constexpr int instalmentOfLoan = 87;
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {instalmentOfLoan});
    addRegister();
    openLists();
    const int loans = OpenTable(u"EWIDENCJA POTRĄCEŃ", false),
              instalments = OpenTable(u"POZYCJE POTRĄCEŃ", false);
    ASSERT_TRUE(succeeded(TableInsert(loans) && SetTableFieldAsDate(loans, u"DATA", dateOf(2024, 3, 1))));
    EXPECT_TRUE(refusedWith(TablePost(loans), u"Kwota potrącenia nie może być pusta"_s));
    // The refused post has left the new row open, so these fields are set on it without another
    // TableInsert. Posting with N_PLAN set then writes the instalments.
    ASSERT_TRUE(succeeded(SetTableFieldAsFloat(loans, u"KWOTA", 1000) &&
                          SetTableFieldAsInteger(loans, u"IL_RAT", 12) &&
                          SetTableFieldAsBoolean(loans, u"N_PLAN", true) && TablePost(loans)));
    // 1000 over 12 instalments is 83.33 after rounding; eleven of them make 916.63, so the last
    // carries the remaining 83.37. The comma is both the decimal sign and what walk puts between
    // rows.
    const QString plan = u"83,33,"_s.repeated(11) + u"83,37"_s;
    EXPECT_EQ(walk(instalments, u"KWOTA"), plan);

    const int march = payList(dateOf(2024, 4, 10));
    // Row 2 is the instalment, as basic pay comes first. The position is prepared anew at each
    // call, since the current one changes during the test.
    const auto taken = [this] {
        PreparePozList(0);
        return GetPozList(computedValue, 2, nullptr);
    };
    EXPECT_EQ(taken(), 83.33);
    EXPECT_EQ(textIn(loans, u"SALDO"), u"916,67"_s);
    // Computing the position again must find its own instalment and not move on to the next, which
    // would lower the balance to 833.34.
    compute();
    EXPECT_EQ(taken(), 83.33);
    EXPECT_EQ(textIn(loans, u"SALDO"), u"916,67"_s);
    EXPECT_EQ(walk(instalments, u"KWOTA"), plan);

    // What it has taken stays: the next ones would take the rest again.
    TableFirst(instalments);
    // Neither the amount nor the paid flag of a withheld instalment may change. A refused post
    // leaves the row in edit, hence the TableCancel before the next attempt.
    ASSERT_TRUE(TableEdit(instalments) && SetTableFieldAsFloat(instalments, u"KWOTA", 50));
    EXPECT_TRUE(refusedWith(TablePost(instalments), u"Rata jest już potrącona na liście płac"_s));
    ASSERT_TRUE(TableCancel(instalments) && TableEdit(instalments) &&
                SetTableFieldAsBoolean(instalments, u"X_ZAPL", true));
    EXPECT_TRUE(refusedWith(TablePost(instalments), u"Rata jest już potrącona na liście płac"_s));
    ASSERT_TRUE(TableCancel(instalments));
    EXPECT_EQ(walk(instalments, u"KWOTA"), plan);

    // A correction takes nothing more, and gives nothing back.
    payList(dateOf(2024, 4, 20), 0, march);
    EXPECT_EQ(taken(), 0);
    EXPECT_EQ(textIn(loans, u"SALDO"), u"916,67"_s);
    // The position deleted here belongs to the correction. It has taken nothing, so it must not
    // free the instalment that the first list holds.
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(textIn(loans, u"SALDO"), u"916,67"_s);

    // Deleting the list that took the instalment does free it: 916.67 + 83.33 is 1000 again, and
    // the plan keeps its rows.
    ASSERT_TRUE(goTo(march) && succeeded(TableDelete(positions)));
    EXPECT_EQ(textIn(loans, u"SALDO"), u"1000"_s);
    EXPECT_EQ(walk(instalments, u"KWOTA"), plan);

    TableFirst(instalments);
    // An instalment that no list holds can be marked as paid by hand, with a date. The loan and
    // the instalment row then both show 916.67, the balance that the list had left before.
    ASSERT_TRUE(succeeded(TableEdit(instalments) && SetTableFieldAsBoolean(instalments, u"X_ZAPL", true) &&
                          SetTableFieldAsDate(instalments, u"X_DATA_ZAPL", dateOf(2024, 4, 30)) &&
                          TablePost(instalments)));
    EXPECT_EQ(textIn(loans, u"SALDO") + u' ' + textIn(instalments, u"SALDO"), u"916,67 916,67"_s);
}

TEST_F(HostWhoPays, HisListNamesOnceAnInstalmentThatThePayCannotBear) {
    enum { gross = 70, costs = 79, taxBase = 80, relief = 81, computedTax = 83, tax = 84 };
    enum { healthBase = 75, computedHealth = 76, health = 77, instalmentOfLoan = 87, net = 92 };
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hireBorn(1985, 5000);
    define(u"Główna", {basicPay},
           inOrder({gross, healthBase, computedHealth, health, costs, taxBase, relief, computedTax, tax,
                    instalmentOfLoan, net}));
    addRegister();
    openLists();
    const int loans = OpenTable(u"EWIDENCJA POTRĄCEŃ", false);
    // With IL_RAT at 1 the plan has one row, so all 9000 fall due on the first list. The pay
    // leaves 5000 - 450 - 270 = 4280, the limit that the warning names.
    ASSERT_TRUE(succeeded(TableInsert(loans) && SetTableFieldAsDate(loans, u"DATA", dateOf(2024, 3, 1)) &&
                          SetTableFieldAsFloat(loans, u"KWOTA", 9000) &&
                          SetTableFieldAsInteger(loans, u"IL_RAT", 1) &&
                          SetTableFieldAsBoolean(loans, u"N_PLAN", true) && TablePost(loans)));
    // 9 % of 5000 for health, and 12 % of 4750 less 300 of tax
    payList(
        dateOf(2024, 4, 10), 0, 0,
        u"Pracownik Nowak Anna: Rata potrącenia (9\u00a0000,00) nie zostanie ujęta na tej liście z powodu "
        u"zbyt niskiego wynagrodzenia.\r\nMaksymalnie można potrącić 4\u00a0280,00 (Ostrzeżenie)"_s);
}

// The order stays in edit with its new balance, and goes on from what a list has taken since.
TEST_F(HostWhoPays, HisListDoesNotCollideWithAPaymentThatHeHasEntered) {
    constexpr int garnishments = 148;
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {garnishments});
    addRegister();
    openLists();
    const int orders = OpenTable(u"KOMORNIK", false), payments = OpenTable(u"POZYCJE KOMORNIKA", false);
    // Posting the payment of 300 leaves the order in edit, so the last call sets 9500 on it
    // without a TableEdit, and it is still open when the list is paid.
    ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsFloat(orders, u"KWOTA", 9000) && TablePost(orders) &&
                          TableInsert(payments) && SetTableFieldAsFloat(payments, u"KWOTA", 300) &&
                          TablePost(payments) && SetTableFieldAsFloat(orders, u"KWOTA", 9500)));
    payList(dateOf(2024, 4, 10));
    hire(u"Lis", u"Jan");
    // Holds only if the 9500 and the amount that the list took have both reached the database by
    // now, neither overwriting the other.
    EXPECT_EQ(onCompany(u"SELECT POZOSTALO FROM KOMOR"_s),
              onCompany(u"SELECT 9500-SUM(KWOTA) FROM POZ_KOM"_s));
}

TEST_F(HostWhoPays, HisCorrectionsMayBeCorrectedAndDeleted) {
    enum { garnishments = 148, instalmentOfLoan = 87, contribution = 187 };
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {garnishments, instalmentOfLoan, contribution});
    addRegister();
    openLists();
    // The registers name their columns differently, so the loops below take the names from here.
    const struct {
        const dadeve_char *table, *start, *amount, *suspendedFrom;
    } registers[] = {{u"KOMORNIK", u"OD", u"KWOTA", u"ZAWIESZ_OD"},
                     {u"EWIDENCJA POTRĄCEŃ", u"DATA", u"KWOTA", u"ZAWIESZ_OD"},
                     {u"EWIDENCJA WKŁADÓW", u"DATA", u"WKLAD", u"ZAW_OD"}};
    for (const auto &[table, start, amount, suspendedFrom] : registers) {
        const int entries = OpenTable(table, false);
        ASSERT_TRUE(succeeded(TableInsert(entries) &&
                              SetTableFieldAsDate(entries, start, dateOf(2024, 1, 1)) &&
                              SetTableFieldAsFloat(entries, amount, 2000)));
        // QStringView compares the text, where the bare pointers would compare addresses. Only the
        // loan needs a plan: 2000 in 20 instalments gives 100 a list.
        if (QStringView(table) == u"EWIDENCJA POTRĄCEŃ") {
            ASSERT_TRUE(succeeded(SetTableFieldAsInteger(entries, u"IL_RAT", 20) &&
                                  SetTableFieldAsBoolean(entries, u"N_PLAN", true)));
        }
        ASSERT_TRUE(succeeded(TablePost(entries)));
    }
    // Each register has a single entry, so no search precedes TableEdit. A failing ASSERT_TRUE
    // leaves just this lambda, and the test goes on.
    const auto suspend = [&](dadeve_date from) {
        for (const auto &[table, start, amount, suspendedFrom] : registers) {
            const int entries = OpenTable(table, false);
            ASSERT_TRUE(succeeded(TableEdit(entries) && SetTableFieldAsDate(entries, suspendedFrom, from) &&
                                  TablePost(entries)));
        }
    };
    constexpr int behindPay = 2;
    const auto balances = [this] {
        // The tables are joined without a condition, which gives one row only while each holds one
        // entry.
        return onCompany(u"SELECT POZOSTALO, POTRCN.SALDO, WKLADY.SALDO FROM KOMOR, POTRCN, WKLADY"_s)
            .join(u' ');
    };
    // 2000 - 1778.02 is still owed to the bailiff and 2000 - 100 on the loan, while the savings
    // have grown from 0 to 2000.
    const QString taken = u"221,98|1900|2000"_s;

    const int march = payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(behindPay), u"1778.02 100 2000"_s);
    EXPECT_EQ(balances(), taken);

    // Suspension from 1 March reaches back before the list, so the correction gives everything
    // back: 221.98 + 1778.02 is 2000 owed again, and the savings fall to 0.
    suspend(dateOf(2024, 3, 1));
    payList(dateOf(2024, 4, 20), 0, march);
    EXPECT_EQ(amounts(behindPay), u"-1778.02 -100 -2000"_s);
    EXPECT_EQ(balances(), u"2000|2000|0"_s);
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(balances(), taken) << "as the first list has left them";

    suspend(dateOf(2024, 5, 1));
    const int correction = payList(dateOf(2024, 4, 21), 0, march);
    EXPECT_EQ(amounts(behindPay), u"0 0 0"_s);
    // This list corrects the correction. It has to count what the first list took as well; seeing
    // only the zeros of its predecessor, it would take everything again.
    payList(dateOf(2024, 4, 22), 0, correction);
    EXPECT_EQ(amounts(behindPay), u"0 0 0"_s) << "nothing is given back, nor taken twice";
    EXPECT_EQ(balances(), taken);
}

// One creditor gets less in the correction, and the other what that leaves.
TEST_F(HostWhoPays, HisDeletedCorrectionLeavesEachCreditorWhatHeHad) {
    constexpr int garnishments = 148;
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {garnishments});
    addRegister();
    openLists();
    const int orders = OpenTable(u"KOMORNIK", false);
    for (const int amount : {900, 5000})
        ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", dateOf(2024, 1, 1)) &&
                              SetTableFieldAsFloat(orders, u"KWOTA", amount) && TablePost(orders)));
    const auto settled = [this] {
        return onCompany(u"SELECT X_I_KOMOR, KWOTA FROM POZ_KOM ORDER BY X_I_KOMOR, X_I"_s).join(u' ');
    };
    const int march = payList(dateOf(2024, 4, 10));
    const QString before = settled();
    // The loop has left the second order current, and the share to be cut is that of the first,
    // with 900.
    TableFirst(orders);
    ASSERT_TRUE(
        succeeded(TableEdit(orders) && SetTableFieldAsFloat(orders, u"PROCENT", 10) && TablePost(orders)));
    payList(dateOf(2024, 4, 20), 0, march);
    // If the correction had changed nothing, the comparison after its deletion would prove
    // nothing.
    EXPECT_NE(settled(), before);
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(settled(), before);
}

TEST_F(HostWhoPays, HisListsCreditSavingsOnlyFromWhatIsLeft) {
    enum { contribution = 187, firstDeduction = 123 };
    constexpr int kindOfFirstDeduction = 4;
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    // The contribution stands before the deduction here, and so in amounts(), yet the pay goes to
    // the deduction first.
    define(u"Główna", {basicPay}, {contribution, firstDeduction});
    addRegister();
    openLists();
    const int savings = OpenTable(u"EWIDENCJA WKŁADÓW", false),
              deductions = OpenTable(u"EWIDENCJA POTRĄCEŃ", false);
    ASSERT_TRUE(succeeded(TableInsert(savings) && SetTableFieldAsDate(savings, u"DATA", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsFloat(savings, u"WKLAD", 50) && TablePost(savings) &&
                          TableInsert(deductions) &&
                          SetTableFieldAsDate(deductions, u"DATA", dateOf(2024, 3, 1)) &&
                          SetTableFieldAsInteger(deductions, u"RODZAJ", kindOfFirstDeduction) &&
                          SetTableFieldAsFloat(deductions, u"KWOTA", 9960) && TablePost(deductions)));
    payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts() + u"; "_s + QString::number(GetTableFieldAsFloat(savings, u"SALDO")),
              u"5000 0 5000; 0"_s);
    // The first list took 5000 of 9960, so 4960 remain. What is left of the pay does not cover the
    // contribution of 50, which is skipped whole and not credited in part.
    payList(dateOf(2024, 5, 10)); // 40 are left, and they are his
    EXPECT_EQ(amounts() + u"; "_s + QString::number(GetTableFieldAsFloat(savings, u"SALDO")),
              u"5000 0 4960; 0"_s);
    payList(dateOf(2024, 6, 10));
    EXPECT_EQ(amounts() + u"; "_s + QString::number(GetTableFieldAsFloat(savings, u"SALDO")),
              u"5000 50 0; 50"_s);
}

// He looks at what he has computed, and meanwhile another list is paid.
TEST_F(HostWhoPays, HisPositionTakesNoInstalmentThatAnotherHasTaken) {
    constexpr int computePosition = 3, instalmentOfLoan = 87;
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {instalmentOfLoan});
    addRegister();
    openLists();
    const int loans = OpenTable(u"EWIDENCJA POTRĄCEŃ", false);
    payList(dateOf(2024, 4, 10));
    ASSERT_TRUE(succeeded(TableInsert(loans) && SetTableFieldAsDate(loans, u"DATA", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsFloat(loans, u"KWOTA", 200) &&
                          SetTableFieldAsInteger(loans, u"IL_RAT", 2) &&
                          SetTableFieldAsBoolean(loans, u"N_PLAN", true) && TablePost(loans)));
    ASSERT_TRUE(succeeded(TableEdit(positions)));
    PreparePozList(computePosition);
    EXPECT_EQ(GetPozList(computedValue, 2, nullptr), 100);
    // SQL plays the other list: it gives the first instalment to position 99 behind the open edit.
    onCompany(u"UPDATE POZ_POTR SET X_I_POZ_L=99 WHERE X_I=(SELECT MIN(X_I) FROM POZ_POTR)"_s);
    // The computed 100 rests on an instalment that is no longer free, so the post is refused. The
    // edit stays open, and the next computation picks the second instalment.
    EXPECT_TRUE(refusedWith(TablePost(positions), u"Przelicz tę pozycję i spróbuj ponownie."_s));
    PreparePozList(computePosition);
    ASSERT_TRUE(succeeded(TablePost(positions)));
    // One instalment belongs to position 99 and one to this position; a count of 1 would mean that
    // the same row had been taken over.
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM POZ_POTR WHERE X_I_POZ_L>0"_s), QStringList{u"2"_s});

    // Computed again, the list would withhold nothing, and the loan would count as repaid.
    EXPECT_TRUE(refusedWith(TableEdit(loans) && SetTableFieldAsInteger(loans, u"IL_RAT", 1),
                            u"Potrącenia: Liczba rat jest zbyt mała, aby pokryć całą kwotę potrącenia"_s));
}

TEST_F(HostWhoPays, HisListsPayPieceworkBailiffsAndSavings) {
    enum { contribution = 187, garnishments = 148 };
    const int basicPay = addComponent(u"Zasadnicza", 1, 1);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    define(u"Główna", {basicPay}, {garnishments, contribution});
    const int piecework = define(u"Akord", {addComponent(u"Akord", 41, 0, u"akrd(0,0)"_s)}, {}, false);
    addRegister();
    openLists();

    const int orders = OpenTable(u"KOMORNIK", false), settlements = OpenTable(u"POZYCJE KOMORNIKA", false),
              savings = OpenTable(u"EWIDENCJA WKŁADÓW", false), kinds = OpenTable(u"RODZAJE AKORDÓW", false),
              entries = OpenTable(u"EWIDENCJA AKORDU", false), work = OpenTable(u"POZYCJE AKORDU", false);
    ASSERT_TRUE(succeeded(TableInsert(orders) && SetTableFieldAsDate(orders, u"OD", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsFloat(orders, u"KWOTA", 10000) && TablePost(orders) &&
                          TableInsert(savings) && SetTableFieldAsDate(savings, u"DATA", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsFloat(savings, u"WKLAD", 50) && TablePost(savings)));
    const int march = payList(dateOf(2024, 4, 10));
    EXPECT_EQ(amounts(), u"5000 1778.02 50"_s);
    EXPECT_EQ(textIn(orders, u"POZOSTALO"), u"8221,98"_s);
    EXPECT_EQ(textIn(savings, u"SALDO"), u"50"_s);

    // Alimony takes more, as the correction finds.
    ASSERT_TRUE(succeeded(TableEdit(orders) && SetTableFieldAsString(orders, u"RODZAJ", u"1") &&
                          SetTableFieldAsFloat(orders, u"PROCENT", 60) && TablePost(orders)));
    // 60 % of 5000 is 3000, of which the first list took 1778.02, so the correction adds 1221.98.
    // The savings were credited then and do not get their 50 again.
    payList(dateOf(2024, 4, 20), 0, march);
    EXPECT_EQ(amounts(), u"0 1221.98 0"_s);
    EXPECT_EQ(walk(settlements, u"KWOTA"), u"1778,02,1221,98"_s);
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_EQ(walk(settlements, u"KWOTA"), u"1778,02"_s);
    EXPECT_EQ(textIn(savings, u"SALDO"), u"50"_s);

    ASSERT_TRUE(succeeded(TableInsert(kinds) && SetTableFieldAsFloat(kinds, u"STAWKA", 2.5) &&
                          TablePost(kinds) && TableInsert(entries) &&
                          SetTableFieldAsDate(entries, u"OD", dateOf(2024, 3, 1)) && TablePost(entries)));
    ASSERT_TRUE(
        succeeded(TableInsert(work) &&
                  SetTableFieldAsInteger(work, u"X_I_RODZAJ", GetTableFieldAsInteger(kinds, u"X_I")) &&
                  SetTableFieldAsFloat(work, u"ILOSC", 100) && TablePost(work)));
    // 100 pieces at 2.5 make 250. Once paid, the entry is closed to edits.
    payList(dateOf(2024, 4, 15), piecework);
    EXPECT_EQ(amounts(), u"250"_s);
    EXPECT_TRUE(refusedWith(TableEdit(entries), u"Ten akord jest już wypłacony"_s));
}
