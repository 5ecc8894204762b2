// Loans, the bailiff among the deductions, and the deductions that the user has named.

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/deductions/deductible_pay.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"

using namespace SysField;

namespace {

double afterTaxAndContributions(const TCompiler &compiler) {
    return PlacaBrutto(compiler) + compiler.Sys(TNadplPodatUbRok) -
           sumOfFields(compiler, fieldLists::taxAndContributions);
}

double takenBefore(const TCompiler &compiler, int field) {
    double taken = 0;
    for (const int earlier : fieldLists::savingsAndDebts) {
        if (earlier == field)
            break;
        taken += compiler.Sys(earlier);
    }
    return taken;
}

struct TakenPeriod {
    DayRange days;
    Money onOtherLists;
};

TakenPeriod inWagePeriod(const TSourceData &s, int field) {
    const DayRange days = {s.DataOd, s.DataDo};
    return {days, LDM->pzlstSumaPolaWgNumeruIOkresuWynagr(field, s.ILista, s.IZatrudnienie, days)};
}

TakenPeriod inMonthOfPayment(const TSourceData &s, int field) {
    const DayRange month = wholeMonths(s.MonthW, s.YearW, s.MonthW, s.YearW);
    return {{s.DataW, s.DataW},
            LDM->pzlstSumaPolaWgNumeruIDatyWyplaty(field, s.ILista, s.IZatrudnienie, month)};
}

double instalments(const TCompiler &compiler, int field, const TakenPeriod &period) {
    const TSourceData &s = compiler.Source;
    return ZDM->GetRata(fieldLists::kindOf(field, fieldLists::deductionsByKind), s.ILista2, s.IPozListy2,
                        KwotaNetto(compiler), payLeftFor(compiler, field), period.onOtherLists,
                        period.days.from, period.days.to);
}

double loanOrDeduction(TCompiler &compiler, const TPrzodek &field, double) {
    if (ZDM->arrPotrcBufor.empty())
        return 0;
    return toGrosz(instalments(compiler, field.i_pola, inWagePeriod(compiler.Source, field.i_pola)));
}

double bailiffAmongDeductions(TCompiler &compiler, const TPrzodek &, double) {
    if (ZDM->arrPotrcBufor.empty())
        return 0;
    return instalments(compiler, TKomornik,
                       MainVar::mainKomorWypl ? inMonthOfPayment(compiler.Source, TKomornik)
                                              : inWagePeriod(compiler.Source, TKomornik));
}

const struct DeductionRules {
    DeductionRules() {
        for (const int field : fieldLists::deductionsByKind)
            FieldRules{{field, field == TKomornik ? bailiffAmongDeductions : loanOrDeduction}};
    }
} deductionRules;

} // namespace

Money KwotaNetto(const TCompiler &compiler) { return payLeftFor(compiler, TKomornik); }

Money payLeftFor(const TCompiler &compiler, int field) {
    double left = afterTaxAndContributions(compiler) - takenBefore(compiler, field);
    if (field != TKomornik) // bailiffs don't wait for the user's own deductions
        left -= compiler.SumaSkladnikowWgKodu(kodWRP, warEqual, 1);
    return Money::fromDouble(toGrosz(left));
}
