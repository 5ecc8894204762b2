/*
 * Offers a session its databases, leaving gates, attachments and the running of work to the
 * Connection. What needs a database attached or a gate entered goes through read(), also within
 * other work. A commit can be credited to a partner store, whose foreignChanges() then leaves it
 * out. Functions added here are called by SQLite through callFunction(), which keeps their
 * exceptions in the connection.
 */
#include "platform/sqlserver/store/store.h"

#include "platform/sqlserver/store/connection.h"
#include "platform/system/exception.h"

#include <QScopeGuard>

#include <sqlite3.h>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

// These must be spelt as foldedName() gives them, because lookups compare its result with this
// list.
const QStringList systemDatabases = {u"master"_s, u"tempdb"_s};
constexpr int secondsToLook = 30; // at another store's database

// What SQLite hands back at each call of the function. SQLite owns it and deletes it through the
// callback given in addFunction().
struct RegisteredFunction {
    Connection &connection;
    FunctionBody body;
};

// No exception may pass through SQLite: it waits in the connection until the step has failed.
void callFunction(sqlite3_context *context, int count, sqlite3_value **arguments) {
    auto *function = static_cast<RegisteredFunction *>(sqlite3_user_data(context));
    try {
        FunctionCall call(context, count, arguments);
        function->body(call);
    } catch (...) {
        // The catch takes every type, so the exception that restarts the work is kept as well,
        // though it is no std::exception.
        function->connection.thrownInFunction = std::current_exception();
        // Without an error result the statement would go on with NULL as the answer. The text is
        // zero-terminated, hence -1.
        sqlite3_result_error(context, "a function failed", -1);
    }
}

} // namespace

Store::Store(const QString &folder) : connection(std::make_unique<Connection>(folder)) {}
Store::~Store() = default;

void Store::setDeadline(int seconds) { connection->deadline = Deadline(seconds); }
void Store::checkDeadline() const { connection->deadline.check(); }

void Store::perform(const std::function<void()> &work, bool writes) { connection->perform(work, writes); }
quint64 Store::epoch() const { return connection->epoch; }
quint64 Store::tenure() const { return connection->tenure; }

quint64 Store::tenureOf(const QString &database) const {
    const Attachment *attachment = connection->attachments.find(database);
    // SQLite is asked about this one alias, so writing another database does not count. A database
    // that is not attached gives 0.
    const bool writes = attachment && sqlite3_txn_state(handle(), attachment->alias) == SQLITE_TXN_WRITE;
    return writes ? tenure() : 0;
}

void Store::begin() {
    // Only the flag is set: no gate is entered and SQLite is not told yet.
    connection->inTransaction = true;
    // A partner left from an earlier transaction must not be credited with this one's commit.
    partner.reset();
}

void Store::commit() {
    // The partner is forgotten whatever happens next, and the shared pointer keeps it alive until
    // the commit is over. If that store is already gone, lock() gives null.
    const std::shared_ptr<Store> other = std::exchange(partner, {}).lock();
    // This has to be asked before the commit: afterwards SQLite no longer reports a write, and
    // tenureOf() would give 0.
    if (!other || tenureOf(sharedDatabase) == 0)
        return connection->commit();
    other->setDeadline(secondsToLook);
    const qint64 before = other->foreignChanges(sharedDatabase);
    connection->commit([&] {
        try {
            // If the other store counted 7 before and counts 8 now, 1 is added to its own changes.
            // Its next foreignChanges() gives 8 - 1 = 7 again, so it sees no foreign change.
            other->ownChanges[sharedDatabase] += other->foreignChanges(sharedDatabase) - before;
        } catch (const DatabaseError &) { // then it reads more than it needs to
        }
    });
}

void Store::rollback() { connection->rollback(); }
bool Store::inTransaction() const { return connection->inTransaction; }
// The former limit is returned so that the caller can put it back.
Writing Store::limitWriting(Writing limit) { return std::exchange(connection->writing, limit); }

void Store::lockForWriting(const QString &database) {
    read([&] {
        // Temporary tables belong to this session alone, so they need no gate.
        if (const Attachment &attachment = connection->use(database); !attachment.isTemporary())
            connection->enterGate(attachment.gate);
    });
}

QByteArray Store::schema(const QString &database) {
    // The lambda returns a copy, so the result does not depend on the attachment staying.
    return read([&] { return connection->use(database).schema; });
}

QString Store::databaseName(const QString &database) {
    return read([&] { return connection->use(database).name; });
}

// SQLite counts for as long as a file is attached, and from the same number again after that.
qint64 Store::foreignChanges(const QString &database) {
    return read([&] {
        const Attachment &attachment = connection->use(database);
        // SQLite changes data_version when another connection commits, not for commits of this
        // one.
        Statement version = prepare("PRAGMA " + attachment.schema + ".data_version");
        version.step();
        // Attachment 3 with data_version 5 gives 3 * 2^32 + 5 = 12884901893. With the number in
        // the upper half, equal counts from attachments with different numbers stay distinct. The
        // cast to quint32 keeps the version out of that half.
        return (qint64(attachment.number) << 32 | quint32(version.integer(0))) - ownChanges.value(database);
    });
}

