/*
 * Checks how the card of a month follows later changes of contract, calendar, leave, trips and
 * work plans, and what it must leave alone. The arrays arrDniNominalne (planned) and arrKartaPracy
 * (worked) hold one month for all; a direct edit needs editCard before it and a Post of
 * tblKartaPracy after it. The helpers that return minutes read the month again first, so each
 * expectation sees what the last change has done. A day that still holds just its planned hours
 * moves with the plan, while typed hours and closed months stay.
 */
#include "hr/trips_module.h"
#include "personnel/contracts/contract_kinds.h"
#include "tables/rows_by_sql.h"
#include "worktime/at_work.h"
#include "worktime/calendars/calendar_year.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

class FractionChanges : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        sql(u"UPDATE KALENDAR SET ETAT=1"_s);
    }
    // Gives the 1st a code and no minutes, which is enough to store a card that has work recorded
    // on it.
    static void workOnTheFirst() {
        editCard(2021, 3);
        arrKartaPracy[1].code() = kpDniPracy;
        dtmTabele->tblKartaPracy->Post();
    }
    static void halveFromThe16th() {
        // Tells which sort of contract row the next insert makes, so it has to come before add().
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
    // Differs from the calendar's 480, so neither the halving nor its removal may touch it, while
    // the 16th goes from 480 to 240 and back.
    arrDniNominalne[17].NGP = 300; // somebody has typed it in
    dtmTabele->tblKartaPracy->Post();
    halveFromThe16th();
    EXPECT_THAT(minutesFromThe15th(), ElementsAre(480, 240, 300));
    // The change is the last contract row; the hiring before it has to stay.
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

// March 2024 begins on a Friday.
class PlansOfDays : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        sql(u"UPDATE KALENDAR SET ETAT=1"_s);
    }
    static void giveDayOff(int number) {
        // Starts from the statutory year each time, so a new call takes back the day off that an
        // earlier one gave.
        CalendarYear year = CalendarYear::statutory(2024, 480);
        year.months[3][number] = 0;
        for (const auto &[column, days] : year.columns())
            if (column == u"MARZEC")
                changeRows(u"UPDATE LATA_KAL SET [MARZEC]=:Days WHERE [ROK]=2024"_s, {{u"Days"_s, days}});
    }
    static std::vector<int> worked(int first, int last) {
        read(2024, 3);
        return minutes(workedRow, first, last);
    }
    static QStringList filled(int number) {
        // Gives the entry time and the RODZAJ of each registration of the day, as in "06:00|0".
        return stored(
            u"SELECT CONVERT(varchar(5), GFWE, 108) A, RODZAJ FROM ECP WHERE DZIEN=%1"_s.arg(number));
    }
};

TEST_F(PlansOfDays, DaysThatHoldJustWhatWasPlannedFollowThePlan) {
    workMonth(2024, 3);
    editCard(2024, 3);
    // The 5th differs from its plan. The 6th has plan and work changed alike, to a value that
    // isn't the calendar's. Both have to survive all that follows.
    arrKartaPracy[5][workedRow] = 300; // typed in
    arrDniNominalne[6].NGP = 420;      // planned otherwise, and worked so
    arrKartaPracy[6][workedRow] = 420;
    dtmTabele->tblKartaPracy->Post();

    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 7), 120);
    EXPECT_THAT(worked(4, 8), ElementsAre(480, 300, 420, 360, 480));
    workMonth(2024, 3); // stores it
    // The total moves by the 120 minutes of leave alone. The 180 and 60 minutes taken off the 5th
    // and 6th went straight into the array and aren't in it.
    EXPECT_EQ(arrKartaPracy[monthTotals][workedRow], 21 * 480 - 120)
        << "whoever types hours in renews the total";
    sql(u"DELETE FROM KART_URL"_s);
    EXPECT_THAT(worked(4, 8), ElementsAre(480, 300, 420, 480, 480));

    giveDayOff(8);
    // Changes the contract past its table, so the reading of the card alone has to notice it: the
    // 4th and 7th fall to 240, the typed days stay.
    sql(u"UPDATE UMPRACA SET Etat_licznik=Etat_licznik/2"_s);
    EXPECT_THAT(worked(4, 8), ElementsAre(240, 300, 420, 240, 0));
    EXPECT_EQ(arrKartaPracy[8].code(), kpDniWolne);
}

