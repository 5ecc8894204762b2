/*
 * Checks how a pay list takes over sickness cards: computing a position pays the open cards and
 * writes the position and list into them, and deleting the position frees them again. The tests
 * insert cards by SQL, compute through the data modules, and compare the stored rows as text.
 */
#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "payroll/pay_list.h"
#include "support/zloty.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

TEST_F(PayList, ACardIsPaidByOnePosition) {
    const int definition = define(u"Chorobowe"_s, {basicPay}, {SysField::TDnZas, SysField::TWynagChorZakl},
                                  {{u"X_NOKART", true}});
    const int sickList = addList(day(2024, 4, 10), {{u"X_IDefList", definition}}), sickPosition = enter();
    // The row goes in behind the back of the open table, so the table must be queried again before
    // anything is computed.
    changeRows(
        u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, R_NIEOB, RIP_ZASILKU, IL_DNI_ZAS, "
        u"ZAS_BRUTTO, WYPL_NA_KOL_L) VALUES (1, :Employment, '20240301', '20240310', 0, 0, 10, 1200, 1)"_s,
        {{u"Employment"_s, worktime::employment()}});
    ZDM->KartZasT->Requery();
    const QString claims = u"SELECT X_I_POZ_L_PD, X_I_POZ_L_WD, X_I_L, NR_L_PLAC, POZ_L FROM KART_ZAS"_s;
    // The list number is read from the current row of ListaT, so this text has to be built while
    // the sick list is the current one.
    const QString paid =
        u"%1|%1|%2|%3|0"_s.arg(sickPosition).arg(sickList).arg(LDM->ListaT[u"Numer"].AsString());
    // Computing a second time must neither add the card again nor lose its claim: 10 days and 1200
    // both times.
    for (const int time : {1, 2}) {
        compute();
        EXPECT_THAT(stored(u"SELECT WW FROM POZLSYS WHERE X_I_POZL=%1 ORDER BY X_IP"_s.arg(sickPosition)),
                    ElementsAre(u"10"_s, u"1200"_s))
            << time;
        EXPECT_THAT(stored(claims), ElementsAre(paid));
    }
    EXPECT_EQ(ZDM->KartZasT[u"LK_NR_L_PLAC"].AsString(), LDM->ListaT[u"Numer"].AsString());
    // Deleting the position resets its references to 0 and empties the list number, which leaves
    // the card open for another list.
    LDM->PozListT->Delete();
    EXPECT_THAT(stored(claims), ElementsAre(u"0|0|0||"_s));
}

TEST_F(PayList, ACorrectionGivesBackTheCardsThatOnlyItHasPaid) {
    const int definition = define(u"Chorobowe"_s, {basicPay}, {SysField::TDnZas, SysField::TWynagChorZakl},
                                  {{u"X_NOKART", true}});
    const int april = addList(day(2024, 4, 10), {{u"X_IDefList", definition}}), position = enter();
    // Pay is 100 a day, so the sums show which cards were paid: card 1 has 10 days and 1000, card
    // 2 has 5 days and 500.
    const auto beSick = [](int card, int firstDay, int days) {
        changeRows(
            u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, R_NIEOB, RIP_ZASILKU, IL_DNI_ZAS, "
            u"ZAS_BRUTTO, WYPL_NA_KOL_L) VALUES (:Card, :Employment, :First, :Last, 0, 0, :Days, :Pay, 1)"_s,
            {{u"Card"_s, card},
             {u"Employment"_s, worktime::employment()},
             {u"First"_s, Variant::dateTime(day(2024, 3, firstDay))},
             {u"Last"_s, Variant::dateTime(day(2024, 3, firstDay + days - 1))},
             {u"Days"_s, days},
             {u"Pay"_s, days * 100}});
        ZDM->KartZasT->Requery();
    };
    const auto paid = [](int payer) {
        return stored(u"SELECT WW FROM POZLSYS WHERE X_I_POZL=%1 ORDER BY X_IP"_s.arg(payer)).join(u' ');
    };
    const auto claimsOf = [](int card) {
        return stored(u"SELECT X_I_POZ_L_PD, X_I_POZ_L_WD, X_I_L, NR_L_PLAC FROM KART_ZAS WHERE X_I=%1"_s.arg(
                          card))
            .join(u' ');
    };
    // Both position columns are expected to hold the position entered on the April list, whichever
    // list is passed. The number comes from the current list, so the claim on April has to be
    // built before the correction is added.
    const auto claim = [&](int list) {
        return u"%1|%1|%2|%3"_s.arg(position).arg(list).arg(LDM->ListaT[u"Numer"].AsString());
    };
    beSick(1, 1, 10);
    compute();
    const QString first = claim(april);
    EXPECT_EQ(claimsOf(1), first);

    beSick(2, 11, 5);
    const int later = addList(day(2024, 5, 10), {{u"Korekta2", true}, {u"X_IKorLista2", april}}),
              correction = enter();
    // The correction pays just the card that came later, 5 days and 500. Card 1 keeps its April
    // claim, also when the correction is computed again.
    for (const int time : {1, 2}) {
        compute();
        EXPECT_EQ(paid(correction), u"5 500"_s) << time;
        EXPECT_EQ(claimsOf(1), first);
        EXPECT_EQ(claimsOf(2), claim(later));
    }
    LDM->PozListT->Delete();
    EXPECT_EQ(claimsOf(1), first);
    EXPECT_EQ(claimsOf(2), u"0|0|0|"_s);

    // Card 2 was freed with the correction, so the next ordinary list pays it. A result of 15 days
    // would mean that card 1 had been paid twice.
    addList(day(2024, 5, 20), {{u"X_IDefList", definition}});
    const int next = enter();
    compute();
    EXPECT_EQ(paid(next), u"5 500"_s);
}
