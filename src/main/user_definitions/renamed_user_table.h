#pragma once

#include <QString>

// Definitions and the groups' rights know a users' table by its outward name. When that changes, they follow:
// else the table would lose its fields and triggers, and be open to groups that were barred from it.
//
// A firm that keeps definitions or rights of its own is reached only while it is connected.
void followNewName(const QString &former, const QString &name); // both in capitals
