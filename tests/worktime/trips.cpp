/*
 * Enters business trips through JDM->DelegacjeT and checks what follows from them: day codes and
 * minutes in the monthly card, refusals, registrations of hours, and the sums that a pay position
 * takes. A test usually calls send, which posts a trip and gives back the text of the refusal,
 * empty when it was accepted. Then march reads the card of March 2024 and returns its codes. After
 * reading, minutes and arrOdprac show that same month, so the reading has to come first.
 */
#include "hr/trips_module.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class OnTrip : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        setOptions({u"DelToKP"});
        JDM->DelegacjeT->Reopen();
    }

    // In March 2024; why it was refused.
    static QString send(TDateTime from, TDateTime to, Values more = {}) {
        RADOTable &trips = *JDM->DelegacjeT;
        const QString reason = refusalOf([&] {
            trips.Insert();
            trips[u"DATA_ZLECENIA"].SetAsDateTime(day(2024, 2, 26));
            trips[u"CZAS_DO"].SetAsDateTime(to);
            trips[u"CZAS_OD"].SetAsDateTime(from);
            // These come after the standard fields, so a test can replace any of them as well as
            // add others.
            for (const auto &[name, value] : more)
                trips.FieldByName(name).SetValue(value);
            trips.Post();
        });
        // A refused Post leaves the new row unfinished. Cancel drops it, so the next send starts
        // from a clean table.
        trips.Cancel();
        return reason;
    }
    // Reads the month again at each call, so that changes since the last one show. Some tests drop
    // the result and call it just for this reading, before they ask for minutes.
    static std::vector<int> march(int firstDay, int lastDay) {
        EXPECT_TRUE(read(2024, 3));
        return codes(firstDay, lastDay);
    }
};

constexpr int nothing = kpNominalne, trip = kpDelegacje, work = kpDniPracy;

} // namespace

TEST_F(OnTrip, ItsDaysStandInTheWorkCard) {
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 7)), QString());
    EXPECT_THAT(march(4, 8), ElementsAre(nothing, trip, trip, trip, nothing));
    // CZAS_DO stays at the 7th, but the card follows CZAS_DO_KP: the trip now covers just the 5th
    // and 6th there.
    change(*JDM->DelegacjeT, {{u"CZAS_DO_KP", day(2024, 3, 6)}});
    EXPECT_THAT(march(4, 8), ElementsAre(nothing, trip, trip, nothing, nothing));
    change(*JDM->DelegacjeT, {{u"PON_8H", true}});
    EXPECT_THAT(march(4, 8), ElementsAre(nothing, nothing, nothing, nothing, nothing));
    // The trip now runs into the next month, so the card of April must show it too: the 2nd is its
    // last day and the 3rd is free again.
    change(*JDM->DelegacjeT,
           {{u"PON_8H", false}, {u"CZAS_DO", day(2024, 4, 2)}, {u"CZAS_DO_KP", day(2024, 4, 2)}});
    EXPECT_TRUE(read(2024, 4));
    EXPECT_THAT(codes(2, 3), ElementsAre(trip, nothing));
    JDM->DelegacjeT->Delete();
    EXPECT_THAT(march(4, 8), ElementsAre(nothing, nothing, nothing, nothing, nothing));
}

TEST_F(OnTrip, DaysWithinABreakAndThoseOfAnotherTripStayOut) {
    EXPECT_EQ(send(day(2024, 3, 4), day(2024, 3, 8), {{u"STATUS", 0}}), QString());
    // Put in by SQL, past the tables and their rules. The break runs from the 4th to the 7th, yet
    // only the days between its ends, the 5th and 6th, leave the card.
    sql(u"INSERT INTO PRZER_DELEG (X_I_DELEGACJE, DATA_OD, DATA_DO) SELECT X_I, '20240304', '20240307' "
        u"FROM DELEGACJE"_s);
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6), {{u"STATUS", 2}}), QString()); // covers nothing
    // The table stands on the second trip after its insert. The change of status is meant for the
    // first.
    JDM->DelegacjeT->First();
    change(*JDM->DelegacjeT, {{u"STATUS", 1}});
    EXPECT_THAT(march(4, 8), ElementsAre(trip, nothing, nothing, trip, trip));
}

