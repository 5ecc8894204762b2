#include "hr/pay_inputs/periodic_components.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "hr/pay_inputs/data_periods.h"
#include "hr/pay_inputs/periodic_amounts.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/component_average.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_month.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime employedFrom() { return PDM->ZatrT[u"WOd"].AsDateTime(); }

std::vector<PeriodicAmount> readAmounts(const RADOTable &table, int employment) {
    std::vector<PeriodicAmount> amounts;
    for (const auto &row : DetailRows::fromServer(table, u"Od, X_I"_s, employment))
        amounts.push_back({.component = row[u"X_ISkladnik"].toInt(),
                           .from = row[u"Od"].toDateTime(),
                           .to = row[u"Do"].toDateTime(),
                           .amount = row[u"Kwota"].toMoney()});
    return amounts;
}

Money amountInPeriod(std::span<const PeriodicAmount> amounts, int component, TDateTime from, TDateTime to) {
    constexpr double daysOfMonth = 30;
    if (const auto definition =
            MainVar::mainAveCounting && component > 0 ? MmDM->component(component) : nullptr)
        if (const CardTime time = cardTimeFor(definition->Kod_USR)) {
            const bool byMonth = definition->Kod_USR == byThirtyDays;
            const PeriodicAverage average = {time, byMonth ? std::optional(daysOfMonth) : std::nullopt};
            if (const auto found = averageAmount(amounts, component, from, to, average))
                return *found;
        }
    return latestAmount(amounts, component, from, to);
}

} // namespace

PeriodicComponents::PeriodicComponents() {
    tblSkladOkr->OnNewRecord = handler(this, &PeriodicComponents::tblSkladOkrNewRecord);
    tblSkladOkr->BeforePost = [this](TDataSet &) {
        BDM->abortWhenClosed(u"SkladOkr"_s, *tblSkladOkr, u"Od");
    };
    tblSkladOkr[u"Od"].OnValidate = [](TField &from) {
        if (const TDateTime employed = employedFrom(); from.AsDateTime() < employed)
            Lib::RaiseException(u"Data początkowa mniejsza od daty zatrudnienia. Wpisz np. "_s +
                                dateToStr(employed));
    };
    tblSkladOkr[u"Od"].OnChange = [this](TField &from) {
        TField &to = tblSkladOkr[u"Do"];
        if (to.AsDateTime() != 0 && to.AsDateTime() < from.AsDateTime())
            to.SetAsDateTime(CardMonth::of(from.AsDateTime()).last());
    };
    tblSkladOkr[u"Do"].OnValidate = [this](TField &to) {
        if (to.AsDateTime() != 0 && to.AsDateTime() < tblSkladOkr[u"Od"].AsDateTime())
            Lib::RaiseException(u"Data początkowa większa od daty końcowej"_s);
    };
}

// Behind the last row, for the same component; a copy has one.
void PeriodicComponents::tblSkladOkrNewRecord() {
    const auto last = selectRows(
        u"SELECT TOP 1 [Do], [X_ISkladnik] FROM SKLAD_OKR WITH (NOLOCK) WHERE [X_IHistoria]=:Employment "
        u"ORDER BY [Od] DESC, [Do] DESC"_s,
        {{u"Employment"_s, worktime::employment()}});
    const TDataSet &row = *last;
    const DataPeriod period =
        nextPeriodicMonth(row[u"Do"].AsDateTime(), employedFrom(), MainVar::mainCurDate);
    tblSkladOkr[u"Od"].SetAsDateTime(period.from);
    tblSkladOkr[u"Do"].SetAsDateTime(period.to);
    if (TField &component = tblSkladOkr[u"X_ISkladnik"]; component.IsNull())
        component.SetAsInteger(row[u"X_ISkladnik"].AsInteger());
}

// --- For pay lists, contracts and the base of benefits

std::shared_ptr<const PeriodicComponents::Amounts> PeriodicComponents::amountsOf(int employment) {
    if (employment != worktime::employment())
        refuseOtherEmployment();
    return kept.get(employment, [&] { return readAmounts(*tblSkladOkr, employment); });
}

Money PeriodicComponents::SkladnikOkresowy(int ISkladnik, int IZatrudnienie, TDateTime OdDaty,
                                           TDateTime DoDaty) {
    return amountInPeriod(*amountsOf(IZatrudnienie), ISkladnik, OdDaty, DoDaty);
}

Money PeriodicComponents::SkladnikOkresowyWgKodu(kodOps kod, warOps, int value, int IZatrudnienie,
                                                 TDateTime OdDaty, TDateTime DoDaty, bool Przyzn) {
    if (!Przyzn)
        LDM->SklPrzyzn.clear();
    const auto amounts = amountsOf(IZatrudnienie);
    Money sum;
    if (kod == kodRSK)
        for (const ComponentDefinition &component : MmDM->components())
            if (component.Kod_RSK == value)
                sum += amountInPeriod(*amounts, component.X_I, OdDaty, DoDaty);
    return sum;
}
