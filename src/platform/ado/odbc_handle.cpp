/*
 * Owns ODBC handles and turns a failed call into an exception. The diagnostic records are read
 * from the handle itself, so this must happen before another call on it replaces them. A message
 * of the server's goes first, even if the call counts as a success; after it come lost
 * connections, timeouts and the driver's own words.
 */
#include "platform/ado/odbc_handle.h"

#include "platform/sqlserver/errors.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

using sqlserver::Error;

struct Diagnosis {
    QString state;
    int number = 0;
    QString words;

    bool isNote() const { return state.startsWith(u"00") || state.startsWith(u"01"); }
    // FreeTDS numbers its own messages from 20000 on.
    bool isServers() const { return !isNote() && number > 0 && number / 1000 != 20; }
};

std::vector<Diagnosis> diagnoses(SQLSMALLINT kind, SQLHANDLE handle) {
    // Takes the leading tags off, so "[FreeTDS][SQL Server]Wrong" gives "Wrong".
    static const QRegularExpression speakers(
        uR"(^(\[(unixODBC|Driver Manager|FreeTDS|SQL Server|SQLite)\])+)"_s);
    std::vector<Diagnosis> found;
    SQLWCHAR state[SQL_SQLSTATE_SIZE + 1] = {}, words[4096] = {};
    SQLINTEGER number = 0;
    SQLSMALLINT length = 0;
    // Records count from 1, hence the size plus one; the first number without a record ends the
    // loop. A message too long for the buffer still counts as read and is kept shortened.
    while (SQL_SUCCEEDED(SQLGetDiagRecW(kind, handle, SQLSMALLINT(found.size() + 1), state, &number, words,
                                        std::size(words), &length)))
        found.push_back({fromOdbcText(state), number, fromOdbcText(words).remove(speakers)});
    return found;
}

DatabaseError serverError(Error error, const QStringList &arguments = {}) {
    return DatabaseError(errorText(error, arguments), int(error));
}

} // namespace

OdbcHandle::OdbcHandle(SQLSMALLINT kind, SQLHANDLE parent) : kind(kind) {
    if (!SQL_SUCCEEDED(SQLAllocHandle(kind, parent, &handle)))
        throw DatabaseError(u"ODBC gives no handle"_s);
    // ODBC wants the version set before a connection is made from the environment.
    if (kind == SQL_HANDLE_ENV)
        SQLSetEnvAttr(handle, SQL_ATTR_ODBC_VERSION, odbcNumber(SQL_OV_ODBC3), 0);
}

std::optional<DatabaseError> OdbcHandle::errorOf(SQLRETURN answer) const {
    if (answer == SQL_SUCCESS || answer == SQL_NO_DATA)
        return {};
    // A batch that goes on after an error may be reported as a success with a remark.
    const std::vector<Diagnosis> found = diagnoses(kind, handle);
    if (const auto spoken = std::ranges::find_if(found, &Diagnosis::isServers); spoken != found.end())
        return DatabaseError(spoken->words, spoken->number);
    if (answer == SQL_SUCCESS_WITH_INFO)
        return {};
    if (found.empty())
        return DatabaseError(u"The ODBC driver failed without a reason"_s);

    const auto hasState = [&](QStringView start) {
        return std::ranges::any_of(found, [&](const Diagnosis &one) { return one.state.startsWith(start); });
    };
    QStringList words;
    for (const Diagnosis &one : found)
        words += one.words;
    // On a connection a timeout means that the server wasn't reached; on a statement the same
    // state means that the query took too long.
    if (kind == SQL_HANDLE_DBC && (hasState(u"08") || hasState(u"HYT")))
        return serverError(Error::NoServer, {words.join(u"; "_s)});
    return hasState(u"HYT") ? serverError(Error::Timeout) : DatabaseError(words.join(u'\n'));
}

void OdbcHandle::check(SQLRETURN answer) const {
    if (const std::optional<DatabaseError> error = errorOf(answer))
        throw *error;
}

} // namespace ado
