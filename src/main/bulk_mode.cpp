#include "main/bulk_mode.h"

#include <QScopeGuard>

namespace {

bool isWorkCard(const RADOTable &table) { return table.Name == u"tblKartaPracy"; }

// Bulk work uses the query texts of these two, also while they are closed.
bool needsQueryText(const RADOTable &table) { return table.Name == u"ListaT" || table.Name == u"NPrzelewT"; }

void enterBulkMode(RADOTable &table) {
    table.DisableMasterDetail = true;
    const auto followAgain = qScopeGuard([&] { table.DisableMasterDetail = false; });
    table.SetDisableScrollEvents(true);
    if (needsQueryText(table) && !table.Active() && table.BeforeOpen)
        table.BeforeOpen(table);
    table.DisableLFormBMRmF({}, {});
    if (isWorkCard(table))
        table.DisableControls();
    table.SetSort(table.OriginIndexFieldNames);
}

void leaveBulkMode(RADOTable &table) {
    table.RestoreSort();
    if (isWorkCard(table))
        table.EnableControls();
    table.EnableLFormBMRmF();
    table.SetDisableScrollEvents(false);
}

} // namespace

void BulkMode::AllDisableLFormBM() {
    PPMainHandle = 0;
    for (RADOTable *table : tablesOfAllModules())
        enterBulkMode(*table);
}

void BulkMode::AllEnableLFormBM() {
    for (RADOTable *table : tablesOfAllModules())
        leaveBulkMode(*table);
    PPMainHandle = _PPMainHandle;
}

void BulkMode::SetLocalCreateToFalse() {
    for (RADOTable *table : tablesOfAllModules())
        table->NoLocalCreate = false;
}
