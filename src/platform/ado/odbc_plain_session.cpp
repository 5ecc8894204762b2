/*
 * Runs statements as given over one UTF-16 ODBC connection and keeps transactions by switching its
 * autocommit mode. begin turns autocommit off, so that what execute sends next gathers in one
 * transaction; commit and rollback both go through end, which closes it and turns autocommit on
 * again.
 */
#include "platform/ado/odbc_plain_session.h"

#include "platform/ado/odbc_connection.h"

namespace ado {

namespace {

class PlainOdbcSession final : public Session {
public:
    PlainOdbcSession(const QString &connectionString, int timeoutSeconds)
        : connection(connectionString, timeoutSeconds, OdbcText::Utf16) {}

    std::vector<Result> execute(const QString &statement, std::span<Parameter> parameters,
                                const ExecuteOptions &options) override {
        return connection.send(statement, options.timeoutSeconds, parameters);
    }

    void begin() override {
        // The flag follows the switch: if the driver refuses it, check throws and no transaction
        // counts as open.
        commitEachStatement(false);
        transactionOpen = true;
    }
    void commit() override { end(SQL_COMMIT); }
    void rollback() override {
        if (transactionOpen)
            end(SQL_ROLLBACK);
    }
    bool inTransaction() const override { return transactionOpen; }

private:
    void commitEachStatement(bool on) {
        const OdbcHandle &handle = connection.handle();
        handle.check(SQLSetConnectAttr(handle, SQL_ATTR_AUTOCOMMIT,
                                       odbcNumber(on ? SQL_AUTOCOMMIT_ON : SQL_AUTOCOMMIT_OFF), 0));
    }

    // A commit that the server refuses leaves the transaction open, to be rolled back.
    void end(SQLSMALLINT how) {
        const OdbcHandle &handle = connection.handle();
        handle.check(SQLEndTran(SQL_HANDLE_DBC, handle, how));
        transactionOpen = false;
        // Comes last, since ODBC commits an open transaction when autocommit is turned on: before
        // SQLEndTran it would make permanent what a rollback is to undo.
        commitEachStatement(true);
    }

    OdbcConnection connection;
    bool transactionOpen = false;
};

} // namespace

std::unique_ptr<Session> openPlainOdbcSession(const QString &odbcConnectionString, int timeoutSeconds) {
    return std::make_unique<PlainOdbcSession>(odbcConnectionString, timeoutSeconds);
}

} // namespace ado
