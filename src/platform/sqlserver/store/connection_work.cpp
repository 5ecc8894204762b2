#include "platform/sqlserver/store/connection.h"

#include "platform/system/exception.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

#include <sqlite3.h>

#include <atomic>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// A transaction's work is not thrown away because its last command had little time left.
constexpr int secondsForCommit = 120;

} // namespace

bool Connection::sqliteInTransaction() const { return !sqlite3_get_autocommit(handle()); }

void Connection::perform(const std::function<void()> &work, bool writes) {
    if (!working)
        performOutermost(work);
    else if (writes && !running) // SQLite sets no savepoint in the middle of a statement
        performNested(work);
    else
        work();
}

void Connection::performNested(const std::function<void()> &work) {
    control("SAVEPOINT work"_qba);
    try {
        work();
    } catch (...) {
        ++epoch;
        endTenure();
        tryControl("ROLLBACK TO work"_qba);
        tryControl("RELEASE work"_qba);
        throw;
    }
    control("RELEASE work"_qba);
}

void Connection::performOutermost(const std::function<void()> &work) {
    const auto leaveGates = qScopeGuard([this] {
        if (!inTransaction)
            gates.leaveAll();
    });
    ++workNumber;
    fileErrors = 0;
    fileFailed = false;
    // Whoever drops a database waits for its writer, so a transaction looks only when it goes to another one.
    looksForDropped = !sqliteInTransaction();
    for (Wait wait(deadline);;) {
        const bool wasInTransaction = inTransaction;
        try {
            return tryOnce(work);
        } catch (const StartAgain &again) {
            looksForDropped = true;
            if (wasInTransaction && !inTransaction)
                fail(Error::Deadlock); // whose words say what to do: run the transaction again
            if (again.why == StartAgain::Why::Busy)
                wait.pause();
            else if (again.why == StartAgain::Why::Gate)
                waitAtGate(again.gate);
            else if (!attachments.makeRoom(workNumber))
                fail(Error::NotSupported, {u"more than ten databases in one statement or transaction"_s});
        }
    }
}

void Connection::tryOnce(const std::function<void()> &work) {
    ++epoch;
    if (looksForDropped)
        detachDropped();
    const QScopedValueRollback within(working, true);
    const bool joins = sqliteInTransaction();
    control(joins ? "SAVEPOINT work"_qba : "BEGIN"_qba);
    try {
        work();
        statements.resetBorrowed();
        if (joins)
            control("RELEASE work"_qba);
        finishWork();
    } catch (...) {
        takeBack(joins);
        throw;
    }
}

void Connection::endTenure() {
    static std::atomic<quint64> numbers = 0;
    tenure = ++numbers;
}

void Connection::detachDropped() {
    const quint64 mark = gates.dropMark();
    if (mark == dropMark)
        return;
    attachments.detachDropped();
    dropMark = mark;
}

void Connection::finishWork() {
    if (inTransaction && sqlite3_txn_state(handle(), nullptr) == SQLITE_TXN_WRITE)
        attachments.letGoOfRead();
    else
        commitFiles(deadline);
}

void Connection::takeBack(bool toSavepoint) noexcept {
    ++epoch;
    endTenure();
    statements.resetBorrowed();
    // SQLite gives a transaction up at some failures of the disk and keeps it at others, which no caller
    // could tell apart.
    const bool lost = std::exchange(fileFailed, false);
    if (toSavepoint && !lost && tryControl("ROLLBACK TO work"_qba) == SQLITE_OK) {
        tryControl("RELEASE work"_qba);
        attachments.letGoOfRead();
        return;
    }
    if (toSavepoint || lost)
        inTransaction = false;
    if (sqliteInTransaction())
        tryControl("ROLLBACK"_qba);
    if (lost)
        folder.removeListsOfJournals(
            [this](const QString &database) { return gates.entered().contains(Gates::gateOf(database)); });
}

void Connection::waitAtGate(Gates::Gate gate) {
    if (inTransaction) {
        if (gates.enter(gate, deadline))
            return;
        rollback();
        fail(Error::Deadlock);
    }
    // Without a transaction nothing is lost by leaving, and entering in order makes no circle with its like.
    std::set<Gates::Gate> wanted = gates.entered();
    wanted.insert(gate);
    do
        gates.leaveAll();
    while (!std::ranges::all_of(wanted, [this](Gates::Gate one) { return gates.enter(one, deadline); }));
}

void Connection::commitFiles(const Deadline &until) {
    // Two that each write what the other has read would wait for each other.
    if (sqlite3_txn_state(handle(), nullptr) == SQLITE_TXN_WRITE)
        attachments.letGoOfRead();
    endTenure();
    const qsizetype files = attachments.changed();
    int result;
    for (Wait wait(until); ((result = tryControl("COMMIT"_qba)) & 0xff) == SQLITE_BUSY;)
        wait.pause();
    // Of several files, all is stored before SQLite makes the folder last through a power cut, and a failure
    // there takes nothing back. For a single one SQLite leaves that step out.
    if (result != SQLITE_OK && result != SQLITE_IOERR_DIR_FSYNC)
        throwError();
    if (files == 1)
        folder.synchronise();
}

void Connection::commit(const std::function<void()> &beforeOthersWrite) {
    inTransaction = false;
    if (working)
        return; // the work's end commits
    const auto end = qScopeGuard([this] { rollback(); });
    if (!sqliteInTransaction())
        return;
    commitFiles(Deadline(secondsForCommit));
    if (beforeOthersWrite)
        beforeOthersWrite();
}

void Connection::rollback() {
    Q_ASSERT(!working);
    inTransaction = false;
    takeBack(false);
    gates.leaveAll();
}

} // namespace sqlserver
