/*
 * Tests whole sessions on the embedded SQL server, from the connection string to the rows that
 * come back. Most tests send batches through the fixture's session and read a number to see what
 * really was stored. Others open further sessions on the same server, to act as other programs
 * that drop the database or count at the same time. Several check that a failed, endless or
 * unwanted batch leaves neither changes nor an open transaction.
 */
#include "platform/ado/taken_back.h"
#include "platform/sqlserver/error_number.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <gmock/gmock.h>

#include <thread>

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

// The nativeCode expected when a batch runs out of its time.
constexpr int timeout = -2;

class EmbeddedSession : public testing::Test {
protected:
    // Reads the last result, as a batch may have others before the SELECT that gives the number.
    qint64 numberFrom(const QString &batch) { return session->execute(batch).back().rows->integer(0, 0); }

    TemporaryServer server{{u"Test"_s}};
    std::unique_ptr<ado::Session> session = server.open(u"Test"_s);
};

TEST_F(EmbeddedSession, SaysWhyItCannotConnect) {
    EXPECT_THAT(
        [] { ado::openSession(u"Data Source=/no/such/folder"_s); },
        ThrowsMessage<DatabaseError>(HasSubstr("Serwer SQL nie istnieje lub odmówiono do niego dostępu")));
    // Here the server is reached and only the database is missing, so the message must name it.
    EXPECT_THAT(
        [&] { server.open(u"Other"_s); },
        ThrowsMessage<DatabaseError>(HasSubstr("Cannot open database \"Other\" requested by the login.")));
}

// Else its program would go on writing into a stranger's database.
TEST_F(EmbeddedSession, EndsWithItsDatabaseAlsoWhenThatHasASuccessor) {
    session->execute(u"CREATE TABLE T (N int)"_s);
    // This session doesn't sit in Test, so it can drop the database that the first one has open.
    const auto other = server.open(QString());
    other->execute(u"DROP DATABASE Test"_s);
    other->execute(u"CREATE DATABASE Test"_s);
    // The successor gets a table of the same name. Without it the INSERT below would fail for want
    // of a table and prove nothing.
    server.open(u"Test"_s)->execute(u"CREATE TABLE T (N int)"_s);
    // The session must be refused both for its current database and when it names Test outright.
    for (const QString &batch : {u"INSERT INTO T VALUES (1)"_s, u"SELECT * FROM Test.dbo.T"_s})
        EXPECT_THAT([&] { session->execute(batch); },
                    ThrowsMessage<DatabaseError>(HasSubstr("Cannot open database \"Test\"")));
    EXPECT_EQ(other->execute(u"SELECT COUNT(*) FROM Test.dbo.T"_s).back().rows->integer(0, 0), 0);
}

TEST_F(EmbeddedSession, TellsItsDateFormatAndACurrentVersion) {
    // SET gives no result, so the options are the first and the version is the second.
    const auto results = session->execute(u"SET DATEFORMAT ymd DBCC USEROPTIONS SELECT @@VERSION"_s);
    EXPECT_EQ(results[0].columns[0].name + u'|' + results[0].columns[1].name, u"Set Option|Value"_s);
    QMap<QByteArray, QByteArray> options;
    for (qsizetype row = 0; row < results[0].rows->rowCount(); ++row)
        options[results[0].rows->bytes(row, 0).toByteArray()] = results[0].rows->bytes(row, 1).toByteArray();
    EXPECT_EQ(options["dateformat"], "ymd");
    // Searched for anywhere in the text, as a program might look for an old version by such a
    // piece.
    for (const char *old : {" 8.0", "8.00", " 9.0", "9.00.", "10.0.", "10.00.", "10.5.", "10.50."})
        EXPECT_FALSE(results[1].rows->bytes(0, 0).contains(QByteArrayView(old))) << old;
}

TEST_F(EmbeddedSession, TakesBackWhateverAReadingBatchChanges) {
    session->execute(u"CREATE TABLE T (N int) INSERT INTO T VALUES (1)"_s);
    const auto rows = [&] { return numberFrom(u"SELECT COUNT(*) FROM T"_s); };
    // Runs the batch so that its changes are taken back. Errors are swallowed because only the
    // state afterwards matters here.
    const auto read = [&](const QString &batch) {
        try {
            ado::takingBack(*session, batch, [&] { session->execute(batch); });
        } catch (const DatabaseError &) { // an end of the transaction
        }
    };
    const QString insert = u"INSERT INTO T VALUES (2) "_s;
    // Each batch tries to keep its change in another way: by its own COMMIT, by ending the
    // transaction and writing on, by a COMMIT put together only at run time, or by dropping the
    // table or the whole database. The one row must still be there each time.
    for (const QString &batch :
         {insert, insert + u"COMMIT "_s + insert, insert + u"ROLLBACK "_s + insert,
          insert + u"EXEC('COM'+'MIT') "_s + insert, u"BEGIN TRAN "_s + insert + u"COMMIT"_s,
          u"DROP TABLE T"_s, u"DROP DATABASE Test"_s, u"SET XACT_ABORT ON COMMIT "_s + insert}) {
        read(batch);
        EXPECT_EQ(rows(), 1) << batch.toStdString();
        EXPECT_FALSE(session->inTransaction());
    }

    // Now the caller has a transaction of its own with one uncommitted row. Only the batch's
    // changes may go: the count stays at 2, and a COMMIT or ROLLBACK in the batch must not end the
    // caller's transaction.
    session->begin();
    session->execute(insert);
    for (const QString &batch : {insert, u"COMMIT"_s, u"ROLLBACK"_s}) {
        read(batch);
        EXPECT_EQ(rows(), 2) << batch.toStdString();
        EXPECT_TRUE(session->inTransaction());
    }
    // Shows that the transaction was still whole and could be saved.
    session->commit();
    EXPECT_EQ(rows(), 2);
}

