#pragma once

#include <QString>

#include <functional>

// Definitions and the groups' rights know a users' table by its outward name. When that changes, they follow:
// else the table would lose its fields and triggers, and be open to groups that were barred from it.
//
// A firm that keeps definitions or rights of its own is reached only while it is connected.
void followNewName(const QString &former, const QString &name); // both in capitals

// Templates of papers know it by the name as it is written.
void followNewNameInLoops(const QString &former, const QString &name);

class RADOTable;

// The rows of TBRIGHTS about a table, one after the other: through the component, as each carries a checksum.
void changeRightsTo(const QString &outwardTable, bool common,
                    const std::function<void(RADOTable &rights)> &change);
// The filters of all tables. Changed gives what one is from now on.
void changeFiltersOfRights(
    bool common, const std::function<QString(const QString &outwardTable, const QString &filter)> &changed);
