#pragma once

#include "platform/ado/session.h"

namespace ado {

// A session on a real server. The connection string is ODBC's: see odbcSettings.
std::unique_ptr<Session> openOdbcSession(const QString &odbcConnectionString, int timeoutSeconds);

} // namespace ado
