/*
 * Checks how detail tables follow their master. A detail opens with the master, is read again when
 * the master's row changes, and is empty when the master has none. Most tests run twice, once for
 * each kind of link, against contracts A1 and A2 of person 1 and B1 and B2 of person 2. Others
 * cover details left behind on purpose, edits posted or cancelled together with the master, and
 * the order of events inside a master's post.
 */
#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Both kinds of link must behave alike: by the data source, and by the detail's own parameter.
class Details : public Staff, public testing::WithParamInterface<bool> {
protected:
    Details() { link(contracts, u"X_IOsoba"_s, people, GetParam()); }
    QString numbers() { return shown(contracts, u"Numer"); }
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Link, Details, testing::Bool(),
                         [](const auto &custom) { return custom.param ? "byParameter" : "bySource"; });

TEST_P(Details, OpenWithTheirMasterAndFollowIt) {
    people.Open();
    ASSERT_TRUE(contracts.Active());
    EXPECT_EQ(numbers(), u"A1,A2"_s);
    statements.clear();
    people.Next();
    EXPECT_EQ(numbers(), u"B1,B2"_s);
    // One move of the master costs one read of the detail.
    EXPECT_EQ(readsOf(u"UMOWA"_s), 1);
    EXPECT_EQ(contracts.P_RecordCount(), 2);
    // The condition hides person 2, the current one, so the master lands on person 1 and the
    // detail has to follow.
    people.SetFilter({}, u"X_I<>2"_s);
    EXPECT_EQ(numbers(), u"A1,A2"_s);
    contracts.SetFilter({}, u"Numer LIKE '%2'"_s);
    EXPECT_EQ(numbers(), u"A2"_s);
    // The last person has no contracts.
    people.Last();
    EXPECT_TRUE(contracts.NoRecords());
}

TEST_P(Details, ShowNothingOnceTheirMasterHasNoRows) {
    people.Open();
    contracts.ForceReopen();
    people.SetFilter(u"X_I=9"_s, {});
    EXPECT_TRUE(contracts.NoRecords());
    people.RestoreFilter();
    EXPECT_EQ(numbers(), u"A1,A2"_s);

    people.Close();
    // The contracts are still stored, but with no person left there is no row to follow.
    run(u"DELETE FROM OSOBA"_s);
    people.Open();
    EXPECT_TRUE(contracts.NoRecords());
}

TEST_P(Details, FollowSilentlyWithEventsOff) {
    people.Open();
    ListWindow masterWindow(people), detailWindow(contracts);
    people.Next();
    EXPECT_THAT(masterWindow.take(), ElementsAre(1039, 1040));
    // Linked by its own parameter, the detail sends 1139 as well, between 1039 and 1040.
    EXPECT_EQ(detailWindow.take(),
              (GetParam() ? std::vector{1039, 1139, 1040, 1101} : std::vector{1039, 1040, 1101}));
    people.ForceScroll(); // the same row
    EXPECT_THAT(detailWindow.take(), IsEmpty());

    masterWindow.take();
    // The switch silences the master's messages but must not stop its details from following.
    people.SetDisableEvents(true);
    people.First();
    EXPECT_THAT(masterWindow.take(), IsEmpty());
    EXPECT_EQ(number(), u"A1"_s);

    // Person 4 has no contracts, so A1 and A2 after the reopen show that the detail followed to
    // the first row.
    people.Last();
    people.Close();
    people.Open();
    EXPECT_EQ(numbers(), u"A1,A2"_s);
    people.ResetFilter(u"X_I=9"_s, {});
    EXPECT_TRUE(contracts.NoRecords());
}

TEST_P(Details, KeepTheirRowWhenTheMasterIsReadOrSortedAnew) {
    goTo(2);
    contracts.Last();
    // B2 is the second contract of its person; a detail read from the start would be back on B1.
    people._Requery(false, true, true);
    EXPECT_EQ(number(), u"B2"_s);
    people.SetSort(u"Nazwisko"_s);
    people.RestoreSort();
    EXPECT_EQ(number(), u"B2"_s);

    // While this is in force the master can be walked through without a read of the contracts, and
    // the end of it restores person 2 with contract B2.
    people.DisableLFormAll({}, u"X_I<>2"_s);
    statements.clear();
    EXPECT_EQ(shown(people, u"X_I"), u"1,3,4"_s);
    EXPECT_EQ(readsOf(u"UMOWA"_s), 0);
    people.EnableLFormAll();
    EXPECT_EQ(name() + number(), u"KowalskiB2"_s);
}

TEST_P(Details, ThatNobodyNeedsFallBehindUntilReopened) {
    RADOTable &visible = declare(u"WidocznaT"_s, staff::contracts);
    link(visible, u"X_IOsoba"_s, people, GetParam());
    visible.LFormVisibleInMaster(true);
    people.Open();
    // This works only with mainFastNavig on, so the detail still follows the next move.
    people.CloseMasterDetail(); // nothing without the switch
    people.Next();
    EXPECT_EQ(number(), u"B1"_s);

    mainFastNavig = true;
    people.CloseMasterDetail();
    people.First();
    // The master is on person 1 again. The detail nobody sees still shows B1, while the visible
    // one has followed to A1 and A2.
    EXPECT_EQ(number() + shown(visible, u"Numer"), u"B1A1,A2"_s);
    people.ReopenMasterDetail(false);
    EXPECT_EQ(number(), u"A1"_s);
}