TEST_F(PlansOfDays, TripsAndRemoteWorkFollowThePlanToo) {
    setOptions({u"DelToKP", u"DelGPIns", u"PZToKP"});
    for (const bool registers : {false, true})
        for (const bool travels : {false, true}) {
            setOptions({u"ECP", u"ECPN", u"NadgOdprac"}, registers);
            takeOn(u"Lis", day(2020, 1, 1));
            // Sundays are free anyway, so this just restores the usual March after the day off on
            // the 6th in the round before.
            giveDayOff(3); // a Sunday
            JDM->DelegacjeT->Reopen();
            if (travels)
                add(*JDM->DelegacjeT, {{u"DATA_ZLECENIA", day(2024, 3, 1)},
                                       {u"CZAS_DO", day(2024, 3, 7)},
                                       {u"CZAS_OD", day(2024, 3, 5)}});
            else
                add(*PDM->PracaZdalnaT,
                    {{u"PracaZdalnaOD", day(2024, 3, 5)}, {u"PracaZdalnaDO", day(2024, 3, 7)}, {u"DoKP", 1}});
            // The new employee has no hours but those which the trip or the remote work brings in
            // from the 5th to the 7th.
            EXPECT_THAT(worked(4, 8), ElementsAre(0, 480, 480, 480, 0));
            giveDayOff(6);
            sql(u"UPDATE UMPRACA SET Etat_licznik=Etat_licznik/2"_s);
            workMonth(2024, 3);
            EXPECT_THAT(worked(4, 8), ElementsAre(240, 240, 0, 240, 240));
            EXPECT_EQ(arrKartaPracy[7].code(), travels ? kpDelegacje : kpDniPracy);
            // The 6th first held 480 minutes and then became a day off. Its old hours must go and
            // not turn into overtime.
            EXPECT_EQ(arrOdprac[monthTotals][actualOvertime100], 0) << "nobody has worked on his day off";
        }
}

// Hosts may set the minutes of a day alone, without what the day was.
TEST_F(PlansOfDays, HoursTypedIntoABlankDayStayWhenItsMonthIsFilled) {
    editCard(2024, 3);
    // Stored without a code; the filling has to add kpDniPracy and keep the 600.
    arrKartaPracy[5][workedRow] = 600;
    dtmTabele->tblKartaPracy->Post();
    workMonth(2024, 3);
    EXPECT_THAT(worked(4, 6), ElementsAre(480, 600, 480));
    EXPECT_THAT(codes(4, 6), ElementsAre(kpDniPracy, kpDniPracy, kpDniPracy));
}

TEST_F(PlansOfDays, AClosedMonthKeepsItsPlan) {
    workMonth(2024, 3);
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartPracy"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartPracy"_s, day(2024, 3, 31));
    // The month is filled before it is closed, so the 8th has 480 minutes that an open month would
    // lose here.
    giveDayOff(8);
    EXPECT_THAT(worked(7, 8), ElementsAre(480, 480));
}

