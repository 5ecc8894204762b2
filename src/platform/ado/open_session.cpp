#include "platform/ado/connection_string.h"
#include "platform/ado/odbc_session.h"
#include "platform/ado/odbc_settings.h"
#include "platform/ado/session.h"
#include "platform/sqlserver/run/embedded_session.h"

namespace ado {

std::unique_ptr<Session> openSession(const QString &connectionString, int timeoutSeconds) {
    const ConnectionString settings(connectionString);
    const QString source = settings.value(u"Data Source");
    // A backslash makes no folder: it stands between a real server and its instance.
    if (!source.contains(u'/'))
        return openOdbcSession(odbcSettings(settings), timeoutSeconds);
    return std::make_unique<sqlserver::EmbeddedSession>(sqlserver::EmbeddedSession::Login{
        .folder = source,
        .database = settings.value(u"Initial Catalog"),
        .user = settings.value(u"User ID"),
        .program = settings.value(u"Application Name"),
        .host = settings.value(u"Workstation ID"),
        .timeoutSeconds = timeoutSeconds,
    });
}

} // namespace ado
