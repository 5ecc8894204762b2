#include "interface/table_handles.h"

#include <algorithm>

namespace RApi {

namespace {

constexpr int queryHandlesAbove = 1'000'000;

} // namespace

RADOTable *GetTable(int Handle) {
    const std::vector<RADOTable *> &tables = RADOTable::all();
    const auto found = std::ranges::find(tables, Handle, &RADOTable::Tag);
    return Handle == 0 || found == tables.end() ? nullptr : *found;
}

// Places shift when queries or modules come and go, and a handle that was given stays.
void giveHandle(RADOTable &table, int place) {
    if (table.Tag != 0)
        return;
    while (GetTable(place))
        ++place;
    table.Tag = place;
}

void giveQueryHandle(RADOTable &query) {
    qint64 highest = queryHandlesAbove;
    for (const RADOTable *table : RADOTable::all())
        highest = std::max(highest, table->Tag);
    query.Tag = highest + 1;
}

bool isQueryHandle(int Handle) { return Handle > queryHandlesAbove; }

} // namespace RApi
