#include "benefits/benefits_module.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/system_fields/benefits/budget_financed_base.h"
#include "payroll/system_fields/benefits/paid_kinds.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// Sick pay and benefits, as the employee's benefit cards hold them. A question about a kind binds its cards
// to the position, so that no other pays them.

namespace {

double amountOfKind(const TCompiler &compiler, int kind) {
    const TSourceData &s = compiler.Source;
    return ZDM->GetKwotaZas(s.ILista, s.IPozListy2, kind, s.DataDo);
}

double paidDays(TCompiler &compiler, const TPrzodek &field, double) {
    const TSourceData &s = compiler.Source;
    int days = 0;
    for (const int kind : std::ranges::find(paidKinds, field.i_pola, &PaidKinds::days)->kinds)
        days += ZDM->GetDniZas(s.ILista, s.IPozListy2, kind, s.DataDo);
    return days;
}

double paidAmount(TCompiler &compiler, const TPrzodek &field, double) {
    double amount = 0;
    for (const int kind : std::ranges::find(paidKinds, field.i_pola, &PaidKinds::amount)->kinds)
        amount += amountOfKind(compiler, kind);
    return amount;
}

double maternityBenefit(TCompiler &compiler, const TPrzodek &field, double ww) {
    const double benefit = paidAmount(compiler, field, ww);
    setBudgetFinancedBase(compiler, benefit + sumOfFields(compiler, {TZasWych, TWyrZasMac}));
    return benefit;
}

// --- What the firm adds up to the full pay

double topUpOfSickPay(TCompiler &compiler, const TPrzodek &, double) {
    constexpr double from80Percent = 0.25;
    return compiler.IstniejePole(TWynagChorZakl)
               ? toGrosz(from80Percent * amountOfKind(compiler, BenefitKind::sickPay80))
               : 0;
}

double topUpOfSicknessBenefit(TCompiler &compiler, const TPrzodek &, double) {
    constexpr double from80Percent = 0.25, from70Percent = 0.4286;
    return compiler.IstniejePole(TZasChorZUS)
               ? toGrosz(from80Percent * amountOfKind(compiler, BenefitKind::sickness80) +
                         from70Percent * amountOfKind(compiler, BenefitKind::sickness70))
               : 0;
}

// --- The days by which pay is reduced

double daysOfBenefits(TCompiler &compiler, const TPrzodek &, double) {
    constexpr int daysOfLongestMonth = 31;
    TSourceData &s = compiler.Source;
    const int days = ZDM->GetCHZ(s.ILista, s.IPozListy2, s.DataDo, s.DniCHZP);
    // Late notes may add some. Their pay is taken back as far as this month's reaches, and nothing is lost.
    if (ZDM->daysThatLowerPay(s.DataOd, s.DataDo).all > daysOfLongestMonth)
        warnInLastLap(compiler, aboutEmployee(u"Ilość dni chorobowego przekracza 31. Sprawdź, czy w karcie "
                                              u"zasiłkowej zwolnienia mają zaznaczenie \"Nie pomniejszaj "
                                              u"składników na kolejnej liście\""_s));
    return days;
}

double unpaidDays(TCompiler &compiler, const TPrzodek &, double) {
    const TSourceData &s = compiler.Source;
    return ZDM->GetCHZNP(s.ILista, s.IPozListy2, s.DataDo);
}

double maternityDays(TCompiler &compiler, const TPrzodek &, double) {
    const TSourceData &s = compiler.Source;
    return ZDM->GetCHZMac(s.ILista, s.IPozListy2, s.DataDo);
}

// --- Totals

double allSickPay(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(sumOfFields(compiler, {TWynagChorZakl, TWynagChorZaklWyp, TWynagChorZagr}));
}

double allTaxedBenefits(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(sumOfFields(
        compiler, {TZasChorZUS, TZasChorZUSWyp, TSwiadReh, TSwiadRehWyp, TZasOpDziec, TZasOpInne, TZasMac}));
}

const struct BenefitCardRules {
    BenefitCardRules() {
        for (const PaidKinds &paid : paidKinds)
            FieldRules{{paid.days, paidDays}, {paid.amount, paidAmount}};
        FieldRules{{TZasMac, maternityBenefit},
                   {TWynagChorZaklWyr, topUpOfSickPay},
                   {TZasChorZUSWyr, topUpOfSicknessBenefit},
                   {TDnZas, daysOfBenefits},
                   {TDnZasNp, unpaidDays},
                   {TDnZasPMac, maternityDays},
                   {TWynagChorZaklRazem, allSickPay},
                   {TZasOpodatZUSRazem, allTaxedBenefits}};
    }
} benefitCardRules;

} // namespace
