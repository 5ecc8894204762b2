#include "payroll/system_fields/tax/tax_reliefs.h"

#include "foundation/main_var.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "personnel/personnel_module.h"

using namespace SysField;

namespace {

bool endsWithFirstBracket(const TSourceData &s) {
    constexpr int firstYear = 2017;
    return s.YearW >= firstYear && (s.PO_PO || (s.PO_D30 > 0 && !s.PO_OB));
}

// A flat rate has no relief: another position of the month may need it.
double reliefOfEmployment(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (s.Korekta || !isTaxedByBrackets(compiler) ||
        compiler.Sys(TPodstOpodat) <= MyRound(compiler.Sys(TObnPodstOpodat26), 0) ||
        (MainVar::mainBezUlgiPoZwolnieniu && isPaidAfterEmployment(s.DataW)) || endsWithFirstBracket(s))
        return 0;
    const double ofMonth =
        amountOf(TUlgaPodat, u"kwota_ulgi") * taxChoiceOn(s.DataW, PDM->ZatrT[u"Ulga_podatkowa"]);
    return toGrosz(std::max(ofMonth - reliefOnOtherPositions(compiler).toDouble(), 0.));
}

// The first runs over the tax fields leave out the exemption, whose tax limits the health contribution.
bool isTaxedAsSupposed(const TCompiler &compiler) { return !compiler.Mode26 && isExemptionOnList(compiler); }

// Where one relief serves all employments, the computed tax knows how much of it is used, and sets the field.
double monthlyRelief(TCompiler &compiler, const TPrzodek &, double ww) {
    if (hasCommonTaxSettings() && isTaxedByBrackets(compiler))
        return ww;
    const double relief = reliefOfEmployment(compiler);
    if (!compiler.Mode26)
        (compiler.Mode2022 ? compiler.Source.UlgaPodat2022 : compiler.Source.UlgaPodat) =
            Money::fromDouble(relief);
    return relief;
}

double deductionFromTax(TCompiler &compiler, const TPrzodek &, double) {
    // Of the decision no more is used up than comes off the tax.
    const double tax = compiler.enteredOr(
        TOdliczPodat, std::max(compiler.Sys(TPodatDochNalicz) - compiler.Sys(TKasaChorOdlicz), 0.));
    const int position = compiler.Source.IPozListy2; // a correction takes the place of what it corrects
    return toGrosz(hasCommonTaxSettings() ? PDM->GetPOdlicz(position, tax) : PDM->GetOdlicz(position, tax));
}

double isFlatRateList(TCompiler &, const TPrzodek &, double) { return true; }

const FieldRules taxReliefs{
    {TUlgaPodat, monthlyRelief}, {TOdliczPodat, deductionFromTax}, {TPodatekRyczalt, isFlatRateList}};

} // namespace

Money reliefOnOtherPositions(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    if (isTaxedAsSupposed(compiler))
        return compiler.Mode2022 ? s.UPO2022 : s.UPO;
    return compiler.Mode2022 ? s.UPO2_2022 : s.UPO2;
}

Money costsOnOtherPositions(const TCompiler &compiler) {
    return isTaxedAsSupposed(compiler) ? compiler.Source.KUZ : compiler.Source.KUZ2;
}
