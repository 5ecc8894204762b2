#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// The capital plan (PPK), to which the employee and the employer pay. Without a basic rate of his own the
// employee takes no part in it.

namespace {

double rateOfPlan(const TSourceData &s, CapitalPlan::CapitalPlanRate which) {
    return PDM->GetPPK(which, s.DataW, s.DataW + 1).toDouble();
}

bool takesPart(const TSourceData &s) { return rateOfPlan(s, CapitalPlan::basicPPKRate) > 0; }

double baseOfPlan(TCompiler &compiler, const TPrzodek &, double) {
    return takesPart(compiler.Source) ? compiler.Source.PodstERNieogr : 0;
}

// Whatever the title of insurance: the earlier payments are those of all of them, too.
MonthlyContribution contribution(const TCompiler &compiler, double rate, Money earlier) {
    return {compiler.Source.PPPK, earlier,
            compiler.IstniejePole(TPodstPPK) ? compiler.Sys(TPodstPPK)
                                             : std::max(compiler.Sys(TPodstWymER), compiler.Sys(TPodstWymCW)),
            rate};
}

// Both may choose to pay more.
double additionalContribution(const TCompiler &compiler, CapitalPlan::CapitalPlanRate which, Money earlier,
                              Money &result) {
    if (!takesPart(compiler.Source))
        return 0;
    const double rate = rateOfPlan(compiler.Source, which);
    const double due =
        rate <= 0 && compiler.IstniejePole(TPodstPPK) ? 0 : contribution(compiler, rate, earlier).due;
    result = Money::fromDouble(due);
    return due;
}

double employersBasic(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    if (!takesPart(s))
        return 0;
    const double due = contribution(compiler, firmAmountOn(u"PPK"_s, s.DataW).toDouble(), s.S_PPK_ZP).due;
    s.PPK_ZP = Money::fromDouble(due);
    return due;
}

double employersAdditional(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    return additionalContribution(compiler, CapitalPlan::employersPPKRate, s.S_PPK_ZD, s.PPK_ZD);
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

double employeesBasic(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const double chosen = rateOfPlan(s, CapitalPlan::basicPPKRate);
    if (chosen <= 0)
        return 0;
    const double due = contribution(compiler, employeesBasicRate(compiler, chosen), s.S_PPK_PP).due;
    s.PPK_PP = Money::fromDouble(due);
    return due;
}

double employeesAdditional(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    return additionalContribution(compiler, CapitalPlan::additionalPPKRate, s.S_PPK_PD, s.PPK_PD);
}

const FieldRules capitalPlan{
    {TPodstPPK, baseOfPlan},
    {TPPKZaklPodst, employersBasic},
    {TPPKZaklDodat, employersAdditional},
    {TPPKPracPodst, employeesBasic},
    {TPPKPracDodat, employeesAdditional},
};

} // namespace
