/*
 * Opens an ODBC connection and runs batches on it, each with a statement handle of its own.
 * Parameters are bound before the batch runs, and their outputs are taken after the results are
 * read.
 */
#include "platform/ado/odbc_connection.h"

#include "platform/ado/odbc_parameters.h"
#include "platform/ado/odbc_rows.h"

namespace ado {

OdbcConnection::OdbcConnection(const QString &connectionString, int timeoutSeconds, OdbcText text)
    : text(text) {
    // Works only before connecting, since it limits the login itself.
    SQLSetConnectAttr(connection, SQL_ATTR_LOGIN_TIMEOUT, odbcNumber(timeoutSeconds), 0);
    const SQLRETURN answer = SQLDriverConnectW(connection, nullptr, odbcText(connectionString), SQL_NTS,
                                               nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT);
    if (!SQL_SUCCEEDED(answer))
        connection.check(answer);
}

std::vector<Result> OdbcConnection::send(const QString &batch, int timeoutSeconds,
                                         std::span<Parameter> parameters) const {
    // Declared before the statement so that the bound buffers outlive the handle that points to
    // them. It may also rewrite the batch, so values.batch() is what gets sent.
    OdbcParameters values(batch, parameters, text);
    const OdbcHandle statement(SQL_HANDLE_STMT, connection);
    SQLSetStmtAttr(statement, SQL_ATTR_QUERY_TIMEOUT, odbcNumber(timeoutSeconds), 0);
    values.bind(statement);
    const QString &sent = values.batch();
    std::vector<Result> results =
        readResults(statement, SQLExecDirectW(statement, odbcText(sent), SQLINTEGER(sent.size())), text);
    values.takeOutputs(results);
    return results;
}

} // namespace ado