TEST_P(Details, OfTheEmployeeKeepTheEmploymentWithThoseNamed) {
    mainFastNavig = true;
    people.Name = u"PracownikT"_s;
    RADOTable &employment = declare(u"ZatrT"_s, staff::contracts),
              &named = declare(u"AdresT"_s, staff::contracts),
              &forced = declare(u"KartaT"_s, staff::contracts);
    for (RADOTable *detail : {&employment, &named, &forced})
        link(*detail, u"X_IOsoba"_s, people, GetParam());
    // Three details are kept for different reasons: this one by its own call, AdresT by the list
    // below, and ZatrT without being named. The contracts have none and stay on A1.
    forced.ForceDetailInMaster();
    people.Open();
    people.KeepMasterDetail(u"AdresT,"_s);
    people.Next();
    EXPECT_EQ(number(), u"A1"_s);
    for (RADOTable *detail : {&employment, &named, &forced})
        EXPECT_EQ(shown(*detail, u"Numer"), u"B1,B2"_s) << detail->Name.toStdString();
}

TEST_P(Details, CanLoseAndChangeTheirMasterWhileOpen) {
    people.Open();
    TDataSource *source = contracts.MasterSource();
    contracts.SetMasterSource(nullptr);
    EXPECT_THAT(people.MasterDetail, IsEmpty());
    // Without a master the detail shows the contracts of everyone.
    EXPECT_EQ(numbers(), u"A1,A2,B1,B2"_s);
    contracts.SetMasterSource(source);
    people.Next();
    EXPECT_EQ(numbers(), u"B1,B2"_s);
    // The link now goes by the contract's own X_I, so person 2 gets contract 2, which is A2.
    contracts.ChangeMaster({}, u"X_I"_s, source); // the order names the column
    EXPECT_EQ(numbers(), u"A2"_s);
}

TEST_P(Details, AreEditedPostedAndCancelledWithTheMaster) {
    people.Open();
    ListWindow window(people);
    people._AutoTransact = true;
    contracts.Last();
    contracts.ForceEditInMaster();
    EXPECT_TRUE(people.Editing());
    // The master goes into edit for its detail's sake without sending 1032.
    EXPECT_THAT(window.take(), testing::Not(testing::Contains(1032)));
    // The cancel comes first, while A2 is still stored; after the post it is C.
    for (const bool post : {false, true}) {
        contracts.Edit();
        contracts.FieldByName(u"Numer").SetAsString(u"C"_s);
        EXPECT_TRUE(people.MasterDetailEdited());
        post ? people.PostMasterDetail() : people.CancelMasterDetail();
        EXPECT_FALSE(people.MasterDetailEdited());
        EXPECT_EQ(select(u"SELECT Numer FROM UMOWA WHERE X_I=2"_s), post ? u"C"_s : u"A2"_s);
    }
}

using MasterInPost = Staff;

// Its details go first. A contract puts its dates into the employment, and stores that.
TEST_F(MasterInPost, IsStoredOnceARuleOfADetailHasDoneSoAndNotWhenItWasGivenUp) {
    link(contracts, u"X_IOsoba"_s, people, false);
    people.Open();
    for (const bool stores : {true, false}) {
        // This runs inside the master's own Post, which stores its details first. By the time that
        // Post goes on, the edit has already ended, by being stored or by being given up.
        contracts.AfterPost = [&](TDataSet &) { stores ? people.Post() : people.Cancel(); };
        people.Edit();
        people[u"Nazwisko"].SetAsString(stores ? u"Lis"_s : u"Kot"_s);
        contracts.Edit();
        contracts[u"Numer"].SetAsString(u"C"_s);
        if (stores)
            people.Post();
        else
            EXPECT_THROW(people.Post(), Exception);
        EXPECT_FALSE(people.Editing());
        EXPECT_EQ(select(u"SELECT Nazwisko FROM OSOBA WHERE X_I=1"_s), u"Lis"_s);
    }
}

using OwnParameter = Staff;

TEST_F(OwnParameter, TakesTheIdentifierOfTheRowBeingInserted) {
    link(contracts, u"X_IOsoba"_s, people, true);
    people.Open();
    // The current row is still person 1; the details go by LastI instead and show the contracts of
    // person 2.
    people.LastI = 2;
    people.DoMasterDetail(true, false);
    EXPECT_EQ(shown(contracts, u"Numer"), u"B1,B2"_s);

    contracts.Close();
    contracts.Parameters[0].Value = 0;
    // The parameter was set to 0, which fits no person. With this flag the open fills it from the
    // master's current row.
    contracts._InitializeMasterParam = true;
    EXPECT_EQ(shown(contracts, u"Numer"), u"A1,A2"_s);
}