TEST_F(OnTrip, ABreakThatIsEnteredLaterGivesItsDaysBack) {
    EXPECT_EQ(send(day(2024, 3, 4), day(2024, 3, 8)), QString());
    // The same break as in the test above, but through its table, so the card must follow at once,
    // without another change to the trip.
    add(*JDM->PrzerDelegacjeT, {{u"DATA_OD", day(2024, 3, 4)}, {u"DATA_DO", day(2024, 3, 7)}});
    EXPECT_THAT(march(4, 8), ElementsAre(trip, nothing, nothing, trip, trip));
    JDM->PrzerDelegacjeT->Delete();
    EXPECT_THAT(march(4, 8), ElementsAre(trip, trip, trip, trip, trip));
}

TEST_F(OnTrip, NothingChangesWhileAnotherUserHoldsACard) {
    lockByAnotherUser(u"NKART_PR", workMonth(2024, 4));
    EXPECT_TRUE(send(day(2024, 3, 29), day(2024, 4, 2)).contains(u"jest zablokowany przez"));
    // Only the locked card of April exists: the refused trip has left no card for March behind,
    // and no row of its own.
    EXPECT_THAT(stored(u"SELECT MIESIAC FROM NKART_PR"_s), ElementsAre(u"4"_s));
    EXPECT_THAT(stored(u"SELECT X_I FROM DELEGACJE"_s), IsEmpty());

    EXPECT_EQ(send(day(2024, 3, 28), day(2024, 3, 29)), QString());
    JDM->DelegacjeT->Edit();
    EXPECT_EQ(refusalOf([] { JDM->KPTest(); }), QString());
    // KPTest judges the row while it is being edited. The trip ends in March, but its end for the
    // card moves to April, where the lock is, so the refusal comes before any Post.
    JDM->DelegacjeT[u"CZAS_DO_KP"].SetAsDateTime(day(2024, 4, 2));
    EXPECT_TRUE(refusalOf([] { JDM->KPTest(); }).contains(u"jest zablokowany przez"));
    JDM->DelegacjeT->Cancel();
}

TEST_F(OnTrip, AWorkedDayKeepsItsTimeAndAnEmptyOneGetsTheNominal) {
    setOptions({u"DelGPIns", u"DelGPDel"});
    for (const QStringView more : {u"DelGPIns", u"NadgOdprac", u"ECP"}) { // the first is on already
        setOptions({more});
        EXPECT_EQ(send(day(2024, 3, 8), day(2024, 3, 9)), QString()); // a Friday and a Saturday
        march(8, 9);
        EXPECT_THAT(minutes(workedRow, 8, 9), ElementsAre(480, 0));
        // The worked row gets the nominal 480 minutes of the Friday in each round. Actual work
        // stays at 0 in the first round and gets its 480 in the other two.
        EXPECT_EQ(arrOdprac[8][actualWork], more == u"DelGPIns" ? 0 : 480);
        // With the trip gone, the minutes it brought must go too, or the next round would start
        // with a filled day.
        JDM->DelegacjeT->Delete();
        march(8, 9);
        EXPECT_THAT(minutes(workedRow, 8, 9), ElementsAre(0, 0));
        EXPECT_EQ(arrOdprac[8][actualWork], 0);
    }
}

TEST_F(OnTrip, ItsHoursAreThoseThatLeaveHasLeftOfTheDay) {
    setOptions({u"DelGPIns", u"ECP", u"ECPN", u"NadgOdprac"});
    putHourlyLeave(rdUrlopWypoczynkowy, day(2024, 3, 8), 120);
    editCard(2024, 3);
    arrKartaPracy[8][overtime50Row] = 60;
    dtmTabele->tblKartaPracy->Post();
    EXPECT_EQ(send(day(2024, 3, 8), day(2024, 3, 8)), QString());
    march(8, 8);
    // Of the nominal 480 minutes the leave has taken 120, which leaves 360 for the trip. The
    // overtime entered by hand stays as it was.
    EXPECT_THAT(minutes(workedRow, 8, 8), ElementsAre(360));
    EXPECT_THAT(minutes(overtime50Row, 8, 8), ElementsAre(60));
}