// Call this after begin(), which forgets the partner. There is one at a time: a second call
// replaces the first. The weak pointer does not keep the other store alive.
void Store::shareCommitWith(const std::shared_ptr<Store> &other, const QString &database) {
    partner = other;
    sharedDatabase = database;
}

bool Store::hasDatabase(const QString &name) const {
    return systemDatabases.contains(foldedName(name)) || connection->folder.find(name);
}

QStringList Store::databases() const {
    QStringList names = systemDatabases + connection->folder.databases();
    // The first of equal names stays, so the system databases keep their place in front even if
    // the folder lists one too.
    names.removeDuplicates();
    return names;
}

void Store::belongTo(const QString &database) {
    read([&] {
        // An unknown database throws here, before it is kept.
        connection->use(database);
        connection->attachments.keep(database);
    });
}

void Store::createDatabase(const QString &name) {
    if (inTransaction())
        fail(Error::NotWithinTransaction, {u"CREATE DATABASE"_s});
    if (foldedName(name).isEmpty())
        fail(Error::UnknownDatabase, {name});
    read([&] {
        // The gate comes before the look into the folder. Of two sessions creating the same name,
        // the second waits and then finds that it exists. The gate follows from the name alone, so
        // it works before there is a file.
        connection->enterGate(Gates::gateOf(name));
        if (hasDatabase(name))
            fail(Error::DatabaseExists, {name});
        connection->folder.create(name);
    });
}

void Store::dropDatabase(const QString &name) {
    if (inTransaction())
        fail(Error::NotWithinTransaction, {u"DROP DATABASE"_s});
    if (systemDatabases.contains(foldedName(name)))
        fail(Error::SystemDatabase, {name});
    read([&] {
        connection->enterGate(Gates::gateOf(name));
        // Searched only behind the gate, since another session may have dropped it during the
        // wait. The name found is the one the folder uses, which can differ in case from the one
        // asked for.
        const std::optional<QString> found = connection->folder.find(name);
        if (!found)
            fail(Error::CannotDrop, {u"database"_s, name});
        connection->folder.remove(*found);
        // Changed after the removal, so that whoever sees the new mark finds the database already
        // gone.
        connection->gates.changeDropMark();
    });
}

Statement Store::prepare(const QByteArray &sql) { return {*connection, connection->borrow(sql)}; }

void Store::run(const QByteArray &sql) {
    read([&] { prepare(sql).run(); }); // one statement needs no savepoint: it fails as a whole
}

qint64 Store::rowsChanged() const { return sqlite3_changes64(handle()); }

std::optional<std::vector<qint64>> Store::runListingRows(Statement &statement, size_t most) {
    std::vector<qint64> rows;
    rows.reserve(most); // no exception may pass through SQLite
    const auto note = [](void *list, int, const char *, const char *table, sqlite3_int64 row) {
        auto &found = *static_cast<std::vector<qint64> *>(list);
        // The check against the capacity keeps push_back from allocating, and so from throwing.
        // Rows beyond it are not noted, which the comparison at the end reveals.
        if (found.size() < found.capacity() && QByteArrayView(table).startsWith("dbo."))
            found.push_back(row);
    };
    sqlite3_update_hook(handle(), note, &rows);
    // The hook points to the local list, so it must be gone before this method returns, also when
    // run() throws.
    const auto unhook = qScopeGuard([this] { sqlite3_update_hook(handle(), nullptr, nullptr); });
    statement.run();
    // With room for 100 and 250 rows updated, 100 does not equal 250, so the answer is none rather
    // than a partial list.
    return std::ssize(rows) == rowsChanged() ? std::optional(std::move(rows)) : std::nullopt;
}

void Store::addFunction(const char *name, int argumentCount, FunctionBody body, bool pure) {
    // SQLite calls the deleter even when registering fails, so the new object must not be deleted
    // here as well.
    const int result = sqlite3_create_function_v2(
        handle(), name, argumentCount, SQLITE_UTF8 | (pure ? SQLITE_DETERMINISTIC : 0),
        new RegisteredFunction{*connection, std::move(body)}, callFunction, nullptr, nullptr,
        [](void *function) { delete static_cast<RegisteredFunction *>(function); });
    if (result != SQLITE_OK)
        throwPacked(sqlite3_errstr(result));
}

QString Store::databaseBeingWritten() const {
    // The alias was noted when the running statement was compiled. With no statement running the
    // answer is empty.
    const Attachment *written =
        connection->running ? connection->attachments.findAlias(connection->running->writtenAlias) : nullptr;
    return written ? written->name : QString();
}

void Store::explainRefusalsWith(std::function<void(const RefusedRow &)> explain) {
    connection->explainRefusal = std::move(explain);
}

sqlite3 *Store::handle() const { return connection->handle(); }

} // namespace sqlserver
