#include "tables/transaction.h"

#include "foundation/main_var.h"
#include "foundation/reported_reason.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/lost_transaction.h"
#include "platform/system/finally.h"
#include "tables/details_in_transaction.h"
#include "tables/details_of_edit.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Whoever ends a failed transaction is to hear of that failure, not of what went wrong in clearing up.
void ignoringErrors(const std::function<void()> &step) {
    try {
        step();
    } catch (const Exception &) {
    }
}

DatabaseError takenBack(const QString &cause) {
    QString text = u"Transakcja została wycofana, gdyż nie powiodła się jedna z jej operacji"_s;
    if (!cause.isEmpty())
        text += u"\r\n("_s + cause + u')';
    return DatabaseError(text);
}

std::vector<ComponentPointer<RADOTable>> openTables() {
    std::vector<ComponentPointer<RADOTable>> open;
    for (RADOTable *table : RADOTable::all())
        if (table->Active() && table->Connection())
            open.emplace_back(table);
    return open;
}

class TransactionOfBoth {
public:
    static inline TransactionOfBoth *open = nullptr;

    // The connection that a host's batch has just put into a transaction is taken over.
    explicit TransactionOfBoth(const TADOConnection *begun = nullptr, bool onlyCommon = false);
    ~TransactionOfBoth() { open = nullptr; }
    TransactionOfBoth(const TransactionOfBoth &) = delete;

    void begin();
    void checkWhole() const; // throws when a part of the work was lost or must not stay
    void commit();
    void rollBack();

    bool owns(const TADOConnection *connection) const;
    bool isIntact() const;
    void refuseWhenLost(const TADOConnection &connection) const; // which is about to be used
    bool lostItsConnections() const { return !sides[0].connection && !sides[1].connection; }

    // Parts that would be transactions of their own, if those could nest. One that wrote can't be taken back
    // alone.
    using Progress = std::array<ado::WriteLog::Mark, 2>;
    Progress progress() const;
    void takeBackTo(const Progress &start, const QString &reason);
    std::optional<Progress> begunByTable;
    std::vector<std::function<void()>> *stepsAfterwards = nullptr; // none: its end is a host's

private:
    struct Side {
        ComponentPointer<TADOConnection> connection;
        bool own = false;
        ado::WriteLog::Mark start = 0;
        bool isStored = false;
    };
    struct EarlierEdit {
        ComponentPointer<RADOTable> editor, locked;
        int number = 0, key = 0;
        bool isInsert = false, isOfHost = false, isModified = false;

        bool goesOn() const { return editor && editor->Editing() && editor->ChangesBegun == number; }
    };

    void noteEarlierEdits();
    void settleTables();
    void releaseLocksOfEndedEdits();
    void giveUpEndedEdits();
    bool holdsRows(const Side &side) const;
    void commitCounters(const Side &side);

    std::array<Side, 2> sides; // the company's, the common one
    std::vector<EarlierEdit> earlierEdits;
    const rado::DetailsSoFar earlierDetails = rado::detailsSoFar();
    std::optional<QString> spoiltBy;
    bool ending = false;
};

TransactionOfBoth::TransactionOfBoth(const TADOConnection *begun, bool onlyCommon) {
    for (const bool bin : {false, true})
        if (TADOConnection *connection = sqlConnection(bin);
            connection && connection->Connected() && (bin || !onlyCommon))
            sides[bin] = {connection, connection == begun || !connection->InTransaction(),
                          connection->Writes().mark()};
    noteEarlierEdits();
    open = this;
}

void TransactionOfBoth::noteEarlierEdits() {
    for (RADOTable *table : RADOTable::all()) {
        if (!table->Editing())
            continue;
        std::vector<RADOTable *> locked = table->RTL;
        locked.push_back(table);
        for (RADOTable *each : locked) {
            const TField *key = each->FindField(each->PrimaryKeyField);
            earlierEdits.push_back(
                {table, each, table->ChangesBegun, key && key->Value().holds<qint64>() ? key->AsInteger() : 0,
                 table->State() == TDataSetState::Insert, !table->ChangedByRule, table->Modified()});
        }
    }
}

