#include "documents/values/common_values.h"

#include "documents/catalogue/category_sources.h"
#include "documents/documents_module.h"
#include "documents/engine/host_rows.h"
#include "documents/values/template_use.h"
#include "foundation/main_var.h"
#include "hr/general_module.h"
#include "payroll/pay_component_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int valuesTakenMessage = 1024 + 114;

// A host may have opened few tables. A detail shows nothing before its master does.
void openWithMasters(RADOTable &table) {
    if (table.Active())
        return;
    if (RADOTable *master = table.MasterTable())
        openWithMasters(*master);
    table.Reopen();
}

// Whom the printed employment belongs to, wherever the lists of units stand.
void goToUnitOfEmployment(RADOTable &units, QStringView link) {
    openWithMasters(*PDM->ZatrT);
    units.Locate(u"X_I"_s, PDM->ZatrT->FieldByName(link).AsInteger());
}

void fill(ctOps mode, RADOTable &table, const UsedCategories &used) {
    // A walk over a master takes its details along, and the rows on which they stood are to be printed too.
    std::optional<HostRows> details;
    openWithMasters(table);
    if (used.loops[mode] && !table.MasterDetail.empty())
        details.emplace();
    FilledRows rows;
    switch (mode) {
    case ctOddzial:
        goToUnitOfEmployment(table, u"X_IOddzial");
        break;
    case ctDzial:
        goToUnitOfEmployment(table, u"X_IDzial");
        break;
    case ctZespol:
        goToUnitOfEmployment(table, u"X_IZespol");
        break;
    case ctParamNalicz:
        if (!MmDM->ParametryVisible)
            rows = {.LocateField = u"Aktywny"_s, .LocateValue = true};
        break;
    default:
        break;
    }
    RmlDM->SetCommonTagsValues(mode, table, used, rows);
}

} // namespace

void SetCommonValues(const QStringList &Lines, const ctSet &CommonTagsCollection) {
    const UsedCategories used = {.data = GetUsedCategories(Lines, CommonTagsCollection),
                                 .loops = GetLoopTables(Lines)};
    const QScopedValueRollback still{PDM->DisableZatrSDataChange, true}, noBox{PDM->DisableCmbZatr, true};
    for (const CategorySource &category : categorySources())
        if (used.data[category.mode] && category.source == TagSource::fields)
            fill(category.mode, category.table(), used);
    sendWindowMessage(MainVar::MainFormHandle, valuesTakenMessage);
    for (const UserTableCategory &category : userTableCategories())
        if (used.data[category.mode])
            fill(category.mode, category.table, used);
}
