#pragma once

#include <QString>

class RADOTable;

// The component of a users' table is "UserTable_<number of its definition>_<name in the database>".
inline const QString userTablePrefix = QStringLiteral("UserTable_");
RADOTable *userTableOfDefinition(int number); // none before a firm is connected

// Rules and hosts find the system's registers by outward names, so no users' table may bear one of them.
bool isNameOfRegister(const QString &outwardName);
