// What is written of the position itself.

#include "foundation/code_fields.h"
#include "payroll/explanations/explanation_groups.h"
#include "payroll/explanations/explanation_text.h"
#include "payroll/interpreter/source_data.h"

#include <QStringBuilder>

#include <variant>

using namespace Qt::StringLiterals;

namespace {

struct Amount {
    QStringView key;
    double PositionExplanation::*value;
};

constexpr Amount contributionsAndCosts[] = {
    {u"sklezP", &PositionExplanation::EZ_P},      {u"sklezS", &PositionExplanation::EZ_S},
    {u"sklezPS", &PositionExplanation::EZ_PS},    {u"sklezSS", &PositionExplanation::EZ_SS},
    {u"sklezSKL", &PositionExplanation::EZ_SKL},  {u"sklrzP", &PositionExplanation::RZ_P},
    {u"sklrzS", &PositionExplanation::RZ_S},      {u"sklrzPS", &PositionExplanation::RZ_PS},
    {u"sklrzSS", &PositionExplanation::RZ_SS},    {u"sklrzSKL", &PositionExplanation::RZ_SKL},
    {u"sklwzP", &PositionExplanation::WZ_P},      {u"sklwzS", &PositionExplanation::WZ_S},
    {u"sklwzPS", &PositionExplanation::WZ_PS},    {u"sklwzSS", &PositionExplanation::WZ_SS},
    {u"sklwzSKL", &PositionExplanation::WZ_SKL},  {u"sklepP", &PositionExplanation::EP_P},
    {u"sklepS", &PositionExplanation::EP_S},      {u"sklepPS", &PositionExplanation::EP_PS},
    {u"sklepSS", &PositionExplanation::EP_SS},    {u"sklepSKL", &PositionExplanation::EP_SKL},
    {u"sklrpP", &PositionExplanation::RP_P},      {u"sklrpS", &PositionExplanation::RP_S},
    {u"sklrpPS", &PositionExplanation::RP_PS},    {u"sklrpSS", &PositionExplanation::RP_SS},
    {u"sklrpSKL", &PositionExplanation::RP_SKL},  {u"sklcpP", &PositionExplanation::CP_P},
    {u"sklcpS", &PositionExplanation::CP_S},      {u"sklcpPS", &PositionExplanation::CP_PS},
    {u"sklcpSS", &PositionExplanation::CP_SS},    {u"sklcpSKL", &PositionExplanation::CP_SKL},
    {u"sklcpSKLO", &PositionExplanation::CP_OGR}, {u"sklfpP", &PositionExplanation::FP_P},
    {u"sklfpS", &PositionExplanation::FP_S},      {u"sklfpPS", &PositionExplanation::FP_PS},
    {u"sklfpSS", &PositionExplanation::FP_SS},    {u"sklfpSKL", &PositionExplanation::FP_SKL},
    {u"sklfgP", &PositionExplanation::FG_P},      {u"sklfgS", &PositionExplanation::FG_S},
    {u"sklfgPS", &PositionExplanation::FG_PS},    {u"sklfgSS", &PositionExplanation::FG_SS},
    {u"sklfgSKL", &PositionExplanation::FG_SKL},  {u"kcPZ", &PositionExplanation::KC_PZ},
    {u"kcPD", &PositionExplanation::KC_PD},       {u"kcKP", &PositionExplanation::KC_KP},
    {u"kcKO", &PositionExplanation::KC_KO},       {u"kcPZS", &PositionExplanation::KC_PZS},
    {u"kcPDS", &PositionExplanation::KC_PDS},     {u"kcKCS", &PositionExplanation::KC_KCS},
    {u"kcKOS", &PositionExplanation::KC_KOS},     {u"kcKCSO", &PositionExplanation::KC_KCSO},
    {u"kcKOSO", &PositionExplanation::KC_KOSO},   {u"kcKC1", &PositionExplanation::KC_KC1},
    {u"kcKC2", &PositionExplanation::KC_KC2},     {u"kcPO", &PositionExplanation::KC_PO},
    {u"kcKC", &PositionExplanation::KC_KC},       {u"kcKCN", &PositionExplanation::KC_KCN},
};
constexpr Amount taxBaseByBracket[] = {
    {u"podPN", &PositionExplanation::PO_PN},
    {u"podD40", &PositionExplanation::PO_D40},
    {u"podD30", &PositionExplanation::PO_D30},
    {u"podD19", &PositionExplanation::PO_D19},
};
constexpr Amount taxAndRelief[] = {
    {u"podUP", &PositionExplanation::PO_UP},   {u"podP20", &PositionExplanation::PO_P20},
    {u"podP15", &PositionExplanation::PO_P15}, {u"podP10", &PositionExplanation::PO_P10},
    {u"podPD", &PositionExplanation::PO_PD},
};

template <size_t N>
void write(ExplanationText &text, const TSourceData &Source, const Amount (&amounts)[N]) {
    for (const Amount &amount : amounts)
        text.amount(amount.key.toString(), Source.*amount.value);
}

// How one component came to its value. "arrNDP" stands twice, as readers expect it.
struct ComponentFigure {
    QStringView key;
    std::variant<int TInfoSkl::*, double TInfoSkl::*, Money TInfoSkl::*> value;
};
constexpr ComponentFigure componentFigures[] = {
    {u"arrWz", &TInfoSkl::Wz},         {u"arrNom", &TInfoSkl::Nom},       {u"arrWsp", &TInfoSkl::Wsp},
    {u"arrWwWsp", &TInfoSkl::WwWsp},   {u"arrWw", &TInfoSkl::Ww},         {u"arrISkl", &TInfoSkl::ISkl},
    {u"arrDnZas", &TInfoSkl::DnZas},   {u"arrWspCHZ", &TInfoSkl::WspCHZ}, {u"arrDnUw", &TInfoSkl::DnUw},
    {u"arrDnUo", &TInfoSkl::DnUo},     {u"arrDnOp", &TInfoSkl::DnOp},     {u"arrDnDo", &TInfoSkl::DnDo},
    {u"arrDnNp", &TInfoSkl::DnNp},     {u"arrNDP", &TInfoSkl::Ndp},       {u"arrWspDU", &TInfoSkl::WspDU},
    {u"arrKodPOP", &TInfoSkl::KodPOP}, {u"arrDNP", &TInfoSkl::DNP},       {u"arrNDP_KAL", &TInfoSkl::NDP_KAL},
    {u"arrNDP", &TInfoSkl::Ndp},       {u"arrDNP30", &TInfoSkl::DNP30},   {u"arrWspDNP", &TInfoSkl::WspDNP},
    {u"arrKodPON", &TInfoSkl::KodPON}, {u"arrDNO", &TInfoSkl::DNO},       {u"arrDNO30", &TInfoSkl::DNO30},
    {u"arrWspDNO", &TInfoSkl::WspDNO}, {u"arrKodPOZ", &TInfoSkl::KodPOZ}, {u"arrDNZ", &TInfoSkl::DNZ},
    {u"arrDNZ30", &TInfoSkl::DNZ30},   {u"arrWspDNZ", &TInfoSkl::WspDNZ},
};

} // namespace

