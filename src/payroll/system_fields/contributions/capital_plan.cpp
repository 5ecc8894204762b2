#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

#include <algorithm>

using namespace SysField;
using namespace Qt::StringLiterals;

// The capital plan (PPK), to which the employee and the employer pay. Without a basic rate of his own the
// employee takes no part in it.

namespace {

double rateOn(TDateTime day, CapitalPlan::CapitalPlanRate which) {
    return PDM->GetPPK(which, day, day + 1).toDouble();
}
bool takesPartOn(TDateTime day) { return rateOn(day, CapitalPlan::basicPPKRate) > 0; }

double rateOfPlan(const TSourceData &s, CapitalPlan::CapitalPlanRate which) {
    return rateOn(takesPartOn(s.DataW) ? s.DataW : s.OrgDataW, which);
}

bool takesPart(const TSourceData &s) { return rateOfPlan(s, CapitalPlan::basicPPKRate) > 0; }

// Whoever has joined or left the plan since the corrected pay was paid keeps what that had, and what is added
// goes by the correction's own day. whole and replaced: on all pay, and on the corrected.
double byPlanOfPayday(TCompiler &compiler, int field, double whole, double replaced) {
    const TSourceData &s = compiler.Source;
    const bool tookPart = takesPartOn(s.DataW);
    if (!s.Korekta2 || tookPart == takesPartOn(s.OrgDataW))
        return whole;
    const double before = onCorrected(compiler, field);
    return toGrosz(tookPart ? std::min(whole, before) : std::max(before + whole - replaced, 0.));
}

double correctedInsuranceBase(TCompiler &compiler) {
    return std::max(onCorrected(compiler, TPodstWymER), onCorrected(compiler, TPodstWymCW));
}

double baseOfPlan(TCompiler &compiler, const TPrzodek &field, double) {
    return takesPart(compiler.Source) ? byPlanOfPayday(compiler, field.i_pola, compiler.Source.PodstERNieogr,
                                                       correctedInsuranceBase(compiler))
                                      : 0;
}

// Whatever the title of insurance: the earlier payments are those of all of them, too.
MonthlyContribution contribution(const TCompiler &compiler, double rate, Money earlier) {
    return {compiler.Source.PPPK, earlier,
            compiler.IstniejePole(TPodstPPK) ? compiler.Sys(TPodstPPK)
                                             : std::max(compiler.Sys(TPodstWymER), compiler.Sys(TPodstWymCW)),
            rate};
}

double dueToPlan(TCompiler &compiler, int field, double rate, Money earlier) {
    const double correctedBase = compiler.IstniejePole(TPodstPPK) ? onCorrected(compiler, TPodstPPK)
                                                                  : correctedInsuranceBase(compiler);
    return byPlanOfPayday(compiler, field, contribution(compiler, rate, earlier).due,
                          toGrosz(rate * correctedBase / 100));
}

// Both may choose to pay more.
double additionalContribution(TCompiler &compiler, int field, CapitalPlan::CapitalPlanRate which,
                              Money earlier, Money &result) {
    if (!takesPart(compiler.Source))
        return 0;
    const double rate = rateOfPlan(compiler.Source, which);
    const double due =
        rate <= 0 && compiler.IstniejePole(TPodstPPK) ? 0 : dueToPlan(compiler, field, rate, earlier);
    result = Money::fromDouble(due);
    return due;
}

double employersBasic(TCompiler &compiler, const TPrzodek &field, double) {
    TSourceData &s = compiler.Source;
    if (!takesPart(s))
        return 0;
    const double due =
        dueToPlan(compiler, field.i_pola, firmAmountOn(u"PPK"_s, s.DataW).toDouble(), s.S_PPK_ZP);
    s.PPK_ZP = Money::fromDouble(due);
    return due;
}

double employersAdditional(TCompiler &compiler, const TPrzodek &field, double) {
    TSourceData &s = compiler.Source;
    return additionalContribution(compiler, field.i_pola, CapitalPlan::employersPPKRate, s.S_PPK_ZD,
                                  s.PPK_ZD);
}

// Only who earns little may pay less than the usual rate.
double employeesBasicRate(const TCompiler &compiler, double chosen) {
    constexpr double usual = 2, littleInMinimumWages = 1.2;
    if (chosen >= usual)
        return chosen;
    const TSourceData &s = compiler.Source;
    const double minimumWage = MmDM->PobierzWartParametruOd(u"min_kraj", s.YearW, s.MonthW, true).toDouble();
    const double earned = toGrosz(contribution(compiler, chosen, {}).base);
    return earned > toGrosz(littleInMinimumWages * minimumWage) ? usual : chosen;
}

double employeesBasic(TCompiler &compiler, const TPrzodek &field, double) {
    TSourceData &s = compiler.Source;
    const double chosen = rateOfPlan(s, CapitalPlan::basicPPKRate);
    if (chosen <= 0)
        return 0;
    const double due = dueToPlan(compiler, field.i_pola, employeesBasicRate(compiler, chosen), s.S_PPK_PP);
    s.PPK_PP = Money::fromDouble(due);
    return due;
}

double employeesAdditional(TCompiler &compiler, const TPrzodek &field, double) {
    TSourceData &s = compiler.Source;
    return additionalContribution(compiler, field.i_pola, CapitalPlan::additionalPPKRate, s.S_PPK_PD,
                                  s.PPK_PD);
}

const FieldRules capitalPlan{
    {TPodstPPK, baseOfPlan},
    {TPPKZaklPodst, employersBasic},
    {TPPKZaklDodat, employersAdditional},
    {TPPKPracPodst, employeesBasic},
    {TPPKPracDodat, employeesAdditional},
};

} // namespace
