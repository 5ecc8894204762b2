// Something else happens while a row is being edited.

#include "interface/r_api_editing.h"
#include "tables/editing.h"
#include "tables/quiet_change.h"
#include "tables/three_levels.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Both names in brackets are the _OutTableName values that the fixture gives to payments and
// contracts.
const QString noMaster = u"Nie można zapisać pozycji (RATY) bez zapisanej pozycji nadrzędnej (UMOWY)"_s;

// A host works on the payments of contract 3, the first one of person 2.
class DuringAnEdit : public ThreeLevels {
protected:
    // The RApi calls are given the handle and find payments by its Tag. BeforePost notes which
    // person and contract a rule sees at the moment of posting, which the first test compares with
    // the row's own masters.
    DuringAnEdit() {
        payments._OutTableName = u"RATY"_s;
        contracts._OutTableName = u"UMOWY"_s;
        payments.Tag = handle;
        payments.BeforePost = [this](TDataSet &) { seenByRule = name() + u'/' + number(); };
    }

    // Makes the rounds of a loop independent: the firm and user go back to 1 and 3, the tables
    // close from the details up, payments added after key 7 are deleted, and payment 5, which an
    // edit renames, gets its text back.
    void startAnew() {
        ownAnswer = nullptr;
        mainFirmaIde = 1;
        mainUserIde = 3;
        for (RADOTable *table : {&payments, &contracts, &people})
            table->Close();
        run(u"DELETE FROM RATA WHERE X_I>7 UPDATE RATA SET Opis='b11' WHERE X_I=5"_s);
        people.Open();
        goTo(2);
        seenByRule.clear();
    }
    void fill() { payments[u"Opis"].SetAsString(u"nowa"_s); }
    // Tells three results apart: an empty string when no such payment was stored, "NULL" when it
    // was stored without a contract, and otherwise the contract's key.
    static QString storedUnder() { return select(u"SELECT X_IUmowa FROM RATA WHERE Opis='nowa'"_s); }
    static QString locks() { return select(u"SELECT X_TABLENAME, X_IDE FROM LOCKS"_s, true); }

    static constexpr int handle = 4242;
    QString seenByRule;
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Links, DuringAnEdit, testing::Combine(testing::Bool(), testing::Bool()));

