// The values around a formula: the position's components and fields, the corrected list's, the contracts'.

#include "hr/administration_module.h"
#include "payroll/built_ins/built_in.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"

using namespace Qt::StringLiterals;

namespace {

template <typename Work>
double perId(Call call, Work work) {
    return call.perArgument([&](double id) { return work(wholeNumber(id)); });
}

template <double (TCompiler::*value)(int) const>
double ofComponent(Call call) {
    return perId(call, [&](int id) { return (call.compiler.*value)(id); });
}

// A list needn't carry these four fields for its formulas to use them.
double fieldOrFallback(Call call, int id) {
    const TSourceData &Source = call.Source;
    if (const double value = call.compiler.fieldInFormula(id); value != 0)
        return value;
    if (id == SysField::TEtatLicznik || id == SysField::TEtatMianownik) {
        // An earlier position, computed again, must not choose the contract of the present one.
        const bool choosesContract = &call.compiler == &Compiler;
        return PDM
            ->compEtat(id == SysField::TEtatLicznik ? u"Etat-licznik"_s : u"Etat-mianownik"_s, Source.DataOd,
                       Source.DataDo, choosesContract)
            .toDouble();
    }
    if (id == SysField::TMinKraj || id == SysField::TNajnStaz)
        return MmDM
            ->PobierzWartParametruOd(id == SysField::TMinKraj ? u"min_kraj"_s : u"najn_staz"_s,
                                     Source.YearWyn, Source.MonthWyn, true)
            .toDouble();
    return 0;
}

std::optional<double> fieldOfContract(int id) {
    switch (id) {
    case SysField::TEtatLicznik:
        return PDM->UmPracaT[u"Etat_licznik"].AsFloat();
    case SysField::TEtatMianownik:
        return PDM->UmPracaT[u"Etat_mianownik"].AsFloat();
    case SysField::TEtat: { // the server's column is that of the stored row, not of the one being entered
        const double whole = PDM->UmPracaT[u"Etat_mianownik"].AsFloat();
        return whole == 0 ? 0 : PDM->UmPracaT[u"Etat_licznik"].AsFloat() / whole;
    }
    default:
        return {};
    }
}

double ofField(Call call) {
    return perId(call,
                 [&](int id) { return call.onList() ? fieldOrFallback(call, id) : fieldOfContract(id); });
}

template <double (TCompiler::*stored)(int, int, int, int), int PositionIdentity::*list>
double ofCorrectedList(Call call) {
    return call.perArgument([&](double id) {
        return id > 0 ? (call.compiler.*stored)(wholeNumber(id), call.Source.*list, call.Source.NZatr,
                                                call.Source.IZatrudnienie)
                      : 0;
    });
}

double ofCalculationData(Call call) {
    return perId(call, [&, &s = call.Source](int id) {
        return PDM->SkladnikZDanDoNalicz(id, s.IZatrudnienie, s.DataOd, s.DataDo);
    });
}

double ofPeriodicComponents(Call call) {
    return perId(call, [&, &s = call.Source](int id) {
        return BDM->SkladnikOkresowy(id, s.IZatrudnienie, s.DataOd, s.DataDo).toDouble();
    });
}

template <wwwzOps value>
double ofContractsMonthsBack(Call call) {
    if (call.count() < 1 || call.count() > 2)
        return 0;
    const int id = wholeNumber(call.arguments[0]);
    const auto [from, to] = call.componentPeriod();
    if (call.count() == 1 || !call.onList())
        return call.ofContracts(id, {from, to}, value);
    // The employment may be younger than that.
    PDM->ShowBrakUmowyOPraceError = false;
    const Finally again([] { PDM->ShowBrakUmowyOPraceError = true; });
    return call.ofContracts(id, {addMonths(from, -call.lastWhole()), addMonths(to, -call.lastWhole())},
                            value);
}

template <wwwzOps value>
double ofContractsInListPeriod(Call call) {
    return perId(call, [&](int id) { return call.ofContracts(id, call.listPeriod(), value); });
}

constexpr BuiltIn positionFamily[] = {
    {u"ww", ofComponent<&TCompiler::Pobierz_SkladnikWw>},
    {u"wz", ofComponent<&TCompiler::Pobierz_SkladnikWz>},
    {u"nom", ofComponent<&TCompiler::Pobierz_SkladnikNom>},
    {u"wsp", ofComponent<&TCompiler::Pobierz_SkladnikWsp>},
    {u"sys", ofField},
    {u"sysw", ofCorrectedList<&TCompiler::GetKorSystemoweWw, &PositionIdentity::IKorListy>, 0},
    {u"sysk", ofCorrectedList<&TCompiler::GetKorSystemoweWw2, &PositionIdentity::IKorListy2>, 0},
    {u"sklw", ofCorrectedList<&TCompiler::GetKorSkladnikWw, &PositionIdentity::IKorListy>, 0},
    {u"sklk", ofCorrectedList<&TCompiler::GetKorSkladnikWw2, &PositionIdentity::IKorListy2>, 0},
    {u"danl", ofCalculationData},
    {u"skok", ofPeriodicComponents},
    {u"angw", ofContractsMonthsBack<wwwzWyliczony>},
    {u"angz", ofContractsMonthsBack<wwwzZadany>},
    {u"nngw", ofContractsInListPeriod<wwwzWyliczony>},
    {u"nngz", ofContractsInListPeriod<wwwzZadany>},
};

} // namespace

std::span<const BuiltIn> positionBuiltIns() { return positionFamily; }
