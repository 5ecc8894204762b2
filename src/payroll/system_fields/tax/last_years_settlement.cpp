#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"

using namespace SysField;

// What last year's settlement by the employer has left: tax to be paid, or to be given back.

namespace {

double balanceOfSettlement(const TSourceData &s) {
    constexpr int byEmployer = 2; // Rozliczenie_PIT: the form PIT-40
    static KeptForPosition<int, Money> kept;
    if (PDM->UST[u"Rozliczenie_PIT"].AsInteger() != byEmployer)
        return 0;
    return kept.get(s.IPozListy, [&] { return PDM->GetP40(s.YearW, s.MonthW, s.IPozListy); })->toDouble();
}

double underpaid(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(balanceOfSettlement(compiler.Source), 0.);
}

double overpaid(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(0., -balanceOfSettlement(compiler.Source));
}

const FieldRules lastYearsSettlement{{TDoplPodatUbRok, underpaid}, {TNadplPodatUbRok, overpaid}};

} // namespace
