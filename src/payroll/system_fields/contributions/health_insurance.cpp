/*
 * Computes the health insurance bases, the contribution, and the part of it that comes off income
 * tax. insuredIncome serves both bases, once with all insured components and once with only the
 * taxed ones, and social contributions are then taken off. healthInsurance limits the contribution
 * by the tax and sets TKasaChorOdlicz on the way, which deductibleHealthInsurance later passes on
 * or computes anew. The limits come from taxWithoutBenefits, which relies on GetPodatekZasilkiZUS
 * to leave out the tax on benefits.
 */
#include "payroll/system_fields/contributions/health_insurance.h"

#include "foundation/law.h"
#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/posted_workers.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/tax_scale.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "payroll/system_fields/totals/gross_income.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

// --- The base

enum class InsuredIncome { whole, taxed };

// The options exclude each other by order: with both set, only TWynagCzasChor is left out.
double sicknessTimeLeftOut(const TCompiler &compiler) {
    if (optionOf(TPodstWymZdr, u"pomn_o_wyn_chor"))
        return toGrosz(compiler.Sys(TWynagCzasChor));
    return optionOf(TPodstWymZdr, u"pomn_o_wyn_chor_zus") ? toGrosz(compiler.Sys(TWynagCzasChorZUS)) : 0;
}

// Only the components depend on income: for the taxed kind they need kodWPO above 0 besides kodWPZ
// of 1. The fields and deductions that follow are the same for both bases.
double insuredPay(const TCompiler &compiler, InsuredIncome income) {
    const double components =
        income == InsuredIncome::whole
            ? compiler.SumaSkladnikowWgKodu(kodWPZ, warEqual, 1)
            : compiler.SumaSkladnikowWgKoduAnd(kodWPO, kodWPZ, warGreater, warEqual, 0, 1);
    constexpr int anyLetter = 0;
    return components +
           sumOfFields(compiler, {TWynagChorZaklWyr, TWynagChorZaklRazem, TDodWyr, TWynagUrlRazem, TEkwiwUrl,
                                  TEkwiwUrlDod, TWynagrUczniow}) +
           pensionProgrammeExcess(compiler, AverageWage::exact) - sicknessTimeLeftOut(compiler) -
           payLeftOut(compiler, anyLetter);
}

// Each kind of income counts only under its own option; for TKwOrgStan the setting on the
// employee's appointment is enough as well.
double otherInsuredIncome(const TCompiler &compiler) {
    double sum = 0;
    if (optionOf(TKwOrgStan, u"org_stan_kasa") || PDM->compUmOrgStan(umorNalKasaChor).toBool())
        sum += compiler.Sys(TKwOrgStan);
    if (optionOf(TEmerBylPrac, u"emer_bprac_kasa"))
        sum += compiler.Sys(TEmerBylPrac);
    if (optionOf(TFunkcSlMund, u"funkc_mund_kasa"))
        sum += compiler.Sys(TFunkcSlMund);
    return sum;
}

double insuredIncome(TCompiler &compiler, InsuredIncome income) {
    double sum = insuredPay(compiler, income);
    if (civilContractsPayHealth(compiler)) {
        sum += civilContractAmount(compiler);
        compiler.Source.ZZA = !civilContractsPayZUS(compiler);
    }
    // This replaces the sum instead of adding to it, so components and contract amounts gathered
    // above are dropped for a posted worker. Sickness pay is added back because it would be lost
    // with them.
    if (compiler.Sys(TIsOddelegowany) != 0)
        sum = PodstZUSOddel(compiler, true) + sumOfFields(compiler, {TWynagChorZaklWyr, TWynagChorZaklRazem});
    return sum + otherInsuredIncome(compiler);
}

// Pay within the contributions leaves nothing; a correction may be below zero.
double lessContributions(double income, double contributions) {
    // Income of 300 with contributions of 400 gives 0, while a correction of -200 with
    // contributions of -30 gives -170.
    return income >= 0 && income <= contributions ? 0 : toGrosz(income - contributions);
}

double healthBase(TCompiler &compiler, const TPrzodek &, double) {
    const double base =
        lessContributions(insuredIncome(compiler, InsuredIncome::whole), compiler.Sys(TSklPracZUS));
    compiler.Source.PodstWymZdr = Money::fromDouble(base);
    return base;
}

