#include "personnel/pay_answers/calculation_values.h"

#include "foundation/dates/calendar_dates.h"
#include "hr/administration_module.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/component_values.h"

using namespace Qt::StringLiterals;

CalculationValues::LatestFirst CalculationValues::readCalculationRows() {
    constexpr int itemsOfRow = 50;
    RADOTable &table = *BDM->DoNaliczT;
    if (table.Active() && !table.Waits()) // else it is about to be read anyway
        table._Requery(false, false, false);
    LatestFirst rows;
    for (const auto &row : DetailRows(table, u"OdDaty DESC, X_I DESC"_s)) {
        rows.push_back(
            {row[u"OdDaty"].toDateTime(), row[u"DoDaty"].toDateTime(), row[u"X_IGrupaDN"].toInt() != 0, {}});
        for (int slot = 1, count = std::min(row[u"X_SkladnikCount"].toInt(), itemsOfRow); slot <= count;
             ++slot)
            rows.back().amounts.emplace_back(row.valueByName(numberedColumn(u"X_ISkl%1", slot)).toInt(),
                                             row.valueByName(numberedColumn(u"Skl%1", slot)).toDouble());
    }
    return rows;
}

std::shared_ptr<const CalculationValues::LatestFirst> CalculationValues::calculationRows(int employment) {
    if (employment != ZatrT[u"X_I"].AsInteger())
        refuseOtherEmployment();
    return keptRows.get(employment, readCalculationRows);
}

double CalculationValues::SkladnikZDanDoNalicz(int ISkladnik, int IZatrudnienie, TDateTime OdDaty,
                                               TDateTime DoDaty) {
    const auto rows = calculationRows(IZatrudnienie);
    double ofGroups = 0;
    for (const CalculationRow &row : *rows) {
        if (!CommonPeriods(row.from, row.to, OdDaty, DoDaty))
            continue;
        const auto item = std::ranges::find(row.amounts, ISkladnik, &std::pair<int, double>::first);
        if (!row.ofGroup)
            return item != row.amounts.end() ? item->second : ofGroups;
        if (item != row.amounts.end())
            ofGroups += item->second;
    }
    return ofGroups;
}

double CalculationValues::SkladnikZDanDoNaliczWgKodu(kodOps kod, warOps warunek, int value, int IZatrudnienie,
                                                     TDateTime OdDaty, TDateTime DoDaty, bool Przyzn) {
    const auto rows = calculationRows(IZatrudnienie);
    if (!Przyzn)
        LDM->SklPrzyzn.clear();
    const auto latest = std::ranges::find_if(
        *rows, [&](const CalculationRow &row) { return CommonPeriods(row.from, row.to, OdDaty, DoDaty); });
    if (latest == rows->end() || kod != kodWPC || warunek != warEqual)
        return 0;
    const ComponentDefinitions definitions = MmDM->components();
    double sum = 0;
    for (const auto &[id, amount] : latest->amounts) {
        const ComponentDefinition *component = definitions.find(id);
        if (!component || component->Kod_WPC != value || (Przyzn && !LDM->CheckPrzyzn(id)))
            continue;
        sum += amount;
        if (!Przyzn && amount > 0)
            LDM->SklPrzyzn.push_back(id);
    }
    return sum;
}
