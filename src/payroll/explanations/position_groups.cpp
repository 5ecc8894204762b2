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

constexpr Amount healthInsurance[] = {
    {u"kcPZ", &PositionExplanation::KC_PZ},     {u"kcPD", &PositionExplanation::KC_PD},
    {u"kcKP", &PositionExplanation::KC_KP},     {u"kcKO", &PositionExplanation::KC_KO},
    {u"kcPZS", &PositionExplanation::KC_PZS},   {u"kcPDS", &PositionExplanation::KC_PDS},
    {u"kcKCS", &PositionExplanation::KC_KCS},   {u"kcKOS", &PositionExplanation::KC_KOS},
    {u"kcKCSO", &PositionExplanation::KC_KCSO}, {u"kcKOSO", &PositionExplanation::KC_KOSO},
    {u"kcKC1", &PositionExplanation::KC_KC1},   {u"kcKC2", &PositionExplanation::KC_KC2},
    {u"kcPO", &PositionExplanation::KC_PO},     {u"kcKC", &PositionExplanation::KC_KC},
    {u"kcKCN", &PositionExplanation::KC_KCN},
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
    const auto contribution = [&](const QString &key, const ExplainedContribution &explained) {
        text.amount(key + u'P', explained.P);
        text.amount(key + u'S', explained.S);
        text.amount(key + u"PS"_s, explained.PS);
        text.amount(key + u"SS"_s, explained.SS);
        text.amount(key + u"SKL"_s, explained.SKL);
    };
    contribution(u"sklez"_s, Source.EZ);
    contribution(u"sklrz"_s, Source.RZ);
    contribution(u"sklwz"_s, Source.WZ);
    contribution(u"sklep"_s, Source.EP);
    contribution(u"sklrp"_s, Source.RP);
    contribution(u"sklcp"_s, Source.CP);
    text.amount(u"sklcpSKLO"_s, Source.CP_OGR);
    contribution(u"sklfp"_s, Source.FP);
    contribution(u"sklfg"_s, Source.FG);
    write(text, Source, healthInsurance);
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
