#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

class ClosedRegister : public Staff {
protected:
    static void close(const QString &section, TDateTime upTo) {
        DM->WriteProgramIniBool(section, u"checkAkord"_s, true);
        DM->WriteProgramIniDate(section, u"dataAkord"_s, upTo);
    }

    // Of March 2024; 0 when all of it is open.
    static int lastClosedDay() {
        int last = 0;
        while (last < 31 && !BDM->DostepnaData(u"Akord"_s, true, day(2024, 3, last + 1) + 0.5, false))
            ++last;
        return last;
    }

    static bool isUnlocked(int dayOfMarch, int currentDay) {
        MainVar::mainCurDate = day(2024, 3, currentDay);
        return BDM->DostepnaData(u"Akord"_s, false, day(2024, 3, dayOfMarch), true);
    }
};

} // namespace

TEST_F(ClosedRegister, FollowsTheMostSpecialSectionThatExists) {
    const QString group = MainVar::mainUserRightsName;
    ASSERT_FALSE(group.isEmpty());
    EXPECT_EQ(lastClosedDay(), 0);
    close(u"Ewidencje"_s, day(2024, 3, 1));
    close(u"F1Ewidencje"_s, day(2024, 3, 2));
    EXPECT_EQ(lastClosedDay(), 1);
    change(*DM->FirmT, {{u"LocalCloseEw", true}});
    EXPECT_EQ(lastClosedDay(), 2);
    DM->FirmT->SetFilter(u"X_I = 5"_s, {}); // a host looks at other firms
    EXPECT_EQ(lastClosedDay(), 2);
    DM->WriteProgramIniBool(u"Ewidencje"_s + group, u"checkDeleg"_s, true);
    EXPECT_EQ(lastClosedDay(), 0);
    MainVar::mainLastError.clear();
    close(u"F1Ewidencje"_s + group, day(2024, 3, 4));
    EXPECT_EQ(lastClosedDay(), 4);
    EXPECT_EQ(MainVar::mainLastError, u"");
}

TEST_F(ClosedRegister, LocksAMonthUnlessTheFirstExceptionInForceOpensIt) {
    const QScopedValueRollback keep(MainVar::mainCurDate);
    hire();
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkblokadaAkord"_s, true);
    DM->WriteProgramIniString(u"Ewidencje"_s, u"rxseblokadaAkord"_s, u"x"_s);
    EXPECT_FALSE(isUnlocked(5, 1));
    DM->WriteProgramIniString(u"Ewidencje"_s, u"rxseblokadaAkord"_s, u" 10 "_s);
    EXPECT_TRUE(isUnlocked(5, 10));
    EXPECT_FALSE(isUnlocked(5, 11));
    EXPECT_EQ(MainVar::mainLastError,
              u"Nie można dokonać zmian, ewidencja na dzień 10 została zablokowana (Nowak Anna)");

    // A new exception holds for the current day, here the 11th.
    add(*BDM->EwidExceptT, {{u"X_IUser", 2}, {u"DateOpen", day(2024, 3, 1)}});
    add(*BDM->EwidExceptT, {{u"X_IUser", 1}, {u"FromDate", day(2024, 3, 9)}, {u"DateOpen", day(2024, 3, 5)}});
    add(*BDM->EwidExceptT, {{u"X_IUser", 1}, {u"ToDate", day(2024, 3, 12)}, {u"DateOpen", day(2024, 3, 1)}});
    EXPECT_TRUE(isUnlocked(5, 11));
    EXPECT_FALSE(isUnlocked(4, 11));
    EXPECT_TRUE(isUnlocked(4, 12));
    EXPECT_FALSE(isUnlocked(5, 13));
    EXPECT_TRUE(isUnlocked(4, 10));
}
