/*
 * Checks how pay lists claim the overtime recorded on an employee's monthly card. The tests store
 * a card, compute a position and compare its amount, the payer or the warning. X_IPOZLIST in the
 * card's row names a position that has paid it, so another list gets 0 for the same hours until
 * that position is deleted or loses the component. Computing, changing and deleting work on the
 * current rows of shared tables, so the order of calls matters, and options written by SQL are
 * followed by a Requery.
 */
#include "interface/r_api_pay_lists.h"
#include "main/data.h"
#include "payroll/pay_list.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

// The card of March has ten hours at 50 % to be paid. Two lists pay overtime, one of them only that at 100 %.
TEST_F(PayList, OvertimeOnTheCardIsClaimedByWhoeverPaysIt) {
    // The flag is global; the guard puts it back when the test ends, even after a failed ASSERT.
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    // Both definitions get the same kind and the same rate of 40, so only the name, with 50% or
    // 100% in it, can tell which column of the card is paid.
    const auto definitionWith = [](const QString &name) {
        const int component = addComponent(name, ComponentKind::overtime, 0);
        change(*MmDM->SkladnikT, {{u"Definicja", u"40"}});
        return define(name, {component}, {}, {{u"X_NOKART", true}});
    };
    const int at50 = definitionWith(u"Nadgodziny 50%"_s), at100 = definitionWith(u"Nadgodziny 100%"_s);
    // 600 minutes are ten hours, at 40 each 400. X_IPOZLIST 0 stands for a card that nobody has
    // claimed.
    changeRows(u"INSERT INTO NKART_PR (X_I, X_I_HISTORII, ROK, MIESIAC, ZAPL_50, ZAPL_100, WYPL_NA_KL, "
               u"X_IPOZLIST) VALUES (1, :Employment, 2024, 3, 600, 0, 1, 0)"_s,
               {{u"Employment"_s, worktime::employment()}});
    const auto payer = [] { return stored(u"SELECT X_IPOZLIST FROM NKART_PR"_s).join(u' ').toInt(); };
    // Each call adds a list of its own for the same payday, so the calls compete for one card. The
    // new position stays current afterwards.
    const auto pay = [](int definition) {
        addList(day(2024, 4, 10), {{u"X_IDefList", definition}});
        const int position = enter();
        compute();
        return std::pair(position, storedAmounts(position).section(u' ', 0, 0));
    };

    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=0"_s, true, 60);
    DM->FirmT->Requery();
    EXPECT_EQ(pay(at50).second, u"0"_s) << "no overtime is worked off, so the card's hours are not paid";
    EXPECT_EQ(payer(), 0);

    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=1"_s, true, 60);
    DM->FirmT->Requery();
    // ZAPL_100 is still 0, so this list finds nothing to pay and must leave the card unclaimed for
    // the next one.
    EXPECT_EQ(pay(at100).second, u"0"_s);
    EXPECT_EQ(payer(), 0);
    const auto [position, amount] = pay(at50);
    EXPECT_EQ(amount, u"400"_s);
    EXPECT_EQ(payer(), position);
    // A position has to recognise its own claim, or computing it twice would drop the 400 to 0.
    compute();
    EXPECT_EQ(storedAmounts(position).section(u' ', 0, 0), u"400"_s) << "computed again";
    EXPECT_EQ(payer(), position);
    EXPECT_EQ(pay(at50).second, u"0"_s) << "they are paid once";

    // The calls of pay() below move on to other lists, so the number of this one is kept for
    // goTo().
    const int listOf50 =
        stored(u"SELECT X_ILista FROM NPOZLIST WHERE X_I=%1"_s.arg(position)).front().toInt();
    // 120 minutes are two hours, at 40 each 80. That the 50 % hours are taken must not close the
    // card to the other kind.
    changeRows(u"UPDATE NKART_PR SET ZAPL_100=120"_s);
    const auto [other, amountAt100] = pay(at100);
    EXPECT_EQ(amountAt100, u"80"_s) << "the other kind on a list of its own";
    EXPECT_EQ(pay(at100).second, u"0"_s);
    goTo(listOf50, position);
    LDM->PozListT->Delete();
    EXPECT_EQ(pay(at50).second, u"400"_s) << "deleted and paid anew";
    EXPECT_EQ(pay(at100).second, u"0"_s) << "the other kind is still paid";
    // One column serves both kinds, and after the deletion and the new payment it names the
    // position with the 100 % hours.
    EXPECT_EQ(payer(), other);

    const int listOf100 = stored(u"SELECT X_ILista FROM NPOZLIST WHERE X_I=%1"_s.arg(other)).front().toInt();
    // The component added last is current, so the first one is sought before it is renamed.
    ASSERT_TRUE(MmDM->SkladnikT->Locate(u"Nazwa"_s, u"Nadgodziny 50%"_s));
    change(*MmDM->SkladnikT, {{u"Nazwa", u"Godziny nadliczbowe"}});
    goTo(listOf100, other);
    LDM->PozListT->Delete();
    EXPECT_EQ(pay(at100).second, u"80"_s) << "who has paid the first kind has another name since";
}

