/*
 * Checks the units of a firm, the posts planned in them and the positions those posts are for.
 * Posts are entered under a branch or a team, and the totals in DZIAL must follow each change,
 * whether it comes from the plan or from an employment that takes or frees a post. The tests read
 * the totals by SQL, past the datasets, so they see what is really stored. The later tests cover
 * the tree, the repair of old plans, the library of positions, the time shares of tasks and the
 * position held on a day.
 */
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Structure : public Staff {
protected:
    // Posts, vacancies and the two funds of each unit that has any.
    static QStringList totals() {
        // Units without posts are left out, so an empty result means that no unit has a total
        // left.
        return stored(u"SELECT Nazwa, Ilosc_etatow, Ilosc_vacatow, fund_osobowy, fund_staz FROM DZIAL "
                      u"WHERE Ilosc_etatow<>0 ORDER BY X_I"_s);
    }
    // Leaves the cursor on the protected post, so a test that goes on has to locate its next row
    // itself.
    static void expectProtected(RADOTable &posts, int post) {
        posts.Locate(u"X_I"_s, post);
        EXPECT_THROW(posts.Edit(), AbortException);
        EXPECT_THROW(posts.Delete(), AbortException);
    }

    // Remembers both switches and puts them back after each test, as a test may turn them on.
    QScopedValueRollback<bool> structure{MainVar::mainExDzial}, vacancies{MainVar::mainVacat};
};

TEST_F(Structure, ABranchSumsItsPosts) {
    RADOTable &posts = *BDM->ST_OddzialT;
    add(*BDM->OddzialT, {{u"Nazwa", u"Wschód"}});
    // No size is given, so the post counts as 1. Its contract makes it taken: it adds to the posts
    // but not to the vacancies.
    const int taken = add(posts, {{u"X_IUmowy", 7}, {u"F_osobowy", 5000}});
    add(posts, {{u"Etat", 0.5}, {u"F_osobowy", 2500}, {u"F_stazowy", 100.5}});
    add(posts, {{u"Etat", 0.25}, {u"F_osobowy", 1250}});
    const int ofTeam = add(posts, {{u"Etat", 3}, {u"X_IZespolu", 999}});
    // Posts are 1 + 0.5 + 0.25 + 3 = 4.75, vacancies the same without the taken 1, and the fund is
    // 5000 + 2500 + 1250 = 8750.
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|4,75|3,75|8750|100,5"_s));
    EXPECT_EQ(BDM->OddzialT[u"Ilosc_vacatow"].AsFloat(), 3.75);
    // The separate lookup table must show the new total too, not the one it was opened with.
    EXPECT_EQ(BDM->LkOddzialT->Lookup(u"Nazwa"_s, u"Wschód", u"Ilosc_etatow"_s).toDouble(), 4.75);
    expectProtected(posts, taken);
    // A post that belongs to a team can't be altered from the branch, even though it is vacant.
    expectProtected(posts, ofTeam);

    // While the branch is edited, its totals wait for the post with it.
    BDM->OddzialT->Edit();
    BDM->OddzialT[u"Subkonto"].SetAsString(u"42"_s);
    posts.Locate(u"Etat"_s, 0.5);
    posts.Delete();
    // The total changes in the open edit, which must neither be posted nor closed by the deletion
    // of a post.
    EXPECT_EQ(BDM->OddzialT[u"Ilosc_etatow"].AsFloat(), 4.25);
    EXPECT_EQ(BDM->OddzialT->State(), TDataSetState::Edit);
    BDM->OddzialT->Post();
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|4,25|3,25|6250|0"_s));
    // Posts are stored at once, so they stay changed when the branch's edit is cancelled.
    BDM->OddzialT->Edit();
    // The cursor stands on the post of 0.25 after the deletion. Making it 1 raises the total from
    // 4.25 to 5.
    change(posts, {{u"Etat", 1}});
    BDM->OddzialT->Cancel();
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|5|4|6250|0"_s));
    // A new post would change the totals in the branch's row. With that row locked the post is
    // refused, and none may be left behind without being counted.
    lockByAnotherUser(u"DZIAL", BDM->OddzialT[u"X_I"].AsInteger());
    EXPECT_NE(refusalOf([&] { add(posts, {}); }), QString());
    EXPECT_EQ(posts.RecordCount(), 3);
}

