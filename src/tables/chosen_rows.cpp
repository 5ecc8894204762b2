#include "tables/chosen_rows.h"

#include "platform/dataset/component.h"
#include "tables/rado_table.h"

#include <algorithm>
#include <vector>

namespace {

struct ChosenRow {
    ComponentPointer<RADOTable> table;
    Variant key;
};
std::vector<ChosenRow> chosenRows;

Variant keyOfRow(const RADOTable &table) {
    const TField *const key = table.FindField(table.PrimaryKeyField);
    return key ? key->Value() : Variant();
}

bool hangsOn(const RADOTable *table, const RADOTable &master) {
    constexpr int deepest = 10; // a table that users linked to itself has no end
    for (int depth = 0; table && depth < deepest; ++depth, table = table->MasterTable())
        if (table == &master)
            return true;
    return false;
}

} // namespace

void noteChosenRow(RADOTable &table) {
    if (isOnChosenRow(table)) // so its details have not moved either
        return;
    std::erase_if(chosenRows,
                  [&table](const ChosenRow &row) { return !row.table || hangsOn(row.table, table); });
    chosenRows.push_back({&table, keyOfRow(table)});
}

bool isOnChosenRow(const RADOTable &table) {
    return std::ranges::any_of(chosenRows, [&table](const ChosenRow &row) {
        return row.table == &table && !row.key.isNull() && row.key == keyOfRow(table);
    });
}