// A list of bonuses pays overtime by mistake, and its definition loses the component.
TEST_F(PayList, OvertimeOfALostComponentIsPaidByTheNextList) {
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=1"_s, true, 60);
    DM->FirmT->Requery();
    const int overtime = addComponent(u"Nadgodziny 50%"_s, ComponentKind::overtime, 0);
    change(*MmDM->SkladnikT, {{u"Definicja", u"40"}});
    // Either list could pay the card. In the bonuses the component takes the second place, which
    // X_ISkl02 clears below.
    const int wages = define(u"Nadgodziny"_s, {overtime}, {}, {{u"X_NOKART", true}}),
              bonuses = define(u"Premie"_s, {bonus, overtime}, {}, {{u"X_NOKART", true}});
    changeRows(u"INSERT INTO NKART_PR (X_I, X_I_HISTORII, ROK, MIESIAC, ZAPL_50, ZAPL_100, WYPL_NA_KL, "
               u"X_IPOZLIST) VALUES (1, :Employment, 2024, 3, 600, 0, 1, 0)"_s,
               {{u"Employment"_s, worktime::employment()}});
    const auto payer = [] { return stored(u"SELECT X_IPOZLIST FROM NKART_PR"_s).join(u' ').toInt(); };

    addList(day(2024, 4, 10), {{u"X_IDefList", bonuses}});
    const int position = enter();
    compute();
    ASSERT_EQ(payer(), position);
    ASSERT_TRUE(LDM->DefListT->Locate(u"X_I"_s, bonuses));
    change(*LDM->DefListT, {{u"X_ISkl02", 0}});
    RApi::PreparePozList(0); // the list follows its definition
    // Computing without the component has to give up the claim, or no later list could pay the
    // hours.
    compute();
    EXPECT_EQ(payer(), 0);
    addList(day(2024, 4, 10), {{u"X_IDefList", wages}});
    enter();
    compute();
    EXPECT_EQ(storedAmounts(LDM->PozListT[u"X_I"].AsInteger()).section(u' ', 0, 0), u"400"_s);
}

// The months from February to April are settled together, and he leaves in March.
TEST_F(PayList, OvertimeOfAPeriodIsPaidToWhoeverLeavesWithinIt) {
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=1"_s, true, 60);
    // Three months counted from 1 February 2024 end with April, so the list paid on 10 April for
    // March falls inside the period.
    changeRows(u"UPDATE KALENDAR SET [NadgKod]=1, [DlOkrRozlicz]=3, [PierwszyOkrRozl]='20240201'"_s);
    DM->FirmT->Requery();
    dtmTabele->tblLkKalendarz->Requery();
    const int overtime = addComponent(u"Nadgodziny 50%"_s, ComponentKind::overtime, 0);
    change(*MmDM->SkladnikT, {{u"Definicja", u"40"}});
    const int wages = define(u"Nadgodziny"_s, {overtime}, {}, {{u"X_NOKART", true}});
    // arg() fills both places of %1, so the cards get the numbers 102 and 103. Each holds 300
    // minutes, five hours.
    for (const int month : {2, 3})
        changeRows(u"INSERT INTO NKART_PR (X_I, X_I_HISTORII, ROK, MIESIAC, ZAPL_50, ZAPL_100, WYPL_NA_KL, "
                   u"X_IPOZLIST) VALUES (10%1, :Employment, 2024, %1, 300, 0, 1, 0)"_s.arg(month),
                   {{u"Employment"_s, worktime::employment()}});
    addList(day(2024, 4, 10), {{u"X_IDefList", wages}});
    const int paying = enter();
    compute();
    EXPECT_EQ(storedAmounts(paying).section(u' ', 0, 0), u"0"_s);
    // Leaving on 20 March closes the period early, and both cards fall due: 2 x 5 hours at 40 make
    // 400.
    addRow(tuZakonczenie, {{u"Data_zakonczenia_pracy", day(2024, 3, 20)}});
    compute();
    EXPECT_EQ(storedAmounts(paying).section(u' ', 0, 0), u"400"_s);
}

