/*
 * Finds tables in RADOTable's list, a users' table by its definition's number and a system
 * register by its outward name.
 */
#include "main/user_definitions/user_table_names.h"

#include "tables/rado_table.h"

#include <algorithm>

RADOTable *userTableOfDefinition(int number) {
    // The closing underscore keeps number 1 from matching UserTable_12_.
    const QString prefix = userTablePrefix + QString::number(number) + u'_';
    const auto &tables = RADOTable::all();
    const auto found =
        std::ranges::find_if(tables, [&](const RADOTable *table) { return table->Name.startsWith(prefix); });
    return found == tables.end() ? nullptr : *found;
}

bool isNameOfRegister(const QString &outwardName) {
    const RADOTable *found = RADOTable::FindTableByName(outwardName);
    return found && !found->Name.startsWith(userTablePrefix);
}