TEST_F(Structure, APostOfATeamCountsWhereverItBelongs) {
    const int east = add(*BDM->OddzialT, {{u"Nazwa", u"Wschód"}});
    const int west = add(*BDM->OddzialT, {{u"Nazwa", u"Zachód"}});
    const int department = add(*PDM->DzialT, {{u"Nazwa", u"Biuro"}});
    add(*BDM->ZespolT, {{u"Nazwa", u"Nocny"}});
    // One post is counted three times, in the team, the branch and the department, each having a
    // total of its own.
    add(*BDM->ST_ZespolT, {{u"X_IOddzialu2", east}, {u"X_IDzialu2", department}});
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|1|1|0|0"_s, u"Biuro|1|1|0|0"_s, u"Nocny|1|1|0|0"_s));
    // The branch it leaves must fall back to 0, which is why Wschód drops out of the list, while
    // the new size reaches all three units.
    change(*BDM->ST_ZespolT, {{u"X_IOddzialu2", west}, {u"Etat", 0.5}});
    EXPECT_THAT(totals(),
                ElementsAre(u"Zachód|0,5|0,5|0|0"_s, u"Biuro|0,5|0,5|0|0"_s, u"Nocny|0,5|0,5|0|0"_s));

    // Who is employed there takes the post, and gives it back.
    MainVar::mainExDzial = MainVar::mainVacat = true;
    hire();
    // The employment must name the same units as the post for the two to be matched.
    change(*PDM->ZatrT,
           {{u"X_IOddzial", west}, {u"X_IDzial", department}, {u"X_IZespol", BDM->ZespolT[u"X_I"].Value()}});
    // Gives the planned post the position that is asked for on the next line.
    ExecQuery(u"UPDATE HR_STANOW SET X_IStanowiska=7"_s, false, 60);
    PDM->InsertHRStanowiska(7);
    // The post is still planned at 0.5, but no longer vacant anywhere.
    EXPECT_THAT(totals(), ElementsAre(u"Zachód|0,5|0|0|0"_s, u"Biuro|0,5|0|0|0"_s, u"Nocny|0,5|0|0|0"_s));
    // The post was taken through another module, so its row has to be read again before it shows
    // as taken.
    BDM->ST_ZespolT->Requery();
    expectProtected(*BDM->ST_ZespolT, BDM->ST_ZespolT[u"X_I"].AsInteger());
    PDM->DeleteHRStanowiska();
    // Freed again, the post can be deleted, but only once the dataset knows of it.
    BDM->ST_ZespolT->Requery();
    BDM->ST_ZespolT->Delete();
    EXPECT_THAT(totals(), IsEmpty());
}

TEST_F(Structure, ACancelledEditOfABranchKeepsWhatItsTeamsHavePlanned) {
    const int east = add(*BDM->OddzialT, {{u"Nazwa", u"Wschód"}});
    add(*BDM->ZespolT, {{u"Nazwa", u"Nocny"}});
    BDM->OddzialT->Edit();
    add(*BDM->ST_ZespolT, {{u"X_IOddzialu2", east}});
    // Cancelling must not bring back the totals from before the edit, since the team's post has
    // been stored meanwhile.
    BDM->OddzialT->Cancel();
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|1|1|0|0"_s, u"Nocny|1|1|0|0"_s));

    // Makes the next insert a copy of this branch. Its totals must not be copied, because the
    // posts are not: Zachód would otherwise appear below with a post it doesn't have.
    BDM->OddzialT->Buffer->SaveRecord();
    BDM->OddzialT->_FromBufInsert = true;
    add(*BDM->OddzialT, {{u"Nazwa", u"Zachód"}}); // like the other one, but without its posts
    EXPECT_THAT(totals(), ElementsAre(u"Wschód|1|1|0|0"_s, u"Nocny|1|1|0|0"_s));
}

