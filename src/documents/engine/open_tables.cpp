/*
 * Opens tables of the data modules together with the masters above them, and brings closed masters
 * back to the record that still shown rows belong to. It also looks up the firm of the employee's
 * employer, for which it opens the employee table first.
 */
#include "documents/engine/open_tables.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/host_rows.h"
#include "tables/record_masters.h"
#include "tables/table_module.h"

#include <algorithm>

using namespace Qt::StringLiterals;

void openWithMasters(RADOTable &table) {
    if (table.Active())
        return;
    // The climb ends at the first master that is already open, which is not reopened.
    if (RADOTable *master = table.MasterTable())
        openWithMasters(*master);
    table.Reopen();
}

void openWithMasters(std::initializer_list<RADOTable *> tables) {
    for (RADOTable *table : tables)
        openWithMasters(*table);
}

void openMastersOfShownRows() {
    for (const RADOTable *master : {&*PDM->ZatrT, &*PDM->PracownikT}) { // the upper one opens the lower one
        if (master->Active())
            continue;
        const std::vector<RADOTable *> tables = tablesOfAllModules();
        const auto shown = std::ranges::find_if(tables, [master](const RADOTable *table) {
            return table->Active() && table->MasterTable() == master && table->HasRecords();
        });
        // With no open detail that has records, nothing tells which row is meant, and the master
        // is left closed.
        if (shown == tables.end())
            continue;
        const HostRows hostRows;
        locateMastersOf(**shown, (*shown)->FieldByName((*shown)->PrimaryKeyField).AsInteger());
    }
}

std::optional<int> firmOfEmployer() {
    if (!MainVar::mainPracAsFirm)
        return {};
    openWithMasters(*PDM->PracownikT);
    const int employer = PDM->PracownikT[u"X_IPracodawcy"].AsInteger();
    const int firm = BDM->LkPracodawcyT->Lookup(u"X_I"_s, employer, u"X_IFirma"_s, true).toInt();
    // A lookup value that converts to 0 counts as no firm.
    return firm == 0 ? std::nullopt : std::optional(firm);
}
