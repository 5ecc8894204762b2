#include "documents/values/common_values.h"

#include "documents/catalogue/category_sources.h"
#include "documents/documents_module.h"
#include "documents/engine/host_rows.h"
#include "documents/values/contract_tags.h"
#include "documents/values/employment_lengths.h"
#include "documents/values/position_tags.h"
#include "documents/values/record_tags.h"
#include "documents/values/template_use.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int valuesTakenMessage = 1024 + 114;

// A host may have opened few tables. A detail shows nothing before its master does.
RADOTable &opened(RADOTable &table) {
    if (table.Active())
        return table;
    if (RADOTable *master = table.MasterTable())
        opened(*master);
    table.Reopen();
    return table;
}

// Goes to the unit in which the employee works, wherever the list of units stands. False when he has none.
bool goToHisUnit(ctOps mode, RADOTable &units) {
    const QStringView link = mode == ctOddzial ? u"X_IOddzial" : mode == ctDzial ? u"X_IDzial" : u"X_IZespol";
    return units.Locate(u"X_I"_s, opened(*PDM->ZatrT).FieldByName(link).AsInteger());
}

void fillFromTable(ctOps mode, RADOTable &table, const UsedCategories &used) {
    opened(table);
    const bool isLooped = used.loops[mode];
    if ((mode == ctOddzial || mode == ctDzial || mode == ctZespol) && !goToHisUnit(mode, table) && !isLooped)
        return;
    if (mode == ctAktZatr)
        updateEmploymentLengths();
    if (!isLooped) {
        FilledRows rows;
        if (mode == ctParamNalicz && !MmDM->ParametryVisible)
            rows = {.LocateField = u"Aktywny"_s, .LocateValue = true};
        return RmlDM->SetCommonTagsValues(mode, table, used, rows);
    }
    {
        // Details follow the walk, and are to be printed as the host has chosen them.
        std::optional<HostRows> chosen;
        if (!table.MasterDetail.empty())
            chosen.emplace();
        std::optional<TableWalk> byDate;
        if (mode == ctHistoria)
            byDate.emplace(table, TableWalk::Rows{.order = u"X_IPracownik;Od"_s});
        RmlDM->SetCommonTagsValues(mode, table, used);
    }
    // What the records add has gone to the loop only. Positions of pay lists are added up, so each counts
    // once.
    if (mode != ctPozList && !table.IsEmpty())
        SetAdditionalCommonTags(mode, table, true);
}

void fill(const CategorySource &category, const UsedCategories &used, const UsedTags &tags) {
    switch (const ctOps mode = category.mode) {
    case ctListaSkl:
    case ctListaSys:
        return SetPositionSumTags(mode, tags);
    case ctUmPracaSkladWz:
    case ctUmPracaSkladWw:
        opened(*PDM->UmPracaT);
        return SetContractComponentTags(mode);
    case ctDaneDoNaliczen:
        opened(*BDM->DoNaliczT);
        return SetCalcDataComponentTags(mode);
    default:
        if (category.source == TagSource::fields)
            fillFromTable(mode, category.table(), used);
    }
}

} // namespace

void SetCommonValues(const QStringList &Lines, const ctSet &CommonTagsCollection) {
    const UsedCategories used = {.data = GetUsedCategories(Lines, CommonTagsCollection),
                                 .loops = GetLoopTables(Lines)};
    const UsedTags tags = GetUsedTags(Lines);
    const bool showsPositions = tags.contain(u"PZL_Skladniki_listy"_s);
    RmlDM->SetAdditionalCommonTags = [showsPositions](ctOps mode, RADOTable &table, bool onlyCurrent) {
        if (mode != ctPozList || showsPositions)
            SetAdditionalCommonTags(mode, table, onlyCurrent);
    };
    const Finally nextBeginsAnew(forgetPositionSums);
    const QScopedValueRollback still{PDM->DisableZatrSDataChange, true}, noBox{PDM->DisableCmbZatr, true};
    for (const CategorySource &category : categorySources())
        if (used.data[category.mode])
            fill(category, used, tags);
    sendWindowMessage(MainVar::MainFormHandle, valuesTakenMessage);
    for (const UserTableCategory &category : userTableCategories())
        if (used.data[category.mode])
            fillFromTable(category.mode, category.table, used);
}
