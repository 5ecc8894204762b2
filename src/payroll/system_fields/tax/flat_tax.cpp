#include "payroll/system_fields/tax/flat_tax.h"

#include "foundation/law.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/kinds_of_income.h"
#include "payroll/tables/component_codes.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

// --- Civil contracts

// 0 without a treaty.
double rateByTreatyWithCountry() {
    static KeptForPosition<int, double> kept;
    const int country = PDM->UST[u"X_IKraj"].AsInteger();
    if (country <= 0)
        return 0;
    return *kept.get(country, [country] {
        return valueByKey(u"SELECT [Stawka_pod] FROM KRAJEDOC"_s, country).toDouble();
    });
}

double taxOfForeigner(TCompiler &compiler) {
    const double base = compiler.Source.PO_P20 = compiler.Sys(TPodstOpodat);
    const double byTreaty = rateByTreatyWithCountry();
    return base * (byTreaty > 0 ? byTreaty : amountOf(TPodatDoch, u"ryczalt_zagr")) / 100;
}

// From 2022 a contractor may ask that no tax is withheld from small amounts.
bool isLeftToContractor(const TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    return !compiler.Mode2022 && s.DataW >= taxRulesOf2022From &&
           (hasIncomeOf(compiler, {IncomeKind::mandate, IncomeKind::specificWork}) ||
            compiler.hasAnyField({TKwUmZlec, TKwUmZlecPremia, TKwUmZlecDod, TKwUmDzielo})) &&
           isChosen(u"NoPodUmZl", s.DataW) && compiler.Sys(TPodstOpodat) <= amountOf(TPodatDoch, u"prog1");
}

double taxOfContract(TCompiler &compiler) {
    const double exempt = MyRound(compiler.Sys(TObnPodstOpodat26), 0);
    const double base = compiler.Source.PO_P20 = std::max(compiler.Sys(TPodstOpodat) - exempt, 0.);
    return isLeftToContractor(compiler) ? 0 : base * amountOf(TPodatDoch, u"ryczalt") / 100;
}

// --- Kinds of income with a rate of their own

using Rate = ParameterKey; // of TPodatDoch

struct FlatRateIncome {
    int field;
    std::optional<Rate> rate;
    double TSourceData::*explained;
};

// The first that the list has decides.
const FlatRateIncome flatRateIncomes[] = {
    {TDywidenda, Rate(u"dywidenda"), &TSourceData::PO_P15},
    {TWygrane, Rate(u"wygrane"), &TSourceData::PO_P10},
    {TEmerBylPrac, Rate(u"emer_bylych_prac"), &TSourceData::PO_P10},
    {TFunkcSlMund, Rate(u"funkc_sluzb_mund"), &TSourceData::PO_P20},
    {TOdsetkiOdPoz, Rate(u"ods_od_poz"), &TSourceData::PO_P20},
    {TPrzychod2930, Rate(u"przych_2930"), &TSourceData::PO_P20},
    {TInneDochody, std::nullopt, &TSourceData::PO_P20},
    {TDochodWolneZawody, Rate(u"ryczalt_zagr"), &TSourceData::PO_P20},
    {TDzialArtSport, Rate(u"ryczalt_zagr"), &TSourceData::PO_P20},
    {TWynagrDyrektorow, Rate(u"ryczalt_zagr"), &TSourceData::PO_P20},
    {TUdzRolnSpProd, Rate(u"ryczalt"), &TSourceData::PO_P20},
};

double rateOfIncome(const TCompiler &compiler, const FlatRateIncome &income) {
    constexpr double rateOfOtherIncome = 20;
    if (income.field == TDywidenda && compiler.IstniejePole(TProcDywidenda))
        return compiler.Sys(TProcDywidenda);
    return income.rate ? amountOf(TPodatDoch, *income.rate) : rateOfOtherIncome;
}

double taxByKindOfIncome(TCompiler &compiler) {
    for (const FlatRateIncome &income : flatRateIncomes)
        if (compiler.IstniejePole(income.field)) {
            const double base = compiler.Source.*income.explained = compiler.Sys(TPodstOpodat);
            return base * rateOfIncome(compiler, income) / 100;
        }
    return 0;
}

} // namespace

double flatTax(TCompiler &compiler) {
    if (!hasContractIncome(compiler) && !compiler.IstniejePole(TPodatekRyczalt))
        return taxByKindOfIncome(compiler);
    return PodatCudzoziemiec(compiler) ? taxOfForeigner(compiler) : taxOfContract(compiler);
}
