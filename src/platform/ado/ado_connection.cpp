#include "platform/ado/ado_connection.h"

#include "platform/ado/ado_dataset.h"

using namespace Qt::StringLiterals;

TADOConnection::~TADOConnection() {
    while (!dataSets.empty())
        dataSets.back()->dropRows(); // a handler's refusal couldn't be heard any more
    beginDestruction();
    try {
        Close();
    } catch (const Exception &) {
        // The transaction was lost together with the server.
    }
}

void TADOConnection::Open() {
    if (!session)
        session = OpenSession(ConnectionString, ConnectionTimeout);
}

void TADOConnection::Close() {
    while (!dataSets.empty())
        dataSets.back()->Close();
    if (!session)
        return;
    const auto closing = std::move(session);
    if (closing->inTransaction())
        closing->rollback();
}

ado::Session &TADOConnection::Session() {
    Open();
    return *session;
}

bool TADOConnection::InTransaction() const { return session && session->inTransaction(); }

void TADOConnection::BeginTrans() {
    if (InTransaction())
        throw DatabaseError(u"%1: a transaction is open already"_s.arg(Name));
    Session().begin();
}

void TADOConnection::CommitTrans() { Session().commit(); }

void TADOConnection::RollbackTrans() { Session().rollback(); }

int TADOConnection::Execute(const QString &sql) {
    const auto results = Session().execute(sql, {}, {.timeoutSeconds = CommandTimeout});
    return results.empty() ? -1 : int(results.front().rowsAffected);
}
