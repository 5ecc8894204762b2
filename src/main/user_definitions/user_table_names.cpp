#include "main/user_definitions/user_table_names.h"

#include "tables/rado_table.h"

bool isNameOfRegister(const QString &outwardName) {
    const RADOTable *found = RADOTable::FindTableByName(outwardName);
    return found && !found->Name.startsWith(userTablePrefix);
}
