/*
 * Checks how a position's taxable base and its reliefs follow from the fields, the pay components
 * and the settings. A test opens a position with begin, sets source data on what that returns,
 * adds pay with putPay and fields with put, and only then calls computed. Settings written to
 * tables or system fields stay in force for the later computations of the same test, so the order
 * of the blocks matters.
 */
#include "payroll/field_position.h"
#include "payroll/tables/component_codes.h"

#include <QScopedValueRollback>

using namespace SysField;
using namespace Qt::StringLiterals;

class TaxBase : public FieldPosition {
protected:
    // With rounding on, 5000 - 512.35 = 4487.65 comes out as 4488. With the brackets off, a
    // mandate is taxed at a flat rate until a test changes the setting.
    void SetUp() override {
        FieldPosition::SetUp();
        systemField(TPodstOpodat).SetElement(u"zaokr_podst", u"true");
        systemField(TPodatDochNalicz).SetElement(u"liczyc_wg_progu", u"false");
    }
};

TEST_F(TaxBase, IsTheIncomeLessCostsAndContributions) {
    constexpr int pay = 1, mandate = 3;
    const struct {
        const char *what;
        int kind;
        Inputs fields;
        // Costs or relief above the income give 0, not a negative base. Costs also bring pay taken
        // back to 0, not to -1750. In a correction the costs carry the sign of the income: -1000 +
        // 200 = -800.
        double base;
        bool correction;
    } cases[] = {
        {"rounded to złoty", pay, {{TPrzychodBrutto, 5000}, {TKosztUzysk, 250}, {TSklPracZUS, 685.50}}, 4065},
        {"deductible contributions only",
         pay,
         {{TPrzychodBrutto, 5000}, {TSklPracZUS, 685}, {TSklPracZUSOdl, 600}},
         4400},
        {"costs above the income", pay, {{TPrzychodBrutto, 100}, {TKosztUzysk, 250}}, 0},
        {"pay taken back", pay, {{TPrzychodBrutto, -1500}, {TSklPracZUS, -265.5}}, -1235},
        {"pay taken back, with costs", pay, {{TPrzychodBrutto, -1500}, {TKosztUzysk, 250}}, 0},
        {"a correction takes a mandate back",
         mandate,
         {{TKwUmZlec, -1000}, {TPrzychodBrutto, -1000}, {TKosztUzysk, -200}},
         -800,
         true},
        {"a correction pays a mandate",
         mandate,
         {{TKwUmZlec, 1000}, {TPrzychodBrutto, 1000}, {TKosztUzysk, 200}},
         800,
         true},
        {"at a flat rate the whole income",
         mandate,
         {{TProgKoszt, 1}, {TPrzychodBrutto, 150}, {TKosztUzysk, 30}},
         150},
        {"interest is not rounded", pay, {{TOdsetkiOdPoz, 10.49}, {TPrzychodBrutto, 10.49}}, 10.49},
        {"freed by hand", pay, {{TPrzychodBrutto, 5000}, {TWolneOdPodatku, 1}}, 0},
        {"middle-class relief", pay, {{TPrzychodBrutto, 5000}, {TUlgaKlasaSr, 512.35}}, 4488},
        {"middle-class relief above the base", pay, {{TPrzychodBrutto, 100}, {TUlgaKlasaSr, 512.35}}, 0},
    };
    for (const auto &[what, kind, fields, base, correction] : cases) {
        begin(day(2025, 10, 31)).Korekta = correction;
        // The component is needed for its WPO. Its amount of 1 enters none of the expected bases,
        // which come from the fields.
        putPay({{1, {.WPO = kind}}});
        EXPECT_EQ(computed(TPodstOpodat, fields), base) << what;
    }
}

TEST_F(TaxBase, CountsIntoTheBracketsWhenItIsTaxedByThem) {
    // Tells whether the base of a new position was recorded in the source data as income for the
    // brackets. Without a kind no component is added, so the fields have to show what sort of
    // income it is.
    const auto counted = [&](const Inputs &fields, int kind = 0) {
        TSourceData &s = begin(day(2025, 10, 31));
        if (kind != 0)
            putPay({{1, {.WPO = kind}}});
        // There are no costs or contributions, so the base is exactly the 1000 that the last line
        // looks for.
        put({{TPrzychodBrutto, 1000}});
        computed(TPodstOpodat, fields);
        EXPECT_EQ(s.PodstOpodat, s.PodstOpodat30);
        return s.PodstOpodat == Money::fromInteger(1000);
    };
    EXPECT_TRUE(counted({}, 1));
    // It matters which field is present, even at zero: this one marks employment, while TKwUmZlec
    // at zero marks a mandate.
    EXPECT_TRUE(counted({{TWynagUrlRazem, 0}}));
    EXPECT_FALSE(counted({{TKwUmZlec, 0}}));
    EXPECT_FALSE(counted({}, 3));
    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"RyczaltWgProgu", true}});
    EXPECT_TRUE(counted({{TKwUmZlec, 0}})) << "the employee wants the scale";
    // The employee's wish is withdrawn first, so that the last result can only come from the
    // firm's setting.
    change(*PDM->POdliczT, {{u"RyczaltWgProgu", false}});
    systemField(TPodatDochNalicz).SetElement(u"liczyc_wg_progu", u"true");
    EXPECT_TRUE(counted({}, 3)) << "the firm wants the scale";
}

