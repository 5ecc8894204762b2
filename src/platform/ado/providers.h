#pragma once

#include "platform/ado/connection_string.h"
#include "platform/ado/session.h"

#include <functional>

namespace ado {

// The ways to servers other than SQL Server, by the OLE DB provider that a connection string names.
using SessionOpener =
    std::function<std::unique_ptr<Session>(const ConnectionString &settings, int timeoutSeconds)>;

// A later opener of the same provider takes its place; gives the former one.
SessionOpener setProvider(const QString &name, SessionOpener opener);

} // namespace ado
