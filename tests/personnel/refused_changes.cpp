#include "personnel/staff.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

// A change of these registers also changes other rows. When one of those can't be had, nothing is stored: a
// host that is told of a failure tries again.
class RefusedChange : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        employee = hire();
        employment = employ(day(2020, 1, 1));
        earlier =
            add(*PDM->HistoriaT,
                {{u"Od", day(2010, 1, 1)}, {u"Do", day(2014, 12, 31)}, {u"Wspolne_swiadectwo_pracy", true}});
    }

    static bool meetsLock(const std::function<void()> &work) {
        return refusalOf(work).endsWith(u"jest zablokowany przez użytkownika EWA");
    }

    int employee = 0, employment = 0, earlier = 0;
};

} // namespace

TEST_F(RefusedChange, StoresNoRowThatItsMasterCouldNotSumUp) {
    add(*PDM->OkresZatrT, {{u"Od", day(2021, 1, 4)}});
    add(*PDM->OkresHisT, {{u"Od", day(2011, 1, 4)}});
    lockByAnotherUser(u"HISTORIA", employment);
    lockByAnotherUser(u"HISTORIA", earlier);
    EXPECT_TRUE(meetsLock([] { add(*PDM->OkresZatrT, {{u"Od", day(2021, 6, 1)}}); }));
    EXPECT_TRUE(meetsLock([] { PDM->OkresZatrT->Delete(); }));
    EXPECT_TRUE(meetsLock([] { add(*PDM->OkresHisT, {{u"Od", day(2011, 6, 1)}}); }));
    EXPECT_TRUE(meetsLock([] { PDM->OkresHisT->Delete(); }));
    EXPECT_THAT(stored(u"SELECT Od FROM OkresHis ORDER BY Od"_s),
                ElementsAre(u"04-01-2011"_s, u"04-01-2021"_s));

    const auto addSchooling = [] { add(*PDM->SzkolaT, {{u"Od", day(2001, 9, 1)}}); };
    PDM->WyksztalcenieT->CanEdit = false;
    EXPECT_EQ(refusalOf(addSchooling), u"Nie masz praw do poprawiania (WYKSZTAŁCENIE)");
    PDM->WyksztalcenieT->CanEdit = true;
    lockByAnotherUser(u"Wyksztal", employee);
    EXPECT_TRUE(meetsLock(addSchooling));
    EXPECT_THAT(stored(u"SELECT X_I FROM HISTORIA WHERE Rodzaj_zatrudnienia=4"_s), SizeIs(0));

    const int department = add(*PDM->DzialT, {{u"Nazwa", u"Kadry"}});
    add(*PDM->ST_DzialT, {{u"Etat", 0.5}});
    lockByAnotherUser(u"Dzial", department);
    EXPECT_TRUE(meetsLock([] { add(*PDM->ST_DzialT, {}); }));
    EXPECT_TRUE(meetsLock([] { PDM->ST_DzialT->Delete(); }));
    EXPECT_THAT(stored(u"SELECT Etat FROM HR_STANOW"_s), ElementsAre(u"0,5"_s));
}

TEST_F(RefusedChange, DeletesNoneOfTheRowsThatGoWithOne) {
    lockByAnotherUser(u"KART_ZAS", add(*PDM->KartZasHisT, {{u"OKRES_OD", day(2011, 1, 4)}}));
    EXPECT_TRUE(meetsLock([] { PDM->HistoriaT->Delete(); }));
    EXPECT_THAT(stored(u"SELECT X_I FROM UMPRACA WHERE X_IAktZatrudnienie=%1"_s.arg(earlier)), SizeIs(1));
    EXPECT_EQ(PDM->UmPracaHisT->RecordCount(), 1);

    for (const int year : {2001, 2002, 2003}) {
        const int schooling = add(*PDM->SzkolaT, {{u"Od", day(year, 9, 1)}});
        const int pension = add(*PDM->EmeryturyT, {{u"Data_emerytury_renty_OD", day(year, 9, 1)}});
        if (year == 2002) {
            lockByAnotherUser(u"HISTORIA", schooling);
            lockByAnotherUser(u"EMERYTURY", pension);
        }
    }
    PDM->WyksztalcenieT->Post();
    EXPECT_TRUE(meetsLock([] { PDM->WyksztalcenieT->Delete(); }));
    EXPECT_THAT(stored(u"SELECT X_I FROM HISTORIA WHERE Rodzaj_zatrudnienia=4"_s), SizeIs(3));
    PDM->UbezpieczeniaT->Reopen();
    EXPECT_TRUE(meetsLock([] { PDM->UbezpieczeniaT->Delete(); }));
    EXPECT_THAT(stored(u"SELECT X_I FROM EMERYTURY"_s), SizeIs(3));
}
