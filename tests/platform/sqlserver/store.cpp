/*
 * Tests the store below the T-SQL layer, with SQL in SQLite's own dialect. Two stores on one
 * folder act as two connections: one of them changes, locks or drops something, and the other
 * shows what can be seen of it or how long it has to wait. Each database has a table T with a
 * single row and a single number N, so a sum over a few tables tells which writes have lasted.
 * Threads are used only where both stores must be at work at once.
 */
#include "platform/sqlserver/store/store.h"

#include "platform/sqlserver/error_number.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <gtest/gtest.h>

#include <future>
#include <latch>

using namespace Qt::StringLiterals;
using namespace sqlserver;

namespace {

// Sends a statement in which {name} stands for the table of that database; answers its first value.
qint64 send(Store &store, const char *text) {
    // Runs inside write, so a failing statement is taken back, and a call within an open
    // transaction or another write becomes part of that.
    return store.write([&] {
        QByteArray sql = text;
        // Replaces one {name} at a time until none is left. In "{firm}" the length is 6 with its
        // brackets, and the 4 characters between them are the name.
        for (qsizetype open; (open = sql.indexOf('{')) >= 0;) {
            const qsizetype length = sql.indexOf('}') - open + 1;
            sql.replace(open, length, store.schema(QString::fromUtf8(sql.mid(open + 1, length - 2))) + ".T");
        }
        sqlserver::Statement statement = store.prepare(sql);
        // A statement that gives no row, such as an UPDATE, answers -1.
        return statement.step() ? statement.integer(0) : -1;
    });
}

struct Storage : testing::Test {
    Storage() {
        create(u"common"_s);
        create(u"firm"_s);
        one.setDeadline(20);
        other.setDeadline(20);
    }
    // Leaves a table T with one row, whose N is the value.
    void create(const QString &database, int value = 0) {
        one.createDatabase(database);
        one.run("CREATE TABLE " + one.schema(database) + ".T AS SELECT " + QByteArray::number(value) +
                " AS N");
    }

