#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/contributions/corrected_pay.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"

#include <algorithm>
#include <cmath>

using namespace SysField;
using namespace Qt::StringLiterals;

// The capital plan (PPK), to which the employee and the employer pay. Without a basic rate of his own the
// employee takes no part in it.

namespace {

double rateOn(TDateTime paid, CapitalPlan::CapitalPlanRate which) {
    return PDM->GetPPK(which, paid, paid + 1).toDouble();
}
bool takesPartOn(TDateTime paid) { return rateOn(paid, CapitalPlan::basicPPKRate) > 0; }

template <typename Field>
double insuredPay(Field valueOf) {
    return std::max(valueOf(TPodstWymER), valueOf(TPodstWymCW));
}
double insuredPay(const TCompiler &compiler) {
    return insuredPay([&](int field) { return compiler.Sys(field); });
}

// The plan gets its part of what is paid, by the rates of that day.
std::vector<PaidPart> insuredByPayday(TCompiler &compiler, double pay) {
    return partsByPayday(compiler, pay, [&](int list) {
        return insuredPay([&](int field) { return onCorrected(compiler, field, list); });
    });
}

double baseOfPlan(TCompiler &compiler, const TPrzodek &, double) {
    double base = 0;
    for (const PaidPart &part : insuredByPayday(compiler, compiler.Source.PodstERNieogr))
        base += takesPartOn(part.paid) ? part.pay : 0;
    return base;
}

// Whatever the title of insurance: the earlier payments are those of all of them, too.
MonthlyContribution contribution(const TCompiler &compiler, double rate, Money earlier) {
    return {compiler.Source.PPPK, earlier,
            compiler.IstniejePole(TPodstPPK) ? compiler.Sys(TPodstPPK) : insuredPay(compiler), rate};
}

// chosenOn: the rate of a day on which the employee takes part.
template <typename Rate>
double dueToPlan(TCompiler &compiler, int field, Rate chosenOn, Money earlier, Money &result) {
    const TSourceData &s = compiler.Source;
    double due = 0;
    if (s.Korekta2) {
        for (const PaidPart &part : insuredByPayday(compiler, insuredPay(compiler)))
            due += takesPartOn(part.paid) ? chosenOn(part.paid) * part.pay / 100 : 0;
        // The month's positions have been rounded together.
        constexpr double grosz = 0.0101;
        if (const double before = onCorrected(compiler, field); std::abs(due - before) < grosz)
            due = before;
    } else if (takesPartOn(s.DataW)) {
        due = contribution(compiler, chosenOn(s.DataW), earlier).due;
    }
    result = Money::fromDouble(toGrosz(due));
    return result.toDouble();
}

// Both may choose to pay more.
double additionalContribution(TCompiler &compiler, int field, CapitalPlan::CapitalPlanRate which,
                              Money earlier, Money &result) {
    const bool settlesMonth = rateOn(compiler.Source.DataW, which) > 0 || !compiler.IstniejePole(TPodstPPK);
    return dueToPlan(
        compiler, field, [which](TDateTime paid) { return rateOn(paid, which); },
        settlesMonth ? earlier : Money(), result);
}

double employersBasic(TCompiler &compiler, const TPrzodek &field, double) {
    TSourceData &s = compiler.Source;
    return dueToPlan(
        compiler, field.i_pola, [](TDateTime paid) { return firmAmountOn(u"PPK"_s, paid).toDouble(); },
        s.S_PPK_ZP, s.PPK_ZP);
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
    return dueToPlan(
        compiler, field.i_pola,
        [&](TDateTime paid) { return employeesBasicRate(compiler, rateOn(paid, CapitalPlan::basicPPKRate)); },
        s.S_PPK_PP, s.PPK_PP);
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
