#include "tables/transaction_of_both.h"

#include "foundation/main_var.h"
#include "platform/ado/lost_transaction.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/steps_left_behind.h"

using namespace Qt::StringLiterals;

namespace {

std::vector<ComponentPointer<RADOTable>> openTables() {
    std::vector<ComponentPointer<RADOTable>> open;
    for (RADOTable *table : RADOTable::all())
        if (table->Active() && table->Connection() && !table->TableName.isEmpty())
            open.emplace_back(table);
    return open;
}

// Those that a new version of the program has opened for the first time lose the columns that it has added.
// The next to read them adds them again.
void bringTablesUpToDate() {
    for (RADOTable *table : RADOTable::all())
        table->CVDone = false;
    for (const auto &table : openTables())
        if (!table->Editing() && !table->MasterDetailEdited()) // reading would post that edit
            table->ReadLater();
}

} // namespace

DatabaseError takenBack(const QString &cause) {
    QString text = u"Transakcja została wycofana, gdyż nie powiodła się jedna z jej operacji"_s;
    if (!cause.isEmpty())
        text += u"\r\n("_s + cause + u')';
    return DatabaseError(text);
}

TransactionOfBoth::TransactionOfBoth(const TADOConnection *begun) {
    for (const bool bin : {false, true})
        if (TADOConnection *connection = sqlConnection(bin); connection && connection->Connected())
            sides[bin] = {connection, connection == begun || !connection->InTransaction(),
                          connection->Writes().mark()};
    open = this;
}

// Nobody else changes the company's database from now on. A check against other rows, which a rule makes
// before it writes, would else be worth nothing. And it comes first for everybody: two programs that take the
// databases in different order stop each other, and all others, until their time is over. So a transaction of
// the common one alone holds statements only, no posts.
void TransactionOfBoth::begin() {
    ado::causeOfLostTransaction.clear();
    auto &[company, common] = sides;
    Q_ASSERT_X(!company.own || !common.connection || common.own || MainVar::BinTransCount > 0, "allOrNothing",
               "begun in a transaction of the common database alone");
    const auto isBegun = [](const Side &side) { return side.own && side.connection->InTransaction(); };
    const auto beginOrJoin = [&](const Side &side, const Side &other) {
        if (!side.own || isBegun(side))
            return;
        if (isBegun(other) && side.connection->Session().join(other.connection->Session())) {
            first = other.connection;
            return;
        }
        commitsAtOnce = !isBegun(other);
        side.connection->BeginTrans();
    };
    beginOrJoin(company, common);
    beginOrJoin(common, company);
    if (company.connection)
        company.connection->Session().reserveDatabase(rado::statementTimeout);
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

void TransactionOfBoth::checkWhole() const {
    if (spoiltBy || !isIntact())
        throw takenBack(isIntact() ? *spoiltBy : ado::causeOfLostTransaction);
}

bool TransactionOfBoth::runLast(const TADOConnection &connection, const QString &name,
                                const std::function<void()> &step) {
    if (!commitsAtOnce || !owns(&connection))
        return false;
    lastSteps.try_emplace(name, step);
    return true;
}

void TransactionOfBoth::prepareCommit() {
    checkWhole();
    for (const auto &[name, step] : std::exchange(lastSteps, {}))
        step();
    checkWhole();
}

// Where the server can only commit one after the other, the common database goes first. When the company's
// then can't be stored, whoever repeats the work finds the rows of the common one; else he would store the
// company's twice.
void TransactionOfBoth::commit() {
    ending = true;
    auto &[company, common] = sides;
    const bool isCompanyFirst = first && first == company.connection;
    for (const Side *side : {isCompanyFirst ? &company : &common, isCompanyFirst ? &common : &company}) {
        const bool hasJoined = first && first != side->connection;
        if (side->own && side->connection && (hasJoined || side->connection->InTransaction()))
            side->connection->CommitTrans();
    }
}

void TransactionOfBoth::rollBack() {
    open = nullptr;
    for (const Side &side : {sides[1], sides[0]})
        if (side.own && side.connection && side.connection->Connected())
            rado::succeeds([&] { side.connection->RollbackTrans(); });
    edits.clearUpAfterRollback();
    readTablesAgain();
}

void TransactionOfBoth::readTablesAgain() const {
    const Side &common = sides[1];
    if (common.own && common.connection &&
        common.connection->Writes().tablesSince(common.start).contains(u"VERS"_s))
        return bringTablesUpToDate();
    const std::vector<ComponentPointer<RADOTable>> tables = openTables();
    for (const Side &side : sides) {
        if (!side.own || !side.connection)
            continue;
        const QStringList written = side.connection->Writes().tablesSince(side.start);
        for (RADOTable *table : tables)
            if (table && table->Active() && !table->Editing() && !table->OwesRows() &&
                table->Connection() == side.connection &&
                written.contains(table->TableName, Qt::CaseInsensitive)) // reading would post an earlier edit
                rado::readAgain(*table);
    }
}

TransactionOfBoth::Progress TransactionOfBoth::progress() const {
    const auto markOf = [](const Side &side) {
        return side.connection ? side.connection->Writes().mark() : 0;
    };
    return {markOf(sides[0]), markOf(sides[1])};
}

void TransactionOfBoth::takeBackTo(const Progress &start, const QString &reason) {
    for (const size_t i : {0u, 1u})
        if (sides[i].connection &&
            !std::ranges::all_of(sides[i].connection->Writes().tablesSince(start[i]), rado::isBookkeeping))
            spoil(reason);
}

void TransactionOfBoth::spoil(const QString &reason) {
    if (!spoiltBy)
        spoiltBy = reason;
}