    TemporaryServer server;
    Store one{server.folder()}, other{server.folder()};
};

TEST_F(Storage, NamesStayInsideTheFolderAndIgnoreCase) {
    const QStringList names = {u"../up"_s,    u"/etc/x"_s, u".."_s,  u"a'b\"c"_s,
                               u"file:x?y"_s, u"Żółć"_s,   u"main"_s};
    for (const QString &name : names) {
        create(name);
        // Found in capitals and with a blank at the end, yet answered in the spelling it was
        // created with.
        EXPECT_EQ(other.databaseName(name.toUpper() + u' '), name);
        EXPECT_TRUE(other.databases().contains(name));
        EXPECT_EQ(errorNumberOf([&] { other.createDatabase(name.toUpper()); }), int(Error::DatabaseExists));
    }
    // The 7 names here and 3 more files, two of them the fixture's common and firm. A name that
    // led out of the folder would make the count fall short.
    EXPECT_EQ(QDir(server.folder()).entryList({u"*.db"_s}).size(), names.size() + 3);
    EXPECT_EQ(errorNumberOf([&] { one.schema(u"none"_s); }), int(Error::UnknownDatabase));
    EXPECT_EQ(errorNumberOf([&] { Store(QDir(server.folder()).filePath(u"none"_s)); }), int(Error::NoServer));
}

TEST_F(Storage, ACopyOfTheFolderIsAServerOfItsOwn) {
    TemporaryServer copy;
    for (const QString &file : QDir(server.folder()).entryList(QDir::Files))
        QFile::copy(QDir(server.folder()).filePath(file), QDir(copy.folder()).filePath(file));
    Store copied(copy.folder());
    send(copied, "UPDATE {firm} SET N = 5");
    EXPECT_EQ(send(copied, "SELECT N FROM {firm}"), 5);
    EXPECT_EQ(send(one, "SELECT N FROM {firm}"), 0);
}

// SQLite by default attaches at most ten databases to a connection. The transaction gets past that
// because each of its statements names only two; a single statement over eleven is refused.
TEST_F(Storage, ReachesMoreThanTenDatabasesWithinATransactionToo) {
    for (int i = 1; i <= 14; ++i)
        create(u"d%1"_s.arg(i), i);
    one.begin();
    for (int i = 1; i <= 14; ++i)
        send(one, ("UPDATE {firm} SET N = N + (SELECT N FROM {d" + QByteArray::number(i) + "})").constData());
    one.commit();
    // 1 + 2 + ... + 14 = 105.
    EXPECT_EQ(send(other, "SELECT N FROM {firm}"), 105);
    EXPECT_EQ(errorNumberOf([&] {
                  send(one, "SELECT 1 FROM {d1},{d2},{d3},{d4},{d5},{d6},{d7},{d8},{d9},{d10},{d11}");
              }),
              int(Error::NotSupported));
}

TEST_F(Storage, ATransactionHoldsOnlyWhatItHasWritten) {
    one.begin();
    // Writes firm but only reads common, so the other store must still be able to write common.
    send(one, "UPDATE {firm} SET N = 10 + (SELECT N FROM {common})");
    for (int round = 1; round <= 3; ++round) {
        other.setDeadline(1);
        // The other store sees the committed 0 in firm, not the pending 10, so common goes up by 1
        // each round. The open transaction sees its own 10 and the new common: 11, 12, 13.
        send(other, "UPDATE {common} SET N = N + 1 + (SELECT N FROM {firm})");
        EXPECT_EQ(send(one, "SELECT a.N + b.N FROM {common} a, {firm} b"), 10 + round);
    }
    send(one, "UPDATE {common} SET N = 100");
    one.rollback();
    // Both writes of the transaction are gone, while the other store's three rounds remain: 3 + 0.
    EXPECT_EQ(send(one, "SELECT a.N + b.N FROM {common} a, {firm} b"), 3);
}

TEST_F(Storage, FailedWorkTakesBackItselfAlone) {
    one.addFunction("refuse", 0, [](sqlserver::FunctionCall &) { fail(Error::DivideByZero); });
    const auto failing = [&] {
        // The first update succeeds and the second fails, so the 7 in common shows whether the
        // whole block was taken back.
        one.write([&] {
            send(one, "UPDATE {common} SET N = 7");
            send(one, "UPDATE {firm} SET N = refuse()");
        });
    };
    EXPECT_EQ(errorNumberOf(failing), int(Error::DivideByZero));
    one.begin();
    send(one, "UPDATE {firm} SET N = 1");
    EXPECT_EQ(errorNumberOf(failing), int(Error::DivideByZero));
    one.write([&] {
        send(one, "UPDATE {firm} SET N = N + 1");
        // The error is swallowed here, so the outer write ends normally and keeps its own
        // addition.
        errorNumberOf(failing);
    });
    one.commit();
    // Common is back at 0 and firm has 1 + 1. A 7 left behind would give 9.
    EXPECT_EQ(send(other, "SELECT a.N + b.N FROM {common} a, {firm} b"), 2);
}

TEST_F(Storage, WaitingAndRunningEndAtTheDeadline) {
    one.begin();
    one.lockForWriting(u"firm"_s);
    other.begin();
    send(other, "UPDATE {common} SET N = 1");
    other.setDeadline(1);
    EXPECT_EQ(errorNumberOf([&] { send(other, "UPDATE {firm} SET N = 1"); }), int(Error::Timeout));
    EXPECT_EQ(errorNumberOf([&] {
                  // Each row of the recursion yields another, so this query has no end of its own
                  // and only the deadline can stop it.
                  send(other,
                       "WITH RECURSIVE c(x) AS (SELECT 1 UNION ALL SELECT x FROM c) SELECT count(*) FROM c");
              }),
              int(Error::Timeout));
    // Neither timeout has ended the transaction: its earlier update can still be committed.
    other.commit();
    EXPECT_EQ(send(one, "SELECT N FROM {common}"), 1);
}

TEST_F(Storage, OfTwoThatWaitForEachOtherOneGivesWay) {
    // Without the latch one thread could finish both updates before the other began, and no
    // deadlock would arise.
    std::latch bothHoldOne(2);
    const auto writeBoth = [&](Store *store, const char *first, const char *second) {
        return errorNumberOf([&] {
            store->begin();
            send(*store, first);
            bothHoldOne.arrive_and_wait();
            send(*store, second);
            store->commit();
        });
    };
    const char *firm = "UPDATE {firm} SET N = N + 1", *common = "UPDATE {common} SET N = N + 1";
    auto ofOther = std::async(std::launch::async, writeBoth, &other, firm, common);
    const int ofOne = writeBoth(&one, common, firm);
    // One side must answer 0 and the other Deadlock; if both gave way, the sum would be twice the
    // number.
    EXPECT_EQ(ofOne + ofOther.get(), int(Error::Deadlock));
    EXPECT_FALSE(one.inTransaction() || other.inTransaction());
    // Each table was raised once, by the winner: 10 * 1 + 1. The loser's first update would make
    // it 12 or 21.
    EXPECT_EQ(send(one, "SELECT 10 * a.N + b.N FROM {common} a, {firm} b"), 11);
}

TEST_F(Storage, WritersThatReadEachOthersDatabaseGetOn) {
    const auto repeat = [](Store *store, const char *sql) {
        for (int i = 0; i < 200; ++i)
            send(*store, sql);
    };
    // Each count is 1, so 200 rounds on either side add up to 400. Each store writes what the
    // other reads, and neither may fail for that.
    auto done = std::async(std::launch::async, repeat, &other,
                           "UPDATE {firm} SET N = N + (SELECT count(*) FROM {common})");
    repeat(&one, "UPDATE {common} SET N = N + (SELECT count(*) FROM {firm})");
    // Also throws again here whatever error ended the other thread.
    done.get();
    EXPECT_EQ(send(one, "SELECT a.N + b.N FROM {common} a, {firm} b"), 400);
}

TEST_F(Storage, OthersFindADroppedDatabaseGone) {
    // Makes the other store use the database before it is dropped, so that it has something
    // outdated to let go of.
    EXPECT_EQ(send(other, "SELECT N FROM {firm}"), 0);
    one.dropDatabase(u"FIRM"_s);
    EXPECT_EQ(errorNumberOf([&] { send(one, "SELECT N FROM {firm}"); }), int(Error::UnknownDatabase));
    // The new database starts at 2, which tells it from the old one with its 0.
    create(u"firm"_s, 2);
    EXPECT_EQ(send(other, "SELECT N FROM {firm}"), 2);
    EXPECT_EQ(errorNumberOf([&] { one.dropDatabase(u"master"_s); }), int(Error::SystemDatabase));
}

} // namespace
