#include "interface/r_api_pay_lists.h"
#include "main/data.h"
#include "payroll/pay_list.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

// The card of March has ten hours at 50 % to be paid. Two lists pay overtime, one of them only that at 100 %.
TEST_F(PayList, OvertimeOnTheCardIsClaimedByWhoeverPaysIt) {
    const QScopedValueRollback paidApart(MainVar::mainPlacagodzBezNadg, true);
    const auto definitionWith = [](const QString &name) {
        const int component = addComponent(name, ComponentKind::overtime, 0);
        change(*MmDM->SkladnikT, {{u"Definicja", u"40"}});
        return define(name, {component}, {}, {{u"X_NOKART", true}});
    };
    const int at50 = definitionWith(u"Nadgodziny 50%"_s), at100 = definitionWith(u"Nadgodziny 100%"_s);
    changeRows(u"INSERT INTO NKART_PR (X_I, X_I_HISTORII, ROK, MIESIAC, ZAPL_50, ZAPL_100, WYPL_NA_KL, "
               u"X_IPOZLIST) VALUES (1, :Employment, 2024, 3, 600, 0, 1, 0)"_s,
               {{u"Employment"_s, worktime::employment()}});
    const auto payer = [] { return stored(u"SELECT X_IPOZLIST FROM NKART_PR"_s).join(u' ').toInt(); };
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
    EXPECT_EQ(pay(at100).second, u"0"_s);
    EXPECT_EQ(payer(), 0);
    const auto [position, amount] = pay(at50);
    EXPECT_EQ(amount, u"400"_s);
    EXPECT_EQ(payer(), position);
    compute();
    EXPECT_EQ(storedAmounts(position).section(u' ', 0, 0), u"400"_s) << "computed again";
    EXPECT_EQ(payer(), position);
    EXPECT_EQ(pay(at50).second, u"0"_s) << "they are paid once";

    const int listOf50 =
        stored(u"SELECT X_ILista FROM NPOZLIST WHERE X_I=%1"_s.arg(position)).front().toInt();
    changeRows(u"UPDATE NKART_PR SET ZAPL_100=120"_s);
    const auto [other, amountAt100] = pay(at100);
    EXPECT_EQ(amountAt100, u"80"_s) << "the other kind on a list of its own";
    EXPECT_EQ(pay(at100).second, u"0"_s);
    goTo(listOf50, position);
    LDM->PozListT->Delete();
    EXPECT_EQ(pay(at50).second, u"400"_s) << "deleted and paid anew";
    EXPECT_EQ(pay(at100).second, u"0"_s) << "the other kind is still paid";
    EXPECT_EQ(payer(), other);

    const int listOf100 = stored(u"SELECT X_ILista FROM NPOZLIST WHERE X_I=%1"_s.arg(other)).front().toInt();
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
    compute();
    EXPECT_EQ(payer(), 0);
    addList(day(2024, 4, 10), {{u"X_IDefList", wages}});
    enter();
    compute();
    EXPECT_EQ(storedAmounts(LDM->PozListT[u"X_I"].AsInteger()).section(u' ', 0, 0), u"400"_s);
}
