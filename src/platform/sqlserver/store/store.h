#pragma once

#include "platform/sqlserver/store/function_call.h"
#include "platform/sqlserver/store/statement.h"

#include <QHash>
#include <QString>
#include <QStringList>

#include <memory>
#include <optional>

struct sqlite3;

namespace sqlserver {

class Connection;

// A row that SQLite refused because of NOT NULL or a unique index.
struct RefusedRow {
    QString database;
    QByteArray table;  // SQLite's name of it
    QByteArray reason; // SQLite's words
    bool inserting = false;
};

enum class Writing { allowed, inTransaction, refused }; // of databases; temporary tables may always change

// One session's way to a folder of databases, one SQLite file each. Names are compared without regard to
// case.
//
// All work on data runs through read() and write(), which find a moment at which every database they touch is
// whole and stays so until they end:
//
//     auto rows = store.read([&] {
//         std::vector<Value> found;                                   // new each time: see below
//         Statement statement = store.prepare("SELECT X FROM " + store.schema(database) + ".T");
//         while (statement.step())
//             found.push_back(statement.value(0));
//         return found;
//     });
//
// The work may be run more than once: who meets a commit or another writer takes back what the work did, lets
// go of all that it read, waits and starts again, so readers and writers never lock each other out. That
// travels as an exception which is no std::exception: work must not swallow it. Statements are read to their
// end within the work.
class Store {
public:
    explicit Store(const QString &folder); // throws NoServer when there is no such folder
    ~Store();
    Store(const Store &) = delete;

    // Waiting and running statements end with "Query timeout expired" when the time is over, counted from
    // this call. 0: never.
    void setDeadline(int seconds);
    void checkDeadline() const; // for loops that run no statement

    // Runs work on one unchanging state of all databases. Within a read or a write it just runs.
    template <typename Work>
    auto read(Work work) {
        return resultOf(work, false);
    }
    // Runs work as the only writer of each database that it writes; commits at the end, unless a transaction
    // is open. When work throws, what it wrote is taken back, and nothing else. Within other work too.
    template <typename Work>
    auto write(Work work) {
        return resultOf(work, true);
    }
    // Stays the same for as long as nobody else can have changed what was read and nothing was taken back.
    quint64 epoch() const;
    // 0 unless this session writes the database; else a number that stays the same for as long as it does and
    // nothing was taken back.
    quint64 tenureOf(const QString &database) const;
    quint64 tenure() const;

    // A transaction over several reads and writes. It holds nothing but the databases that it has written or
    // locked. A Deadlock error, or a failure of the disk, ends it: ask inTransaction() after an error.
    void begin();
    void commit();
    void rollback();
    bool inTransaction() const;
    Writing limitWriting(Writing limit); // gives the former one
    // UPDLOCK, HOLDLOCK, TABLOCKX: from here on nobody else writes this database until the transaction ends,
    // without one until the outermost work ends.
    void lockForWriting(const QString &database);

    // How SQLite knows a database: a quoted name, to be written before a table's. Attaches the file at the
    // first use. "tempdb" holds this session's temporary tables. Throws UnknownDatabase.
    // SQLite holds ten files at once, so each work asks again (Catalog::version does) for the ones it needs.
    QByteArray schema(const QString &database);
    // Stays the same while no other session commits a change to the database.
    qint64 foreignChanges(const QString &database);
    // Until the open transaction ends, that store takes what this one commits there for its own.
    void shareCommitWith(const std::shared_ptr<Store> &other, const QString &database);
    bool hasDatabase(const QString &name) const;
    QStringList databases() const;                 // master and tempdb first
    QString databaseName(const QString &database); // spelt as it was created; attaches like schema()
    // The session belongs to that database. A real server ends it when the database is dropped; here it never
    // takes a new one of the same name for its own.
    void belongTo(const QString &database);
    void createDatabase(const QString &name);
    void dropDatabase(const QString &name); // waits for its writer; other sessions then find it gone

    Statement prepare(const QByteArray &sql);
    void run(const QByteArray &sql);
    qint64 rowsChanged() const; // by the last INSERT, UPDATE or DELETE
    // Runs such a statement and gives the numbers of the rows that it wrote in the tables of users; none when
    // they are more than so many, or when SQLite emptied a table without looking at them.
    std::optional<std::vector<qint64>> runListingRows(Statement &statement, size_t most);

    // Makes a function known to this session's statements. argumentCount -1: any number. One that can answer
    // differently within a statement is not "pure": SQLite then never moves it out of a loop.
    void addFunction(const char *name, int argumentCount, FunctionBody body, bool pure = true);

    // For a function: the database that the statement which calls it writes; empty when it only reads.
    QString databaseBeingWritten() const;
    // Who knows the names of keys and columns throws the server's words for a refused row.
    void explainRefusalsWith(std::function<void(const RefusedRow &)> explain);

    sqlite3 *handle() const;

private:
    void perform(const std::function<void()> &work, bool writes);

    template <typename Work>
    auto resultOf(Work &work, bool writes) {
        if constexpr (std::is_void_v<decltype(work())>) {
            perform(std::ref(work), writes);
        } else {
            std::optional<std::decay_t<decltype(work())>> result;
            perform([&] { result.emplace(work()); }, writes);
            return std::move(*result);
        }
    }

    std::unique_ptr<Connection> connection;
    std::weak_ptr<Store> partner; // see shareCommitWith
    QString sharedDatabase;
    QHash<QString, qint64> ownChanges; // those that a partner has committed, by database
};

} // namespace sqlserver