class WorkPlans : public PlansOfDays {
protected:
    void SetUp() override {
        PlansOfDays::SetUp();
        // Half a day is 720 minutes. The other pattern has no hours and is marked as rest by
        // RODZAJ 1.
        shift = put(u"HCP_TEMPL", {{u"NAZWA", u"Dzień"}, {u"NGP", Variant::dateTime(0.5)}});
        rest = put(u"HCP_TEMPL", {{u"NAZWA", u"Wolne"}, {u"RODZAJ", 1}});
        plan = put(u"GRAFIKPPLANY", {{u"Rok", 2024}, {u"Mc", 3}});
    }
    // Stores one day of the plan for whoever is employed at the moment, so after takeOn() it is
    // for the new one. FillFromPlan brings the plan to the card.
    void planned(int number, int pattern) const {
        put(u"GRAFIKPDZIEN",
            {{u"X_I_GrafikP", plan}, {u"X_I_Zatr", employment()}, {u"Dzien", number}, {u"X_I_HCP", pattern}});
    }
    static std::vector<int> nominal(int first, int last) {
        read(2024, 3);
        std::vector<int> found;
        for (int number = first; number <= last; ++number)
            found.push_back(arrDniNominalne[number].NGP);
        return found;
    }
    int shift = 0, rest = 0, plan = 0;
};

TEST_F(WorkPlans, LeaveTheHoursOfAbsentDaysAndThoseOutsideTheEmployment) {
    takeOn(u"Lis", day(2024, 3, 11));
    putAbsence(0, day(2024, 3, 18), day(2024, 3, 20));
    // Rest is all that is planned for the absence, so its days keep the calendar's 480. A shift on
    // the 19th turns this round: the absence then goes by its plan, 0, 720 and 0.
    planned(18, rest);
    dtmTabele->FillFromPlan(2024, 3);
    EXPECT_THAT(nominal(18, 21), ElementsAre(480, 480, 480, 0)) << "who plans only rest says that he is away";
    planned(12, shift);
    planned(19, shift);
    dtmTabele->FillFromPlan(2024, 3);
    // The 7th and 8th come before the hiring and keep the calendar's hours. From the 11th on a day
    // without a shift has none.
    EXPECT_THAT(nominal(7, 13), ElementsAre(480, 480, 0, 0, 0, 720, 0));
    EXPECT_THAT(nominal(18, 21), ElementsAre(0, 720, 0, 0)) << "an absence goes by the shifts planned for it";

    add(*PDM->OkresZatrT,
        {{u"Rodzaj_nieobecnosci", 0}, {u"Od", day(2024, 3, 13)}, {u"Do", day(2024, 3, 14)}});
    EXPECT_THAT(nominal(12, 15), ElementsAre(720, 480, 480, 0)) << "whether it came before the plan or not";
    // Nothing is left to store, since reading the month has already brought the card up to date.
    EXPECT_FALSE(dtmTabele->fillCard({2024, 3}, {.completes = false}).posted) << "other months see it, too";
    sql(u"DELETE FROM OkresHis"_s);
    EXPECT_THAT(nominal(12, 15), ElementsAre(720, 0, 0, 0));
    EXPECT_THAT(nominal(18, 21), ElementsAre(0, 720, 0, 0)) << "as if the plan had been filled only now";
}

TEST_F(WorkPlans, TellTheHoursOfALeaveAlsoBehindADayOff) {
    planned(16, shift);
    planned(17, shift);
    dtmTabele->FillFromPlan(2024, 3);
    giveDayOff(18); // a Monday
    // The shifts of the 16th and 17th lie in the leave but before the day off. They still decide
    // for all of it, so the 19th and 20th get 0 and not 480.
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 16), day(2024, 3, 20));
    EXPECT_THAT(nominal(16, 20), ElementsAre(720, 720, 0, 0, 0));
}

// Fourteen shifts are the whole month, so the other days are off, though the plan doesn't name them.
TEST_F(WorkPlans, WithAllHoursLeaveNothingToAnAbsence) {
    // 14 * 720 = 10080 = 21 * 480, all the hours of March. So the 15th, 19th and 21st stay at 0
    // although no shift is planned on them.
    for (int number = 2; number <= 28; number += 2)
        planned(number, shift);
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 15), day(2024, 3, 21)); // its first weekday is off
    dtmTabele->FillFromPlan(2024, 3);
    EXPECT_THAT(nominal(15, 21), ElementsAre(0, 720, 0, 720, 0, 720, 0));
    putAbsence(0, day(2024, 3, 29), day(2024, 3, 29));
    EXPECT_THAT(nominal(28, 29), ElementsAre(720, 0)) << "also for one that comes later";
}

