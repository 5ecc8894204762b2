#include "tables/table_walk.h"

#include "platform/system/finally.h"
#include "tables/rado_table.h"

TableWalk::TableWalk(RADOTable &table) : TableWalk(table, {}) {}

TableWalk::TableWalk(RADOTable &table, const Rows &rows) : table(table), detailsFollow(rows.detailsFollow) {
    if (!table.Active())
        table.Reopen();
    if (detailsFollow)
        table.DisableLFormBMRmF(rows.filter, rows.condition);
    else
        table.DisableLFormAll(rows.filter, rows.condition);
    if (rows.order.isEmpty())
        return;
    try {
        table.SetSort(rows.order);
        sorted = true;
    } catch (...) {
        giveBack();
        throw;
    }
}

// As with Finally, an error that is on its way stays the one that is reported.
TableWalk::~TableWalk() noexcept(false) {
    try {
        giveBack();
    } catch (...) {
        if (std::uncaught_exceptions() <= errorsBefore)
            throw;
    }
}

void TableWalk::giveBack() {
    const Finally reattach([this] { detailsFollow ? table.EnableLFormBMRmF() : table.EnableLFormAll(); });
    if (sorted)
        table.RestoreSort();
}
