#pragma once

#include "platform/ado/session.h"

namespace ado {

// A session on a server that has its own SQL: it sends what it is given, one statement at a time, and leaves
// transactions to ODBC. Its columns have no origins.
std::unique_ptr<Session> openPlainOdbcSession(const QString &odbcConnectionString, int timeoutSeconds);

} // namespace ado
