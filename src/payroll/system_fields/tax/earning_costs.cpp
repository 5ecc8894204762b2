#include "foundation/law.h"
#include "foundation/main_var.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"
#include "payroll/system_fields/tax/tax_reliefs.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "payroll/system_fields/totals/gross_income.h"
#include "payroll/tables/component_codes.h"
#include "personnel/employees/amounts_from_elsewhere.h"
#include "personnel/personnel_module.h"

// The costs of earning, which come off the income before it is taxed: a fixed sum a month for employees, a
// share of the income under other contracts.

using namespace SysField;

namespace {

constexpr int anyLetter = 0;

double basicCosts() { return amountOf(TKosztUzysk, u"k_podst"); }

// --- Costs of authors: half of what they get, in a year up to the first threshold of the tax scale

double yearlyAuthorsCosts(TDateTime paid) {
    const double threshold = amountOf(TPodatDoch, u"prog1");
    return paid >= authorsHaveWholeBracketFrom ? threshold : threshold / 2;
}

// Income that is exempt counts into their yearly amount.
double authorsCostsLeft(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    Money used = amountFromElsewhere(PDM->POdliczT[u"Koszty_50"], s.IPracownik, s.DataW) + s.K50N;
    if (s.DataW >= taxRulesOf2020From)
        used += exemptSoFar(s, s.DataW, s.PON26) + Money::fromDouble(compiler.Sys(TObnPodstOpodat26));
    return std::max(yearlyAuthorsCosts(s.DataW) - used.toDouble(), 0.);
}

double costsOfAuthor(TCompiler &compiler, double income) {
    TSourceData &s = compiler.Source;
    const double costs =
        std::min(income * rateOf(TKosztUzysk, u"k_prawa_autor_proc") / 100, authorsCostsLeft(compiler));
    s.KO_50 = toGrosz(costs);
    return costs;
}

// --- Employment

double costsOfMonth(const TSourceData &s) {
    const kuOps kind = hasCommonTaxSettings()
                           ? kuOps(taxChoiceOn(s.DataW, PDM->POdliczT[u"Koszty_uzyskania"]))
                           : PDM->compKosztUzysk();
    switch (kind) {
    case kuNormalne:
        return basicCosts();
    case kuPodwyzszone:
        return MainVar::mainObnKosztPoZwolnieniu && isPaidAfterEmployment(s, s.DataW)
                   ? basicCosts()
                   : amountOf(TKosztUzysk, u"k_podwyz");
    default:
        return 0;
    }
}

// The position pays for work, and not only what an employee gets without working.
bool paysForWork(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    double besidePay = sumOfFields(compiler, {TWynagChorZaklRazem, TWynagCzasChorZakl, TWynagCzasChorZUS});
    double reductions = 0;
    if (hasCommonTaxSettings()) {
        besidePay += GetPrzychodPPK(compiler);
        reductions = payLeftOut(compiler, anyLetter);
    }
    const auto isEarned = [&] {
        constexpr int ofSocialFund = 1; // Kod_RW
        return s.DP + s.DU > 0 ||
               std::max(compiler.Sys(TPodstWymER), compiler.Sys(TPodstWymCW)) + besidePay + reductions > 0 ||
               compiler.SumaSkladnikowWgKodu(kodRW, warEqual, ofSocialFund) > 0;
    };
    return (hasIncomeOf(compiler, {IncomeKind::pay}) && isEarned()) ||
           (hasIncomeOf(compiler, {IncomeKind::payWithAuthorsCosts}) &&
            compiler.Sys(TWynagUrlRazem) + besidePay > 0);
}

// What the other positions of the month have left, and not more than is taxed here.
double sharedCosts(TCompiler &compiler, double ofMonth) {
    const double income = compiler.Sys(TPrzychodBrutto);
    double costs = std::min(costsLeft(compiler, ofMonth),
                            std::max(income - std::max(compiler.Sys(TSklPracZUSOdl), 0.), 0.));
    if (MainVar::mainPartKoszt) {
        const double ofAuthor =
            compiler.SumaSkladnikowWgKodu(kodWPO, warEqual, IncomeKind::payWithAuthorsCosts);
        costs = std::min(costs, std::max(income - compiler.Sys(TZasOpodatZUSRazem) - ofAuthor, 0.));
    }
    return costs;
}

// For later positions of the month: what this one would take if nothing in it were exempt.
void noteSharedCosts(TCompiler &compiler, double costs) {
    if (!compiler.Mode26 && !compiler.Mode2022A)
        compiler.Source.KosztUzysk = Money::fromDouble(costs);
}

double costsOfEmployment(TCompiler &compiler) {
    TSourceData &s = compiler.Source;
    double costs = 0;
    if (!s.Korekta && paysForWork(compiler))
        costs = hasCommonTaxSettings() ? sharedCosts(compiler, costsOfMonth(s)) : costsOfMonth(s);
    s.K_PODST = true;
    if (hasCommonTaxSettings())
        noteSharedCosts(compiler, costs);
    if (!isExemptionOnList(compiler))
        return costs;
    const double taxed = compiler.Sys(TPrzychodBrutto) - exemptPay(compiler) -
                         compiler.Sys(TZasOpodatZUSRazem) - std::max(compiler.Sys(TSklPracZUSOdl), 0.);
    return std::min(costs, std::max(taxed, 0.));
}

// --- Other contracts

// Small sums can be taxed as a whole.
template <typename Ask>
bool areWithoutCosts(const TCompiler &compiler, Ask isSaidByContract) {
    const bool thresholdApplies =
        compiler.IstniejePole(TProgKoszt) ? compiler.Sys(TProgKoszt) != 0 : isSaidByContract();
    return thresholdApplies && compiler.Sys(TPrzychodBrutto) <= amountOf(TKosztUzysk, u"prog_nal_kosztow");
}

double costsOfManager(TCompiler &compiler) {
    TSourceData &s = compiler.Source;
    s.K_PODST = true;
    if (!hasCommonTaxSettings())
        return basicCosts();
    const double costs = costsLeft(compiler, basicCosts());
    noteSharedCosts(compiler, costs);
    return costs;
}

double costsOfMandate(TCompiler &compiler) {
    const auto term = [&](umzldzOps which) { return CompUmZlec(compiler, which).toBool(); };
    if (areWithoutCosts(compiler, [&] { return term(umzldzProgKoszt); }) && !term(umzldzPracownikWlasny))
        return 0;
    const double income = compiler.Sys(TPrzychodBrutto) - deductibleContributions(compiler);
    const double taxed =
        isExemptionOnList(compiler) ? std::max(income - compiler.Sys(TObnPodstOpodat26), 0.) : income;
    if (isAuthorsMandate(compiler))
        return costsOfAuthor(compiler, taxed);
    return isManagersMandate(compiler)
               ? costsOfManager(compiler)
               : std::min(income, taxed) * rateOf(TKosztUzysk, u"k_um_zlec_proc") / 100;
}

double costsOfSpecificWork(TCompiler &compiler) {
    const auto term = [&](umzldzOps which) { return CompUmDzielo(compiler, which).toBool(); };
    if (areWithoutCosts(compiler, [&] { return term(umzldzProgKoszt); }) && !term(umzldzPracownikWlasny))
        return 0;
    const double taxed = compiler.Sys(TPrzychodBrutto) - deductibleContributions(compiler),
                 rate = rateOf(TKosztUzysk, u"k_um_dzielo_proc");
    if (compiler.Sys(TPrawaAutor) == 0 && !term(umzldzPrawaAutor))
        return taxed * rate / 100;
    const double capitalPlan = GetPrzychodPPK(compiler);
    return costsOfAuthor(compiler, taxed - capitalPlan) + toGrosz(capitalPlan * rate / 100);
}

double costsOfAppointment(const TCompiler &compiler) {
    return areWithoutCosts(compiler, [] { return PDM->compUmOrgStan(umorProgKoszt).toBool(); })
               ? 0
               : basicCosts();
}

double costsOfOtherIncome(const TCompiler &compiler) {
    constexpr int taxed = 3; // Kod_PR
    if (compiler.SumaSkladnikowWgKodu(kodPR, warEqual, taxed) <= 0)
        return 0;
    return hasCommonTaxSettings() ? std::min(compiler.Sys(TPrzychodBrutto), basicCosts()) : basicCosts();
}

// --- The fields

bool isTaxedWithoutCosts(const TCompiler &compiler) {
    return compiler.hasAnyField(fieldLists::flatRateIncomes) ||
           compiler.hasAnyField({TUdzRolnSpProd, TWynagrPraktAbs, TSwiadFPiFGSP, TEmerytRentZagraniczne}) ||
           PodatCudzoziemiec(compiler);
}

double costsByKindOfIncome(TCompiler &compiler) {
    using namespace IncomeKind;
    const auto has = [&](int kind, int field) {
        return hasIncomeOf(compiler, {kind}) || compiler.IstniejePole(field);
    };
    if (isTaxedWithoutCosts(compiler))
        return 0;
    if (hasIncomeOf(compiler, {pay, payWithAuthorsCosts}))
        return costsOfEmployment(compiler);
    if (paysMandate(compiler))
        return costsOfMandate(compiler);
    if (has(specificWork, TKwUmDzielo))
        return costsOfSpecificWork(compiler);
    if (has(statutoryBody, TKwOrgStan))
        return costsOfAppointment(compiler);
    return hasIncomeOf(compiler, {rest}) ? costsOfOtherIncome(compiler) : 0;
}

double earningCosts(TCompiler &compiler, const TPrzodek &, double) {
    const double costs = toGrosz(costsByKindOfIncome(compiler));
    CheckRyczalt(compiler);
    compiler.Source.PodatRyczalt |= compiler.IstniejePole(TWynagrPraktAbs);
    markKindOfContract(compiler);
    return costs;
}

// The contributions are spread over all pay from which they are taken.
double contributionsOfAuthorsPay(const TCompiler &compiler, double authorsPay) {
    constexpr int E_R = ContributionBase::E | ContributionBase::R,
                  C_W = ContributionBase::C | ContributionBase::W;
    const double otherPay =
        compiler.SumaSkladnikowWgKoduAnd(kodWPO, kodWPN, warEqual, warAnd, IncomeKind::pay, E_R) +
        sumOfFields(compiler, {TWynagUrlRazem, TEkwiwUrl, TEkwiwUrlDod}) - compiler.Sys(TWynagCzasChor) -
        payLeftOut(compiler, C_W);
    const double all = authorsPay + otherPay;
    return all != 0 ? deductibleContributions(compiler) * authorsPay / all : 0;
}

// All that is paid together is exempt in the same proportion.
double taxedShare(double exempt, double income) { return exempt > 0 ? std::max(1 - exempt / income, 0.) : 1; }

// What was paid first is exempt first: a correction may add taxed pay to a month in which nothing is taxed of
// what an author got.
double taxedAuthorsPay(TCompiler &compiler, double pay, double exempt, double income) {
    const double incomeBefore =
        onCorrected(compiler, TPrzychodBrutto) - onCorrected(compiler, TZasOpodatZUSRazem);
    if (exempt <= 0 || incomeBefore <= 0 || incomeBefore >= income)
        return pay * taxedShare(exempt, income);
    const double payBefore =
                     componentsOnCorrected(compiler, &SlotCodes::WPO, IncomeKind::payWithAuthorsCosts),
                 exemptBefore = std::min(exempt, incomeBefore);
    return payBefore * taxedShare(exemptBefore, incomeBefore) +
           (pay - payBefore) * taxedShare(exempt - exemptBefore, income - incomeBefore);
}

double costsOfAuthorsPay(TCompiler &compiler, const TPrzodek &, double) {
    constexpr double share = 0.5;
    TSourceData &s = compiler.Source;
    const double pay = compiler.SumaSkladnikowWgKodu(kodWPO, warEqual, IncomeKind::payWithAuthorsCosts),
                 exempt = exemptPay(compiler),
                 income = compiler.Sys(TPrzychodBrutto) - compiler.Sys(TZasOpodatZUSRazem);
    // Contributions are the same part of all taxed pay.
    double taxed = pay * taxedShare(exempt, income);
    if (taxed != 0)
        taxed = taxedAuthorsPay(compiler, pay, exempt, income) *
                (1 - contributionsOfAuthorsPay(compiler, pay) / taxed);
    const double costs = std::min(toGrosz(taxed * share), authorsCostsLeft(compiler));
    // Else they are those of an author's contract, which the field above has left here.
    if (hasIncomeOf(compiler, {IncomeKind::payWithAuthorsCosts}))
        s.KO_50 = costs;
    return costs;
}

const FieldRules earningCostsRules{{TKosztUzysk, earningCosts}, {TKosztUzysk50, costsOfAuthorsPay}};

} // namespace
