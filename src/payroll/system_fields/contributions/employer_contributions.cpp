/*
 * Computes what the firm pays on a position: pension, disability and accident insurance with their
 * sum, and three funds. Each amount comes from a MonthlyContribution built from earlier amounts in
 * compiler.Source, a base field and a rate. The bases are read through compiler.Sys and are not
 * limited here.
 */
#include "main/firms/current_firm.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/labour_fund.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/pay_routines.h"

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

double employerPension(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    double rate = rateOf(TSklZaklZUS_E, u"proc_skladki_e_zakl");
    // When the firm takes over the employee's share, both rates are added before anything is
    // computed, so there is one rounding for the total. Rates of 6 and 4 are charged as 10.
    if (compiler.Sys(TSkladkiPlatnika) != 0)
        rate += rateOf(TSklPracZUS_E, u"proc_skladki_e_prac");
    const MonthlyContribution pension(s.PER, s.SZE, compiler.Sys(TPodstWymER), rate);
    return pension.storeIn(s.SklZaklZUS_E, s.EZ);
}

// Takes over the employee's rate in the same way as employerPension, on the same base.
double employerDisability(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    double rate = rateOf(TSklZaklZUS_R, u"proc_skladki_r_zakl");
    if (compiler.Sys(TSkladkiPlatnika) != 0)
        rate += rateOf(TSklPracZUS_R, u"proc_skladki_r_prac");
    const MonthlyContribution disability(s.PER, s.SZR, compiler.Sys(TPodstWymER), rate);
    return disability.storeIn(s.SklZaklZUS_R, s.RZ);
}

double accidents(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    if (!isInsuredBy(compiler, ContributionBase::W, umzldzW, TUmWSiedzibie))
        return 0;
    // The firm's own rate is the one in force on s.DataW. An amount of 0 or less counts as not
    // given, and the general rate applies.
    const double ofFirm = firmAmountOn(u"Skladka_wypadkowa"_s, s.DataW).toDouble();
    const MonthlyContribution accident(s.PCW, s.SZW, compiler.Sys(TPodstWymCW),
                                       ofFirm > 0 ? ofFirm : rateOf(TSklZaklZUS_W, u"proc_skladki_w"));
    return accident.storeIn(s.SklZaklZUS_W, s.WZ);
}

double employerSocialInsurance(TCompiler &compiler, const TPrzodek &, double) {
    // Adding doubles can leave a tiny fraction, so the sum is rounded again.
    return toGrosz(sumOfFields(compiler, {TSklZaklZUS_E, TSklZaklZUS_R, TSklZaklZUS_W}));
}

double labourFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    MonthlyContribution fund(s.PFP, s.SFP, compiler.Sys(TPodstWymFP),
                             rateOf(TPodstWymFP, u"proc_skladki_fp"));
    // The test needs the base that the contribution holds, so fund has to be built first. An
    // exemption sets the whole to 0 and still goes through storeIn, which keeps the stored amounts
    // in step with the result.
    if (isFreeOfLabourFund(compiler, fund.base))
        fund.setWhole(0);
    return fund.storeIn(s.SklFP, s.FP);
}

double guaranteeFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution fund(s.PFG, s.SFG, compiler.Sys(TPodstWymFGSP),
                                   rateOf(TPodstWymFGSP, u"proc_skladki_fgsp"));
    return fund.storeIn(s.SklFGSP, s.FG);
}

double bridgingPensionFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution fund(s.PFEP, s.SFEP, compiler.Sys(TPodstWymFEP),
                                   rateOf(TPodstWymFEP, u"proc_skladki_fep"));
    // Only the amount due is kept for this fund, with no second value as the others pass to
    // storeIn, so it is assigned directly.
    s.SklFEP = Money::fromDouble(fund.due);
    return fund.due;
}

const FieldRules employerContributions{
    {TSklZaklZUS_E, employerPension},
    {TSklZaklZUS_R, employerDisability},
    {TSklZaklZUS_W, accidents},
    {TSklZaklZUS, employerSocialInsurance},
    {TSklFP, labourFund},
    {TSklFGSP, guaranteeFund},
    {TSklFEP, bridgingPensionFund},
};

} // namespace
