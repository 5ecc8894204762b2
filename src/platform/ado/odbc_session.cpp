/*
 * Runs batches on SQL Server over one ODBC connection, adds to result columns where they come
 * from, and keeps track of the transaction. execute sends the text that OdbcOrigins makes of a
 * batch, with baseTable supplying the columns and keys of tables. What baseTable and
 * columnDefaults learn is cached until a batch looks like a definition, an error occurs or the
 * origins no longer fit. transactionOpen holds the last known state, and transactionInDoubt makes
 * inTransaction ask the server for the present one.
 */
#include "platform/ado/odbc_session.h"

#include "platform/ado/bracketed_name.h"
#include "platform/ado/lost_transaction.h"
#include "platform/ado/odbc_connection.h"
#include "platform/ado/odbc_origins.h"
#include "platform/ado/odbc_rows.h"
#include "platform/ado/write_log.h"

#include <QHash>
#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

constexpr int usualTimeout = ExecuteOptions().timeoutSeconds;
constexpr int noTimeout = 0; // a commit or rollback that is broken off leaves the outcome open

class OdbcSession final : public Session {
public:
    OdbcSession(const QString &connectionString, int timeoutSeconds)
        : connection(connectionString, timeoutSeconds, OdbcText::Utf8) {}

    std::vector<Result> execute(const QString &batch, std::span<Parameter> parameters,
                                const ExecuteOptions &options) override;
    std::shared_ptr<const Defaults> columnDefaults(const Column &table,
                                                   const ExecuteOptions &options) override;
    void begin() override;
    void commit() override;
    void rollback() override;
    bool inTransaction() const override;

private:
    void control(const QString &statement, bool opens);
    std::shared_ptr<const BaseTable> baseTable(const QString &database, const QString &name);
    QStringList keyOf(const BaseTable &table) const;
    QString currentDatabase() const;

    OdbcConnection connection;
    void forgetTables() {
        tables.clear();
        defaults.clear();
    }

    QHash<QString, std::shared_ptr<const BaseTable>> tables;  // by their whole names in upper case
    QHash<QString, std::shared_ptr<const Defaults>> defaults; // the same
    // Both are mutable, as the const inTransaction settles a doubt by asking the server and
    // storing the answer.
    mutable bool transactionOpen = false, transactionInDoubt = false;
};

QString textAt(const Result &result, qsizetype row, int column) {
    return result.rows->isNull(row, column) ? QString() : QString::fromUtf8(result.rows->bytes(row, column));
}

std::vector<Result> OdbcSession::execute(const QString &batch, std::span<Parameter> parameters,
                                         const ExecuteOptions &options) {
    // These are plain word searches, so a word within a string or a comment matches as well, which
    // costs a fresh look-up or one more question to the server. EXEC is in the second list because
    // a procedure may begin or end a transaction.
    static const QRegularExpression definitions(uR"(\b(ALTER|CREATE|DROP|sp_rename)\b)"_s,
                                                QRegularExpression::CaseInsensitiveOption),
        transactions(uR"(\b(TRAN|TRANSACTION|COMMIT|ROLLBACK|EXEC|EXECUTE)\b)"_s,
                     QRegularExpression::CaseInsensitiveOption);
    if (batch.contains(definitions))
        forgetTables();
    // Or-ed in, so that a batch without such words does not clear a doubt raised by an earlier
    // one.
    transactionInDoubt |= batch.contains(transactions);
    const auto noteWrites = [&] {
        if (options.writes)
            options.writes->noteText(batch);
    };

    const auto find = std::bind_front(&OdbcSession::baseTable, this);
    try {
        // Two rounds at most: if the origins do not fit the columns that came back, the tables are
        // read anew, and the second round's results are returned whatever addTo says.
        for (bool tablesAreFresh = false;; tablesAreFresh = true) {
            const OdbcOrigins origins(batch, options.keyColumns, find);
            std::vector<Result> results =
                connection.send(origins.batch(), options.timeoutSeconds, parameters);
            // An empty list means that no count is known, as may happen under SET NOCOUNT ON, so
            // the batch is noted in case it wrote.
            if (results.empty() ||
                std::ranges::any_of(results, [](const Result &result) { return result.rowsAffected != 0; }))
                noteWrites(); // a change that has met no row is none
            if (results.empty() || origins.addTo(results.front().columns) || tablesAreFresh)
                return results;
            forgetTables(); // somebody else has changed one
        }
    } catch (const DatabaseError &error) {
        noteWrites(); // some of its statements may have run
        forgetTables();
        transactionInDoubt |= transactionOpen;
        // The old flag is read first, as inTransaction may overwrite it. Open before and closed
        // now means that this error ended the transaction, so its message is kept as the cause. If
        // the server cannot be asked, the flag stays true and no cause is set.
        if (transactionOpen && !inTransaction())
            causeOfLostTransaction = error.message();
        throw;
    }
}

