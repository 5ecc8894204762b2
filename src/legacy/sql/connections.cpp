// The ways to DB2 and Oracle, over the ODBC drivers that a site registers under these two names.

#include "legacy/sql/connections.h"

#include "foundation/main_var.h"
#include "legacy/sql/rewriting_session.h"
#include "platform/ado/odbc_plain_session.h"
#include "platform/ado/odbc_settings.h"
#include "platform/ado/providers.h"
#include "platform/system/exception.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;
using ado::ConnectionString;
using ado::odbcEntry;

namespace {

QString joined(const QStringList &entries) { return entries.join(u';') + u';'; }

std::unique_ptr<ado::Session> openDb2(const ConnectionString &settings, int timeoutSeconds) {
    return rewritingSession(db2Dialect(), ado::openPlainOdbcSession(db2Settings(settings), timeoutSeconds));
}

std::unique_ptr<ado::Session> openOracle(const ConnectionString &settings, int timeoutSeconds) {
    return rewritingSession(oracleDialect(),
                            ado::openPlainOdbcSession(oracleSettings(settings), timeoutSeconds));
}

// Where a host has named no kind of server that there is, every connection tells so.
class NoServer final : public SqlDialect {
    QString problem() const override { return u"Nieznany rodzaj bazy danych"_s; }
    QString standingConnection(const QString &) const override { fail(); }
    QString administrativeConnection(const QString &) const override { fail(); }
    [[noreturn]] void fail() const { throw DatabaseError(problem()); }
};

const bool providersAreKnown = [] {
    ado::setProvider(u"IBMDADB2.1"_s, openDb2);
    ado::setProvider(u"OraOLEDB.Oracle.1"_s, openOracle);
    return true;
}();

} // namespace

bool LocalSQLServer() {
    const QString &server = MainVar::mainSQLServer;
    return server.startsWith(computerName(), Qt::CaseInsensitive) ||
           server.startsWith(u"(local)", Qt::CaseInsensitive) || server.startsWith(u'.');
}

QString db2Settings(const ConnectionString &settings) {
    const QString place = settings.value(u"Location");
    // Statements name a table with its schema, and its columns with the table alone. Memos and pictures
    // travel as ODBC's long types, which end at 32 KB there unless they stand for large objects.
    QStringList entries = {u"Driver=DB2;Protocol=TCPIP;CurrentSchema=SYSTEM;LongDataCompat=1"_s,
                           odbcEntry(u"Database", settings.value(u"Data Source")),
                           odbcEntry(u"Hostname", place.section(u':', 0, 0))};
    if (place.contains(u':'))
        entries += odbcEntry(u"Port", place.section(u':', 1));
    return joined(entries << odbcEntry(u"UID", settings.value(u"User ID"))
                          << odbcEntry(u"PWD", settings.value(u"Password")));
}

QString oracleSettings(const ConnectionString &settings) {
    return joined({u"Driver=Oracle"_s, odbcEntry(u"DBQ", settings.value(u"Data Source")),
                   odbcEntry(u"UID", settings.value(u"User ID")),
                   odbcEntry(u"PWD", settings.value(u"Password"))});
}

const SqlDialect &dialectOfKind(int databaseKind) {
    static const NoServer none;
    switch (databaseKind) {
    case 1:
        return sqlServerDialect(1);
    case 2:
        return db2Dialect();
    case 3:
        return oracleDialect();
    default:
        return none;
    }
}
