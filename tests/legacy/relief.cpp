// What may be deducted from tax by a decision of the tax office, and the positions of pay lists that share
// it.

#include "hr/administration_module.h"
#include "legacy/data/granted_relief.h"
#include "legacy/earlier.h"
#include "main/data.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;

namespace {

// 300.00 is granted to the employment of "Nowak".
template <typename Lists>
class WithRelief : public Lists {
protected:
    // With GLOBAL off, pay lists deduct from the relief of the employment. One test turns it on to
    // have the employee's own used instead. The calls go through "this" because the base depends
    // on the template's parameter.
    void SetUp() override {
        Lists::SetUp();
        this->add(*BDM->OdliczT, {{u"KWOTA", zl(300)}});
        this->change(*PDM->POdliczT, {{u"GLOBAL", false}});
    }

    // On a new position of the current list, whose tax the user has entered.
    int enterTaxed(double tax) {
        const int position = this->enter();
        LDM->prepareColumns();
        LDM->PozListT->Edit();
        // Marked as fixed, the tax survives lstCompile, which then works out the deduction from
        // it. The amount is set between Edit and Post, after the columns are prepared.
        arrPP.at(1).working = {.Ww = Money::fromDouble(tax), .Korekta = computedValueFixed};
        LDM->lstCompile();
        LDM->PozListT->Post();
        return position;
    }
    int addTaxedList(TDateTime payment) {
        const int taxed =
            this->define(u"Z podatkiem"_s, {this->basicPay},
                         {SysField::TPodatDochNalicz, SysField::TOdliczPodat}, {{u"X_NOKART", true}});
        return this->addList(payment, {{u"X_IDefList", taxed}});
    }
    static QString deducted(int position) {
        // Gives an empty text when no deduction was stored for the position, which is how the
        // other edition shows that it deducts nothing.
        return Lists::stored(u"SELECT WW FROM POZLSYS WHERE X_I_POZL=%1 AND X_I_SYS=%2"_s.arg(position).arg(
                                 int(SysField::TOdliczPodat)))
            .join(u' ');
    }
};

class Relief : public WithRelief<Earlier<PayList>> {
protected:
    // The first three slots, each with its position and amount.
    static QString slots(QStringView table = u"Odlicz") {
        // A slot that was never used leaves its two places empty, while one that was cleared shows
        // "0|0".
        return stored(u"SELECT X_I_POZ_L1, ODL1, X_I_POZ_L2, ODL2, X_I_POZ_L3, ODL3 FROM %1"_s.arg(table))
            .join(u' ');
    }
};
using ReliefInTheOtherEdition = WithRelief<PayList>;

} // namespace

TEST_F(Relief, IsTakenInTurnAndFreeAgainOnceAPositionIsCleared) {
    const int first = enter(), second = enter(), third = enter();
    // Of the 300 the first takes 188 and the second the remaining 112. The third gets 0, yet it
    // still occupies a slot, as the text below shows.
    EXPECT_EQ(PDM->GetOdlicz(first, 188), 188);
    EXPECT_EQ(PDM->GetOdlicz(second, 188), 112);
    EXPECT_EQ(PDM->GetOdlicz(third, 188), 0);
    EXPECT_EQ(BDM->OdliczT[u"POZOSTALO"].AsCurrency(), zl(0)) << "an open table shows it";
    PDM->ClearOdlicz(first);
    // The first has given back 188. The second's own 112 does not count against it, so 300 are
    // open to it and it gets all it asks for.
    EXPECT_EQ(PDM->GetOdlicz(second, 188), 188);
    EXPECT_EQ(slots(), u"0|0|%1|188|%2|0"_s.arg(second).arg(third));
    PDM->ClearOdlicz(first);
    PDM->ClearPOdlicz(second);
    EXPECT_EQ(slots(), u"0|0|%1|188|%2|0"_s.arg(second).arg(third)) << "there it has none";
}

