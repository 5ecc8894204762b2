/*
 * Notes the current row of open tables and puts them back on it when the object is destroyed. The
 * constructors differ only in the tables they choose, and keep fills the list that the destructor
 * goes through.
 */
#include "documents/engine/host_rows.h"

#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

#include <algorithm>

namespace {

constexpr int deepest = 10; // a table that users linked to itself has no end

int depthOf(const RADOTable &table) {
    int depth = 0;
    for (const RADOTable *master = table.MasterTable(); master && depth < deepest;
         master = master->MasterTable())
        ++depth;
    return depth;
}

// The search begins above the table, so the master itself isn't among those that follow it, unless
// it is linked back to itself.
bool follows(const RADOTable &table, const RADOTable &master) {
    const RADOTable *above = table.MasterTable();
    for (int depth = 0; above && above != &master && depth < deepest; ++depth)
        above = above->MasterTable();
    return above == &master;
}

} // namespace

HostRows::HostRows() {
    keep([](const RADOTable &) { return true; });
}

HostRows::HostRows(const RADOTable &master) {
    keep([&](const RADOTable &table) { return follows(table, master); });
}

void HostRows::keep(const std::function<bool(const RADOTable &)> &isWanted) {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active() && isWanted(*table))
            rows.push_back({table, table->positionWithoutReading()});
    // Putting a master back after its detail could move the detail again.
    std::ranges::stable_sort(rows, {}, [](const Row &row) { return depthOf(*row.table); });
}

HostRows::~HostRows() {
    // The try is inside the loop, so one row that can't be found doesn't keep the other tables
    // from theirs.
    for (const Row &row : rows)
        try {
            if (row.table->Active())
                row.table->returnWithoutReading(row.bookmark);
        } catch (const Exception &) { // a row that is gone hides no error of the rendering
        }
}
