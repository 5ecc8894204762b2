/*
 * Tests that work done inside allOrNothing is stored as a whole or not at all, together with the
 * counters that tell other programs of it. Two components on the same table, people and twin, show
 * what this program sees, while separate sessions show what has been committed. The tests make the
 * work fail at different points: in the work itself, on the server, in a nested part and in
 * handlers around a post or delete. After each failure the rows, the edit state, the locks and the
 * counter are compared with those before it.
 */
#include "tables/transaction.h"

#include "tables/editing.h"
#include "tables/staff.h"

using namespace Qt::StringLiterals;

namespace {

class AllOrNothing : public Staff {
protected:
    AllOrNothing() {
        people.Open();
        twin.Open();
    }

    // As another program sees it.
    qint64 committed(const QString &query, bool bin = false) {
        // A session of its own sees only what is committed. It also bypasses the listener, so an
        // ownAnswer may call this without calling itself.
        return server.open(bin ? u"T_bin"_s : u"T_dane_1"_s)->execute(query).front().rows->integer(0, 0);
    }
    qint64 counter() { return committed(u"SELECT X_LASTREF FROM REFS WHERE X_TABLENAME='OSOBA'"_s, true); }
    qint64 stored() { return committed(u"SELECT COUNT(*) FROM OSOBA"_s); }
    void hire(const QString &name) { insert(people, {{u"Nazwisko"_s, name}}); }

