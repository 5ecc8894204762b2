// What decides how an income is taxed, beside the amounts that users type in.

#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/field_values.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

double taxRateOfDividend(TCompiler &, const TPrzodek &, double typedIn) {
    return typedIn != 0 ? typedIn : amountOf(TPodatDoch, u"dywidenda");
}

// Benefits of somebody without a contract of employment are those of a contractor.
double isContractorsBenefit(TCompiler &compiler, const TPrzodek &, double) {
    return !PDM->PracownikT[u"Umowa_o_prace"].AsBoolean() ||
           DetailRows(*PDM->UmPracaT, byConclusion, compiler.Source.IZatrudnienie).empty();
}

const FieldRules incomeKindRules{{TProcDywidenda, taxRateOfDividend},
                                 {TZasilekZleceniobiorcy, isContractorsBenefit}};

} // namespace
