#pragma once

#include <QString>

// The component of a users' table is "UserTable_<number of its definition>_<name in the database>".
inline const QString userTablePrefix = QStringLiteral("UserTable_");

// Rules and hosts find the system's registers by outward names, so no users' table may bear one of them.
bool isNameOfRegister(const QString &outwardName);
