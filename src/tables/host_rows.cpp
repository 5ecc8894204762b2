#include "tables/host_rows.h"

#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int deepest = 10; // a table that users linked to itself has no end

int depthOf(const RADOTable &table) {
    int depth = 0;
    for (const RADOTable *master = table.MasterTable(); master && depth < deepest;
         master = master->MasterTable())
        ++depth;
    return depth;
}

bool follows(const RADOTable &table, const RADOTable &master) {
    const RADOTable *above = table.MasterTable();
    for (int depth = 0; above && above != &master && depth < deepest; ++depth)
        above = above->MasterTable();
    return above == &master;
}

QString unsavedRowText(const RADOTable &table) {
    return u"Najpierw zapisz lub anuluj zmiany w tabeli "_s +
           (table._OutTableName.isEmpty() ? table.TableName : table._OutTableName);
}

} // namespace

RowPositions::RowPositions() {
    note([](const RADOTable &) { return true; });
}

RowPositions::RowPositions(const RADOTable &master) {
    note([&](const RADOTable &table) { return follows(table, master); });
}

void RowPositions::note(const std::function<bool(const RADOTable &)> &isWanted) {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active() && isWanted(*table))
            rows.push_back({table, table->positionWithoutReading()});
    std::ranges::stable_sort(rows, {}, [](const Row &row) { return depthOf(*row.table); });
}

void RowPositions::restore() const {
    for (const Row &row : rows)
        try {
            if (row.table && row.table->Active())
                row.table->returnWithoutReading(row.position);
        } catch (const Exception &) {
        }
}

void HostRows::keepEntries() {
    for (RADOTable *table : RADOTable::all())
        if (table->Editing() && table->RefusalToLeave.isEmpty()) {
            table->RefusalToLeave = unsavedRowText(*table);
            entered.emplace_back(table);
        }
}

HostRows::~HostRows() {
    positions.restore();
    for (RADOTable *table : entered)
        if (table)
            table->RefusalToLeave.clear();
}

void refuseUnsavedRow(const RADOTable &table) {
    if (table.State() == TDataSetState::Insert)
        throw Exception(unsavedRowText(table));
}