class TaxReliefs : public FieldPosition {};

// The relief is the number of monthly amounts times 300, less what the month has already given,
// and at least 0: 2 * 300 - 100 = 500, while 300 - 350 gives 0. Income in the second bracket loses
// it in 2018 but not in 2016, unless PO_OB is set.
TEST_F(TaxReliefs, AnEmploymentHasWhatItsMonthHasLeft) {
    const struct {
        const char *what;
        int times, year;
        double given;
        bool secondBracket, lowered;
        double relief;
    } cases[] = {
        {"one", 1, 2025, 0, false, false, 300},
        {"two", 2, 2025, 100, false, false, 500},
        {"none", 0, 2025, 0, false, false, 0},
        {"used up", 1, 2025, 350, false, false, 0},
        {"above the first bracket", 1, 2018, 0, true, false, 0},
        {"taxed by the first bracket all the same", 1, 2018, 0, true, true, 300},
        {"before such limits", 1, 2016, 0, true, false, 300},
    };
    ZapiszParametr(u"kwota_ulgi", Money::fromInteger(300), TUlgaPodat);
    // With GLOBAL off the number of amounts is read from ZatrT, the table that the loop changes.
    change(*PDM->POdliczT, {{u"GLOBAL", false}});
    for (const auto &[what, times, year, given, secondBracket, lowered, relief] : cases) {
        change(*PDM->ZatrT, {{u"Ulga_podatkowa", times}});
        TSourceData &s = begin(day(year, 10, 31));
        putPay({{1, {.WPO = IncomeKind::pay}}});
        s.UPO2 = Money::fromDouble(given);
        s.PO_D30 = secondBracket, s.PO_OB = lowered;
        EXPECT_EQ(computed(TUlgaPodat, {{TPodstOpodat, 4000}}), relief) << what;
        EXPECT_EQ(s.UlgaPodat, Money::fromDouble(relief)) << what;
    }
    // The last row of the table above left one amount of 300 in ZatrT. UPO and UPO2 differ on
    // purpose, so the result shows which of them was subtracted: 300 - 250 = 50 or 300 - 100 =
    // 200.
    const auto relief = [&](const Inputs &fields, int kind = IncomeKind::pay, bool young = false) {
        TSourceData &s = begin(day(2025, 10, 31));
        s.UPO = Money::fromInteger(250), s.UPO2 = Money::fromInteger(100);
        // Set on each call, so the mode of one call does not leak into the next.
        Compiler.Mode26 = young;
        putPay({{1, {.WPO = kind}}});
        put({{TPodstOpodat, 4000}});
        return computed(TUlgaPodat, fields);
    };
    EXPECT_EQ(relief({}), 200);
    // Only 0.50 of the base of 4000 is left to tax, and that already counts as nothing.
    EXPECT_EQ(relief({{TObnPodstOpodat26, 3999.5}}), 0) << "all is exempt";
    EXPECT_EQ(relief({}, IncomeKind::mandate), 0) << "a flat rate leaves it to the other positions";
    const Inputs under26 = {{TUlga26, 1}, {TObnPodstOpodat26, 0}};
    EXPECT_EQ(relief(under26, IncomeKind::pay, true), 200) << "what is exempt has used none";
    // The same fields outside Mode26 subtract UPO instead of UPO2.
    EXPECT_EQ(relief(under26), 50) << "as if all were taxed";

    // From here on a TUlgaPodat that the position already has is kept for pay, but reset to 0 for
    // a mandate.
    change(*PDM->POdliczT, {{u"GLOBAL", true}});
    EXPECT_EQ(relief({{TUlgaPodat, 120}}), 120) << "set by the computed tax";
    EXPECT_EQ(relief({{TUlgaPodat, 120}}, IncomeKind::mandate), 0) << "left from a time with the scale";
}

