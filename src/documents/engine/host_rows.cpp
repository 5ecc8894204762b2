#include "documents/engine/host_rows.h"

#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

#include <algorithm>

namespace {

int depthOf(const RADOTable &table) {
    int depth = 0;
    for (const RADOTable *master = table.MasterTable(); master && depth < 10; master = master->MasterTable())
        ++depth;
    return depth;
}

} // namespace

HostRows::HostRows() {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active())
            rows.push_back({table, table->positionWithoutReading()});
    std::ranges::stable_sort(rows, {}, [](const Row &row) { return depthOf(*row.table); });
}

HostRows::~HostRows() {
    for (const Row &row : rows)
        try {
            if (row.table->Active())
                row.table->returnWithoutReading(row.bookmark);
        } catch (const Exception &) { // a row that is gone hides no error of the rendering
        }
}
