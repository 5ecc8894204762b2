// The tax fields run again after each pass: under the rules of 2021, whose tax still limits the health
// contribution, and with the relief for those under 26. The fields see by the Mode flags which run it is.

#include "foundation/law.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/system_fields/tax/youth_relief.h"

#include <QScopedValueRollback>

// What somebody has typed over a field is meant for what the position pays. These fields have another value
// as long as it is computed by the rules of 2021, or without the relief.
bool TCompiler::isEntryInForce(int id) const {
    using namespace SysField;
    constexpr std::array byRulesInForce = {TUlgaPodat, TPodatDochNalicz, TKasaChorOdlicz, TPodatDoch};
    constexpr std::array byRelief = {TSklPracZUSOdl, TKosztUzysk, TPodstWymZdrOdl};
    if (id == TObnPodstOpodat26) // also where there is no relief: nothing is exempt then
        return Mode26;
    const bool dependsOnRules = std::ranges::count(byRulesInForce, id) > 0;
    if (Mode2022 && dependsOnRules)
        return false;
    if (Mode26 || !isComputedWithYouthRelief())
        return true;
    return !dependsOnRules && std::ranges::count(byRelief, id) == 0 &&
           (id != TKosztUzysk50 || !MainVar::mainKoszty50_26);
}

bool TCompiler::isComputedWithYouthRelief() const {
    return Mode != compOther && Source.DataW >= youthReliefFrom && hasYouthRelief();
}

void TCompiler::CompileMode26() {
    using namespace SysField;
    if (!isComputedWithYouthRelief())
        return;
    computeCostsAndTaxBase();
    computeTaxFields({TPodatDochNalicz, TPodstWymZdrOdl, TKasaChor});
    computeWithYouthRelief(
        {TPodatDochNalicz, TPodstWymZdrOdl, TKasaChorOdlicz, TKasaChorRoznica, TUlgaPodat});
}

void TCompiler::CompileMode2022() {
    using namespace SysField;
    if (Mode == compOther)
        return;
    if (Source.DataW < taxRulesOf2022From)
        return CompileMode26();
    if (IstniejePole(TPodatDochNalicz) && IstniejePole(TPodstOpodat)) {
        compareWithRulesOf2021();
        showEntriesInForce();
        const QScopedValueRollback afterComparison(Mode2022A, true);
        computeTaxFields({TKosztUzysk, TKosztUzysk50}); // authors had the yearly limit of 2021
        computeWithoutHealth();
    }
    if (!hasYouthRelief())
        return;
    computeCostsAndTaxBase();
    computeTaxFields({TPodatDochNalicz, TPodstWymZdrOdl});
    computeWithYouthRelief(
        {TUlgaPodat, TPodatDochNalicz, TPodstWymZdrOdl, TKasaChorOdlicz, TKasaChorRoznica});
}

// The contribution keeps its limit.
void TCompiler::computeWithoutHealth() {
    using namespace SysField;
    constexpr std::array ofComparison = {TKasaChor, TPodstOpodat, TUlgaPodat, TPodatDochNalicz, TPodatDoch};
    const auto first = std::ranges::find_if(
        fieldOrder, [&](int slot) { return std::ranges::count(ofComparison, fieldAt(slot).Systemowe) > 0; });
    for (const int slot : std::ranges::subrange(first, fieldOrder.end()))
        if (fieldAt(slot).Systemowe != TKasaChor)
            CompileSystemowe(slot);
}

void TCompiler::compareWithRulesOf2021() {
    using namespace SysField;
    const QScopedValueRollback comparing(Mode2022, true);
    // By its brackets the relief would end at the threshold of 2021.
    const QScopedValueRollback aboveThreshold(Source.PO_D30);
    const SwappedParameter relief(TUlgaPodat, u"kwota_ulgi", monthlyReliefOf2021),
        threshold(TPodatDoch, u"prog1", Money::fromInteger(firstBracketOf2021)),
        rate(TPodatDoch, u"procent1", Money::fromInteger(17)),
        rateOfContracts(TPodatDoch, u"ryczalt", Money::fromInteger(17));
    std::optional<SwappedParameter> deductibleHealth;
    if (Source.JBC)
        deductibleHealth.emplace(TKasaChor, ParameterKey(u"proc_skladki_z_odl"),
                                 Money::fromTenThousandths(7'7500));

    computeCostsAndTaxBase();
    if (Source.JBC)
        computeTaxFields(
            {TUlgaPodat, TPodatDochNalicz, TPodstWymZdrOdl, TKasaChor, TKasaChorOdlicz, TPodatDoch});
    else
        computeTaxFields({TUlgaPodat, TPodatDochNalicz, TKasaChor});
}

bool TCompiler::hasYouthRelief() const { return isExemptionOnList(*this); }

// As if nothing were exempt.
void TCompiler::computeCostsAndTaxBase() {
    using namespace SysField;
    computeTaxFields({TSklPracZUSOdl, TKosztUzysk, TKosztUzysk50});
    const QScopedValueRollback withoutExemption(Mode26A, true);
    computeField(TPodstOpodat);
}

void TCompiler::computeWithYouthRelief(std::initializer_list<int> afterTaxBase) {
    using namespace SysField;
    const QScopedValueRollback withRelief(Mode26, true);
    computeTaxFields({TObnPodstOpodat26, TSklPracZUSOdl, TKosztUzysk, TKosztUzysk50, TPodstOpodat});
    computeTaxFields(afterTaxBase);
    computeField(TPodatDoch);
    computeFields(TPodatDoch);
}

void TCompiler::computeTaxFields(std::initializer_list<int> ids) {
    for (const int id : ids) {
        if (!IstniejePole(id) || (id == SysField::TKosztUzysk50 && !MainVar::mainKoszty50_26) ||
            (id == SysField::TUlgaPodat && hasCommonTaxSettings()))
            continue;
        computeField(id);
    }
}

double TCompiler::GetFirstProgPodat() const {
    constexpr double meanRateOf2019 = 17.75;
    if (Source.DataW >= mixedRateFrom && Source.DataW <= mixedRateUntil &&
        taxSettings()[u"SrPodat"].AsBoolean())
        return meanRateOf2019;
    return systemField(SysField::TPodatDoch).Element(eProcent, eReq, u"procent1").toDouble();
}
