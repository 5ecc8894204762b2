#include "documents/engine/open_tables.h"

#include "tables/rado_table.h"

void openWithMasters(RADOTable &table) {
    if (table.Active())
        return;
    if (RADOTable *master = table.MasterTable())
        openWithMasters(*master);
    table.Reopen();
}

void storeNewRow(RADOTable &table) {
    if (table.State() == TDataSetState::Insert)
        table.Post();
}