TEST_F(Structure, UnitsComeAndGoWithTheirPlaceInTheTree) {
    const int branch = add(*BDM->OddzialT, {{u"Nazwa", u"Wschód"}}),
              team = add(*BDM->ZespolT, {{u"Nazwa", u"Nocny"}});
    add(*BDM->JednostkaT, {{u"Nazwa", u"Brygada"}});
    // Strukt tells the kinds apart: 1 for a branch, -1 for a team, -2 for the third kind.
    EXPECT_THAT(stored(u"SELECT Nazwa, Strukt, RemoteRCP FROM DZIAL WHERE Strukt<>0 ORDER BY X_I"_s),
                ElementsAre(u"Wschód|1|1"_s, u"Nocny|-1|1"_s, u"Brygada|-2|0"_s));
    EXPECT_EQ(BDM->OddzialT[u"Kraj"].AsString(), u"Polska");
    EXPECT_EQ(BDM->LkJednostkaT->RecordCount(), 1);
    // Puts the branch in the tree twice and the team once, so that deleting the branch has to
    // remove both of its places and leave the team's.
    for (const QStringView column : {u"X_IDOD", u"X_IDZE", u"X_IDOD"})
        ExecQuery(
            u"INSERT INTO DRZEWO (%1) VALUES (%2)"_s.arg(column).arg(column == u"X_IDZE" ? team : branch),
            false, 60);
    BDM->TreeT->SetRef(false);
    BDM->OddzialT->Delete();
    EXPECT_THAT(stored(u"SELECT X_IDZE FROM DRZEWO"_s), ElementsAre(QString::number(team)));
    BDM->ZespolT->Delete();
    EXPECT_THAT(stored(u"SELECT X_IDZE FROM DRZEWO"_s), IsEmpty());

    BDM->JednostkaT->Insert();
    // A unit that is still being entered can't take posts yet.
    EXPECT_THROW(BDM->SK_JednostkaT->Insert(), AbortException);
    BDM->JednostkaT->Cancel();
}

TEST_F(Structure, AnOldStaffingPlanIsRepairedOnce) {
    // The first row gets 2 from X_IDzialu2 but keeps 3, as its X_IOddzialu2 is 0. The second, with
    // X_IIDzialu filled, is removed.
    ExecQuery(u"INSERT INTO HR_STANOW (X_IDzialu, X_IDzialu2, X_IOddzialu, X_IOddzialu2, X_IIDzialu) VALUES "
              u"(1, 2, 3, 0, NULL), (1, 2, 3, 4, 5)"_s,
              false, 60);
    const QString plan = u"SELECT X_IDzialu, X_IOddzialu FROM HR_STANOW"_s;
    BDM->CheckHRStanow();
    EXPECT_THAT(stored(plan), ElementsAre(u"2|3"_s));
    // A second repair would turn this 9 back into the 2 of X_IDzialu2, so it must not happen.
    ExecQuery(u"UPDATE HR_STANOW SET X_IDzialu=9"_s, false, 60);
    BDM->CheckHRStanow();
    EXPECT_THAT(stored(plan), ElementsAre(u"9|3"_s));
}