// They were paid in February, when nobody had said yet that they were overtime.
TEST_F(PayList, HoursOfEarlierMonthsOfAPeriodArePaidOnce) {
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    ExecQuery(u"UPDATE FIRM SET [NadgOdprac]=1"_s, true, 60);
    changeRows(u"UPDATE KALENDAR SET [NadgKod]=1, [DlOkrRozlicz]=2, [PierwszyOkrRozl]='20240201'"_s);
    DM->FirmT->Requery();
    dtmTabele->tblLkKalendarz->Requery();
    const int hours = addComponent(u"Godziny ponad plan"_s, ComponentKind::overtime, 0);
    change(*MmDM->SkladnikT, {{u"Definicja", u"40"}});
    const int allowance = addComponent(u"Dodatek 50%"_s, ComponentKind::overtime, 0);
    change(*MmDM->SkladnikT, {{u"Definicja", u"20"}});
    const int wages = define(u"Godziny"_s, {hours, allowance}, {});
    // The texts hold the hours, then the allowance. In February 10 hours against a plan of 8 give
    // 2 x 40 = 80. In March 3 hours are marked: the allowance is 3 x 20 = 60, but 2 hours were
    // paid in February, so 1 x 40 = 40 is left.
    const struct {
        int day, minutes, marked;
        QString paid;
    } months[] = {{6, 600, 0, u"80 0"_s}, {5, 480, 180, u"40 60"_s}};
    for (int month = 2; const auto &[day, minutes, marked, paid] : months) {
        setCardMonth({2024, month});
        if (dtmTabele->CzytajMiesiac(2024, month)) {
            dtmTabele->tblKartaPracy->Edit();
        } else {
            dtmTabele->tblKartaPracy->Insert();
            dtmTabele->loadCalendar(worktime::employmentCalendar(), {2024, month}, true);
        }
        arrKartaPracy[day][workedRow] = minutes;
        dtmTabele->tblKartaPracy[u"ZAPL_50"].SetAsInteger(marked);
        dtmTabele->tblKartaPracy->Post();
        // The card of February is paid on 10 March, and the raised month serves the next pass. The
        // binding named day hides the helper, hence ::day.
        addList(::day(2024, ++month, 10), {{u"X_IDefList", wages}});
        const int position = enter();
        compute();
        EXPECT_EQ(storedAmounts(position).section(u' ', 0, 1), paid);
    }
}

// Of a day with two hours of overtime, and one with four hours of absence.
TEST_F(PayList, HoursThatNobodyWillPayAreNamed) {
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    const auto setOptions = [](const QString &assignments) {
        ExecQuery(u"UPDATE FIRM SET "_s + assignments, true, 60);
        DM->FirmT->Requery();
    };
    // Later calls edit the card that the first one inserted, so minutes from earlier steps stay on
    // it.
    const auto changeCard = [](const std::function<void()> &change) {
        setCardMonth({2024, 3});
        if (dtmTabele->CzytajMiesiac(2024, 3)) {
            dtmTabele->tblKartaPracy->Edit();
        } else {
            dtmTabele->tblKartaPracy->Insert();
            dtmTabele->loadCalendar(worktime::employmentCalendar(), {2024, 3}, true);
        }
        change();
        dtmTabele->tblKartaPracy->Post();
    };
    // The error text is emptied as it is read. The cut is made at a colon with a blank, since
    // "(2:00)" has a colon too.
    const auto told = [] {
        MainVar::mainLastError.clear();
        LDM->pzlstPrzelicz(pwzlAloud);
        return std::exchange(MainVar::mainLastError, {}).section(u": "_s, 1).remove(u" (Ostrzeżenie)"_s);
    };
    setOptions(u"[NadgOdprac]=1, [ECP]=0, [ECPN]=0"_s);
    // 600 minutes against a plan of 480 leave 2:00, which neither ZAPL_50 nor ZAPL_100 accounts
    // for.
    changeCard([] {
        arrKartaPracy[5].code() = kpDniPracy;
        arrKartaPracy[5][workedRow] = 600;
    });
    EXPECT_EQ(told(), u"Karta pracy nie mówi, czy godziny ponad plan (2:00) to nadgodziny 50%, czy 100%"_s);
    changeCard([] { dtmTabele->tblKartaPracy[u"ZAPL_50"].SetAsInteger(120); });
    EXPECT_EQ(told(), u"Żaden składnik nie wypłaca godzin ponad plan z karty pracy (2:00)"_s);
    addComponent(u"Nadgodziny 50%"_s, ComponentKind::overtime, 0);
    EXPECT_EQ(told(), QString()) << "another list may pay them";

    setOptions(u"[ECPN]=1"_s);
    // The day no longer exceeds the plan, but 180 minutes stand as actual overtime. ZAPL_50 still
    // holds 120, so 60 remain undecided until ODD_50 takes them.
    changeCard([] {
        arrKartaPracy[5][workedRow] = 480;
        arrOdprac[5][actualOvertime50] = 180;
    });
    EXPECT_EQ(told(), u"Karta pracy nie mówi, czy nadgodziny (1:00) mają być zapłacone, czy odebrane"_s);
    changeCard([] { dtmTabele->tblKartaPracy[u"ODD_50"].SetAsInteger(60); });
    EXPECT_EQ(told(), QString());

    setOptions(u"[ECP]=1"_s);
    changeRows(u"INSERT INTO ECP (X_I_KARTY, DZIEN, REJESTR, GNNN) SELECT X_I, 6, 5, '1899-12-30 "
               u"04:00' FROM NKART_PR"_s);
    EXPECT_EQ(told(), u"Lista nie uwzględnia godzin nieobecności z rejestracji czasu pracy (4:00)"_s);
}
