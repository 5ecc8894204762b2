#include "payroll/system_fields/tax/kinds_of_income.h"

#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/tables/component_codes.h"

using namespace SysField;

bool paysMandate(const TCompiler &compiler) {
    using namespace IncomeKind;
    // What adds to it may stand on the list of another contract, too.
    return hasIncomeOf(compiler, {mandate}) || compiler.IstniejePole(TKwUmZlec) ||
           (compiler.hasAnyField(fieldLists::mandates) && !compiler.hasAnyField({TKwUmDzielo, TKwOrgStan}) &&
            !hasIncomeOf(compiler, {specificWork, statutoryBody}));
}

bool hasContractIncome(const TCompiler &compiler) {
    using namespace IncomeKind;
    return hasIncomeOf(compiler, {mandate, specificWork, statutoryBody, otherSources, rest}) ||
           compiler.hasAnyField(fieldLists::civilContracts) ||
           compiler.hasAnyField({TWynagrPraktAbs, TPrawaMajatkowe});
}

bool isScaleWantedForContracts(const TCompiler &compiler) {
    return !compiler.Mode2022 &&
           (optionOf(TPodatDochNalicz, u"liczyc_wg_progu") ||
            isChosen(u"RyczaltWgProgu", compiler.Source.DataW)) &&
           !PodatCudzoziemiec(compiler);
}

bool countsIntoBrackets(const TCompiler &compiler) {
    return hasIncomeOf(compiler, {IncomeKind::pay, IncomeKind::payWithAuthorsCosts}) ||
           IstniejaPolaPOpod(compiler) ||
           (hasContractIncome(compiler) && isScaleWantedForContracts(compiler));
}

bool isTaxedByBrackets(const TCompiler &compiler) {
    return countsIntoBrackets(compiler) && !compiler.IstniejePole(TPodatekRyczalt);
}

bool hasIncomeOrCosts(const TCompiler &compiler) {
    return compiler.Sys(TPrzychodBrutto) >= 0 || compiler.Sys(TKosztUzysk) > 0 ||
           compiler.Sys(TKosztUzysk50) > 0;
}

bool isAuthorsMandate(const TCompiler &compiler) {
    return compiler.Sys(TPrawaAutor) != 0 || CompUmZlec(compiler, umzldzPrawaAutor).toBool();
}

bool isManagersMandate(const TCompiler &compiler) {
    return compiler.Sys(TKontrMen) != 0 || CompUmZlec(compiler, umzldzKontrMen).toBool();
}

void markKindOfContract(TCompiler &compiler) {
    compiler.Source.PrawaAutor =
        isAuthorsMandate(compiler) || CompUmDzielo(compiler, umzldzPrawaAutor).toBool();
    compiler.Source.KontrMen = CompUmZlec(compiler, umzldzKontrMen).toBool();
}
