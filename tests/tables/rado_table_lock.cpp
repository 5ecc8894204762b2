/*
 * Checks how identifiers are handed out from NEXTI and how rows are locked through LOCKS while
 * several users work. Most tests play two users in one process by switching mainUserIde, with two
 * table objects over the same data. The last two fork real programs that compete for the same
 * counter or lock, and then count the results. Stored procedures can take over both jobs, and one
 * test replaces them with fakes that reveal their arguments.
 */
#include "tables/editing.h"

#include <QElapsedTimer>

#include <sys/wait.h>
#include <unistd.h>

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

// X_I is a plain integer, so the server does not number the rows and GetLastI has to.
constexpr tables::Table numbered = {
    .name = u"POZYCJE",
    .columns = {{.name = u"X_I", .type = Type::integer}, {.name = u"Licznik", .type = Type::integer}},
};

class Locking : public ScratchCompany {
protected:
    RADOTable &table = create(u"PozycjaT"_s, numbered);

    Locking() { run(u"INSERT INTO POZYCJE (X_I, Licznik) VALUES (57, 0)"_s); }

    // Runs the work in two programs at once, as users 1 and 2.
    void inTwoProcesses(const std::function<void()> &work) {
        common.Close(); // files must not be open across a fork
        company.Close();
        std::vector<pid_t> programs;
        for (const int user : {1, 2}) {
            programs.push_back(fork());
            // The parent goes on to start the next program; what follows in the loop body runs in
            // the child.
            if (programs.back() != 0)
                continue;
            mainUserIde = user;
            // Only the exit status gets back to the parent, so the work must throw to make the
            // test fail; an EXPECT that fails in a child would not be counted.
            const QString error = errorOf([&] {
                common.Open();
                company.Open();
                work();
            });
            if (!error.isEmpty())
                qWarning("%s", qPrintable(error));
            // The child ends here, without running the rest of the test or the exit handlers it
            // inherited from the parent.
            _exit(error.isEmpty() ? 0 : 1);
        }
        for (const pid_t program : programs) {
            // The start value is not 0, so a waitpid that fails cannot pass for a good exit.
            int status = -1;
            EXPECT_EQ(waitpid(program, &status, 0), program);
            EXPECT_EQ(status, 0);
        }
        common.Open();
        company.Open();
    }
};

} // namespace

TEST_F(Locking, TheNextIdentifierFollowsTheCounterOrJumpsPastTheRows) {
    const struct {
        int counter, next; // 0: there is none
    } cases[] = {{0, 61}, {70, 71}, {57, 58}, {56, 61}};
    for (const auto &[counter, next] : cases) {
        run(u"DELETE FROM NEXTI; INSERT INTO NEXTI (X_IDE, X_TABLENAME, X_FIRMIDE) VALUES (500, 'POZYCJE', 2)"_s,
            true);
        if (counter > 0)
            run(u"INSERT INTO NEXTI (X_IDE, X_TABLENAME, X_FIRMIDE) VALUES (%1, 'POZYCJE', 1)"_s.arg(counter),
                true);
        EXPECT_EQ(table.GetLastI(), next) << counter;
        // The other firm's counter must stay at 500.
        EXPECT_EQ(select(u"SELECT X_IDE FROM NEXTI ORDER BY X_FIRMIDE"_s, true), u"%1; 500"_s.arg(next));
    }
    // A table whose identifiers come from an identity column gets 0.
    EXPECT_EQ(create(u"LogT"_s, {.name = u"LOG", .columns = {identity}}).GetLastI(), 0);
}

TEST_F(Locking, ASecondUserIsRefusedUntilTheFirstIsDone) {
    RADOTable &second = declare(u"DrugaT"_s, numbered);
    table.Open();
    second.Open();
    mainUserName = u"O'Brień"_s;
    table.Edit();
    table.SetLock(0); // his own lock never refuses him
    EXPECT_FALSE(table.CheckLock(0, false));

    mainUserIde = 5;
    const QString refusal = u"Rekord w tabeli POZYCJE jest zablokowany przez użytkownika O'BRIEŃ"_s;
    EXPECT_EQ(errorOf([&] { second.Edit(); }), refusal);
    EXPECT_EQ(errorOf([&] { second.Delete(); }), refusal);
    second.DisableLocks = true;
    // With DisableLocks set, neither call does anything: the lock held by the other user raises no
    // error, and the release does not take it away, as the next check shows.
    second.SetLock(57);
    second.ReleaseLock(57);
    EXPECT_TRUE(second.CheckLock(0, true));
    second.DisableLocks = false;
    // A lock counts within its own firm.
    mainFirmaIde = 2;
    EXPECT_FALSE(second.CheckLock(0, true));
    mainFirmaIde = 1;

    // The lock belongs to user 3, so he must be the current user when the edit is cancelled.
    mainUserIde = 3;
    table.Cancel();
    mainUserIde = 5;
    change(second, {{u"Licznik"_s, 1}});
}