TEST_F(OnTrip, OneEnteredByMistakeTakesNoHoursFromADayOfWork) {
    editCard(2024, 3);
    arrKartaPracy[8].code() = work;
    arrKartaPracy[8][workedRow] = 720;
    dtmTabele->tblKartaPracy->Post();
    EXPECT_EQ(send(day(2024, 3, 7), day(2024, 3, 8)), QString());
    EXPECT_THAT(march(7, 8), ElementsAre(trip, trip));
    JDM->DelegacjeT->Delete();
    dtmTabele->CzytajLastRok(2024, 3, 0, true, true); // as a pay list does
    // Both days are work again. The 8th has its 720 minutes back, while the 7th, where nothing was
    // entered before the trip, gets the nominal 480.
    EXPECT_THAT(march(7, 8), ElementsAre(work, work));
    EXPECT_THAT(minutes(workedRow, 7, 8), ElementsAre(480, 720));
}

TEST_F(OnTrip, OneDeletedBeneathLeaveLeavesADayOfWork) {
    setOptions({u"ECP", u"ECPN"});
    dtmTabele->fillCard({2024, 3}, {});
    EXPECT_EQ(send(day(2024, 3, 7), day(2024, 3, 8)), QString());
    const int leave = putLeave(rdUrlopWypoczynkowy, day(2024, 3, 8), day(2024, 3, 8));
    JDM->DelegacjeT->Delete();
    march(7, 8);
    EXPECT_THAT(minutes(workedRow, 7, 8), ElementsAre(480, 0));
    // March 2024 has 21 days from Monday to Friday. One of them is leave, which leaves 20 days of
    // 480 minutes.
    EXPECT_EQ(arrKartaPracy[monthTotals][workedRow], 20 * 480);
    sql(u"DELETE FROM KART_URL WHERE X_I=%1"_s.arg(leave));
    march(7, 8);
    EXPECT_THAT(minutes(workedRow, 7, 8), ElementsAre(480, 480));
}

TEST_F(OnTrip, ItsHoursBecomeRegistrations) {
    setOptions({u"ECP", u"DelECP"});
    RADOTable &trips = *JDM->DelegacjeT;
    trips.Insert();
    trips[u"DATA_ZLECENIA"].SetAsDateTime(day(2024, 3, 4));
    trips[u"CZAS_DO"].SetAsDateTime(day(2024, 3, 6));
    // The hours are added while the trip itself is still being inserted. From 8:00 to 0.5, which
    // is noon, makes 240 minutes.
    add(*JDM->CzasDelegacjeT, {{u"DATA", day(2024, 3, 5)}, {u"CZAS_DO", 0.5}}); // from 8:00
    trips.Post();
    EXPECT_THAT(march(5, 6), ElementsAre(trip, trip));
    EXPECT_THAT(minutes(workedRow, 5, 6), ElementsAre(240, 0));
    add(*JDM->CzasDelegacjeT, {{u"DATA", day(2024, 3, 6)}, {u"CZAS_DO", 0.5}});
    march(5, 6);
    EXPECT_THAT(minutes(workedRow, 5, 6), ElementsAre(240, 240));
    // Status 2 takes the trip out of the card, and the registrations made from its hours must go
    // with it.
    change(trips, {{u"STATUS", 2}});
    EXPECT_THAT(march(5, 6), ElementsAre(nothing, nothing));
    EXPECT_THAT(stored(u"SELECT X_I FROM ECP"_s), IsEmpty());
}