TEST_P(DuringAnEdit, TheRowIsStoredUnderItsOwnMasterOrNotAtAllAndNoLockStays) {
    enum Outcome { posted, postedLate, dropped }; // late: its rules saw the master elsewhere
    // Moves the master while its linked controls are disabled, optionally posts in between, and
    // enables them again. The rule may then see another master, hence postedLate for these cases.
    const auto detached = [&](RADOTable &master, bool post) {
        master.DisableLFormCtrls();
        master.Next();
        if (post)
            payments.Post();
        master.EnableLFormCtrls();
    };
    // Makes writing batches throw, so TablePost has to report failure. The answer is taken away
    // before TableCancel, whose statements reach the database again.
    const auto failing = [&](const QString &text) {
        ownAnswer = [text](const QString &batch, auto) -> std::vector<ado::Result> {
            if (batch.contains(u"INSERT") || batch.contains(u"UPDATE") || batch.contains(u"DELETE"))
                throw DatabaseError(text);
            return {};
        };
        EXPECT_FALSE(RApi::TablePost(handle));
        ownAnswer = nullptr;
        EXPECT_TRUE(RApi::TableCancel(handle));
    };
    // Each event strikes while a payment of contract 3 is half edited. Those that move a master
    // must first post the payment; losing the user, firm, table or disk may drop it, but must not
    // store it elsewhere.
    const struct {
        const char *what;
        Outcome outcome;
        std::function<void()> happens;
    } cases[] = {
        {"master moves", posted, [&] { contracts.Next(); }},
        {"master's master moves", posted, [&] { people.Prior(); }},
        {"goes to the first", posted, [&] { people.First(); }},
        {"goes to the last", posted, [&] { people.Last(); }},
        {"goes to a number", posted, [&] { people.SetRecNo(1); }},
        {"is searched", posted, [&] { goTo(1); }},
        {"begins a row", posted, [&] { people.Insert(); }},
        {"moves with events off", posted,
         [&] { people.SetDisableEvents(true), people.Next(), people.SetDisableEvents(false); }},
        {"gets a filter", postedLate, [&] { people.ResetFilter(u"X_I=1"_s, {}); }},
        {"gets a condition", postedLate,
         [&] { people.ResetFilter({}, u"X_I=1"_s), people.ResetFilter({}, {}); }},
        {"master moves detached and comes back", postedLate, [&] { detached(contracts, false); }},
        {"post under a detached master", postedLate, [&] { detached(contracts, true); }},
        {"master's master moves detached", postedLate, [&] { detached(people, false); }},
        {"another user logs in, and posts", posted, [&] { mainUserIde = 4, payments.Post(); }},
        {"another user logs in, and cancels", dropped, [&] { mainUserIde = 4, payments.Cancel(); }},
        {"the firm changes", dropped, [&] { mainFirmaIde = 2, company.Close(); }},
        {"the table is closed", dropped, [&] { payments.Close(); }},
        {"the disk is full", dropped, [&] { failing(u"database or disk is full"_s); }},
    };
    // Insert and edit both write the text 'nowa', so the same checks serve a new payment and the
    // changed payment 5.
    for (const auto &[what, outcome, happens] : cases)
        for (const auto begin : {RApi::TableInsert, RApi::TableEdit}) {
            SCOPED_TRACE(what + std::string(begin == RApi::TableEdit ? ", edit" : ", insert"));
            startAnew();
            ASSERT_TRUE(begin(handle));
            fill();
            happens();
            EXPECT_FALSE(payments.Editing());
            // Contract 3 is expected even when the event has made another contract current by now.
            EXPECT_EQ(storedUnder(), outcome == dropped ? u""_s : u"3"_s);
            EXPECT_EQ(locks(), u""_s);
            // For posted, the rule must have run before the master moved, so it still saw Kowalski
            // and B1. For postedLate the place of storage is checked and what the rule saw is left
            // open.
            if (outcome == posted) {
                EXPECT_EQ(seenByRule, u"Kowalski/B1"_s);
            }
        }
}

TEST_P(DuringAnEdit, AHostCannotStoreARowWithoutItsMaster) {
    const std::pair<const char *, std::function<void()>> masters[] = {
        {"unsaved", [&] { contracts.Insert(); }},
        {"empty", [&] { goTo(3); }},
        {"closed", [&] { contracts.Close(); }},
    };
    for (const auto &[what, prepare] : masters) {
        SCOPED_TRACE(what);
        startAnew();
        prepare();
        ASSERT_TRUE(RApi::TableInsert(handle));
        fill();
        EXPECT_FALSE(RApi::TablePost(handle));
        EXPECT_EQ(mainLastError, noMaster);
        // Moving away tries to post the pending row and fails with the same message, so the host
        // gets out through TableCancel.
        EXPECT_EQ(errorOf([&] { payments.Next(); }), noMaster);
        EXPECT_TRUE(RApi::TableCancel(handle));
        EXPECT_EQ(storedUnder(), u""_s);

        insert(payments, {{u"Opis"_s, u"nowa"_s}}); // a rule may
        EXPECT_EQ(storedUnder(), u"NULL"_s);
    }
    startAnew();
    contracts.Close();
    // A link value of 0 written by a rule does not count as a master: the host's post is refused
    // as it is for a missing one.
    payments.OnNewRecord = [](TDataSet &row) { row[u"X_IUmowa"].SetAsInteger(0); };
    ASSERT_TRUE(RApi::TableInsert(handle));
    EXPECT_FALSE(RApi::TablePost(handle));
    if (contracts._CustomMasterDetail)
        return;
    startAnew();
    people.Close(); // her contracts still show
    ASSERT_TRUE(RApi::TableInsert(handle));
    EXPECT_FALSE(RApi::TablePost(handle));
}