// Else the next one to get it would edit the row as it was, and his post would be refused.
TEST_F(Locking, ALockGoesTogetherWithTheNewsOfThePost) {
    table.Open();
    table.Edit();
    table[u"Licznik"].SetAsInteger(1);
    statements.clear();
    table.Post();
    // Gives the index of the first statement with this beginning, or the size of the list when
    // there is none, hence the comparison with size() below.
    const auto place = [&](QStringView beginning) {
        return std::ranges::find_if(statements,
                                    [&](const QString &sql) { return sql.startsWith(beginning); }) -
               statements.begin();
    };
    EXPECT_LT(place(u"UPDATE REFS"), statements.size());
    EXPECT_LT(place(u"DELETE FROM LOCKS"), statements.size());
}

TEST_F(Locking, ARefusedLockIsTriedAgainForItsTime) {
    lockByOther(u"POZYCJE"_s, -1);
    table.LockTimeOut = 300;
    statements.clear();
    QElapsedTimer clock;
    clock.start();
    // For -1 the message speaks of the whole table, not of one record.
    EXPECT_EQ(errorOf([&] { table.SetLock(-1); }),
              u"Tabela POZYCJE jest zablokowana do wprowadzania przez użytkownika ŻANETA"_s);
    EXPECT_GE(clock.elapsed(), 400);
    EXPECT_EQ(statements.size(), 4);
    // The refused tries must not leave a transaction open.
    EXPECT_FALSE(common.InTransaction());
}

TEST_F(Locking, TheServersProceduresGetTheirArgumentsAndGiveTheirAnswers) {
    run(u"CREATE PROCEDURE GetNextI @Table varchar(127), @Firm int, @LastI int, @User int, @Ide int OUTPUT "
        u"AS "
        u"SET @Ide = LEN(@Table) * 10000 + @Firm * 1000 + @LastI + @User"_s,
        true);
    run(u"CREATE PROCEDURE SetLock @Ide int, @Table varchar(127), @Firm int, @IUser int, @User varchar(127), "
        u"@@Holder varchar(127) OUTPUT, @@Flag bit OUTPUT AS "
        u"SELECT @@Holder = @User + @Table, @@Flag = CASE WHEN @Ide = @Firm + @IUser THEN 1 ELSE 0 END"_s,
        true);
    UseStoredProc = true;
    // The fake adds its arguments at different weights: 7 letters give 70000, firm 1 gives 1000,
    // and the remaining 61 is 58, one above row 57, plus user 3.
    EXPECT_EQ(table.GetLastI(), 71061);
    table.SetLock(57);
    // The fake refuses when the identifier equals firm plus user, 1 + 3 = 4, so 57 above was
    // granted.
    EXPECT_EQ(errorOf([&] { table.SetLock(4); }),
              u"Rekord w tabeli POZYCJE jest zablokowany przez użytkownika ANNAPOZYCJE"_s);
}

TEST_F(Locking, TwoProgramsNeverGetTheSameIdentifier) {
    run(u"CREATE TABLE WYDANE (Numer int)"_s);
    inTwoProcesses([&] {
        QStringList numbers;
        for (int i = 0; i < 150; ++i)
            numbers += u"(%1)"_s.arg(table.GetLastI());
        // The numbers are stored after the loop, so the two programs meet at the counter 150 times
        // each, and 300 distinct values mean no repeats.
        run(u"INSERT INTO WYDANE (Numer) VALUES "_s + numbers.join(u','));
    });
    EXPECT_EQ(select(u"SELECT COUNT(DISTINCT Numer) FROM WYDANE"_s), u"300"_s);
}

// Each adds to a number in two steps, which loses a count whenever both are between them.
TEST_F(Locking, TwoProgramsNeverBothHoldALock) {
    inTwoProcesses([&] {
        for (int done = 0; done < 60;) {
            const QString refusal = errorOf([&] { table.SetLock(57); });
            // A refusal is expected while the other program holds the lock: try again without
            // counting. Other errors are thrown on, to make the child fail.
            if (refusal.contains(u"jest zablokowany"))
                continue;
            if (!refusal.isEmpty())
                throw Exception(refusal);
            run(u"UPDATE POZYCJE SET Licznik=%1"_s.arg(select(u"SELECT Licznik FROM POZYCJE"_s).toInt() + 1));
            table.ReleaseLock(57);
            ++done;
        }
    });
    // Two programs add 60 each; a smaller number would mean that both had read the same value.
    EXPECT_EQ(select(u"SELECT Licznik FROM POZYCJE"_s), u"120"_s);
    EXPECT_EQ(select(u"SELECT * FROM LOCKS"_s, true), u""_s);
}
