// Several processes on one folder.

#include "platform/sqlserver/error_number.h"
#include "platform/sqlserver/errors.h"
#include "support/process.h"
#include "support/temporary_server.h"

#include <QRandomGenerator>

#include <gtest/gtest.h>

#include <thread>
#include <unistd.h>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

// Does the step so many times in a session of its own.
struct SteppingProcess : Process {
    SteppingProcess(const TemporaryServer &server, const QString &database, int steps,
                    const std::function<void(ado::Session &)> &step)
        : Process([&](const auto &finishedStep) {
              // The session is opened inside the work handed to Process, so it isn't shared with
              // the test or with another process.
              const std::unique_ptr<ado::Session> session = server.open(database);
              for (int done = 0; done < steps; ++done) {
                  step(*session);
                  // Reported only after the step has returned, so a reported step is one whose
                  // batch has ended. The test with killed writers counts on this order.
                  finishedStep();
              }
          }) {}
};

auto sending(const QString &batch) {
    // The batch is captured by value because the returned function outlives this call.
    return [batch](ado::Session &session) { session.execute(batch); };
}

qint64 numberFrom(ado::Session &session, const QString &select) {
    // Reads the first cell of the last result, so the batch must end in a query that gives a row.
    return session.execute(select).back().rows->integer(0, 0);
}

constexpr int withoutEnd = 60'000; // what a pipe holds

// Moves one unit from the common database to the company's, and notes that.
const QString transfer = u"BEGIN TRAN UPDATE Bin.dbo.Account SET N = N - 1 INSERT Dane.dbo.Entry (Note) "
                         u"VALUES (REPLICATE('x', 3000)) "
                         "UPDATE Dane.dbo.Account SET N = N + 1 COMMIT"_s;
// Zero when the two accounts cancel out and the company has as many entries as units. After three
// transfers: |3 - 3| + |3 - 3| = 0. Had the common account been charged a fourth time without the
// rest, it would be |3 - 4| + 0 = 1.
const QString imbalance =
    u"SELECT ABS(d.N + b.N) + ABS(d.N - (SELECT COUNT(*) FROM Dane.dbo.Entry WITH (NOLOCK))) "
    "FROM Dane.dbo.Account d WITH (NOLOCK), Bin.dbo.Account b WITH (NOLOCK)"_s;

struct Processes : testing::Test {
    Processes() {
        for (const QString &database : {u"Bin"_s, u"Dane"_s})
            server.open(database)->execute(u"CREATE TABLE Account (N int) INSERT Account VALUES (0) "
                                           "CREATE TABLE Entry (X_I int IDENTITY PRIMARY KEY, Note text)"_s);
    }
    qint64 ask(const QString &select) const { return numberFrom(*server.open(u"Dane"_s), select); }

    TemporaryServer server{{u"Bin"_s, u"Dane"_s}};
};

TEST_F(Processes, WritersLoseNothing) {
    // The first batch adds in a single statement. The second reads and then writes, so it needs
    // UPDLOCK and HOLDLOCK on the read: without them two transactions could read the same N and
    // one addition would be lost.
    const QString batches[] = {
        u"UPDATE Account SET N = N + 1 INSERT Entry (Note) VALUES ('a')"_s,
        u"BEGIN TRAN DECLARE @n int SELECT @n = N FROM Account WITH (UPDLOCK, HOLDLOCK) "
        "UPDATE Account SET N = @n + 1 INSERT Entry (Note) VALUES ('b') COMMIT"_s};
    const SteppingProcess writers[] = {{server, u"Dane"_s, 100, sending(batches[0])},
                                       {server, u"Dane"_s, 100, sending(batches[1])},
                                       {server, u"Dane"_s, 100, sending(batches[1])}};
    for (const SteppingProcess &writer : writers)
        EXPECT_EQ(writer.stepsUntilTheEnd(), 100);
    EXPECT_EQ(ask(u"SELECT N FROM Account"_s), 300);
    // X_I is unique, so 300 rows at or below 300 also show that the numbering has no gaps.
    EXPECT_EQ(ask(u"SELECT COUNT(*) FROM Entry WHERE X_I <= 300"_s), 300);
}

// As the library works: a counter in the common database is drawn while the company's transaction is open.
TEST_F(Processes, EachMayHaveTwoSessionsThatTakeTurns) {
    const auto post = [this](ado::Session &company) {
        // Static, so that the second session lasts through all the steps of its process and isn't
        // opened anew for each.
        static const std::unique_ptr<ado::Session> common = server.open(u"Bin"_s);
        // Account has one row, so this inserts one entry. It also makes the transaction a writer
        // of Dane, which keeps the other process's post out until the COMMIT; the value drawn from
        // Bin below is therefore still this post's own.
        company.execute(u"BEGIN TRAN INSERT Entry (Note) SELECT 'x' FROM Bin.dbo.Account"_s);
        common->execute(u"UPDATE Account SET N = N - 1 WHERE EXISTS (SELECT 1 FROM Dane.dbo.Account)"_s);
        company.execute(u"UPDATE Account SET N = -(SELECT N FROM Bin.dbo.Account) COMMIT"_s);
    };
    const SteppingProcess programs[] = {{server, u"Dane"_s, 80, post}, {server, u"Dane"_s, 80, post}};
    for (const SteppingProcess &program : programs)
        EXPECT_EQ(program.stepsUntilTheEnd(), 80);
    EXPECT_EQ(ask(imbalance), 0);
}

