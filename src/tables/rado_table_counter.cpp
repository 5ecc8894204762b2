// Every change of a table raises its counter in REFS, and whoever reads the table reads it again only when
// the counter has moved since he last looked. A transaction raises it once, at its end. Until then only the
// components of this program are told.

#include "foundation/main_var.h"
#include "tables/kept_in_transaction.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"
#include "tables/select/rado_statements.h"
#include "tables/steps_left_behind.h"
#include "tables/transaction.h"
#include "tables/transaction_of_both.h"

#include <QSet>

#include <memory>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Tables that were changed since any component has looked at its counter. A rule may write one a thousand
// times in a transaction, and there are a thousand components to tell.
QSet<QString> &toldSinceLook() {
    static QSet<QString> tables;
    return tables;
}

StepsLeftBehind &raises() {
    static StepsLeftBehind steps;
    return steps;
}

} // namespace

// By its name: the component that changed the table may be gone when the transaction ends.
struct RADOTable::Counter {
    QString table;
    bool bin = false;
    int firm = 0;

    Counter(const QString &table, bool bin) : table(table), bin(bin), firm(rado::firmOf(bin)) {}

    QString name() const { return table.toUpper() + QString::number(firm); }
    SqlParameters key() const { return {{u"Name"_s, table}, {u"Firm"_s, firm}}; }
    std::optional<int> read() const;
    void create() const;
    std::optional<int> raise() const; // its value afterwards
    std::optional<int> raiseOrLater() const;
    TADOConnection *heldBackBy() const;
    void raiseWith(TADOConnection &transaction) const;
    void account(std::optional<int> value) const;    // it stands for a change of this program
    void takeAsRead(std::optional<int> value) const; // by the components, which were told before

    template <typename Step>
    void forEachComponent(Step step) const {
        if (firm == rado::firmOf(bin))
            for (RADOTable *each : all())
                if (each->TableName.size() == table.size() && each->_Bin == bin &&
                    each->TableName.compare(table, Qt::CaseInsensitive) == 0)
                    step(*each);
    }
};

std::optional<int> RADOTable::Counter::read() const {
    static KeptInTransaction<std::pair<QString, int>, std::optional<int>> known(true, {u"REFS"_s});
    return known.get({table, firm}, [this]() -> std::optional<int> {
        if (!mainLQR || !askLookupQuery(*mainLQR, {table, firm}))
            return {};
        return mainLQR->Fields().front()->AsInteger();
    });
}

void RADOTable::Counter::create() const {
    changeUncounted(commonDatabase,
                    u"INSERT INTO REFS ([X_TABLENAME], [X_LASTREF], [X_FIRMIDE]) VALUES (:Name, 0, :Firm)"_s,
                    key());
}

std::optional<int> RADOTable::Counter::raise() const {
    if (changeUncounted(commonDatabase, u"UPDATE REFS SET [X_LASTREF]=[X_LASTREF]+1"_s + rado::ownRows,
                        key()) == 0) {
        create();
        return {};
    }
    return read();
}

void RADOTable::Counter::account(std::optional<int> value) const {
    forEachComponent([&](RADOTable &each) { each.AccountedRef += each.AccountedRef + 1 == value; });
}

void RADOTable::Counter::takeAsRead(std::optional<int> value) const {
    account(value);
    forEachComponent([&](RADOTable &each) { each.LastRef += each.LastRef + 1 == value; });
}

// The rows are stored by now. An error would say that they are not, and somebody would enter them twice.
std::optional<int> RADOTable::Counter::raiseOrLater() const {
    const auto value = std::make_shared<std::optional<int>>();
    raises().run([counter = *this, value] {
        *value = counter.raise();
        counter.account(*value);
    });
    return *value;
}

TADOConnection *RADOTable::Counter::heldBackBy() const {
    for (TADOConnection *connection : {mainDaneXConnection, bin ? mainBinConnection : nullptr})
        if (connection && connection->InTransaction())
            return connection;
    return nullptr;
}

// Together with the rows, if the server can do that: a program that is killed in between would leave a change
// of which nobody learns. Before them, others would read the rows as they were and take them for the new
// ones.
void RADOTable::Counter::raiseWith(TADOConnection &transaction) const {
    const TADOConnection *const holder = sqlConnection(bin);
    const auto value = std::make_shared<std::optional<int>>();
    const bool together =
        rado::runWithCommit(*holder, name(), [counter = *this, value] { *value = counter.raise(); });
    transaction.afterTransaction(name(), [=, counter = *this, &transaction](bool kept) {
        toldSinceLook().clear();
        if (!kept && (together || &transaction == holder)) // whoever has read the changes must forget them
            return counter.forEachComponent([](RADOTable &each) { each.ChangedUncounted = true; });
        if (TADOConnection *other = counter.heldBackBy(); other && !together)
            return counter.raiseWith(*other);
        counter.takeAsRead(together ? *value : counter.raiseOrLater());
    });
}

void rado::raiseWaitingCounters() {
    for (TADOConnection *connection : {mainDaneXConnection, mainBinConnection})
        if (connection)
            connection->noticeEndOfTransaction();
    raises().tryAgain();
}

void RADOTable::SetRef(bool UpdateLastRef) {
    if (NoRefs || TableName.isEmpty())
        return;
    rado::raiseWaitingCounters();
    const Counter counter(TableName, _Bin);
    TADOConnection *const transaction = counter.heldBackBy();
    if (transaction && (!ForceSetRef || rado::inTransactionOfBoth())) {
        counter.forEachComponent(
            [&](RADOTable &each) { each.ChangedUncounted |= &each != this || !UpdateLastRef; });
        return counter.raiseWith(*transaction);
    }
    // Not past somebody else's change that came in between: this table would never read it.
    const int value = counter.raiseOrLater().value_or(0);
    if (UpdateLastRef && value <= LastRef + 1)
        LastRef = value;
}

void RADOTable::CountChange(const QString &table, bool bin) {
    rado::raiseWaitingCounters();
    const Counter counter(table, bin);
    TADOConnection *transaction = counter.heldBackBy();
    if (!transaction) {
        counter.raiseOrLater();
        return;
    }
    counter.raiseWith(*transaction);
    if (QSet<QString> &told = toldSinceLook(); !told.contains(counter.name())) {
        counter.forEachComponent([](RADOTable &each) { each.ChangedUncounted = true; });
        told += counter.name();
    }
}

bool RADOTable::CheckRef() {
    if (NoRefs || TableName.isEmpty() || !mainLQR) // a query has no table whose changes could be counted
        return true;
    rado::raiseWaitingCounters();
    toldSinceLook().clear();
    const Counter counter(TableName, _Bin);
    const std::optional<int> value = counter.read();
    if (!value) // a full disk keeps nobody from reading; the next look tries again
        rado::succeeds([&] { counter.create(); });
    const bool moved = !value || *value > LastRef;
    if (moved)
        LastRef = value.value_or(0);
    return std::exchange(ChangedUncounted, false) || moved;
}