// Both the monthly relief and TUlga26 depend on whether the payment falls within the employment,
// which ends on 31 August 2025.
TEST_F(TaxReliefs, WhatWasDeclaredForAJobEndsWithIt) {
    // The switch is global, so it has to return to its old value for the tests that follow.
    const QScopedValueRollback ends(MainVar::mainBezUlgiPoZwolnieniu, true);
    ZapiszParametr(u"kwota_ulgi", Money::fromInteger(300), TUlgaPodat);
    change(*PDM->POdliczT, {{u"GLOBAL", false}});
    change(*PDM->ZatrT, {{u"PITZero_153", true}});
    employ(day(2020, 1, 1), day(2025, 8, 31));
    const auto granted = [&](TDateTime paid, nuOps contract = nuUmPraca) {
        // The component stays ordinary pay even for a mandate, so only the kind of contract makes
        // the difference.
        begin(paid).contract.kind = contract;
        putPay({{1, {.WPO = IncomeKind::pay}}});
        const double exempt = computed(TUlga26), relief = computed(TUlgaPodat, {{TPodstOpodat, 4000}});
        return std::pair(relief, exempt != 0);
    };
    const std::pair all(300., true), nothing(0., false);
    EXPECT_EQ(granted(day(2025, 8, 29)), all);
    EXPECT_EQ(granted(day(2025, 9, 30)), nothing);
    EXPECT_EQ(granted(day(2025, 9, 30), nuUmZlec), all) << "declared for the mandate";
    // ZOd and ZDo extend what was declared to payments in September, but not to the one of 31
    // October.
    change(*PDM->ZatrT, {{u"ZOd", day(2025, 9, 1)}, {u"ZDo", day(2025, 9, 30)}});
    EXPECT_EQ(granted(day(2025, 9, 30)), all) << "a benefit that it brings";
    EXPECT_EQ(granted(day(2025, 10, 31)), nothing);
    // At 24 the exemption comes from age and outlives the job, while the monthly relief still ends
    // with it.
    change(*PDM->PracDaneT, {{u"Data_urodzenia", day(2001, 1, 1)}});
    EXPECT_EQ(granted(day(2025, 10, 31)), std::pair(0., true)) << "the young declare nothing";
}

// The relief starts at 5701, rises up to 8549, then follows a second formula that falls to 1.27 at
// 11,141 and ends one grosz later. Pay from earlier in the month is added first: 4000 + 3000 gives
// the same 512.35 as 7000.
TEST_F(TaxReliefs, TheMiddleClassHasOneByTheMonthsPay) {
    const struct {
        double pay, earlierPay, relief;
    } cases[] = {
        {5700.99, 0, 0},       {5701, 0, 1.92},   {7000, 0, 512.35}, {8549, 0, 1121.02},
        {8549.01, 0, 1121.93}, {11'141, 0, 1.27}, {11'141.01, 0, 0}, {4000, 3000, 512.35},
    };
    const auto relief = [&](double pay, double earlierPay, double granted, double ofYear) {
        TSourceData &s = begin(day(2022, 3, 31));
        s.P_UKS = Money::fromDouble(earlierPay), s.UKS = Money::fromDouble(granted);
        s.P_UKSR = Money::fromDouble(ofYear);
        // The 900 with WPO 3 must stay out of the sum: 7000 gives 512.35 only if it is not
        // counted.
        putPay({{pay, {.WPO = 1}}, {900, {.WPO = 3}}});
        return computed(TUlgaKlasaSr);
    };
    for (const auto &[pay, earlierPay, due] : cases)
        EXPECT_EQ(relief(pay, earlierPay, 0, earlierPay), due) << pay;
    EXPECT_EQ(relief(7000, 0, 100, 0), 412.35);
    // The amounts in the text are grouped with non-breaking spaces, which are replaced here so
    // that the expected text can be typed with plain ones.
    EXPECT_EQ(Compiler.Source.UKS_wyjasnienia.replace(QChar::Nbsp, u' '),
              u"UKS_podstawa_zakresP=5 701,00|UKS_podstawa_zakresK=8 549,00|"
              u"UKS_wzor_zakres=(7 000,00 * 6.68% - 380,50 zł) / 0,17 = 512,35|"
              u"UKS_Przychod=7 000,00|UKS_wyliczone=412,35|UKS_wynik_koncowy=512,35 - 100,00 = 412,35|"_s);
    // 126,692.01 + 7000 is one grosz more than 12 * 11,141 = 133,692, so the 512.35 already
    // granted is taken back.
    EXPECT_EQ(relief(7000, 0, 512.35, 126'692.01), -512.35) << "the year's pay turns out too high";
    EXPECT_EQ(Compiler.Source.PodstUKS, Money::fromInteger(7000));
    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"UlgaKlSr", false}});
    EXPECT_EQ(relief(7000, 0, 0, 0), 0) << "declined";
}
