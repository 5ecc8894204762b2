#include "platform/ado/odbc_session.h"
#include "platform/ado/odbc_settings.h"
#include "platform/ado/providers.h"
#include "platform/sqlserver/run/embedded_session.h"

#include <utility>

namespace ado {

namespace {

std::map<QString, SessionOpener> &providers() {
    static std::map<QString, SessionOpener> byName; // in capitals
    return byName;
}

} // namespace

SessionOpener setProvider(const QString &name, SessionOpener opener) {
    return std::exchange(providers()[name.toUpper()], std::move(opener));
}

std::unique_ptr<Session> openSession(const QString &connectionString, int timeoutSeconds) {
    const ConnectionString settings(connectionString);
    // First, as other servers' data sources may hold a "/" too.
    if (const auto own = providers().find(settings.value(u"Provider").toUpper());
        own != providers().end() && own->second)
        return own->second(settings, timeoutSeconds);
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
