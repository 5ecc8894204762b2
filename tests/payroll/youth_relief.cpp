/*
 * Checks the income tax exemption for the young: who is entitled to it, up to what amount and on
 * which income. TUlga26 answers the first question and TObnPodstOpodat26 the other two, but the
 * latter gives an amount only while Compiler.Mode26 is on. Each scenario starts with begin, which
 * gives the position fresh source data, so amounts used earlier in the year have to be set again
 * after it.
 */
#include "payroll/system_fields/tax/youth_relief.h"
#include "payroll/field_position.h"
#include "payroll/system_fields/net_pay.h"

#include <QScopedValueRollback>

using namespace SysField;
using namespace Qt::StringLiterals;

class YouthRelief : public FieldPosition {
protected:
    void SetUp() override {
        FieldPosition::SetUp();
        ZapiszParametr(u"prog1", Money::fromInteger(120'000), TPodatDoch);
        // The employee turns 26 in October 2027, so age does not stand in the way of a payment
        // made in 2025.
        change(*PDM->PracDaneT, {{u"Data_urodzenia", day(2001, 10, 1)}});
    }

    // As the interpreter's second run over the tax fields computes it.
    double exempt(const Inputs &inputs = {}) {
        const QScopedValueRollback withRelief(Compiler.Mode26, true);
        // Put before the caller's inputs, so that a test can still override it with TUlga26 at 0.
        put({{TUlga26, 1}});
        return computed(TObnPodstOpodat26, inputs);
    }
    double exemptOf(double pay, TDateTime paid = day(2025, 10, 31)) {
        begin(paid);
        putPay({{pay, {.WPO = 1}}});
        return exempt();
    }
};

// The day of payment decides. The relief exists from 1 August 2019, and a payment on the 26th
// birthday itself still has it, while one a day later does not.
TEST_F(YouthRelief, EndsAfterThe26thBirthday) {
    const struct {
        TDateTime born, paid;
        bool due;
    } cases[] = {
        {day(2000, 1, 1), day(2019, 7, 31), false},
        {day(2000, 1, 1), day(2019, 8, 1), true},
        {day(1999, 10, 31), day(2025, 10, 31), true},
        {day(1999, 10, 30), day(2025, 10, 31), false},
    };
    for (const auto &[born, paid, due] : cases) {
        change(*PDM->PracDaneT, {{u"Data_urodzenia", born}});
        begin(paid);
        EXPECT_EQ(computed(TUlga26), due) << "born " << born << ", paid " << paid;
    }
    change(*PDM->PracDaneT, {{u"Data_urodzenia", Variant()}});
    begin(day(2025, 10, 31));
    EXPECT_EQ(computed(TUlga26), 0) << "nobody knows the age";
}

// A column that is off counts as a refusal only if the field history shows that it was changed.
// The loop checks this for both places the settings can come from: POdliczT with GLOBAL on, ZatrT
// with it off.
TEST_F(YouthRelief, IsGrantedUntilTheEmployeeIsKnownToDecline) {
    const TDateTime paid = day(2025, 10, 31);
    const auto isDue = [&] {
        begin(paid);
        return computed(TUlga26) != 0;
    };
    for (RADOTable *settings : {&*PDM->POdliczT, &*PDM->ZatrT}) {
        const bool ofEmployee = settings == &*PDM->POdliczT;
        change(*PDM->POdliczT, {{u"GLOBAL", ofEmployee}});
        // Switched on and then off to leave a trace in the history, since a column that was off
        // from the start would not count as an answer.
        change(*settings, {{u"PITZero26", true}});
        change(*settings, {{u"PITZero26", false}});
        EXPECT_FALSE(isDue()) << "declined";
        change(*settings, {{u"PITZero_153", true}});
        EXPECT_TRUE(isDue()) << "another relief";
        begin(day(2021, 12, 31));
        change(*settings, {{u"PITZero26", true}});
        // At 41 the employee is too old for the relief of the young, so only another relief could
        // apply, and in 2021 there was none yet.
        change(*PDM->PracDaneT, {{u"Data_urodzenia", day(1980, 1, 1)}});
        EXPECT_EQ(computed(TUlga26), 0) << "the others began in 2022";
        change(*PDM->PracDaneT, {{u"Data_urodzenia", day(2001, 10, 1)}});
        // Back to a refusal by a young employee, so that deleting the history is the only change
        // before the last check.
        change(*settings, {{u"PITZero26", false}, {u"PITZero_153", false}});
        EXPECT_FALSE(isDue());
        ExecQuery(u"DELETE FROM FIELDHIST"_s, {}, false, 60);
        EXPECT_TRUE(isDue()) << "a column that was never asked for says nothing";
    }
}

TEST_F(YouthRelief, ExemptsUpToAYearlyAmount) {
    constexpr double much = 1'000'000;
    // The relief ran from August to December: 120,000 * 5 / 12 = 50,000.
    EXPECT_EQ(exemptOf(much, day(2019, 12, 31)), 50'000) << "for five months";
    EXPECT_EQ(exemptOf(much, day(2021, 12, 31)), 120'000);
    EXPECT_EQ(exemptOf(much), 85'528);
    EXPECT_EQ(exemptOf(5000), 5000);

    begin(day(2025, 10, 31)).PON26 = Money::fromInteger(80'000);
    MainVar::mainCurDate = day(2025, 10, 1);
    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"PrzychZwol26", 1000}});
    putPay({{5000, {.WPO = 1}}});
    // What is left of the yearly amount is 85,528 - 80,000 - 1000 = 4528, less than the pay of
    // 5000.
    EXPECT_EQ(exempt(), 4528);
    // The opening balance adds 4000 + 500 to what has been used, so 4528 - 4500 = 28 remains.
    ExecQuery(u"INSERT INTO Bo (X_I_HISTORII, BZ, DOCHODY_DO, WYNAGR26_PR_ZWL, UM_ZLEC26_PR_ZWL) "
              u"VALUES (:Employment, 0, '20250630', 4000, 500)"_s,
              {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}}, false, 60);
    begin(day(2025, 10, 31)).PON26 = Money::fromInteger(80'000);
    putPay({{5000, {.WPO = 1}}});
    EXPECT_EQ(exempt(), 28) << "the opening balance counts too";
    EXPECT_EQ(Compiler.Source.ObnPodstOpodat26, Money::fromInteger(28));
    const Money minimumWage = Brutto2Netto(Compiler, {.Brutto = Money::fromInteger(4666)});
    // This uses up the last 28, so the same gross of 4666 is now taxed in full and leaves less
    // net.
    begin(day(2025, 10, 31)).PON26 = Money::fromInteger(80'028);
    EXPECT_LT(Brutto2Netto(Compiler, {.Brutto = Money::fromInteger(4666)}), minimumWage)
        << "bailiffs leave less to whoever pays tax again";
}

// Since 2022 TZasMac is added to the pay, 3000 + 1500 = 4500, but the sickness benefit of 900 is
// not. In the last row the limit cuts the sum: 85,528 - 82,000 = 3528.
TEST_F(YouthRelief, CoversTheMaternityBenefitSince2022) {
    const struct {
        TDateTime paid;
        int usedBefore, exempt;
    } cases[] = {
        {day(2021, 12, 31), 0, 3000}, {day(2022, 1, 31), 0, 4500}, {day(2025, 10, 31), 82'000, 3528}};
    for (const auto &[paid, usedBefore, due] : cases) {
        begin(paid).PON26 = Money::fromInteger(usedBefore);
        putPay({{3000, {.WPO = 1}}});
        put({{TZasMac, 1500}, {TZasChorZUS, 900}, {TZasOpodatZUSRazem, 2400}});
        EXPECT_EQ(exempt(), due) << "paid " << paid;
    }
}

// Counted are 3000 + 500 + 400 + 50 = 3950. The component with WPO 4, the one marked _26 and the
// benefits without a TZasMac stay out.
TEST_F(YouthRelief, CoversIncomeFromWork) {
    begin(day(2025, 10, 31));
    putPay({{3000, {.WPO = 1}}, {500, {.WPO = 2}}, {100, {.WPO = 4}}, {200, {.WPO = 1, ._26 = 1}}});
    put({{TWynagUrlRazem, 400}, {TZasOpodatZUSRazem, 900}, {TWynagrPraktAbs, 50}});
    EXPECT_EQ(exempt(), 3950);
    Compiler.Source.PodatRyczalt = true;
    EXPECT_EQ(exempt(), 0) << "at a flat rate nothing is exempt";
    Compiler.Source.PodatRyczalt = false;
    EXPECT_EQ(exempt({{TUlga26, 0}}), 0);
    // Calls computed directly, not through exempt, so Mode26 is off and the result is 0 even with
    // TUlga26 set.
    EXPECT_EQ(computed(TObnPodstOpodat26, {{TUlga26, 1}}), 0) << "in the first run over the tax fields";
}
