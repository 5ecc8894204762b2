// The transaction that a host begins and ends by SQL.

#include "platform/ado/lost_transaction.h"
#include "platform/system/finally.h"
#include "tables/details_of_edit.h"
#include "tables/select/rado_statements.h"
#include "tables/transaction.h"
#include "tables/transaction_of_both.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

std::unique_ptr<TransactionOfBoth> hostTransaction;

// What he was entering when it began, and has posted in it, doesn't come back.
void rollBackForHost() {
    if (const auto transaction = std::move(hostTransaction)) {
        transaction->rollBack();
        transaction->edits.giveUpEnded();
    }
}

void orRollBack(const std::function<void()> &step) {
    try {
        step();
    } catch (...) {
        rollBackForHost();
        throw;
    }
}

void beginForHost(const TADOConnection *begun) {
    hostTransaction = std::make_unique<TransactionOfBoth>(begun);
    orRollBack([] { hostTransaction->begin(); });
}

void commitForHost() {
    orRollBack([] { hostTransaction->commit(); });
    hostTransaction.reset();
}

// Without its quoted texts, bracketed names and comments.
QString wordsOf(const QString &batch) {
    QString words;
    for (qsizetype at = 0; at < batch.size();) {
        const qsizetype end = ado::passageEnd(batch, at);
        words += end > at ? u' ' : batch[at];
        at = std::max(end, at + 1);
    }
    return words;
}

// Only the server knows how a batch has ended the transaction: it may branch, or fail after its COMMIT. A
// temporary table that is made in the transaction goes with a rollback.
class CommitWitness {
public:
    explicit CommitWitness(TADOConnection &connection) : session(connection.Session()) {
        session.execute(u"CREATE TABLE #CommitWitness (N int)"_s);
    }

    bool dismiss() { // false: it had gone
        try {
            session.execute(u"DROP TABLE #CommitWitness"_s);
            return true;
        } catch (const DatabaseError &) {
            return false;
        }
    }

private:
    ado::Session &session;
};

void runInHostTransaction(TADOConnection &connection, const QString &batch,
                          const std::function<void()> &run) {
    constexpr auto options =
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption;
    static const QRegularExpression commit(uR"(\bCOMMIT\b)"_s, options),
        beginsAnew(uR"(\b(COMMIT|ROLLBACK)\b.*\bBEGIN\s+TRAN)"_s, options);
    const QString words = wordsOf(batch);
    if (words.contains(beginsAnew)) // nobody would notice the end between the two
        throw Exception(u"Kolejną transakcję należy rozpocząć osobnym zapytaniem"_s);

    std::optional<CommitWitness> witness;
    if (words.contains(commit) || !hostTransaction->isIntact()) {
        orRollBack([] { hostTransaction->prepareCommit(); });
        witness.emplace(hostTransaction->connectionOf(connection));
    }
    const Finally follow([&] {
        const bool ended = !connection.InTransaction(), kept = witness && witness->dismiss();
        if (ended)
            kept ? commitForHost() : rollBackForHost();
    });
    run();
}

} // namespace

void followingTransactionOf(bool Bin, const QString &batch, const std::function<void()> &run) {
    TADOConnection *connection = sqlConnection(Bin);
    if (!connection)
        return run();
    const Finally counters(rado::raiseWaitingCounters);
    if (hostTransaction && hostTransaction->owns(connection))
        return runInHostTransaction(*connection, batch, run);
    // A batch that fails leaves open what it has begun.
    const Finally follow([connection, wasOpen = connection->InTransaction()] {
        if (!wasOpen && connection->InTransaction() && !rado::inTransactionOfBoth())
            beginForHost(connection);
    });
    run();
}

void abandonHostTransaction() {
    rollBackForHost();
    rado::forgetDetailsLeftBehind();
}

bool rado::inTransactionOfBoth() {
    if (hostTransaction && hostTransaction->hasLostItsConnections())
        hostTransaction.reset();
    return TransactionOfBoth::open;
}
