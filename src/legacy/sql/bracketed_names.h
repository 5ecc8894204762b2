#pragma once

#include <QString>

// For statements that are in the server's own SQL already, but for their names in brackets.
QString OracleQuery(const QString &Query);
QString DB2Query(const QString &Query);