TEST_F(Relief, OfAnEmployeeServesAllHisEmployments) {
    const int first = enter(), second = enter(), third = enter();
    EXPECT_EQ(PDM->GetPOdlicz(first, 188), 0) << "nothing is granted";
    change(*PDM->POdliczT, {{u"KWOTA", zl(300)}});
    // The first takes everything; when it asks again for only 188, it frees 112 for the others.
    EXPECT_EQ(PDM->GetPOdlicz(first, 300), 300);
    EXPECT_EQ(PDM->GetPOdlicz(second, 50), 0);
    EXPECT_EQ(PDM->GetPOdlicz(first, 188), 188);
    EXPECT_EQ(PDM->GetPOdlicz(second, 50), 50);
    // What is left is 300 less 188 and 50.
    EXPECT_EQ(PDM->POdliczT[u"POZOSTALO"].AsCurrency(), zl(62));
    change(*PDM->POdliczT, {{u"KWOTA", zl(188)}});
    // After the cut to 188 the first position alone uses up the amount. By asking again the second
    // loses its 50, and only then can the first have the whole 188.
    EXPECT_EQ(PDM->GetPOdlicz(second, 50), 0);
    EXPECT_EQ(PDM->GetPOdlicz(first, 300), 188) << "the second has given its share back";
    EXPECT_EQ(PDM->GetPOdlicz(third, 1), 0);
}

TEST_F(Relief, IsDeductedOnPayLists) {
    const int may = addTaxedList(day(2024, 5, 10)), first = enterTaxed(188), second = enterTaxed(188);
    EXPECT_EQ(deducted(first), u"188"_s);
    EXPECT_EQ(deducted(second), u"112"_s);
    goTo(may, first);
    LDM->PozListT->Delete();
    // The second rises from 112 to 188 although nobody opened it: deleting the first position also
    // works out the other one anew.
    EXPECT_EQ(slots(), u"0|0|%1|188||"_s.arg(second)) << "the other takes what has become free";

    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"KWOTA", zl(50)}});
    // The employment would still have 112 to give, but with GLOBAL on the 50 granted to the
    // employee decide.
    EXPECT_EQ(deducted(enterTaxed(188)), u"50"_s) << "the employee's own holds for all his employments";
}

TEST_F(Relief, CountsAsItIsBeingEntered) {
    addTaxedList(day(2024, 5, 10));
    const int position = enter();
    BDM->OdliczT->Edit();
    BDM->OdliczT[u"KWOTA"].SetAsCurrency(zl(100));
    // The amount is still being edited and not yet posted. The call has to see it all the same,
    // and afterwards both the 100 granted and the 100 taken are stored.
    EXPECT_EQ(PDM->GetOdlicz(position, 188), 100);
    EXPECT_EQ(stored(u"SELECT KWOTA, ODL1 FROM Odlicz"_s), QStringList(u"100|100"_s));
}

TEST_F(Relief, OfACorrectedPositionIsThatOfItsCorrections) {
    const int may = addTaxedList(day(2024, 5, 10)), position = enterTaxed(100);
    const int correcting = addList(day(2024, 6, 10), {{u"Korekta2", true}, {u"X_IKorLista2", may}});
    const int correction = enterTaxed(250);
    // The corrected position had 100 and the tax is now 250, so the correction carries 150. The
    // slot stays with the corrected position and holds the full 250.
    EXPECT_EQ(deducted(correction), u"150"_s) << "the difference";
    EXPECT_EQ(slots(), u"%1|250||||"_s.arg(position));
    goTo(correcting, correction);
    LDM->PozListT->Delete();
    // Once the correction is deleted, the slot falls back to the 100 of the corrected position.
    EXPECT_EQ(slots(), u"%1|100||||"_s.arg(position));
}

TEST_F(ReliefInTheOtherEdition, IsNotDeducted) {
    addTaxedList(day(2024, 5, 10));
    EXPECT_EQ(deducted(enterTaxed(188)), QString()) << "only amounts are stored";
}

TEST(GrantedRelief, GivesAPositionItsOwnSlotBeforeAFreeOne) {
    GrantedRelief relief = {.owner = 1, .amount = zl(300)};
    // The first slot stays free, so position 7 must pass over it to find its own.
    relief.slots[1] = {7, zl(100)};
    relief.slots[2] = {8, zl(50)};
    EXPECT_EQ(relief.slotFor(7), &relief.slots[1]);
    EXPECT_EQ(relief.slotFor(9), &relief.slots[0]);
    // The share of the position that asks is left out: 300 less the 50 of position 8 gives 250 for
    // 7, while 9 has to leave out both and gets 150.
    EXPECT_EQ(relief.leftFor(7), zl(250));
    EXPECT_EQ(relief.leftFor(9), zl(150));
    // Now other positions hold every slot, so position 9 finds neither its own nor a free one.
    for (int other = 10; GrantedRelief::Slot & slot : relief.slots)
        slot.position = other++;
    EXPECT_EQ(relief.slotFor(9), nullptr);
}