// The company's database first, as every other transaction takes them. Two programs that each held one and
// waited for the other would wait until their time is up: no server knows that two connections belong
// together.
void TransactionOfBoth::begin() {
    ado::causeOfLostTransaction.clear();
    for (const Side &side : sides) {
        if (!side.own)
            continue;
        if (!side.connection->InTransaction())
            side.connection->BeginTrans();
        if (&side == &sides[0])
            side.connection->Session().reserveDatabase(rado::statementTimeout);
    }
}

bool TransactionOfBoth::owns(const TADOConnection *connection) const {
    return std::ranges::any_of(sides,
                               [&](const Side &side) { return side.own && side.connection == connection; });
}

bool TransactionOfBoth::isIntact() const {
    return std::ranges::all_of(sides, [](const Side &side) {
        return !side.own || (side.connection && side.connection->InTransaction());
    });
}

void TransactionOfBoth::refuseWhenLost(const TADOConnection &connection) const {
    if (!ending && owns(&connection) && !connection.InTransaction())
        throw takenBack(ado::causeOfLostTransaction);
}

void TransactionOfBoth::checkWhole() const {
    if (spoiltBy || !isIntact())
        throw takenBack(isIntact() ? *spoiltBy : ado::causeOfLostTransaction);
}

// Of which somebody would miss one.
bool TransactionOfBoth::holdsRows(const Side &side) const {
    const ado::WriteLog &writes = side.connection->Writes();
    return !writes.knowsAllSince(side.start) ||
           !std::ranges::all_of(writes.tablesSince(side.start), rado::isBookkeeping);
}

// No server commits both at once. Rows of the common database go first: when the company's then can't be
// stored, they stay, and whoever repeats the work finds them. The other way round he would store the
// company's twice.
void TransactionOfBoth::commit() {
    ending = true;
    const auto isOpen = [](const Side &side) {
        return side.own && side.connection && side.connection->InTransaction();
    };
    auto &[company, common] = sides;
    if (isOpen(common) && holdsRows(common)) {
        common.connection->CommitTrans();
        common.isStored = true;
    }
    if (isOpen(company))
        company.connection->CommitTrans();
    if (isOpen(common))
        commitCounters(common);
}

// The rows are stored by now, and an error would say that they are not. Counters are raised by the next
// change.
void TransactionOfBoth::commitCounters(const Side &side) {
    try {
        side.connection->CommitTrans();
    } catch (const Exception &) {
        ignoringErrors([&] { side.connection->RollbackTrans(); });
        releaseLocksOfEndedEdits();
    }
}

void TransactionOfBoth::rollBack() {
    open = nullptr;
    for (const Side &side : {sides[1], sides[0]})
        if (side.own && side.connection && side.connection->Connected())
            ignoringErrors([&] { side.connection->RollbackTrans(); });
    if (std::ranges::none_of(sides, &Side::isStored))
        rado::forgetDetailsSince(earlierDetails);
    settleTables();
}

void TransactionOfBoth::settleTables() {
    const std::vector<ComponentPointer<RADOTable>> tables = openTables();
    for (RADOTable *table : tables)
        if (table && table->Editing() && std::ranges::none_of(earlierEdits, [&](const EarlierEdit &edit) {
                return edit.editor == table && edit.goesOn();
            }))
            ignoringErrors([&] {
                const bool isOfHost = !table->ChangedByRule;
                rado::cancelSurely(*table);
                table->EntryWasLost |= isOfHost;
            });
    releaseLocksOfEndedEdits();
    for (const Side &side : sides) {
        if (!side.own || !side.connection)
            continue;
        const QStringList written = side.connection->Writes().tablesSince(side.start);
        for (RADOTable *table : tables)
            if (table && table->Active() && !table->Editing() && !table->OwesRows() &&
                table->Connection() == side.connection &&
                written.contains(table->TableName, Qt::CaseInsensitive)) // reading would post an earlier edit
                ignoringErrors([&] { rado::readAgain(*table); });
    }
    giveUpEndedEdits();
}