// In November 2025 a day off makes up for the holiday on the 1st, a Saturday. Only the plan says which.
TEST_F(WorkPlans, MayNameTheDayOffForAHoliday) {
    sql(u"UPDATE GRAFIKPPLANY SET Rok=2025, Mc=11"_s);
    const int usual = put(u"HCP_TEMPL", {{u"NAZWA", u"Biuro"}, {u"NGP", Variant::dateTime(8 / 24.0)}});
    // Sunday is 1 and Saturday 7, which the remainder turns to 0, so weekdays are left. The 11th
    // is a holiday and the 14th the day off to be found.
    for (int number = 3; number <= 28; ++number)
        if (number != 11 && number != 14 && dayOfWeek(day(2025, 11, number)) % 7 > 1)
            planned(number, usual);
    putLeave(rdUrlopWypoczynkowy, day(2025, 11, 14), day(2025, 11, 20));
    dtmTabele->FillFromPlan(2025, 11);
    read(2025, 11);
    EXPECT_EQ(std::pair(arrDniNominalne[14].NGP, arrDniNominalne[17].NGP), std::pair(0, 480));
}

// Twelve hours on each second day are more than the calendar's until the 20th. Then he is away.
TEST_F(WorkPlans, RestInPlaceOfWorkStandsForAnAbsence) {
    // Ten shifts make 7200 minutes against the calendar's 14 * 480 = 6720 up to the 20th, but less
    // than the 10080 of the month. Rest after the 20th can therefore stand for an absence, and the
    // 21st and 22nd get 480 once one is entered.
    for (int number = 1; number <= 31; ++number)
        planned(number, number <= 20 && number % 2 == 0 ? shift : rest);
    dtmTabele->FillFromPlan(2024, 3);
    EXPECT_THAT(nominal(19, 22), ElementsAre(0, 720, 0, 0));
    putAbsence(0, day(2024, 3, 21), day(2024, 3, 22));
    EXPECT_THAT(nominal(19, 22), ElementsAre(0, 720, 480, 480));
    putAbsence(0, day(2024, 3, 18), day(2024, 3, 19));
    EXPECT_THAT(nominal(18, 19), ElementsAre(720, 0)) << "there the shifts tell what he misses";
    sql(u"DELETE FROM OkresHis"_s);
    PDM->UmPracaBeforeInsert(tuZakonczenie);
    add(*PDM->UmPracaT, {{u"Tryb_wypow_um", 0}, {u"Data_zakonczenia_pracy", day(2024, 3, 20)}});
    EXPECT_THAT(nominal(19, 22), ElementsAre(0, 720, 480, 480)) << "his contract has ended";

    takeOn(u"Kos", day(2020, 1, 1));
    // Four more shifts reach 10080, so the rest on the 29th is real rest and an absence there
    // misses nothing.
    for (int number = 1; number <= 31; ++number)
        planned(number, number <= 28 && number % 2 == 0 ? shift : rest);
    dtmTabele->FillFromPlan(2024, 3);
    putAbsence(0, day(2024, 3, 29), day(2024, 3, 29));
    EXPECT_THAT(nominal(28, 29), ElementsAre(720, 0)) << "14 shifts are a whole month";
}

