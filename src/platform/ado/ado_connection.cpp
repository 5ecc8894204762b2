#include "platform/ado/ado_connection.h"

#include "platform/ado/ado_dataset.h"
#include "platform/ado/lost_transaction.h"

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
    waitingSteps.clear();
    writes.noteEverything();
    const auto closing = std::move(session);
    if (closing->inTransaction())
        closing->rollback();
}

ado::Session &TADOConnection::Session() {
    if (ado::refuseAfterLostTransaction)
        ado::refuseAfterLostTransaction(*this);
    Open();
    return *session;
}

bool TADOConnection::InTransaction() const { return session && session->inTransaction(); }

void TADOConnection::BeginTrans() {
    if (InTransaction())
        throw DatabaseError(u"%1: a transaction is open already"_s.arg(Name));
    Writes();
    Session().begin();
}

void TADOConnection::CommitTrans() {
    Session().commit();
    wasInTransaction = false;
    noticeEndOfTransaction();
}

void TADOConnection::RollbackTrans() {
    Session().rollback();
    writes.noteEverything();
    runWaitingSteps(false);
}

void TADOConnection::afterTransaction(const QString &name, std::function<void(bool kept)> step) {
    waitingSteps.try_emplace(name, std::move(step));
}

void TADOConnection::noticeEndOfTransaction() {
    if (!waitingSteps.empty() && !InTransaction())
        runWaitingSteps(true);
}

void TADOConnection::runWaitingSteps(bool kept) {
    for (const auto &[name, step] : std::exchange(waitingSteps, {})) {
        try {
            step(kept);
        } catch (const Exception &) {
            // The caller would take a transaction that is stored for a failed one.
        }
    }
}

// A transaction that ended otherwise than by CommitTrans may have been taken back.
ado::WriteLog &TADOConnection::Writes() {
    if (const bool open = InTransaction(); std::exchange(wasInTransaction, open) && !open)
        writes.noteEverything();
    if (!wasInTransaction)
        committed = writes.mark();
    return writes;
}

ado::WriteLog::Mark TADOConnection::CommittedWrites() {
    Writes();
    return committed;
}

int TADOConnection::Execute(const QString &sql) {
    const auto results = Session().execute(sql, {}, {.timeoutSeconds = CommandTimeout, .writes = &Writes()});
    return results.empty() ? -1 : int(results.front().rowsAffected);
}