TEST_F(Structure, PositionsAreEnteredFromTheTextsOnce) {
    const QString longName(60, u'x');
    // Only texts with owner 19 become positions, and a repeated one is entered once. The name of
    // 60 characters must arrive uncut.
    ExecQuery(u"DELETE FROM STANOW INSERT INTO Tresc (Nazwa, X_Owner) VALUES ('Tokarz', 19), ('Premia', 18), "
              u"('Tokarz', 19), ('%1', 19)"_s.arg(longName),
              false, 60);
    RADOTable &positions = *BDM->StanowiskaT;
    const QString library = u"SELECT Nazwa, NazwaUmowa FROM STANOW ORDER BY X_J"_s;
    positions.Close();
    // The library is filled on opening, even for a user who may not add positions.
    positions.CanInsert = false; // whoever comes first
    positions.Open();
    positions.CanInsert = true;
    EXPECT_THAT(stored(library), ElementsAre(u"Tokarz|Tokarz"_s, longName + u'|' + longName));
    EXPECT_EQ(BDM->LkStanowiskaT->RecordCount(), 2);
    change(positions, {{u"Nazwa", u"Frezer"}});
    // Renaming a position leaves the name used in contracts as it was.
    EXPECT_THAT(stored(library), testing::Contains(u"Frezer|Tokarz"_s));

    // A new row takes its value from the filter, so that it belongs to what is being shown. A
    // filter value that is no number makes the insert fail.
    positions.SFilter = u"[X_IZawodu]=17"_s;
    add(positions, {{u"Nazwa", u"Magazynier"}});
    EXPECT_EQ(positions[u"X_IZawodu"].AsInteger(), 17);
    positions.SFilter = u"[X_IZawodu]=x"_s;
    EXPECT_NE(refusalOf([&] { positions.Insert(); }), QString());
    positions.Cancel();
    positions.SFilter.clear();
}

TEST_F(Structure, TasksOfAPositionTakeNoMoreThanAllItsTime) {
    RADOTable &tasks = *BDM->OpisStanowiskaT;
    const auto shares = [] { return stored(u"SELECT Proc_czasu FROM OPISST ORDER BY X_I"_s).join(u' '); };
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Inny"}});
    // Belongs to another position and must not count towards the limit of Tokarz.
    add(tasks, {{u"Proc_czasu", 90}});
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}});
    const int first = add(tasks, {{u"Proc_czasu", 60}});
    add(tasks, {{u"Proc_czasu", 30}});
    tasks.Locate(u"X_I"_s, first);
    // The other task has 30, so of 80 only 70 is kept.
    change(tasks, {{u"Proc_czasu", 80}});
    EXPECT_EQ(shares(), u"90 70 30");
    change(tasks, {{u"Proc_czasu", 60}});
    // With 60 and 30 taken, only 10 of the 20 are left.
    add(tasks, {{u"Proc_czasu", 20}});
    EXPECT_EQ(shares(), u"90 60 30 10");
    EXPECT_EQ(BDM->SumaProcCzasu(-1), 100);
    // The row given is left out of the sum: 30 + 10 = 40. With -1 all rows count.
    EXPECT_EQ(BDM->SumaProcCzasu(first), 40);
}

TEST_F(Structure, TheCurrentPositionFollowsFromApprovedContracts) {
    const int employee = hire();
    // Contracts 5 and 6 are the ones that may count. 7 has another status, 8 has X_Sym set and 9
    // is another employee's, and each would win on 1 April if its condition were dropped.
    ExecQuery(u"INSERT INTO UMPRACA (X_IPracownik, X_IStanowiska, OkresOd, Status, X_Sym) VALUES "
              u"(%1, 5, '20240101', 0, 0), (%1, 6, '20240301', 0, 0), (%1, 7, '20240315', 1, 0), "
              u"(%1, 8, '20240320', 0, 1), (%2, 9, '20240101', 0, 0)"_s.arg(employee)
                  .arg(employee + 1),
              false, 60);
    EXPECT_EQ(BDM->DajAktualneStanowisko(day(2023, 12, 31)), 0);
    // Contract 6 begins the day after, so 5 still holds.
    EXPECT_EQ(BDM->DajAktualneStanowisko(day(2024, 2, 29)), 5);
    EXPECT_EQ(BDM->DajAktualneStanowisko(day(2024, 4, 1)), 6);
}

} // namespace
