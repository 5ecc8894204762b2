#include "benefits/benefits_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/benefits/budget_financed_base.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/pay_answers/parental_benefit.h"
#include "personnel/personnel_module.h"

using namespace SysField;

// Allowances that the firm pays out for the state, as the records of the family and of parental leave say.

namespace {

// Other positions may have paid the same period already.
double notYetPaid(const TCompiler &compiler, const TPrzodek &field, double due) {
    const TSourceData &s = compiler.Source;
    if (due <= 0)
        return due;
    const Money paid = LDM->pzlstSumaPolaWgNumeruIOkresuWyn(field.i_pola, s.IPozListy, s.IZatrudnienie,
                                                            {s.DataOd, s.DataDo});
    return toGrosz(std::max(due - paid.toDouble(), 0.));
}

// --- The members of the family who are entitled in the period

struct Entitled {
    int members = 0;
    double reducedAmount = 0; // of all of them; it replaces the usual amounts
};

Entitled forFamilyAllowance(const TSourceData &s) {
    Entitled entitled;
    entitled.members = PDM->compIloscZasRodz(s.DataOd, s.DataDo, entitled.reducedAmount);
    return entitled;
}

Entitled forCareAllowance(const TSourceData &s) {
    Entitled entitled;
    entitled.members = PDM->compIloscZasPiel(s.DataOd, s.DataDo, entitled.reducedAmount);
    return entitled;
}

double familyAllowances(TCompiler &compiler, const TPrzodek &field, double) {
    return notYetPaid(compiler, field, forFamilyAllowance(compiler.Source).members);
}

double spouseAllowances(TCompiler &compiler, const TPrzodek &field, double) {
    const TSourceData &s = compiler.Source;
    return notYetPaid(compiler, field, PDM->compIloscNaMalzonka(s.DataOd, s.DataDo));
}

double careAllowances(TCompiler &compiler, const TPrzodek &field, double) {
    return notYetPaid(compiler, field, forCareAllowance(compiler.Source).members);
}

// --- Amounts

// The first two are paid alike, the third and those after it get more. One for the spouse does not count as a
// child.
double usualFamilyAllowance(const TCompiler &compiler) {
    const double allowances = compiler.Sys(TIloscZasRodz);
    const int third = compiler.Sys(TNaMalzonka) != 0 ? 4 : 3;
    const double first = amountOf(TZasRodz, u"_1_i_2_dziecko");
    if (allowances < third)
        return first * allowances;
    return first * (third - 1) + amountOf(TZasRodz, u"_3_dziecko") +
           amountOf(TZasRodz, u"kazde_nast") * (allowances - third);
}

double familyAllowance(TCompiler &compiler, const TPrzodek &field, double) {
    const double reduced = forFamilyAllowance(compiler.Source).reducedAmount;
    return notYetPaid(compiler, field, toGrosz(reduced != 0 ? reduced : usualFamilyAllowance(compiler)));
}

double careAllowance(TCompiler &compiler, const TPrzodek &field, double) {
    const double reduced = forCareAllowance(compiler.Source).reducedAmount;
    return notYetPaid(compiler, field,
                      reduced != 0 ? reduced
                                   : compiler.Sys(TIloscZasPiel) * amountOf(TZasPiel, u"kwota_piel"));
}

// --- Parental benefits, on which the state budget pays contributions

double childcareBenefit(TCompiler &compiler, const TPrzodek &field, double) {
    const TSourceData &s = compiler.Source;
    const double due =
        notYetPaid(compiler, field, parentalBenefit(s.IZatrudnienie, s.DataOd, s.DataDo).toDouble());
    setBudgetFinancedBase(compiler, compiler.enteredOr(field.i_pola, due) +
                                        sumOfFields(compiler, {TZasMac, TWyrZasMac}));
    return due;
}

double topUpOfMaternityBenefit(TCompiler &compiler, const TPrzodek &, double) {
    const TSourceData &s = compiler.Source;
    const double topUp = ZDM->GetKwotaWyrZasMac(s.ILista, s.IPozListy2, s.DataDo);
    setBudgetFinancedBase(compiler, topUp + sumOfFields(compiler, {TZasWych, TZasMac}));
    return topUp;
}

const FieldRules familyAllowanceRules{
    {TIloscZasRodz, familyAllowances},     {TNaMalzonka, spouseAllowances}, {TIloscZasPiel, careAllowances},
    {TZasRodz, familyAllowance},           {TZasPiel, careAllowance},       {TZasWych, childcareBenefit},
    {TWyrZasMac, topUpOfMaternityBenefit},
};

} // namespace
