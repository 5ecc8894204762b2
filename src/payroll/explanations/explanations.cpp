#include "payroll/explanations/explanations.h"

#include "foundation/rx_memory_data.h"
#include "hr/trips_module.h"
#include "main/firms/current_firm.h"
#include "payroll/explanations/explanation_groups.h"
#include "payroll/explanations/explanation_text.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// What the average was made of, as the sums noted it.
void explainLeaveBase(ExplanationText &text) {
    auto &amounts = *MmDM->PodstUrlT;
    if (!amounts.Active())
        return;
    int count = 0;
    for (amounts.First(); !amounts.Eof(); amounts.Next()) {
        const Money amount = amounts[u"Kwota"].AsCurrency();
        if (amount == Money())
            continue;
        const QString key = u"urlPODST_"_s + QString::number(++count);
        text.DWM(key + u"_R"_s, amounts[u"Rodzaj"].AsString());
        text.DWM(key + u"_M"_s, amounts[u"Mode"].AsString());
        text.DWM(key + u"_L"_s, amounts[u"X_IListy"].AsString());
        text.hundredths(key + u"_K"_s, amount.toDouble());
    }
    text.number(u"urlPODST_Count"_s, count);
}

QString currencyName(int currency) {
    const QString name = JDM->WalutyT->Lookup(u"X_I"_s, currency, u"NAZWA"_s).toString();
    return name.isEmpty() ? u"PLN"_s : name;
}

} // namespace

void Explanations::ZapamWyjasnienia(bool Mode) {
    const bool ofPosition = Mode;
    if (!ofPosition && dtmTabele->tblKartUrl->Editing())
        dtmTabele->tblKartUrl[u"WYJ"].SetAsString(explanationOfLeave());
    else if (ofPosition && currentFirmValue(u"RemExpl").toBool())
        storeForPosition(explanationOf(ofPosition));
}

QString Explanations::explanationOf(bool ofPosition) {
    const TSourceData &Source = Compiler.Source;
    const auto explains = [&](int field, int averagedMonth) {
        return !ofPosition || (Compiler.IstniejePole(field) && averagedMonth > 0);
    };
    ExplanationText text;
    if (ofPosition) {
        explainContributionsAndTax(text, Source);
        explainComponents(text, Source);
    }
    if (explains(SysField::TDnUrlWyp, Source.UW.AKTM)) {
        explainLeavePay(text, Source);
        explainLeaveBase(text);
    }
    if (explains(SysField::TDnUrlWyp, Source.UWPoz.AKTM))
        explainLeavePayOfCurrentMonth(text, Source);
    if (explains(SysField::TDnEkwiwUrl, Source.EU.AKTM))
        explainLeaveEquivalent(text, Source);
    if (!ofPosition || Compiler.IstniejePole(SysField::TUlgaKlasaSr))
        explainMiddleClassRelief(text, Source);
    if (ofPosition) {
        GetDaysAndHours();
        explainDaysAndHours(text, Source);
    }
    if (!ofPosition ||
        Compiler.hasAnyField({SysField::T_DnUrlWyp, SysField::TSrGodzUrlTym, SysField::TSrGodzEkwTym}))
        explainTemporaryWork(text, Source);
    if (ofPosition && Source.IsOddel)
        explainPosting(text, Source, currencyName(Source.DietaWaluta));
    return text.text();
}

// Past PozListExT, which may show another position: one row is written for each position that is computed.
void Explanations::storeForPosition(const QString &explanation) {
    const SqlParameters row = {{u"Text"_s, explanation}, {u"Position"_s, PozListT[u"X_I"].AsInteger()}};
    if (changeRows(u"UPDATE EXPOZLIST SET [Wyjasnienia]=:Text WHERE [X_IPozListy]=:Position"_s, row) == 0)
        changeRows(u"INSERT INTO EXPOZLIST ([Wyjasnienia],[X_IPozListy]) VALUES (:Text,:Position)"_s, row);
}
