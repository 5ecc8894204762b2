#pragma once

#include "platform/ado/connection_string.h"

namespace ado {

// The ODBC connection string that tells FreeTDS what an OLE DB one says.
QString odbcSettings(const ConnectionString &settings);

} // namespace ado
