#include "payroll/components/pay_components.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// What the position pays under a mandate, a contract for a specific work or an appointment, and the terms by
// which contributions, costs and tax treat it.

namespace {

using AskContract = Variant (*)(const TCompiler &, umzldzOps, Money);

// A component that is linked to the amount replaces the one of the contract, unless its own formula begins
// with that.
Money amountOfLinkedComponent(const TCompiler &compiler, const TPrzodek &amount) {
    if (amount.link_skl <= 0 || compiler.NrSklad(amount.link_skl) == 0)
        return {};
    const auto component = MmDM->component(amount.link_skl);
    const QString itself = u"sys(%1)"_s.arg(amount.i_pola);
    if (component && component->Definicja.contains(itself, Qt::CaseInsensitive))
        return {};
    return Money::fromDouble(compiler.Pobierz_SkladnikWw(amount.link_skl));
}

template <AskContract ask>
double amountOfContract(TCompiler &compiler, const TPrzodek &field, double) {
    return ask(compiler, umzldzKwota, amountOfLinkedComponent(compiler, field)).toDouble();
}

double amountOfAppointment(TCompiler &, const TPrzodek &, double) {
    return PDM->compUmOrgStan(umorKwota).toDouble();
}

template <umzldzOps term>
double termOfEither(TCompiler &compiler, const TPrzodek &, double) {
    return isTermOfEither(compiler, term);
}

double hasThresholdOfCosts(TCompiler &compiler, const TPrzodek &, double) {
    return isTermOfAny(compiler, umzldzProgKoszt, umorProgKoszt);
}

double hasAuthorsRights(TCompiler &compiler, const TPrzodek &, double) {
    return compiler.Source.PrawaAutor = isTermOfEither(compiler, umzldzPrawaAutor);
}

double isManagersContract(TCompiler &compiler, const TPrzodek &, double) {
    return compiler.Source.KontrMen = CompUmZlec(compiler, umzldzKontrMen).toBool();
}

double rate(TCompiler &compiler, const TPrzodek &, double) {
    return CompUmZlec(compiler, umzldzStawka).toDouble() + CompUmDzielo(compiler, umzldzStawka).toDouble();
}

template <umzldzOps which>
double furtherRate(TCompiler &compiler, const TPrzodek &, double) {
    return CompUmZlec(compiler, which).toDouble();
}

const FieldRules contractTerms{
    {TKwUmZlec, amountOfContract<CompUmZlec>},
    {TKwUmDzielo, amountOfContract<CompUmDzielo>},
    {TKwOrgStan, amountOfAppointment},
    {TNalSklZUSUmZlecDz, termOfEither<umzldzNalSklZus>},
    {TNalKasaChorUmZlecDz, termOfEither<umzldzNalKasaChor>},
    {TDobrowChor, termOfEither<umzldzDobrowChor>},
    {TUmWSiedzibie, termOfEither<umzldzUmWSiedzibie>},
    {TPracWlasny, termOfEither<umzldzPracownikWlasny>},
    {TNalSklFPUmZlecDz, termOfEither<umzldzFunduszPracy>},
    {TNalSklFGSPUmZlecDz, termOfEither<umzldzFGSP>},
    {TProgKoszt, hasThresholdOfCosts},
    {TPrawaAutor, hasAuthorsRights},
    {TKontrMen, isManagersContract},
    {TStawka, rate},
    {TStawka2, furtherRate<umzldzStawka2>},
    {TStawka3, furtherRate<umzldzStawka3>},
};

} // namespace