TEST_F(Processes, AKilledWriterLosesNothingCommittedAndLeavesNothingHalfDone) {
    qint64 before = 0;
    for (int round = 0; round < 12; ++round) {
        // The batch names its databases in full, so it does the same work from either one.
        SteppingProcess one(server, u"Dane"_s, withoutEnd, sending(transfer)),
            other(server, u"Bin"_s, withoutEnd, sending(transfer));
        ASSERT_TRUE(one.awaitStep() && other.awaitStep());
        // A random wait of up to 5 ms lets the kill fall at a different point of the transaction
        // in each round.
        std::this_thread::sleep_for(1us * QRandomGenerator::global()->bounded(5000));
        one.kill();
        std::this_thread::sleep_for(1us * QRandomGenerator::global()->bounded(5000));
        other.kill();
        // The 2 are the steps that awaitStep has already taken, one from each process. With 0
        // before and 5 and 7 further steps, 14 transfers are reported.
        const qint64 reported = before + 2 + one.stepsUntilTheEnd() + other.stepsUntilTheEnd();
        ASSERT_EQ(ask(imbalance), 0) << "round " << round;
        before = ask(u"SELECT N FROM Account"_s);
        // Each writer may have committed one more transfer and died before it could report it, so
        // 14 reported allows 14 to 16. Fewer would mean that committed work was lost.
        ASSERT_TRUE(before >= reported && before <= reported + 2) << before << " of " << reported;
    }
}

TEST_F(Processes, ReadersSeeWholeTransactionsBesideAWriterThatNeverPauses) {
    const SteppingProcess writer(server, u"Dane"_s, withoutEnd, sending(transfer));
    const std::unique_ptr<ado::Session> reader = server.open(u"Bin"_s);
    for (int read = 0; read < 100; ++read) {
        // Waiting for a step before each read makes sure that the writer is still getting on
        // between the reads.
        ASSERT_TRUE(writer.awaitStep());
        ASSERT_EQ(numberFrom(*reader, imbalance), 0);
    }
}

TEST_F(Processes, AnOpenTransactionStopsOnlyWritersOfItsDatabaseAndOnlyWhileItsProcessLives) {
    SteppingProcess holder(server, u"Dane"_s, 2, [](ado::Session &session) {
        // The first step leaves its transaction open, so the second one stops here and holds it
        // until the process is killed.
        if (session.inTransaction())
            ::pause();
        session.execute(u"BEGIN TRAN UPDATE Account SET N = 5 + (SELECT N FROM Bin.dbo.Account)"_s);
    });
    ASSERT_TRUE(holder.awaitStep());
    const std::unique_ptr<ado::Session> session = server.open(u"Dane"_s);
    const auto briefly = [&](const QString &batch) {
        return errorNumberOf([&] { session->execute(batch, {}, {.timeoutSeconds = 1}); });
    };
    // The holder has only read Bin, so Bin can be written, and a NOLOCK read of Dane doesn't wait
    // either.
    EXPECT_EQ(briefly(u"SELECT N FROM Account WITH (NOLOCK) UPDATE Bin.dbo.Account SET N = 1"_s), 0);
    EXPECT_EQ(briefly(u"UPDATE Account SET N = N + 1"_s), int(sqlserver::Error::Timeout));
    holder.kill();
    EXPECT_EQ(briefly(u"UPDATE Account SET N = N + 1"_s), 0);
    // The holder's 5 was never committed: 0 + 1 gives 1, where a surviving 5 would give 6.
    EXPECT_EQ(numberFrom(*session, u"SELECT N FROM Account"_s), 1);
}

TEST_F(Processes, TablesComeAndChangeWhileOthersWrite) {
    // The random number keeps the table and column names of the two upkeep processes apart; one
    // batch uses the same number throughout.
    const auto upkeep = [](ado::Session &session) {
        session.execute(u"CREATE TABLE T%1 (N int) ALTER TABLE Entry ADD C%1 int NOT NULL DEFAULT 1 "
                        "INSERT Entry (Note) VALUES ('x') ALTER TABLE Entry ALTER COLUMN C%1 int NULL"_s.arg(
                            QRandomGenerator::system()->generate64()));
    };
    const SteppingProcess all[] = {
        {server, u"Dane"_s, 20, upkeep},
        {server, u"Dane"_s, 20, upkeep},
        {server, u"Bin"_s, 20,
         sending(u"INSERT Dane.dbo.Entry (Note) VALUES ('y') SELECT * FROM Dane.dbo.Entry"_s)}};
    for (const SteppingProcess &process : all)
        EXPECT_EQ(process.stepsUntilTheEnd(), 20);
    // Three processes with 20 inserts each, numbered without gaps.
    EXPECT_EQ(ask(u"SELECT COUNT(*) FROM Entry WHERE X_I <= 60"_s), 60);
    // The two columns of the start and one for each of the 40 upkeep steps.
    EXPECT_EQ(ask(u"SELECT COUNT(*) FROM syscolumns WHERE id = OBJECT_ID('Entry')"_s), 42);
}

} // namespace
