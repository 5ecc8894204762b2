#pragma once

#include "platform/sqlserver/store/function_call.h"
#include "platform/sqlserver/store/statement.h"

#include <QString>
#include <QStringList>

#include <memory>

struct sqlite3;

namespace sqlserver {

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
// The work may be run more than once: a reader that meets a commit lets go of everything and starts again, so
// readers and writers never lock each other out. Statements are read to their end within the work.
class Store {
public:
    explicit Store(const QString &folder);
    ~Store();
    Store(const Store &) = delete;

    // Waiting and running statements end with "Query timeout expired" when the time is over, counted from
    // this call. 0: never.
    void setDeadline(int seconds);

    // Runs work on one unchanging state of all databases. Within a read or a write it just runs.
    template <typename Work>
    auto read(Work work);
    // Runs work as the only writer of the folder; commits at the end, unless a transaction is open. When work
    // throws, what it wrote is taken back, and nothing else. Within another write too.
    template <typename Work>
    auto write(Work work);

    // A transaction over several reads and writes. It holds nothing until it writes or locks.
    void begin();
    void commit();
    void rollback();
    bool inTransaction() const;
    // UPDLOCK, HOLDLOCK, TABLOCKX: from here on nobody else writes until the transaction ends.
    void lockForWriting();

    // How SQLite knows a database: a quoted name, to be written before a table's. Attaches the file at the
    // first use. "tempdb" holds this session's temporary tables. Throws UnknownDatabase.
    QByteArray schema(const QString &database);
    bool hasDatabase(const QString &name) const;
    QStringList databases() const;

    Statement prepare(const QByteArray &sql);
    void run(const QByteArray &sql) { prepare(sql).run(); }
    qint64 rowsChanged() const; // by the last INSERT, UPDATE or DELETE

    // Makes a function known to this session's statements. argumentCount -1: any number. One that can answer
    // differently within a statement is not "pure": SQLite then never moves it out of a loop.
    void addFunction(const char *name, int argumentCount, FunctionBody body, bool pure = true);

    sqlite3 *handle() const;
};

} // namespace sqlserver