TEST_F(PlansOfDays, WhatWasFilledByTheClockFollowsLeaveAndHiring) {
    setOptions({u"ECP", u"ECPN"});
    takeOn(u"Lis", day(2024, 3, 11));
    workMonth(2024, 3);
    editCard(2024, 3);
    dtmTabele->GetECP(13);
    dtmTabele->tblECP->Edit();
    // Makes the 13th a registration of the clock, though its times are unchanged. From now on
    // leave shortens the 12th, which was merely filled, and not the 13th.
    dtmTabele->tblECP[u"RODZAJ"].SetAsInteger(0); // the clock says the same
    dtmTabele->tblECP->Post();
    dtmTabele->tblKartaPracy->Post();

    for (const int number : {12, 13})
        putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, number), 120);
    EXPECT_THAT(worked(11, 14), ElementsAre(480, 360, 480, 480));
    dtmTabele->fillCard({2024, 3}, {});
    EXPECT_THAT(worked(11, 14), ElementsAre(480, 360, 480, 480));
    // The filled exit moves with the hours: 16:00 less 120 minutes is 14:00. The 13th keeps 16:00.
    EXPECT_THAT(stored(u"SELECT CONVERT(varchar(5), GFWY, 108) FROM ECP WHERE DZIEN IN (12, 13)"_s),
                testing::UnorderedElementsAre(u"14:00"_s, u"16:00"_s));
    sql(u"DELETE FROM KART_URL"_s);
    EXPECT_THAT(worked(11, 14), ElementsAre(480, 480, 480, 480));

    sql(u"UPDATE ECP SET RODZAJ=5"_s);
    PDM->UmPracaT->Refresh();
    // An earlier hiring adds the 7th and 8th, which had no hours before; the 9th and 10th are a
    // weekend.
    change(*PDM->UmPracaT, {{u"Data_rozpoczecia_pracy", day(2024, 3, 7)}, {u"OkresOd", day(2024, 3, 7)}});
    EXPECT_THAT(worked(6, 11), ElementsAre(0, 480, 480, 0, 0, 480));

    sql(u"DELETE FROM ECP"_s);
    takeOn(u"Kot", day(2020, 1, 1), day(2024, 3, 14));
    workMonth(2024, 3);
    EXPECT_THAT(stored(u"SELECT MAX(DZIEN) FROM ECP"_s), ElementsAre(u"14"_s));
}

TEST_F(PlansOfDays, WhatWasFilledGivesWayToRealRegistrations) {
    setOptions({u"ECP", u"ECPN"});
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 20), day(2024, 3, 20));
    // Makes a card that holds nothing but the leave, to show that the filling still reaches the
    // days around it.
    dtmTabele->SprawdziWstawKartePracy(day(2024, 3, 20), day(2024, 3, 20));
    workMonth(2024, 3);
    EXPECT_THAT(worked(19, 21), ElementsAre(480, 0, 480)) << "a card with leave is filled like none";
    // Filled rows don't count as registrations, so the answer turns true only after the one below.
    EXPECT_FALSE(dtmTabele->SprawdzECP(day(2024, 3, 1), day(2024, 3, 31)));

    editCard(2024, 3);
    dtmTabele->GetECP(4);
    // From 06:00 to 15:00 is 540 minutes. The analysis of the day then replaces the filled row, so
    // one row with RODZAJ 0 is left.
    add(*dtmTabele->tblECP, {{u"GFWE", Variant::dateTime(0.25)}, {u"GFWY", Variant::dateTime(0.625)}});
    dtmTabele->AnalizujDzien(4, true);
    dtmTabele->tblKartaPracy->Post();
    EXPECT_THAT(worked(4, 5), ElementsAre(540, 480));
    EXPECT_THAT(filled(4), ElementsAre(u"06:00|0"_s));
    EXPECT_TRUE(dtmTabele->SprawdzECP(day(2024, 3, 1), day(2024, 3, 31)));

    giveDayOff(5);
    // Filling again takes the filled row and the hours off the 5th, now a day off, and leaves the
    // registered 4th as it is.
    dtmTabele->fillCard({2024, 3}, {});
    EXPECT_THAT(worked(4, 6), ElementsAre(540, 0, 480));
    EXPECT_THAT(filled(5), testing::IsEmpty());
}