void explainContributionsAndTax(ExplanationText &text, const TSourceData &Source) {
    const auto check = [](bool isSet) { return isSet ? tickMark.toString() : QString(); };
    write(text, Source, contributionsAndCosts);
    write(text, Source, taxBaseByBracket);
    text.DWM(u"podOB"_s, check(Source.PO_OB));
    text.DWM(u"podPO"_s, check(Source.PO_PO));
    write(text, Source, taxAndRelief);
}

void explainComponents(ExplanationText &text, const TSourceData &Source) {
    for (const TInfoSkl &component : Source.SDArrInfoSkl)
        for (const ComponentFigure &figure : componentFigures) {
            const QString key = figure.key % QString::number(component.ISkl);
            if (const auto *count = std::get_if<int TInfoSkl::*>(&figure.value))
                text.number(key, component.**count);
            else if (const auto *part = std::get_if<double TInfoSkl::*>(&figure.value))
                text.amount(key, component.**part);
            else
                text.amount(key, component.*std::get<Money TInfoSkl::*>(figure.value));
        }
}

void explainMiddleClassRelief(ExplanationText &text, const TSourceData &Source) {
    text.amount(u"UKS"_s, Source.UKS);
    text.amount(u"P_UKS"_s, Source.P_UKS);
    text.amount(u"PodstUKS"_s, Source.PodstUKS);
    text.append(Source.UKS_wyjasnienia);
}

void explainDaysAndHours(ExplanationText &text, const TSourceData &Source) {
    const auto write = [&](const QString &name, const auto &table) {
        for (size_t row = 0; row < table.size(); ++row)
            for (size_t column = 0; column < table[row].size(); ++column)
                text.DWM(name + QString::number(row) + QString::number(column), table[row][column]);
    };
    write(u"days"_s, Source.Days);
    write(u"hours"_s, Source.Hours);
}

void explainPosting(ExplanationText &text, const TSourceData &Source, const QString &currency) {
    text.amount(u"delDieta30Oddel"_s, Source.Dieta30Oddel);
    text.amount(u"delDietaLaczna"_s, Source.DietaLaczna);
    text.number(u"delIloscDni"_s, int(Source.DietaIloscDni.toDouble()));
    text.amount(u"delDietaDzienna"_s, Source.DietaDzienna);
    text.amount(u"delDietaKurs"_s, Source.DietaKurs);
    text.DWM(u"delDietaWaluta"_s, currency);
    text.amount(u"delD30D"_s, Source.D3OD);
    text.amount(u"delDieta30Biez"_s, Source.Dieta30Biezaca);
}