// Their posts went with the transaction, and no cancel will follow. A host who took it back himself knows.
void TransactionOfBoth::giveUpEndedEdits() {
    const auto isStored = [this](const RADOTable &table) {
        return std::ranges::any_of(sides, [&table](const Side &side) {
            return side.isStored && side.connection == table.Connection();
        });
    };
    for (const EarlierEdit &edit : earlierEdits) {
        if (edit.goesOn() || !edit.editor || edit.editor != edit.locked || isStored(*edit.editor))
            continue;
        rado::lastRollbackTookEntries |= edit.isModified;
        if (stepsAfterwards && edit.isOfHost)
            edit.editor->EntryWasLost = true;
        if (edit.key != 0)
            rado::giveUpDetails(*edit.editor, {edit.key, edit.number, edit.isInsert});
    }
}

// The rollback has brought them back.
void TransactionOfBoth::releaseLocksOfEndedEdits() {
    for (const EarlierEdit &edit : earlierEdits)
        if (!edit.goesOn() && edit.locked && edit.key != 0)
            ignoringErrors([&] { edit.locked->ReleaseLock(edit.key); });
}

TransactionOfBoth::Progress TransactionOfBoth::progress() const {
    const auto markOf = [](const Side &side) {
        return side.connection ? side.connection->Writes().mark() : 0;
    };
    return {markOf(sides[0]), markOf(sides[1])};
}

void TransactionOfBoth::takeBackTo(const Progress &start, const QString &reason) {
    for (const size_t i : {0u, 1u})
        if (!spoiltBy && sides[i].connection &&
            !std::ranges::all_of(sides[i].connection->Writes().tablesSince(start[i]), rado::isBookkeeping))
            spoiltBy = reason;
}

std::unique_ptr<TransactionOfBoth> hostTransaction;

void beginForHost(const TADOConnection *begun) {
    auto transaction = std::make_unique<TransactionOfBoth>(begun);
    try {
        transaction->begin();
    } catch (...) {
        transaction->rollBack();
        throw;
    }
    hostTransaction = std::move(transaction);
}

void commitForHost() {
    const auto transaction = std::move(hostTransaction);
    try {
        transaction->commit();
    } catch (...) {
        transaction->rollBack();
        throw;
    }
}

void rollBackForHost() {
    if (const auto transaction = std::move(hostTransaction))
        transaction->rollBack();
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
        bool present = false;
        ignoringErrors([&] {
            session.execute(u"DROP TABLE #CommitWitness"_s);
            present = true;
        });
        return present;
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
    if (words.contains(beginsAnew)) // the other database would miss the end between the two
        throw Exception(u"Kolejną transakcję należy rozpocząć osobnym zapytaniem"_s);

    std::optional<CommitWitness> witness;
    if (words.contains(commit) || !hostTransaction->isIntact()) {
        try {
            hostTransaction->checkWhole();
        } catch (...) {
            rollBackForHost();
            throw;
        }
        witness.emplace(connection);
    }
    const Finally follow([&] {
        const bool ended = !connection.InTransaction(), kept = witness && witness->dismiss();
        if (ended)
            kept ? commitForHost() : rollBackForHost();
    });
    run();
}

// Why the server has refused a row of the innermost work that runs.
QString refusedRow;

// False when it was made otherwise.
bool runWhole(const std::function<void()> &work) {
    static int running = 0;
    ado::refuseAfterLostTransaction = [](const TADOConnection &connection) {
        if (running > 0 && TransactionOfBoth::open)
            TransactionOfBoth::open->refuseWhenLost(connection);
    };
    const QScopedValueRollback level(running, running + 1);
    const QString outer = std::exchange(refusedRow, {});
    bool madeOtherwise = false;
    try {
        work();
    } catch (const MadeOtherwise &) {
        madeOtherwise = true;
    } catch (const AbortException &) {
        // The reason may have been cleared on the way, or be that of a step that only followed.
        const QString &lost = ado::causeOfLostTransaction;
        if (TransactionOfBoth::open && !TransactionOfBoth::open->isIntact() &&
            !MainVar::mainLastError.contains(lost))
            throw takenBack(lost);
        throw;
    }
    if (!refusedRow.isEmpty())
        throw takenBack(refusedRow);
    refusedRow = outer;
    return !madeOtherwise;
}

