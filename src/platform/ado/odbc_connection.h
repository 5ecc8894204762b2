#pragma once

#include "platform/ado/odbc_handle.h"
#include "platform/ado/session.h"

namespace ado {

// A line to a server, open while this lives. The server rolls back what it leaves open.
class OdbcConnection {
public:
    OdbcConnection(const QString &connectionString, int timeoutSeconds, OdbcText text);
    ~OdbcConnection() { SQLDisconnect(connection); }

    const OdbcHandle &handle() const { return connection; }

    std::vector<Result> send(const QString &batch, int timeoutSeconds,
                             std::span<Parameter> parameters = {}) const;

private:
    const OdbcText text;
    OdbcHandle environment{SQL_HANDLE_ENV}, connection{SQL_HANDLE_DBC, environment};
};

} // namespace ado
