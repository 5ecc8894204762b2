/*
 * Computes the employee's pension, disability and sickness contributions, their sum, and how much
 * of that sum lowers the tax base. Each contribution is a MonthlyContribution made from an earlier
 * base and contribution, the position's own base and a rate, and is stored in compiler.Source. The
 * deductible part reads the sum and the bases through compiler.Sys, so it rests on the results of
 * those fields.
 */
#include "main/firms/current_firm.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "payroll/system_fields/totals/gross_income.h"
#include "payroll/tables/component_codes.h"

using namespace SysField;

namespace {

bool firmPaysForEmployee(const TCompiler &compiler) { return compiler.Sys(TSkladkiPlatnika) != 0; }

MonthlyContribution employeesShare(const TCompiler &compiler, Money earlierBase, Money earlier, int base,
                                   double rate) {
    MonthlyContribution contribution(earlierBase, earlier, compiler.Sys(base), rate);
    // Nothing is taken from the employee here; employerPension and employerDisability raise the
    // firm's rate by the employee's in the same case.
    if (firmPaysForEmployee(compiler))
        contribution.setWhole(0);
    return contribution;
}

// Shares the base and the earlier base s.PER with disability, but each has its own earlier
// contribution and rate.
double pension(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution contribution =
        employeesShare(compiler, s.PER, s.SPE, TPodstWymER, rateOf(TSklPracZUS_E, u"proc_skladki_e_prac"));
    return contribution.storeIn(s.SklPracZUS_E, s.EP);
}

double disability(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution contribution =
        employeesShare(compiler, s.PER, s.SPR, TPodstWymER, rateOf(TSklPracZUS_R, u"proc_skladki_r_prac"));
    return contribution.storeIn(s.SklPracZUS_R, s.RP);
}

// Each contract is tested against its own flags: a choice made on one counts even if the other is
// marked umzldzPracownikWlasny.
bool isInsuredByChoice(const TCompiler &compiler) {
    return (CompUmZlec(compiler, umzldzDobrowChor).toBool() &&
            !CompUmZlec(compiler, umzldzPracownikWlasny).toBool()) ||
           (CompUmDzielo(compiler, umzldzDobrowChor).toBool() &&
            !CompUmDzielo(compiler, umzldzPracownikWlasny).toBool());
}

double sickness(TCompiler &compiler, const TPrzodek &, double) {
    constexpr double mostAverageWages = 2.5; // when insured by choice
    TSourceData &s = compiler.Source;
    if (!isInsuredBy(compiler, ContributionBase::C, umzldzC, TDobrowChor))
        return 0;
    const double rate = rateOf(TSklPracZUS_C, u"proc_skladki_ch");
    MonthlyContribution contribution = employeesShare(compiler, s.PC, s.SPC, TPodstWymCW, rate);
    if (isInsuredByChoice(compiler)) {
        // The limit is on the contribution, not on the base. A forecast wage of 8000 and a rate of
        // 2 give 2.5 * 8000 * 2 / 100 = 400. A whole already set to 0 because the firm pays stays
        // 0 under the minimum.
        s.CP_OGR = toGrosz(mostAverageWages * forecastAverageWage() * rate / 100);
        contribution.setWhole(std::min(contribution.whole, s.CP_OGR));
    }
    return contribution.storeIn(s.SklPracZUS_C, s.CP);
}

double employeeSocialInsurance(TCompiler &compiler, const TPrzodek &, double) {
    return sumOfFields(compiler, {TSklPracZUS_E, TSklPracZUS_R, TSklPracZUS_C});
}

// --- What of them lowers the tax base: as much as is taxed of the pay on which they were computed

double taxedPartOfInsuredPay(const TCompiler &compiler) {
    // Sickness pay and the capital plan are already taken off pay, so the exempt amount is first
    // reduced by the sickness pay and then to the share that falls on pay. With pay of 9000, a
    // plan of 1000, 5000 exempt and no sickness pay, 5000 * 9000 / 10000 = 4500 comes off.
    const double ofSickness = sumOfFields(compiler, {TWynagChorZaklWyr, TWynagChorZaklRazem, TWynagCzasChor}),
                 capitalPlan = GetPrzychodPPK(compiler),
                 pay = compiler.Sys(TPrzychodBrutto) - compiler.Sys(TZasChorZUSWyr) -
                       compiler.Sys(TZasOpodatZUSRazem) - ofSickness - capitalPlan,
                 exempt = exemptPay(compiler);
    if (exempt == 0)
        return pay;
    // What the firm adds to the capital plan is exempt along with the pay.
    return pay - (exempt - ofSickness) * (capitalPlan != 0 ? pay / (pay + capitalPlan) : 1);
}

double shareOf(double taxed, double insured) {
    // Avoids a division by zero, and lets contributions without a base be deducted in full.
    if (insured == 0)
        return 1;
    const double share = taxed / insured;
    // The signs differ here. A negative base with positive taxed pay gives 1, the reverse gives 0;
    // two negative amounts, as in a correction, give an ordinary share.
    if (share < 0)
        return insured < 0 ? 1 : 0;
    return std::min(share, 1.);
}

double deductibleSocialInsurance(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const double insured = compiler.Sys(TPodstWymCW), taxed = taxedPartOfInsuredPay(compiler),
                 contributions = compiler.Sys(TSklPracZUS);
    // With 4000 taxed of 5000 insured, contributions of 500 are deductible up to 400.
    double deductible = toGrosz(shareOf(taxed, insured) * contributions);
    // Of a posted worker also what his other positions of the month could not deduct.
    if (currentFirmValue(u"Oddel").toBool() && insured > 0 && insured < taxed && s.SZOD > Money())
        deductible =
            toGrosz(deductible + std::min((taxed - insured) * contributions / insured, s.SZOD.toDouble()));
    // Goes below 0 when something was taken from s.SZOD. With 4000 insured, 5000 taxed,
    // contributions of 400 and 150 in SZOD, 100 more is deducted, so 500 is returned and -100
    // stored.
    s.SklZUSOdl = Money::fromDouble(toGrosz(contributions - deductible));
    return deductible;
}

const FieldRules employeeContributions{
    {TSklPracZUS_E, pension},
    {TSklPracZUS_R, disability},
    {TSklPracZUS_C, sickness},
    {TSklPracZUS, employeeSocialInsurance},
    {TSklPracZUSOdl, deductibleSocialInsurance},
};

} // namespace