TEST_F(EmbeddedSession, AddsTheKeyOnlyWhenAskedFor) {
    session->execute(u"CREATE TABLE T (X_I int PRIMARY KEY, N int)"_s);
    // The same statement is asked without, with and again without the key, so that an answer kept
    // from one turn would be noticed in the next.
    for (const bool keyColumns : {false, true, false}) {
        const auto columns =
            session->execute(u"SELECT N AS M FROM T"_s, {}, {.keyColumns = keyColumns})[0].columns;
        ASSERT_EQ(columns.size(), keyColumns ? 2u : 1u);
        // The origin is told by the table's own names, not by the alias M.
        EXPECT_EQ(columns[0].baseDatabase + columns[0].baseTable + columns[0].baseColumn, u"TestTN"_s);
        EXPECT_EQ(columns.back().key && columns.back().hidden, keyColumns);
    }
}

TEST_F(EmbeddedSession, LongParametersArriveWhole) {
    // 4001 is one more than nchar(n) can hold in SQL Server, and 100'000 is far beyond the 8000
    // bytes of binary(n) too.
    for (const int length : {3, 4001, 100'000}) {
        std::vector<ado::Parameter> parameters{{ado::Type::NChar, QString(length, u'ż')},
                                               {ado::Type::Binary, QByteArray(length, 'x')}};
        const auto rows = session->execute(u"SELECT ?, ?"_s, parameters)[0].rows;
        // Two bytes for each letter, as NChar text comes back in UTF-16.
        EXPECT_EQ(rows->bytes(0, 0).size(), 2 * length);
        EXPECT_EQ(rows->bytes(0, 1).size(), length);
    }
}

TEST_F(EmbeddedSession, AnEndlessLoopEndsInTimeAndLeavesNoTransaction) {
    session->execute(u"CREATE TABLE T (N int)"_s);
    // The INSERT comes before the loop in an open transaction, so there is something to take back
    // when time runs out.
    const QString endless = u"BEGIN TRAN INSERT T VALUES (1) WHILE 1 = 1 CONTINUE"_s;
    EXPECT_EQ(errorNumberOf([&] { session->execute(endless, {}, {.timeoutSeconds = 1}); }), timeout);
    EXPECT_FALSE(session->inTransaction());
    EXPECT_EQ(numberFrom(u"SELECT COUNT(*) FROM T"_s), 0);
}

TEST_F(EmbeddedSession, SessionsThatCountAtOnceLoseNothing) {
    constexpr int sessions = 3, turns = 60;
    session->execute(u"CREATE TABLE T (N int) INSERT T VALUES (0)"_s);
    // UPDLOCK makes the reading SELECT hold the row until COMMIT. Otherwise two sessions could
    // read the same N and one of their steps would be lost.
    session->execute(
        u"CREATE PROC Up AS DECLARE @n int = 1 BEGIN TRAN SELECT @n = @n + N FROM T WITH (UPDLOCK) "
        u"UPDATE T SET N = @n COMMIT"_s);
    {
        // The threads join when this block ends, so the count below is read after the last turn.
        // Each thread owns its session.
        std::vector<std::jthread> threads;
        for (int i = 0; i < sessions; ++i)
            threads.emplace_back([own = server.open(u"Test"_s)] {
                for (int turn = 0; turn < turns; ++turn)
                    EXPECT_NO_THROW(own->execute(u"EXEC Up"_s));
            });
    }
    // Three sessions with 60 turns each must give 180.
    EXPECT_EQ(numberFrom(u"SELECT N FROM T"_s), sessions * turns);
}

TEST_F(EmbeddedSession, ChainsOfThousandsRun) {
    constexpr int many = 3000;
    // One @a and 3000 more of value 1 add up to 3001. The conditions are as long but let the row
    // through: 1 is in the list, differs from 2 each time, and the OR terms add nothing.
    EXPECT_EQ(numberFrom(u"DECLARE @a int = 1 SELECT @a"_s + u"+@a"_s.repeated(many) + u" WHERE @a IN (0"_s +
                         u",1"_s.repeated(many) + u')' + u" AND @a<>2"_s.repeated(many) +
                         u" OR @a=2"_s.repeated(many)),
              many + 1);
    // The variable holds one character, but the joined text must not be cut to that length.
    EXPECT_EQ(numberFrom(u"DECLARE @a varchar(1) = 'a' SELECT LEN(@a"_s + u"+@a"_s.repeated(many) + u')'),
              many + 1);
    // A chain of divisions this long is expected to end with an error that the program can catch.
    EXPECT_EQ(errorNumberOf([&] { session->execute(u"SELECT 1"_s + u"/@@SPID"_s.repeated(many)); }), 191);
}

} // namespace