std::shared_ptr<const BaseTable> OdbcSession::baseTable(const QString &database, const QString &name) {
    // The current database fills in for a missing one, so the same short name gets an entry of its
    // own in each database, even after a USE.
    BaseTable table{.database = database.isEmpty() ? currentDatabase() : database, .name = name};
    const QString key = (table.database + u'\n' + name).toUpper();
    if (const auto known = tables.constFind(key); known != tables.cend())
        return *known;
    try {
        const QString prefix = database.isEmpty() ? QString() : bracketedName(database) + u".dbo."_s;
        // WHERE 1=0 brings the columns and no rows. This goes through connection.send, since
        // execute would look up the origins of this very query and could come back here.
        const std::vector<Result> shape = connection.send(
            u"SELECT * FROM "_s + prefix + bracketedName(name) + u" WHERE 1=0"_s, usualTimeout);
        for (const Column &column : shape.at(0).columns)
            table.columns += column.name;
        table.key = keyOf(table);
    } catch (const DatabaseError &error) {
        if (error.nativeCode <= 0)
            throw;
        return {}; // the statement itself will say what is wrong, if anything: columns may be denied
    }
    // Stored only when complete: a table that the server refused is not remembered and is asked
    // for again next time.
    return *tables.insert(key, std::make_shared<const BaseTable>(std::move(table)));
}

std::shared_ptr<const Session::Defaults> OdbcSession::columnDefaults(const Column &table,
                                                                     const ExecuteOptions &options) {
    const QString key = (table.baseDatabase + u'\n' + table.baseTable).toUpper();
    // The assignment evaluates its right side first, so a look-up that throws leaves no empty
    // entry behind to be taken for an answer.
    if (!defaults.contains(key))
        defaults[key] = Session::columnDefaults(table, options);
    return defaults[key];
}

// The primary key, else the first unique index. ODBC fixes the places of the columns in these answers.
QStringList OdbcSession::keyOf(const BaseTable &table) const {
    SQLWCHAR *const database = odbcText(table.database), *const name = odbcText(table.name);
    const OdbcHandle statement(SQL_HANDLE_STMT, connection.handle());
    SQLSetStmtAttr(statement, SQL_ATTR_QUERY_TIMEOUT, odbcNumber(usualTimeout), 0);
    QStringList key;
    // keyName and columnName count from 0, ODBC's lists from 1: COLUMN_NAME is column 4 of
    // SQLPrimaryKeys and 9 of SQLStatistics, hence 3 and 8 below.
    const auto take = [&](SQLRETURN answer, int keyName, int columnName) {
        QString first;
        for (const Result &result : readResults(statement, answer))
            for (qsizetype row = 0; result.rows && row < result.rows->rowCount(); ++row) {
                // The name follows the rows until one yields a column, and then stays.
                // SQLStatistics may begin with a row about the table itself, whose null column is
                // passed over; if IX_A/a, IX_A/b and IX_B/c come next, the key is a, b.
                if (key.isEmpty())
                    first = textAt(result, row, keyName);
                if (textAt(result, row, keyName) == first && !result.rows->isNull(row, columnName))
                    key += textAt(result, row, columnName);
            }
        // Closes the cursor, so that the same handle can serve the second call.
        SQLFreeStmt(statement, SQL_CLOSE);
    };
    take(SQLPrimaryKeysW(statement, database, SQL_NTS, nullptr, 0, name, SQL_NTS), 5, 3);
    if (key.isEmpty())
        take(SQLStatisticsW(statement, database, SQL_NTS, nullptr, 0, name, SQL_NTS, SQL_INDEX_UNIQUE,
                            SQL_QUICK),
             5, 8);
    return key;
}

QString OdbcSession::currentDatabase() const {
    SQLWCHAR name[256] = {};
    SQLINTEGER length = 0;
    // Unchecked: on failure the zeroed buffer gives an empty name.
    SQLGetConnectAttrW(connection.handle(), SQL_ATTR_CURRENT_CATALOG, name, sizeof name, &length);
    return fromOdbcText(name);
}

// As text, not by ODBC's own means: so these and a batch's BEGIN TRAN count on the one @@TRANCOUNT.
void OdbcSession::control(const QString &statement, bool opens) {
    // Set before sending: if the statement throws, the next inTransaction asks the server what
    // became of the transaction.
    transactionInDoubt = true;
    connection.send(statement, noTimeout);
    transactionOpen = opens;
    // After two BEGINs, one COMMIT lowers @@TRANCOUNT only from 2 to 1, so the false just stored
    // has to be confirmed by the server.
    transactionInDoubt = !opens; // it may have been an inner one
}

void OdbcSession::begin() { control(u"BEGIN TRANSACTION"_s, true); }
void OdbcSession::commit() { control(u"COMMIT TRANSACTION"_s, false); }

// An error may have ended the transaction already, and the caller's rollback must not hide that error.
void OdbcSession::rollback() {
    if (inTransaction())
        control(u"ROLLBACK TRANSACTION"_s, false);
}

bool OdbcSession::inTransaction() const {
    if (!transactionInDoubt)
        return transactionOpen;
    try {
        // Sent past execute, whose error handling itself calls this method. If it throws, the
        // doubt stays and the next call asks again.
        transactionOpen =
            connection.send(u"SELECT @@TRANCOUNT"_s, usualTimeout).at(0).rows->integer(0, 0) > 0;
        transactionInDoubt = false;
    } catch (const DatabaseError &) {
        // What was known last stays; the caller's next statement will report the broken line.
    }
    return transactionOpen;
}

} // namespace

std::unique_ptr<Session> openOdbcSession(const QString &odbcConnectionString, int timeoutSeconds) {
    return std::make_unique<OdbcSession>(odbcConnectionString, timeoutSeconds);
}

} // namespace ado