    // Declared, not created: Staff has already made the table.
    RADOTable &twin = declare(u"LkOsobaT"_s, staff::people);
};

TEST_F(AllOrNothing, OthersLearnOfItAfterTheCommitAndTwinsAtOnce) {
    allOrNothing([&] {
        hire(u"Lis"_s);
        people.SetTrans(tsOps::tsBegin); // a rule's own transaction joins
        hire(u"Wilk"_s);
        people.SetTrans(tsOps::tsCommit);
        EXPECT_TRUE(twin.Locate(u"Nazwisko"_s, u"Wilk"_s, {}, true));
        // The inner commit has been given, yet others still see the four first rows: only the end
        // of the outer transaction stores anything.
        EXPECT_EQ(stored(), 4);
        EXPECT_EQ(counter(), 0);
    });
    EXPECT_EQ(stored(), 6);
    // Two inserts in one transaction raise the counter once.
    EXPECT_EQ(counter(), 1);
    // The program's own write is no reason for its own component to read again.
    EXPECT_FALSE(people.CheckRef());
    EXPECT_FALSE(company.InTransaction() || common.InTransaction());
}

// A program that is killed in the middle leaves all or nothing, and no change of which nobody hears.
TEST_F(AllOrNothing, BothDatabasesAreCommittedAsOneWithTheCounters) {
    const auto commitsOf = [&](const std::function<void()> &work) {
        std::set<std::pair<qint64, qint64>> seen;
        // Called before every statement, this notes which pair of row count and counter another
        // program would see at that moment. The empty answer lets the statement run as usual.
        ownAnswer = [&](const QString &, std::span<ado::Parameter>) {
            seen.emplace(stored(), counter());
            return std::vector<ado::Result>();
        };
        work();
        // The hook refers to the local set, so it must be gone before this returns. The last
        // sample catches a commit that no statement follows.
        ownAnswer = {};
        seen.emplace(stored(), counter());
        return seen;
    };
    using Seen = std::set<std::pair<qint64, qint64>>;
    // Neither {5, 0} nor {4, 1} may turn up: the row and its counter become visible together.
    EXPECT_EQ(commitsOf([&] { hire(u"Lis"_s); }), (Seen{{4, 0}, {5, 1}}));
    EXPECT_FALSE(people.CheckRef());
    commitsAsOne = false; // then nobody may take the former rows for the new ones
    // With separate commits the row comes first and the counter after it. The harmful pair would
    // be {5, 2}, where a reader notes the new counter with the old rows and never looks again.
    EXPECT_EQ(commitsOf([&] { hire(u"Wilk"_s); }), (Seen{{5, 1}, {6, 1}, {6, 2}}));
    EXPECT_FALSE(people.CheckRef());
}

TEST_F(AllOrNothing, AFailureLeavesNoRowNoEditAndNoLock) {
    people.Edit(); // its lock is older than the transaction
    const auto work = [&] {
        assign(people, {{u"Nazwisko"_s, u"Inny"_s}});
        people.Post();
        people.Last();
        people.Delete();
        hire(u"Lis"_s);
        // The twin now holds rows that will be taken back, so it too has to show the former ones
        // afterwards.
        twin.CheckedRequery();
        people.Edit();
        throw Exception(u"no"_s);
    };
    EXPECT_EQ(errorOf([&] { allOrNothing(work); }), u"no");
    EXPECT_FALSE(people.Editing());
    EXPECT_EQ(shown(people, u"Nazwisko"), u"Nowak,Kowalski,Żak,kowal");
    EXPECT_EQ(shown(twin, u"Nazwisko"), u"Nowak,Kowalski,Żak,kowal");
    // This includes the lock taken by the first Edit, before the transaction began.
    EXPECT_EQ(committed(u"SELECT COUNT(*) FROM LOCKS"_s, true), 0);
    EXPECT_EQ(counter(), 0);
}

TEST_F(AllOrNothing, NothingIsStoredOnceTheServerHasRolledBack) {
    const auto work = [&] {
        hire(u"Lis"_s);
        // Done on the session itself, so the server's transaction is gone while allOrNothing is
        // still in the middle of its work. Whatever follows must not be stored on its own.
        company.Session().rollback(); // as after a deadlock
        EXPECT_NE(errorOf([&] { people.First(), people.Delete(); }), u"");
        hire(u"Wilk"_s);
    };
    EXPECT_THAT(errorOf([&] { allOrNothing(work); }).toStdString(), testing::HasSubstr("wycofana"));
    EXPECT_EQ(shown(people, u"Nazwisko"), u"Nowak,Kowalski,Żak,kowal");
    EXPECT_EQ(stored(), 4);
}

TEST_F(AllOrNothing, APartThatFailsAfterItHasWrittenSpoilsTheWhole) {
    // The inner failure is swallowed by errorOf, so the outer work runs on to its end; what is
    // returned is the error of the outer call.
    const auto withFailingPart = [&](const std::function<void()> &part) {
        return errorOf([&] {
            allOrNothing([&] {
                hire(u"Lis"_s);
                errorOf([&] {
                    allOrNothing([&] {
                        part();
                        throw AbortException();
                    });
                });
            });
        });
    };
    // Wilk was written before the inner part failed, so the outer call fails as well and Lis isn't
    // stored either.
    EXPECT_THAT(withFailingPart([&] { hire(u"Wilk"_s); }).toStdString(), testing::HasSubstr("wycofana"));
    EXPECT_EQ(stored(), 4);
    // A part that has written nothing does no harm when it fails: the outer call succeeds and Lis
    // makes five rows.
    EXPECT_EQ(withFailingPart([&] { people.Edit(), people.Cancel(); }), u"");
    EXPECT_EQ(stored(), 5);
}

TEST_F(AllOrNothing, ARowThatTheServerRefusesTakesTheWholeAlong) {
    company.Execute(u"CREATE UNIQUE INDEX Names ON OSOBA (Nazwisko)"_s);
    const auto work = [&] {
        hire(u"Lis"_s);
        errorOf([&] { insert(twin, {{u"Nazwisko"_s, u"Nowak"_s}}); }); // whoever tries may keep it to himself
        twin.Cancel();
    };
    // The refusal was swallowed inside the work, yet the outer call still reports it with the name
    // of the index.
    EXPECT_THAT(errorOf([&] { allOrNothing(work); }).toStdString(), testing::HasSubstr("Names"));
    EXPECT_EQ(stored(), 4);
}

TEST_F(AllOrNothing, WhatARuleDoesInPlaceOfADeleteStays) {
    people.BeforeDelete = [&](TDataSet &) {
        insert(twin, {{u"Nazwisko"_s, u"Lis"_s}});
        // This error stops the delete but keeps what the handler did, so four rows and Lis make
        // five. The caller sees the text of an AbortException.
        throw MadeOtherwise();
    };
    EXPECT_EQ(errorOf([&] { people.Delete(); }), AbortException().message());
    EXPECT_EQ(stored(), 5);
}

TEST_F(AllOrNothing, APostOrDeleteAroundWhichItStandsIsTakenBackWithItsHandlers) {
    const QString before = u"Nowak,Kowalski,Żak,kowal"_s;
    // An ordinary error, unlike MadeOtherwise, also takes back the row that the handler has
    // inserted through the twin.
    const auto refuse = [&](TDataSet &) {
        insert(twin, {{u"Nazwisko"_s, u"Lis"_s}});
        throw Exception(u"no"_s);
    };
    people.BeforePost = refuse;
    people.Edit();
    assign(people, {{u"Nazwisko"_s, u"Inny"_s}});
    EXPECT_EQ(errorOf([&] { people.Post(); }), u"no");
    EXPECT_TRUE(people.Editing()) << "the user may correct his entry";
    EXPECT_EQ(people[u"Nazwisko"].AsString(), u"Inny");
    EXPECT_EQ(stored(), 4);

    people.BeforePost = {};
    people.AfterPost = refuse;
    // Posts the entry still open from the first attempt. This time the row was already written
    // when the handler failed, so the edit is over and the entry is lost.
    EXPECT_EQ(errorOf([&] { people.Post(); }), u"no");
    EXPECT_FALSE(people.Editing());
    EXPECT_TRUE(people.EntryWasLost);
    EXPECT_EQ(shown(people, u"Nazwisko"), before);

    people.AfterPost = {};
    people.AfterDelete = refuse;
    EXPECT_EQ(errorOf([&] { people.Delete(); }), u"no");
    EXPECT_EQ(shown(people, u"Nazwisko"), before);
    EXPECT_EQ(stored(), 4);
    EXPECT_EQ(committed(u"SELECT COUNT(*) FROM LOCKS"_s, true), 0);
}

TEST_F(AllOrNothing, APostWithEventsOffEndsTheAutomaticTransactionOfItsEdit) {
    const ListWindow window(people);
    people._AutoTransact = true;
    people.Edit();
    // Edit alone has begun the transaction, which Post has to end although no events run.
    ASSERT_TRUE(company.InTransaction());
    people.SetDisableEvents(true);
    assign(people, {{u"Nazwisko"_s, u"Inny"_s}});
    people.Post();
    EXPECT_FALSE(company.InTransaction());
    EXPECT_EQ(counter(), 1);
}

} // namespace