// The exempt income of the young, as far as it is insured.
double insuredExemptIncome(const TCompiler &compiler) {
    const auto uninsured = [&](kodOps kind, int value) {
        return compiler.SumaSkladnikowWgKoduAnd(kind, kodWPZ, warEqual, warEqual, value, 0);
    };
    const double notInsured = uninsured(kodWPO, 1) + uninsured(kodWPO, 2) + uninsured(kodWPO, 3) +
                              GetPrzychodPPK(compiler) - uninsured(kod26, 1);
    // Without the floor, a negative result would raise the income from which deductibleHealthBase
    // subtracts it.
    return std::max(exemptPay(compiler) - notInsured, 0.);
}

double deductibleHealthBase(TCompiler &compiler, const TPrzodek &, double) {
    double income = insuredIncome(compiler, InsuredIncome::taxed);
    if (isExemptionOnList(compiler))
        income = std::max(income - insuredExemptIncome(compiler), 0.);
    const double base = lessContributions(income, deductibleContributions(compiler));
    // In Mode26 the base is only returned, so the amount stored in Source stays that of the
    // ordinary computation.
    if (!compiler.Mode26)
        compiler.Source.PodstWymZdrOdl = Money::fromDouble(base);
    return base;
}

// --- The contribution

double healthShare(double base, ParameterKey rate) { return toGrosz(base * rateOf(TKasaChor, rate) / 100); }

// Takes the position's own base without any limit by tax, unlike healthInsurance.
double computedHealthInsurance(TCompiler &compiler, const TPrzodek &, double) {
    return healthShare(compiler.Sys(TPodstWymZdr), u"proc_skladki_z");
}

struct TaxToLimitBy {
    double ofMonth, ofPosition;
};

// The month's limit includes the tax of earlier positions, the other only this one's. With 100
// earlier, 200 computed and 50 on benefits in both cases, they are 250 and 150. Neither goes below
// 0.
TaxToLimitBy taxWithoutBenefits(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    const double computed = compiler.Sys(TPodatDochNalicz);
    const double earlier = (compiler.Mode2022 ? s.PDN2022 : s.PDN).toDouble();
    return {.ofMonth = std::max(toGrosz(earlier + computed - GetPodatekZasilkiZUS(compiler, true)), 0.),
            .ofPosition = std::max(toGrosz(computed - GetPodatekZasilkiZUS(compiler, false)), 0.)};
}

// What of the month's contribution comes off the tax and has not done so on other positions.
double deductibleOfMonth(TCompiler &compiler, const TaxToLimitBy &tax) {
    TSourceData &s = compiler.Source;
    // The earlier sum has to be of the same kind as the base added to it: PZO goes with the
    // deductible base, PZD with the full one when the list has no deductible base.
    const double base = compiler.IstniejePole(TPodstWymZdrOdl)
                            ? s.PZO.toDouble() + compiler.Sys(TPodstWymZdrOdl)
                            : s.PZD.toDouble() + compiler.Sys(TPodstWymZdr);
    // Both KC_ fields are written again when deductibleHealthInsurance calls this in Mode26, so
    // they then show the amounts after the relief.
    s.KC_KOS = healthShare(base, u"proc_skladki_z_odl");
    s.KC_KOSO = std::min(s.KC_KOS, tax.ofMonth);
    // With a share of 400, a month's tax of 300 and 120 already deducted, 180 is left for this
    // position. The result can be negative, which takes back a part of earlier deductions.
    return toGrosz(s.KC_KOSO - s.KCO.toDouble());
}

// The contribution is computed for the month and may be no more than its tax, then no more than that of the
// position.
double healthWithinTax(TCompiler &compiler) {
    TSourceData &s = compiler.Source;
    const TaxToLimitBy tax = taxWithoutBenefits(compiler);
    s.KC_PZ = s.PZD.toDouble();
    s.KC_KP = s.KCH.toDouble();
    s.KC_KO = s.KCO.toDouble();
    s.KC_PD = (compiler.Mode2022 ? s.PDN2022 : s.PDN).toDouble();
    s.KC_PZS = s.KC_PZ + compiler.Sys(TPodstWymZdr);
    s.KC_KCS = healthShare(s.KC_PZS, u"proc_skladki_z");
    s.KC_PDS = tax.ofMonth;
    s.KC_PO = tax.ofPosition;

    const bool isAppointment = compiler.IstniejePole(TKwOrgStan); // no limit for those
    // The month's limit has to come before earlier contributions are taken off. With 450 computed,
    // tax of 400 and 150 charged earlier, 250 remains; a position tax of 200 then leaves 200. An
    // appointment skips both limits and gets 300.
    s.KC_KCSO = isAppointment ? s.KC_KCS : std::min(s.KC_KCS, s.KC_PDS);
    s.KC_KC1 = toGrosz(s.KC_KCSO - s.KC_KP);
    // The deductible part is held to the position's tax even where the contribution itself has no
    // limit.
    s.KC_KC2 = std::min(deductibleOfMonth(compiler, tax), s.KC_PO);
    // Set here because both amounts come from the same limits; deductibleHealthInsurance receives
    // it as ww.
    compiler.SetSys(TKasaChorOdlicz, s.KC_KC2);
    if (compiler.Mode2022 || s.DataW < taxRulesOf2022From)
        s.KasaChorOdl = Money::fromDouble(s.KC_KC2);
    s.KC_KC = isAppointment || MainVar::mainNoKCOgr ? s.KC_KC1 : std::min(s.KC_KC1, s.KC_PO);
    return s.KC_KC;
}