void joinTransaction(const std::function<void()> &work) {
    const auto start = TransactionOfBoth::open->progress();
    bool madeOtherwise = false;
    try {
        madeOtherwise = !runWhole(work);
    } catch (const std::exception &error) {
        if (TransactionOfBoth::open)
            TransactionOfBoth::open->takeBackTo(start, reasonLeftByRule(QString::fromUtf8(error.what())));
        throw;
    }
    if (madeOtherwise)
        throw AbortException();
}

void runInOwnTransaction(const std::function<void()> &work, bool onlyCommon) {
    if (rado::inTransactionOfBoth())
        return joinTransaction(work);
    std::vector<std::function<void()>> stepsAfterwards;
    const Finally afterwards([&] {
        for (const auto &step : stepsAfterwards)
            ignoringErrors(step);
    });
    TransactionOfBoth transaction(nullptr, onlyCommon);
    transaction.stepsAfterwards = &stepsAfterwards;
    bool madeOtherwise = false;
    try {
        transaction.begin();
        madeOtherwise = !runWhole(work);
        transaction.checkWhole();
        transaction.commit();
    } catch (...) {
        transaction.rollBack();
        throw;
    }
    if (madeOtherwise)
        throw AbortException();
}

} // namespace

void allOrNothing(const std::function<void()> &work) { runInOwnTransaction(work, false); }
void commonAllOrNothing(const std::function<void()> &work) { runInOwnTransaction(work, true); }

void afterAllOrNothing(const std::function<void()> &step) {
    if (rado::inTransactionOfBoth() && TransactionOfBoth::open->stepsAfterwards)
        TransactionOfBoth::open->stepsAfterwards->push_back(step);
    else
        step();
}

void afterAllOrNothing(RADOTable &table, const std::function<void(RADOTable &table)> &step) {
    afterAllOrNothing([step, its = ComponentPointer<RADOTable>(&table)] {
        if (its)
            step(*its);
    });
}

void afterCommit(bool Bin, const std::function<void()> &step) {
    static quint64 waiting = 0; // steps run in the order of their names
    for (TADOConnection *connection : {MainVar::mainDaneXConnection, MainVar::mainBinConnection})
        if (connection && connection->InTransaction())
            return connection->afterTransaction(u"step %1"_s.arg(++waiting, 20, 10, QChar(u'0')),
                                                [=, holdsRow = connection == sqlConnection(Bin)](bool kept) {
                                                    if (kept || !holdsRow)
                                                        afterCommit(Bin, step);
                                                });
    step();
}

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
    if (hostTransaction && hostTransaction->lostItsConnections())
        hostTransaction.reset();
    return TransactionOfBoth::open;
}

void rado::spoilTransaction(const QString &reason) { refusedRow = reason; }

void rado::refuseInLostTransaction() {
    if (inTransactionOfBoth() && !TransactionOfBoth::open->isIntact())
        TransactionOfBoth::open->checkWhole();
}

bool rado::joinsTransaction(bool Bin, tsOps step) {
    if (!inTransactionOfBoth() || !TransactionOfBoth::open->owns(sqlConnection(Bin)))
        return false;
    TransactionOfBoth &transaction = *TransactionOfBoth::open;
    if (step == tsOps::tsBegin) {
        if (!transaction.begunByTable)
            transaction.begunByTable = transaction.progress();
    } else if (const auto start = std::exchange(transaction.begunByTable, {});
               start && step == tsOps::tsRollBack) {
        transaction.takeBackTo(*start, MainVar::mainLastError);
    }
    return true;
}
