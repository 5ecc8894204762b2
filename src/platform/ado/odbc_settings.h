#pragma once

#include "platform/ado/connection_string.h"

namespace ado {

// The ODBC connection string that tells FreeTDS what an OLE DB one says.
QString odbcSettings(const ConnectionString &settings);

// "Name={value}". No value may end early and bring a setting of its own: one that could is refused.
QString odbcEntry(QStringView name, const QString &value);

} // namespace ado