// Nothing comes off a flat tax, so both deductible amounts are cleared lest a value from an
// earlier pass remain. The contribution is taken on this position's base alone, without a limit.
double healthUnderFlatTax(TCompiler &compiler) {
    compiler.SetSys(TKasaChorOdlicz, 0);
    compiler.Source.KasaChorOdl = {};
    return compiler.Source.KC_KCN = healthShare(compiler.Sys(TPodstWymZdr), u"proc_skladki_z");
}

double healthInsurance(TCompiler &compiler, const TPrzodek &, double) {
    const double due = PodatNieRyczalt(compiler) ? healthWithinTax(compiler) : healthUnderFlatTax(compiler);
    compiler.Source.KasaChor = Money::fromDouble(due);
    return due;
}

// The field above sets it, but the relief for the young changes the tax after that.
double deductibleHealthInsurance(TCompiler &compiler, const TPrzodek &, double ww) {
    if (!compiler.Mode26)
        return compiler.Mode2022A ? 0 : ww;
    if (!PodatNieRyczalt(compiler))
        return 0;
    const TaxToLimitBy tax = taxWithoutBenefits(compiler);
    const double due = deductibleOfMonth(compiler, tax);
    // A negative due would pass through the minimum and take back earlier deductions. Where the
    // relief has left the position without tax, the result is 0 instead.
    const bool isExempt = due <= 0 && tax.ofPosition == 0 && compiler.Sys(TUlga26) != 0;
    return isExempt ? 0 : std::min(due, tax.ofPosition);
}

double notDeductibleHealthInsurance(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(compiler.Sys(TKasaChor) - compiler.Sys(TKasaChorOdlicz));
}

const FieldRules healthInsuranceRules{
    {TPodstWymZdr, healthBase},
    {TPodstWymZdrOdl, deductibleHealthBase},
    {TKasaChorNalicz, computedHealthInsurance},
    {TKasaChor, healthInsurance},
    {TKasaChorOdlicz, deductibleHealthInsurance},
    {TKasaChorRoznica, notDeductibleHealthInsurance},
};

// --- The tax on benefits

double benefitsOnOtherLists(const TSourceData &s) {
    // Looks up benefits paid on other lists in the month of payment, for a list that has no
    // TZasOpodatZUSRazem field of its own.
    static KeptForPosition<int, Money> kept;
    return kept
        .get(s.IPozListy,
             [&] {
                 return LDM->pzlstSumaPolaWgNumeruIDatyWyplaty(TZasOpodatZUSRazem, s.ILista, s.IZatrudnienie,
                                                               monthOfPayment(s));
             })
        ->toDouble();
}

} // namespace

double GetPodatekZasilkiZUS(const TCompiler &compiler, bool Global) {
    // The relief for the young makes this tax count even when the general option is off.
    const bool isYoung = compiler.Sys(TUlga26) != 0 && compiler.Sys(TObnPodstOpodat26) > 0;
    if (!MainVar::mainOgrKasaChorBezZUS && !isYoung)
        return 0;
    // Stays 0 when the field is not on the list, unless the whole month is asked for under an
    // employment contract. Where the field is present, Global makes no difference.
    double benefits = 0;
    if (compiler.IstniejePole(TZasOpodatZUSRazem))
        benefits = compiler.Sys(TZasOpodatZUSRazem) -
                   exemptMaternityBenefit(compiler, compiler.Sys(TObnPodstOpodat26));
    else if (Global && compiler.Source.contract.kind == nuUmPraca) // civil contracts have their own limits
        benefits = benefitsOnOtherLists(compiler.Source);
    const int bracket = taxBrackets(compiler.Source).applied;
    // Benefits are rounded to whole złoty before the rate is applied: 1000.60 at 10 percent gives
    // 1001 * 10 / 100 = 100.10. Bracket 0 means that no rate applies, so there is no tax to leave
    // out.
    return bracket == 0 ? 0 : toGrosz(MyRound(benefits, 0) * rateOfBracket(compiler, bracket) / 100);
}
