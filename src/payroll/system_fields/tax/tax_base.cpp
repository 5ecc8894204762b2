#include "payroll/system_fields/tax/tax_base.h"

#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"

using namespace SysField;

namespace {

// A correction may take back more than it pays. Its base is then below 0, as is that of pay taken back.
double baseOnScale(const TCompiler &compiler) {
    const double income = compiler.Sys(TPrzychodBrutto), costs = compiler.Sys(TKosztUzysk),
                 authorsCosts = compiler.Sys(TKosztUzysk50),
                 contributions = deductibleContributions(compiler);
    const double base = income - costs - authorsCosts - contributions;
    if (compiler.Source.Korekta && compiler.hasAnyField({TKwUmZlec, TKwUmDzielo}))
        return income <= 0 || costs < 0 || authorsCosts < 0 ? PodstRUjm(compiler, base)
                                                            : PodstRDod(compiler, base);
    return hasIncomeOrCosts(compiler) ? PodstRDod(compiler, base) : income - contributions;
}

bool isFreeOfTax(const TCompiler &compiler) {
    return compiler.Sys(TWolneOdPodatku) != 0 ||
           (compiler.Sys(TZasilekZleceniobiorcy) != 0 && optionOf(TZasilekZleceniobiorcy, u"pit11_8c"));
}

double taxBase(TCompiler &compiler, const TPrzodek &, double) {
    double base = PodatNieRyczalt(compiler) && !PodatCudzoziemiec(compiler) ? baseOnScale(compiler)
                                                                            : compiler.Sys(TPrzychodBrutto);
    if (!compiler.Mode2022 && compiler.IstniejePole(TUlgaKlasaSr))
        base = std::max(base - compiler.Sys(TUlgaKlasaSr), 0.);
    base = toGrosz(base);
    if (optionOf(TPodstOpodat, u"zaokr_podst") && !compiler.IstniejePole(TOdsetkiOdPoz))
        base = MyRound(base, 0);
    if (isFreeOfTax(compiler))
        base = 0;
    if (countsIntoBrackets(compiler))
        compiler.Source.PodstOpodat = compiler.Source.PodstOpodat30 = Money::fromDouble(base);
    return base;
}

const FieldRules taxBaseRules{{TPodstOpodat, taxBase}};

} // namespace

double PodstRDod(const TCompiler &compiler, double x) { return compiler.Mode26A ? x : std::max(x, 0.); }
double PodstRUjm(const TCompiler &compiler, double x) { return compiler.Mode26A ? x : std::min(x, 0.); }
