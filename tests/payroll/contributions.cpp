/*
 * Checks the bases and amounts of contributions, health insurance and the capital plan, one field
 * at a time. A test starts a position on a given day, writes into its source data what the month
 * or year already holds, puts pay or ready fields on the list, and has the wanted field computed.
 * Many results are differences: the amount due on the whole month less what earlier positions were
 * charged. Computing a field can also fill others or leave totals in the source data, and several
 * tests read those after the call.
 */
#include "hr/trips_module.h"
#include "main/data.h"
#include "payroll/field_position.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/tables/component_codes.h"
#include "support/zloty.h"

using namespace SysField;
using namespace Qt::StringLiterals;

class Contributions : public FieldPosition {
protected:
    // The six letters together put a component into every base. X and Y, which mark pay to be
    // reduced for absence, are left out.
    static constexpr int everyInsurance = ContributionBase::E | ContributionBase::R | ContributionBase::C |
                                          ContributionBase::W | ContributionBase::F | ContributionBase::G;
};

// The excess is counted for the year, not for the position: 300,000 + 5000 - 260,190 = 44,810. In
// a correction the earlier sum already lacks what is taken back. With 259,250 left there were
// 260,250 before, of which 60 lay above the limit, so 940 of the 1000 lower the base.
TEST_F(Contributions, ThePensionBaseEndsAtTheYearlyLimit) {
    constexpr double limit = 260'190;
    const struct {
        const char *what;
        double pay, earlier, earlierSickness, base, beyond;
        bool correction;
    } cases[] = {
        {"below", 5000, 100'000, 0, 5000, 0, false},
        {"across", 5000, 257'250, 0, 2940, 2060, false},
        {"above", 5000, 300'000, 0, 0, 44'810, false},
        {"taken back below the limit", -1000, 0, 5000, -1000, 0, true},
        {"taken back across it", -1000, 0, limit - 940, -940, 0, true},
        {"taken back above it", -1000, 0, limit + 1, 0, 0, true},
    };
    ZapiszParametr(u"ogr_podst_wym", zl(limit), TPodstWymER);
    for (const auto &[what, pay, earlier, earlierSickness, base, beyond, correction] : cases) {
        TSourceData &s = begin(day(2025, 10, 31));
        s.ERN = zl(earlier), s.CWN = zl(earlierSickness);
        s.Korekta = correction;
        putPay({{pay, {.WPN = everyInsurance}}});
        // The field for the excess has to be on the list, because computing the base is what fills
        // it.
        put({{TPrzekrPodstER, 0}});
        EXPECT_EQ(computed(TPodstWymER), base) << what;
        EXPECT_EQ(Compiler.Sys(TPrzekrPodstER), beyond) << what;
        // The limit leaves two sums alone: the pension base kept without it in the source data,
        // and the sickness base.
        EXPECT_EQ(s.PodstERNieogr, pay) << what;
        EXPECT_EQ(computed(TPodstWymCW), pay) << what;
    }
}

// The second component, 500, bears neither mark and is never reduced, so every result is a part of
// the 3000.
TEST_F(Contributions, DaysWithoutPayReduceMarkedComponents) {
    constexpr int E = ContributionBase::E, X = ContributionBase::X, Y = ContributionBase::Y;
    const auto reduction = [&](int letters, TDateTime paid, int absent, int sick) {
        TSourceData &s = begin(paid);
        s.DNP30BB = absent, s.CHZ = sick;
        putPay({{3000, {.WPN = letters}}, {500, {.WPN = E}}});
        return payLeftOut(Compiler, E);
    };
    const TDateTime october = day(2025, 10, 31), february = day(2024, 2, 29);
    EXPECT_EQ(reduction(E | X, october, 31, 0), 3000);
    // X counts the days of absence against the calendar month, 10 of 31, and sick days don't touch
    // it.
    EXPECT_DOUBLE_EQ(reduction(E | X, october, 10, 0), 3000 * 10 / 31.);
    EXPECT_EQ(reduction(E | X, october, 0, 20), 0);
    // Y counts sick days in thirtieths, so 10 days of October take 1000. A month sick throughout
    // must lose everything, though 29 thirtieths of 3000 would be 2900.
    EXPECT_DOUBLE_EQ(reduction(E | Y, october, 0, 10), 1000);
    EXPECT_EQ(reduction(E | Y, february, 0, 29), 3000) << "the whole month counts as 30 days";
    EXPECT_EQ(reduction(E, october, 0, 10), 0);
}

TEST_F(Contributions, TheFundsTakeNothingForEmployeesAboveAnAge) {
    // The age that matters is 55 for sex 0 and 60 for sex 1, and the funds stop with the month
    // after the birthday. Reaching it on 15 March leaves March charged and frees April, while a
    // birthday on the first of April frees April at once. In June 2009 a woman of 55 is still
    // charged.
    const struct {
        int sex;
        TDateTime born, paid;
        double base;
    } cases[] = {
        {0, day(1955, 3, 15), day(2010, 3, 31), 5000}, {0, day(1955, 3, 15), day(2010, 4, 1), 0},
        {0, day(1955, 4, 1), day(2010, 4, 1), 0},      {0, day(1954, 3, 15), day(2009, 6, 30), 5000},
        {1, day(1955, 3, 15), day(2015, 3, 31), 5000}, {1, day(1955, 3, 15), day(2015, 4, 1), 0},
    };
    for (const auto &[sex, born, paid, base] : cases) {
        change(*PDM->PracDaneT, {{u"Plec", sex}, {u"Data_urodzenia", born}});
        begin(paid);
        putPay({{5000, {.WPN = everyInsurance}}});
        EXPECT_EQ(computed(TPodstWymFP), base) << "sex " << sex << ", born " << born << ", paid " << paid;
        EXPECT_EQ(computed(TPodstWymFGSP), base) << "sex " << sex << ", born " << born << ", paid " << paid;
    }
}

TEST_F(Contributions, APositionPaysWhatTheMonthStillOwes) {
    // The earlier position had a base of 4000 and was charged 9.76 % of it, 390.40. With 1000 more
    // the month owes 488, so 97.60 is left for this one. The other contributions follow the same
    // way, for example 75 - 60 = 15.
    TSourceData &s = begin(day(2025, 10, 31));
    s.PER = s.PC = s.PFP = zl(4000);
    s.SZE = s.SPE = zl(390.40);
    s.SPR = zl(60), s.SPC = zl(98), s.SFP = zl(98);
    put({{TWynagUrlRazem, 0}, {TPodstWymER, 1000}, {TPodstWymCW, 1000}, {TPodstWymFP, 1000}});
    EXPECT_EQ(computed(TSklZaklZUS_E), 97.60);
    // The total of the month is kept beside the part that falls on this position.
    EXPECT_EQ(s.EZ.SS, 488);
    EXPECT_EQ(computed(TSklPracZUS_E), 97.60);
    EXPECT_EQ(computed(TSklPracZUS_R), 15);
    EXPECT_EQ(computed(TSklPracZUS_C), 24.50);
    EXPECT_DOUBLE_EQ(computed(TSklPracZUS), 137.10);
    EXPECT_EQ(computed(TSklFP), 24.50);

    // The firm now owes both halves, 976 - 390.40 = 585.60. The employee owes nothing for the
    // month, so the 390.40 already taken comes back to him as a negative contribution.
    put({{TSkladkiPlatnika, 1}});
    EXPECT_EQ(computed(TSklZaklZUS_E), 585.60) << "the firm pays both halves";
    EXPECT_EQ(computed(TSklPracZUS_E), -390.40);
}

TEST_F(Contributions, ThoseOfExemptPayDontLowerTheTax) {
    // Half of all, so half of the pay and of what the firm adds to the capital plan
    const Inputs half = {{TPodstWymCW, 10'000},
                         {TSklPracZUS, 1371},
                         {TPPKZaklPodst, 150},
                         {TPrzychodBrutto, 10'150},
                         {TObnPodstOpodat26, 5075}};
    begin(day(2025, 10, 31));
    // 5075 of 10,150 is exempt, so half of the 1371 can be deducted. The later calls replace just
    // the exempt amount and keep the other inputs of the position.
    EXPECT_EQ(computed(TSklPracZUSOdl, half), 685.50);
    EXPECT_EQ(computed(TSklPracZUSOdl, {{TObnPodstOpodat26, 0}}), 1371);
    EXPECT_EQ(computed(TSklPracZUSOdl, {{TObnPodstOpodat26, 10'150}}), 0);
}

TEST_F(Contributions, HealthInsuranceIsNoMoreThanTheTax) {
    const struct {
        const char *what;
        double computedTax, earlierBase, earlierContribution, earlierTax, due;
    } cases[] = {
        {"full", 652, 0, 0, 0, 388.31},
        {"limited by the tax", 100, 0, 0, 0, 100},
        {"no tax", 0, 0, 0, 0, 0},
        {"the second position of a month", 652, 1000, 50, 50, 428.31},
    };
    // The contribution is 9 % of 5000 - 685.50. With another position the month's base is 5314.50
    // and its contribution 478.31, of which 50 has been taken. The limit also grows by the earlier
    // tax, to 702, and doesn't bind.
    for (const auto &[what, computedTax, earlierBase, earlierContribution, earlierTax, due] : cases) {
        TSourceData &s = begin(day(2025, 10, 31));
        s.PZD = zl(earlierBase), s.KCH = zl(earlierContribution), s.PDN = zl(earlierTax);
        putPay({{5000, {.WPO = 1, .WPZ = 1}}});
        put({{TSklPracZUS, 685.50}, {TPodatDochNalicz, computedTax}, {TKasaChorOdlicz, 0}});
        EXPECT_EQ(computed(TPodstWymZdr), 4314.50) << what;
        EXPECT_DOUBLE_EQ(computed(TKasaChor), due) << what;
    }
    // A new position without TPodatDochNalicz, so there is no computed tax to compare with and the
    // full 9 % is due.
    begin(day(2025, 10, 31));
    EXPECT_EQ(computed(TKasaChor, {{TPodstWymZdr, 1000}}), 90) << "a flat tax sets no limit";
}

TEST_F(Contributions, CivilContractsBearWhatTheirSwitchesSay) {
    // The amounts of both fields add up to 3300. Voluntary sickness insurance has no effect
    // without the pension one, while work at the firm's seat brings sickness insurance without
    // being asked for. A stated part replaces the whole sum as the pension base.
    const struct {
        const char *what;
        Inputs switches;
        double pension, sickness, labourFund, guaranteeFund;
    } cases[] = {
        {"none", {}, 0, 0, 0, 0},
        {"insured", {{TNalSklZUSUmZlecDz, 1}}, 3300, 0, 0, 0},
        {"also against sickness", {{TNalSklZUSUmZlecDz, 1}, {TDobrowChor, 1}}, 3300, 3300, 0, 0},
        {"at the firm's seat", {{TNalSklZUSUmZlecDz, 1}, {TUmWSiedzibie, 1}}, 3300, 3300, 0, 0},
        {"only against sickness", {{TDobrowChor, 1}}, 0, 0, 0, 0},
        {"to the funds", {{TNalSklFPUmZlecDz, 1}, {TNalSklFGSPUmZlecDz, 1}}, 0, 0, 3300, 3300},
        {"a part", {{TNalSklZUSUmZlecDz, 1}, {TKwUmZlecDzZUS, 1000}}, 1000, 0, 0, 0},
    };
    // Sets an age far below the one at which the funds stop charging, so the zeros in their
    // columns come from the switches.
    change(*PDM->PracDaneT, {{u"Plec", 1}, {u"Data_urodzenia", day(1990, 1, 1)}});
    for (const auto &[what, switches, pension, sickness, labourFund, guaranteeFund] : cases) {
        begin(day(2025, 10, 31));
        put({{TKwUmZlecPremia, 300}, {TKwUmZlecDod, 3000}});
        put(switches);
        EXPECT_EQ(computed(TPodstWymER), pension) << what;
        EXPECT_EQ(computed(TPodstWymCW), sickness) << what;
        EXPECT_EQ(computed(TPodstWymFP), labourFund) << what;
        EXPECT_EQ(computed(TPodstWymFGSP), guaranteeFund) << what;
    }
}

TEST_F(Contributions, TheLabourFundTakesNothingBelowTheMinimumWage) {
    change(*PDM->UmPracaT, {{u"Etat_licznik", 1}, {u"Etat_mianownik", 2}, {u"FEP", true}});
    // The check against the minimum wage belongs to the field, not to the position, so it stays on
    // through every begin below.
    systemField(TSklFP).SetElement(u"kontrol_fp", u"true");
    // Gives the charge for one position when the month already has a base of `earlier`, charged at
    // 2.45 %.
    const auto charged = [&](double base, double earlier) {
        TSourceData &s = begin(day(2025, 10, 31));
        s.PFP = zl(earlier), s.SFP = zl(earlier * 0.0245);
        return computed(TSklFP, {{TPodstWymFP, base}});
    };
    // The minimum of 2025 is 4666 and isn't halved for the half-time post: 4000 is below it. With
    // 1000 from another position the month reaches 5000 and owes 122.50, of which 24.50 has been
    // charged.
    EXPECT_EQ(charged(4000, 0), 0);
    EXPECT_EQ(charged(4000, 1000), 98);
    // The month ends at 3000, still below the minimum, so it owes nothing and the 49 charged
    // earlier is returned.
    EXPECT_EQ(charged(1000, 2000), -49) << "what another position was charged";
    TSourceData &december = begin(day(2026, 1, 9));
    // The minimum is that of the month the pay is for, not the month of payment. 4700 exceeds the
    // 4666 of December.
    december.YearWyn = 2025, december.MonthWyn = 12;
    EXPECT_EQ(computed(TSklFP, {{TPodstWymFP, 4700}}), 115.15) << "paid in January, above December's minimum";
    // This switch overrides the minimum, so even 1000 is charged its 24.50.
    change(*PDM->ZatrT, {{u"Wymus_FP", true}});
    EXPECT_EQ(charged(1000, 0), 24.5);
    EXPECT_EQ(computed(TPodstWymFEP, {{TPodstWymER, 1234.56}}), 1234.56);
}

TEST_F(Contributions, TheYoungDeductNoMoreHealthInsuranceThanTheirTaxHolds) {
    // Two limits apply, the tax of this position and the month's tax less what was already
    // deducted. In the second row the first one binds, 100 against 150. In the third 150 - 120
    // leaves 30. In the last 50 - 60 is negative, and the deduction stops at 0.
    const struct {
        const char *what;
        double computedTax, earlierTax, earlierDeducted, deducted;
    } cases[] = {
        {"all of it", 652, 0, 0, 334.37},
        {"limited by the month's tax", 100, 50, 0, 100},
        {"less what another position has deducted", 100, 50, 120, 30},
        {"another position has deducted too much", 0, 50, 60, 0},
    };
    ZapiszParametr(u"proc_skladki_z_odl", zl(7.75), 0);
    for (const auto &[what, computedTax, earlierTax, earlierDeducted, deducted] : cases) {
        TSourceData &s = begin(day(2021, 10, 29));
        s.PDN = zl(earlierTax), s.KCO = zl(earlierDeducted);
        putPay({{5000, {.WPO = 1}}});
        // The 12 is a marker. Outside Mode26 the field must keep the value it was given; within
        // Mode26 it must be computed anew.
        put({{TPodstWymZdr, 4314.50}, {TPodatDochNalicz, computedTax}, {TUlga26, 1}, {TKasaChorOdlicz, 12}});
        EXPECT_EQ(computed(TKasaChorOdlicz), 12) << "that of " << TKasaChor << " stays";
        Compiler.Mode26 = true;
        EXPECT_DOUBLE_EQ(computed(TKasaChorOdlicz), deducted) << what;
        // Mode26 belongs to the compiler and would last into the next case, where the marker is
        // expected to stay.
        Compiler.Mode26 = false;
    }
    EXPECT_EQ(computed(TKasaChorRoznica, {{TKasaChor, 388.31}, {TKasaChorOdlicz, 334.37}}), 53.94);
}

TEST_F(Contributions, OnlyWhoEarnsLittlePaysLessToTheCapitalPlan) {
    // Up to 1.2 of the minimum wage, 5599.20, the lower rate of 1.5 % holds. One grosz more raises
    // it to 2 %. The month counts as a whole: 1000 + 5000 is above the limit, so 120 is due and 75
    // of it has been paid. Without a basic rate the additional one isn't charged either.
    const double littleIn2025 = 1.2 * 4666;
    const struct {
        const char *what;
        double basic, additional, pay, earlierPay, earlierBasic;
        double basicDue, additionalDue;
    } cases[] = {
        {"usual", 2, 0, 5000, 0, 0, 100, 0},
        {"both", 2, 1, 5000, 0, 0, 100, 50},
        {"a low wage", 1.5, 0, littleIn2025, 0, 0, 83.99, 0},
        {"a grosz more", 1.5, 0, littleIn2025 + 0.01, 0, 0, 111.98, 0},
        {"more with the month's other position", 1.5, 0, 1000, 5000, 75, 45, 0},
        {"takes no part", 0, 1, 5000, 0, 0, 0, 0},
    };
    for (const bool hasOwnBase : {true, false})
        for (const auto &row : cases) {
            // The old declaration is removed first, so that the rates of this row are the only
            // ones to be found.
            ExecQuery(u"DELETE FROM PPK INSERT INTO PPK (X_IPracownik, Rodzaj, Status, Data, Proc_PPK, "
                      u"Proc_PPK_Dod) VALUES (:Employee, 0, 0, '20200101', :Basic, :Additional)"_s,
                      {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
                       {u"Basic"_s, row.basic},
                       {u"Additional"_s, row.additional}},
                      false, 60);
            TSourceData &s = begin(day(2025, 10, 31));
            s.PPPK = zl(row.earlierPay);
            s.S_PPK_PP = zl(row.earlierBasic);
            // Without a base of its own the plan takes the pension base, and every amount must
            // come out the same.
            put({{hasOwnBase ? TPodstPPK : TPodstWymER, row.pay}});
            EXPECT_DOUBLE_EQ(computed(TPPKPracPodst), row.basicDue) << row.what;
            EXPECT_DOUBLE_EQ(computed(TPPKPracDodat), row.additionalDue) << row.what;
            EXPECT_EQ(s.PPK_PP, zl(row.basicDue)) << row.what;
        }
}

// 49 euros a day, at 4.50, for each day of October; then 4900 yen, at 4.50 for a hundred.
TEST_F(Contributions, AllowancesForWorkAbroadLowerTheBaseDownToTheAverageWage) {
    // The allowances come to 6835.50 for the whole month. They take 16,000 down to 9164.50 but
    // 12,000 just to the average wage of 6000, and pay already below that is neither lowered nor
    // raised.
    constexpr double allowances = 31 * 49 * 4.5, averageWage = 6000;
    constexpr int yen = 58; // among the codes of currencies
    ExecQuery(u"UPDATE FIRM SET Oddel=1"_s, true, 60);
    DM->FirmT->Requery();
    ExecQuery(u"INSERT INTO KRAJEDOC (PANSTWO, X_I_WALUTY, DIETA) VALUES ('Niemcy', 3, 49) "
              u"UPDATE UMPRACA SET X_IKraj=(SELECT MAX(X_I) FROM KRAJEDOC)"_s,
              false, 60);
    ExecQuery(u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS) VALUES (3, '20251031', 4.5)"_s,
              JDM->WalpozT->_Bin, 60);
    ZapiszParametr(u"przec_wynagr_2", zl(averageWage), TSklPracZUS_C);

    const auto base = [](double pay, int typedDays) {
        putPay({{pay, {.WPN = everyInsurance}}});
        // Finding that the employee works abroad also fills in the number of days, 31 for October.
        // The typed number must go in afterwards, or it would be overwritten.
        EXPECT_EQ(computed(TIsOddelegowany, {{TIlDniOddelegowany, 0}}), 1);
        EXPECT_EQ(Compiler.Sys(TIlDniOddelegowany), 31);
        put({{TIlDniOddelegowany, typedDays}});
        return computed(TPodstWymER);
    };
    const struct {
        const char *what;
        double pay;
        int typedDays;
        double base;
    } cases[] = {
        {"above the average wage", 16'000, 31, 16'000 - allowances},
        {"two days less", 16'000, 29, 16'000 - allowances * 29 / 31},
        {"down to it", 12'000, 31, averageWage},
        {"below it", 5000, 31, 5000},
    };
    for (const bool isInYen : {false, true}) {
        if (isInYen) {
            const bool bin = JDM->WalutyT->_Bin;
            // The currency changes under the same id, so the country and the exchange rate still
            // point to it. Giving an id by hand requires IDENTITY_INSERT. As the rate is now for a
            // hundred units, 4900 * 4.5 / 100 equals the former 49 * 4.5, and the same
            // expectations hold.
            ExecQuery(u"DELETE FROM WALUTY WHERE X_I=3 SET IDENTITY_INSERT WALUTY ON "
                      u"INSERT INTO WALUTY (X_I, NAZWA_NUM) VALUES (3, :Yen)"_s,
                      {{u"Yen"_s, yen}}, bin, 60);
            ExecQuery(u"UPDATE KRAJEDOC SET DIETA=4900"_s, false, 60);
        }
        for (const auto &[what, pay, typedDays, expected] : cases) {
            begin(day(2025, 10, 31)).IPozListy = 7;
            EXPECT_DOUBLE_EQ(base(pay, typedDays), expected) << what << (isInYen ? " in yen" : "");
        }
    }
}
