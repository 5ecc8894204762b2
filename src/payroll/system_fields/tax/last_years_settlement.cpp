#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"

using namespace SysField;

// What last year's settlement by the employer has left: tax to be paid, or to be given back.

namespace {

// A correction takes the place of what it corrects, and would otherwise take back what that has settled.
Money readBalance(const TSourceData &s) {
    constexpr int byEmployer = 2; // Rozliczenie_PIT: the form PIT-40
    const int position = s.IPozListy2;
    // The settings hold only the latest settlement. Of an earlier one the position itself knows.
    if (PDM->POdliczT[u"P40ROK"].AsInteger() >= s.YearW)
        return LDM->GetSysSQL(position, TDoplPodatUbRok) - LDM->GetSysSQL(position, TNadplPodatUbRok);
    return PDM->UST[u"Rozliczenie_PIT"].AsInteger() == byEmployer ? PDM->GetP40(s.YearW, s.MonthW, position)
                                                                  : Money();
}

double balanceOfSettlement(const TSourceData &s) {
    static KeptForPosition<int, Money> kept;
    return kept.get(s.IPozListy, [&] { return readBalance(s); })->toDouble();
}

double underpaid(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(balanceOfSettlement(compiler.Source), 0.);
}

double overpaid(TCompiler &compiler, const TPrzodek &, double) {
    return std::max(0., -balanceOfSettlement(compiler.Source));
}

const FieldRules lastYearsSettlement{{TDoplPodatUbRok, underpaid}, {TNadplPodatUbRok, overpaid}};

} // namespace
