/*
 * Replaces procedures, views and functions on the server from scripts held in memory. Entries are
 * added first and their scripts filled in; install then takes those of one database in the order
 * of adding, and replace drops and creates each in a transaction of its own, so that one failure
 * doesn't undo the others.
 */
#include "foundation/stored_proc.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "foundation/trace.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int scriptTimeout = 60; // seconds

// For firm 12 "dane_0" becomes "dane_12". "<BIN>" is replaced without a dot at the end, so the
// script writes its own, as in "<BIN>.USERS".
QString scriptOf(const ServerObjects::Entry &entry) {
    QString script = entry.SQL.join(u"\r\n"_s);
    if (!entry.Bin)
        script = MyStrExchange(script, u"dane_0"_s, u"dane_%1"_s.arg(MainVar::mainFirmaIde));
    return MyStrExchange(script, u"<BIN>"_s, commonDatabaseName() + u".dbo"_s);
}

} // namespace

// The script starts empty, and an entry installed that way only drops its object.
int ServerObjects::add(const QString &name, bool bin) {
    entries.push_back({name, {}, bin});
    return int(entries.size()) - 1;
}

ServerObjects::Failures ServerObjects::install(bool bin) const {
    Failures failed;
    for (const Entry &entry : entries) {
        if (entry.Bin != bin)
            continue;
        try {
            replace(entry);
        } catch (const Exception &failure) {
            failed.push_back({entry.Name, failure.message(), entry.byUser});
            WriteDebugLine(entry.Name + u": "_s + failure.message());
        }
    }
    return failed;
}

void ServerObjects::replace(const Entry &entry) const {
    TADOConnection *connection = sqlConnection(entry.Bin);
    if (!connection)
        throw DatabaseError(u"The database is not connected"_s);
    connection->BeginTrans();
    try {
        const auto [drop, parameters] =
            sqlDialect().dropObject(QString::fromUtf16(type), QString::fromUtf16(word), entry.Name);
        // ExecQuery finds the same connection by entry.Bin, so the drop belongs to the transaction
        // begun above.
        ExecQuery(drop, parameters, entry.Bin, scriptTimeout);
        if (!entry.SQL.isEmpty())
            connection->Execute(scriptOf(entry));
        connection->CommitTrans();
    } catch (...) {
        if (connection->InTransaction()) // some errors end it on the server
            connection->RollbackTrans();
        throw;
    }
}