// The payment is begun while its contract has no stored key. After contracts.Post it must still be
// in edit and take the new key, even when the condition hides that contract.
TEST_P(DuringAnEdit, ANewMasterIsStoredBeforeTheDetailsBegunUnderIt) {
    for (const QString &condition : {u""_s, u"X_I<5"_s}) { // which lets the new contract out of sight
        startAnew();
        contracts.ResetFilter({}, condition);
        contracts.Insert();
        ASSERT_TRUE(RApi::TableInsert(handle));
        fill();
        contracts.Post();
        EXPECT_TRUE(RApi::TablePost(handle)) << mainLastError.toStdString();
        // The contract's key is not known beforehand, so the expected value is read back as the
        // highest one in UMOWA.
        EXPECT_EQ(storedUnder(), select(u"SELECT MAX(X_I) FROM UMOWA"_s));
        EXPECT_EQ(shown(payments, u"Opis"), u"nowa"_s);
    }
    contracts.ResetFilter({}, {});
}

TEST_P(DuringAnEdit, ANewMasterThatIsGivenUpTakesItsDetailsAlong) {
    contracts.Insert();
    payments.Insert();
    fill();
    contracts.Cancel();
    EXPECT_FALSE(payments.Editing());
    EXPECT_EQ(storedUnder(), u""_s);
}

// X_I is a plain integer here, not an identity, so the new list has its key from Insert on. A
// payment can therefore be stored under it while the list itself is still unsaved, unlike under an
// unsaved contract.
TEST_P(DuringAnEdit, AnUnsavedMasterWithAPlainKeyTakesDetails) {
    static constexpr tables::Table numbered = {.name = u"LISTA",
                                               .columns = {{.name = u"X_I", .type = Type::integer}}};
    RADOTable &lists = create(u"ListaT"_s, numbered), &positions = declare(u"PozT"_s, staff::payments);
    link(positions, u"X_IUmowa"_s, lists, std::get<1>(GetParam()));
    // A Tag of its own keeps the RApi calls for positions apart from those for payments.
    positions.Tag = handle + 1;
    lists.Open();
    lists.Insert();
    ASSERT_TRUE(RApi::TableInsert(handle + 1));
    positions[u"Opis"].SetAsString(u"nowa"_s);
    EXPECT_TRUE(RApi::TablePost(handle + 1));
    EXPECT_EQ(storedUnder(), u"4"_s); // the first identifier of user 3
}

// Half filled, it could only be refused, and whatever the rule belongs to with it.
TEST_P(DuringAnEdit, ARuleThatChangesItsMasterLeavesTheRowToTheHost) {
    startAnew();
    payments.Insert();
    fill();
    // With the linked controls disabled, the quiet change and the requery of the master must not
    // post or drop the payment in hand.
    contracts.DisableLFormCtrls();
    changeQuietly(contracts, [&] { contracts[u"Numer"].SetAsString(u"B9"_s); });
    contracts.Requery();
    contracts.EnableLFormCtrls();
    ASSERT_TRUE(payments.Editing());
    payments.Post();
    // "3B9" joins two results: the payment stored under contract 3, and the contract's new number
    // B9.
    EXPECT_EQ(storedUnder() + number(), u"3B9"_s);
}

// That is what rules choose such a link for.
TEST_P(DuringAnEdit, ADetailWithItsOwnParameterMayChangeAndWalkItsMaster) {
    if (!payments._CustomMasterDetail)
        return;
    startAnew();
    // The rule walks contracts to the first row and posts a change there in the middle of the
    // payment's own post. It runs after the change to B8 below, so B9 is the number that remains.
    payments.BeforePost = [&](TDataSet &) {
        contracts.First();
        change(contracts, {{u"Numer"_s, u"B9"_s}});
    };
    payments.Insert();
    fill();
    change(contracts, {{u"Numer"_s, u"B8"_s}});
    ASSERT_TRUE(payments.Editing());
    payments.Post();
    EXPECT_EQ(storedUnder() + number(), u"3B9"_s);
}