TEST_F(OnTrip, ItMeetsNoOtherTripLeaveOrSickness) {
    const QString otherTrip = u"Delegacja pokrywa się z wcześniejszymi okresami"_s;
    // Times are fractions of a day, so 8:00 is 8/24.
    const double eight = 8. / 24, noon = 0.5;
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6) + eight), QString());
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6)), otherTrip);
    EXPECT_EQ(send(day(2024, 3, 6), day(2024, 3, 6) + noon), otherTrip);
    // The first trip ends at 8:00 and this one starts at 8:00. Touching ends are no overlap, while
    // the start at midnight just above is one.
    EXPECT_EQ(send(day(2024, 3, 6) + eight, day(2024, 3, 6) + noon), QString());
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6), {{u"STATUS", 2}}), QString());

    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 11), day(2024, 3, 12));
    putSickness(0, day(2024, 3, 14), day(2024, 3, 15));
    EXPECT_EQ(send(day(2024, 3, 12), day(2024, 3, 13)), QString()); // sets out on the last day of leave
    EXPECT_EQ(send(day(2024, 3, 8), day(2024, 3, 11) + noon), u"Delegacja pokrywa się z urlopem pracownika");
    // Unlike leave, sickness allows no start on its last day.
    EXPECT_EQ(send(day(2024, 3, 15), day(2024, 3, 18)),
              u"Delegacja pokrywa się ze zwolnieniem chorobowym pracownika");
}

TEST_F(OnTrip, LegsOfOneTripFollowEachOther) {
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6)), QString());
    const auto ride = [](double from, double to) {
        return refusalOf([&] {
            add(*JDM->PozDelegacjeT, {{u"DATA_WYJAZDU", day(2024, 3, 5)},
                                      {u"DATA_PRZYJAZDU", day(2024, 3, 5)},
                                      {u"GODZ_WYJAZDU", from / 24},
                                      {u"GODZ_PRZYJAZDU", to / 24}});
        });
    };
    EXPECT_EQ(ride(6, 9), QString());
    EXPECT_EQ(ride(9, 10), QString());
    // The ride from 8:00 to 9:30 cuts into both others. Those two share only 9:00, which is
    // allowed.
    EXPECT_EQ(ride(8, 9.5), u"Przejazdy nie mogą się pokrywać");
}

TEST_F(OnTrip, APositionPaysATripOnce) {
    // The bill of 8 March lies within the days that sum asks for, 6 to 31 March. GetDelegToBufor
    // loads the trips, GetSumDelegacji takes them for a position, and PutBuforToDeleg writes that
    // position and the list, here 7, to the trip.
    EXPECT_EQ(send(day(2024, 3, 5), day(2024, 3, 6), {{u"DATA_RACH", day(2024, 3, 8)}}), QString());
    sql(u"UPDATE DELEGACJE SET OGOLEM=404.25, DO_ZAPLATY=300, IL_DIETY=2.5, IL_POTR_S=1"_s);
    const int position = put(u"NPOZLIST", {{u"X_IZatrudnienie", employment()}});
    const auto sum = [](int of, int mode, int what) {
        return JDM->GetSumDelegacji(day(2024, 3, 6), day(2024, 3, 31), of, 7, mode, what).toDouble();
    };
    JDM->GetDelegToBufor();
    EXPECT_EQ(sum(position, 3, 0), 0);
    EXPECT_EQ(sum(position, 0, 22), 404.25);
    // 2.5 allowances less the 1 deducted.
    EXPECT_EQ(sum(position, 1, 1), 1.5);
    EXPECT_EQ(sum(position, 2, 99), 0);
    // The trip already belongs to the first position in the buffer, so another gets nothing, even
    // before anything is stored.
    EXPECT_EQ(sum(position + 1, 2, 0), 0);
    JDM->PutBuforToDeleg();
    EXPECT_THAT(stored(u"SELECT X_I_POZLISTY, X_I_LISTY FROM DELEGACJE"_s),
                ElementsAre(u"%1|7"_s.arg(position)));
    // Loaded anew, the trip is still taken, now by what is stored. Only ClearDeleg frees it, and
    // then the other position gets the 300 of DO_ZAPLATY.
    JDM->GetDelegToBufor();
    EXPECT_EQ(sum(position + 1, 0, 0), 0);
    JDM->ClearDeleg(position);
    JDM->GetDelegToBufor();
    EXPECT_EQ(sum(position + 1, 0, 0), 300);
}
