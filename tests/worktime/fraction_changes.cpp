#include "personnel/contracts/contract_kinds.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

class FractionChanges : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        sql(u"UPDATE KALENDAR SET ETAT=1"_s);
    }
    static void workOnTheFirst() {
        editCard(2021, 3);
        arrKartaPracy[1].code() = kpDniPracy;
        dtmTabele->tblKartaPracy->Post();
    }
    static void halveFromThe16th() {
        PDM->UmPracaBeforeInsert(tuZmiana);
        add(*PDM->UmPracaT, {{u"Data_zmiany_warunkow", day(2021, 3, 16)}, {u"Etat_licznik", 2}});
    }
    static std::vector<int> minutesFromThe15th() {
        read(2021, 3);
        return {arrDniNominalne[15].NGP, arrDniNominalne[16].NGP, arrDniNominalne[17].NGP};
    }
};

TEST_F(FractionChanges, ReachACardOnWhichWorkIsRecorded) {
    halveFromThe16th();
    workOnTheFirst();
    EXPECT_THAT(minutesFromThe15th(), ElementsAre(480, 240, 240));

    takeOn(u"Lis", day(2020, 1, 1));
    workOnTheFirst();
    editCard(2021, 3);
    arrDniNominalne[17].NGP = 300; // somebody has typed it in
    dtmTabele->tblKartaPracy->Post();
    halveFromThe16th();
    EXPECT_THAT(minutesFromThe15th(), ElementsAre(480, 240, 300));
    PDM->UmPracaT->Last();
    PDM->UmPracaT->Delete();
    EXPECT_THAT(minutesFromThe15th(), ElementsAre(480, 480, 300));
}

TEST_F(FractionChanges, LeaveClosedMonthsAlone) {
    workOnTheFirst();
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartPracy"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartPracy"_s, day(2021, 3, 31));
    halveFromThe16th();
    EXPECT_THAT(minutesFromThe15th(), ElementsAre(480, 480, 480));
}
