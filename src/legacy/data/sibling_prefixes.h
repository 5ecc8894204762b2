#pragma once

#include <QString>

// What the names of a sibling program's tables begin with; empty for a program without such a prefix.
QString GetSqlPrefix(const QString &ProgramName);
