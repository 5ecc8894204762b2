#pragma once

#include "payroll/with_lists.h"

// "Nowak" earns 5,000.00, and as "Premia" a tenth of that. She is on the list that is paid on 10 April 2024,
// which has both as columns, then the base of the pension, which is the pay. The tables stand on her
// position.
class PayList : public WithLists {
protected:
    void SetUp() override {
        WithLists::SetUp();
        conclude(day(2020, 1, 1));
        bonus = addComponent(u"Premia", ComponentKind::oneOffPayment, 0);
        change(*MmDM->SkladnikT, {{u"Definicja", QStringLiteral("[%1]/10").arg(basicPay)}});
        MmDM->SkladnikT->Locate(QStringLiteral("X_I"), basicPay);
        change(*MmDM->SkladnikT, {{u"Link_SYS", int(SysField::TPodstWymER)}});
        define(QStringLiteral("Płace"), {basicPay, bonus}, {SysField::TPodstWymER},
               {{u"X_MAIN", true}, {u"X_NOKART", true}});
        for (const QStringView table :
             {u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            ASSERT_NE(RApi::OpenTable(table.toString(), false), 0) << MainVar::mainLastError.toStdString();
        list = addList(day(2024, 4, 10));
        position = enter();
    }

    static void goTo(int list, int position) {
        ASSERT_TRUE(LDM->ListaT->Locate(QStringLiteral("X_I"), list));
        ASSERT_TRUE(LDM->PozListT->Locate(QStringLiteral("X_I"), position));
    }

    static void compute() {
        MainVar::mainLastError.clear();
        LDM->pzlstPrzelicz(pwzlAloud);
        EXPECT_EQ(MainVar::mainLastError, QString());
    }

    // What the server holds of a position: its components and fields, and the base in its own row.
    static QString storedAmounts(int position) {
        QStringList amounts;
        for (const QStringView select :
             {u"SELECT WW FROM POZLSKL WHERE X_I_POZL=%1 ORDER BY X_IP",
              u"SELECT WW FROM POZLSYS WHERE X_I_POZL=%1", u"SELECT PodstWymER FROM NPOZLIST WHERE X_I=%1"})
            amounts += stored(select.toString().arg(position));
        return amounts.join(u' ').trimmed();
    }

    int bonus = 0, list = 0, position = 0;
};
