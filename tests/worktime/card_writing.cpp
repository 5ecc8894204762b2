#include "platform/system/window_messages.h"
#include "tables/transaction.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

class CardWritten : public AtWork {
protected:
    static RADOTable &cards() { return *dtmTabele->tblKartaPracy; }
    static QStringList positions() {
        return stored(u"SELECT X_N, X_S FROM POZKART ORDER BY X_I_KARTY, X_N"_s);
    }
    static int storedMinutes(int year, int month, int dayOfMonth) {
        return positionAt(readCards(employment(), {year, month}, {year, month}).at(0).POZ, workedRow)
            .G[dayOfMonth];
    }
};

TEST_F(CardWritten, StoresItsDaysAndOnlyThePositionsThatHoldSomething) {
    editCard(2024, 2);
    arrKartaPracy[5].elements = {0, kpDniPracy, 540, 60};
    arrKartaPracy[30][overtime100Row] = 5; // February has no such day
    arrKartaPracy[monthTotals][workedRow] = 7;
    cards().Post();
    EXPECT_THAT(positions(), ElementsAre(u"2|7"_s, u"3|0"_s));
    EXPECT_EQ(cards()[u"X_I_KALENDARZA"].AsInteger(), 1);
    EXPECT_EQ(cards()[u"DP"].AsBytes().sliced(8, 2), QByteArray("\2\0", 2));
    EXPECT_THAT(minutes(workedRow, 4, 6), ElementsAre(0, 540, 0));

    cards().Edit();
    arrKartaPracy[5].reset(kpNominalne);
    cards().Post();
    EXPECT_THAT(positions(), ElementsAre(u"2|7"_s));
    EXPECT_EQ(cards()[u"X_I_KALENDARZA"].AsInteger(), 0);

    cards().Insert();
    EXPECT_EQ(refusalOf([] { cards().Post(); }), u"Karta pracy 2024-2 już istnieje"_s);
    EXPECT_EQ(cards().State(), TDataSetState::Insert);
    const int unborn = cards()[u"X_I"].AsInteger();
    put(u"ECP", {{u"X_I_KARTY", unborn}, {u"DZIEN", 1}});
    cards().Cancel();
    EXPECT_THAT(stored(u"SELECT X_I FROM ECP"_s), ElementsAre());
    EXPECT_THAT(positions(), ElementsAre(u"2|7"_s));

    cards().Delete();
    EXPECT_THAT(positions(), ElementsAre());
}

TEST_F(CardWritten, NeverTakesTheDaysOfAnotherMonth) {
    const int march = workMonth(2024, 3);
    workMonth(2024, 4);
    const std::function<void()> disturbances[] = {
        [] { read(2024, 4); },
        [] { dtmTabele->CzytajMiesiac(2024, 3, false, false, true, true); },
        [] { dtmTabele->CzytajUmowy(2024, 3, true, false); },
        [] { dtmTabele->ZerujMiesiac(2024, 3); },
        [] { dtmTabele->GetNomFromKalendarz(2024, 5, 1); },
    };
    editCard(2024, 3);
    arrKartaPracy[4][overtime50Row] = 45;
    cards().Post();
    const auto asStored = [] {
        return stored(u"SELECT X_N, X_G, NDP, DP FROM POZKART, NKART_PR WHERE MIESIAC=3"_s);
    };
    const QStringList before = asStored();
    for (const auto &disturb : disturbances) {
        read(2024, 3);
        disturb();
        cards().Locate(u"X_I"_s, march);
        change(cards(), {{u"DONALICZ", true}});
        EXPECT_EQ(asStored(), before) << "case " << &disturb - disturbances;
    }

    cards().Edit();
    dtmTabele->CzytajTmpMiesiac(2024, 4);
    cards()[u"ZAPL_50"].SetAsInteger(45);
    cards().Post();
    EXPECT_EQ(asStored(), before);
    EXPECT_EQ(cards()[u"ZAPL_50"].AsInteger(), 45);

    // Nor those of another employee.
    takeOn(u"Kos", day(2024, 3, 20));
    workMonth(2024, 3);
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak");
    cards().Locate(u"X_I"_s, march);
    change(cards(), {{u"DONALICZ", false}});
    EXPECT_EQ(storedMinutes(2024, 3, 4), 480);
}

TEST_F(CardWritten, KeepsWhatAHostSetUnlessSomebodyElseChangedTheCard) {
    workMonth(2024, 3);
    workMonth(2024, 4);
    change(cards(), {{u"DONALICZ", true}}); // April has a stamp, March none
    read(2024, 3);
    arrKartaPracy[4][workedRow] = 100;
    change(cards(), {});
    EXPECT_EQ(storedMinutes(2024, 3, 4), 100);

    arrKartaPracy[4][workedRow] = 200;
    sql(u"UPDATE NKART_PR SET X_F6DataCzas='20240501'"_s);
    cards().SetRef(false);
    change(cards(), {});
    EXPECT_EQ(storedMinutes(2024, 3, 4), 100);

    // An absence that is gone by the edit must not have taken the day's work with it.
    putSickness(0, day(2024, 3, 6), day(2024, 3, 6));
    read(2024, 3);
    EXPECT_EQ(arrKartaPracy[6][workedRow], 0);
    sql(u"DELETE FROM KART_ZAS"_s);
    change(cards(), {});
    EXPECT_EQ(storedMinutes(2024, 3, 6), 480);

    // Reading another month ends the edit as a move does, with its days.
    cards().Edit();
    arrKartaPracy[4][workedRow] = 300;
    read(2024, 4);
    EXPECT_EQ(std::pair(storedMinutes(2024, 3, 4), MiesiacKarty), std::pair(300, 4));

    // The month of a new card may be named after the insert.
    cards().Insert();
    cards()[u"MIESIAC"].SetAsInteger(6);
    dtmTabele->WczytajKalendarzDlaKarty(u"Główny"_s, 2024, 6, true);
    arrKartaPracy[3].elements = {0, kpDniPracy, 400};
    cards().Post();
    EXPECT_EQ(storedMinutes(2024, 6, 3), 400);
}

TEST_F(CardWritten, HasItsWorkAgainOnceAnAbsenceIsTakenBack) {
    setOptions({u"NadgOdprac"});
    addCardRow({{u"NAZWA", u"Nocne"}, {u"GN", true}});
    workMonth(2024, 3);
    editCard(2024, 3);
    arrKartaPracy[6].elements = {0, kpDniPracy, 600, 60, 60, 90};
    arrOdprac[6].items = {720, 60, 60};
    cards().Post();
    const auto asStored = [] {
        return stored(u"SELECT X_N, X_G, NDP, DP, X_I_KALENDARZA FROM POZKART, NKART_PR ORDER BY X_N"_s);
    };
    const QStringList straight = asStored();

    putSickness(0, day(2024, 3, 1), day(2024, 3, 31)); // all of them, and one by two registers
    putAbsence(0, day(2024, 3, 6), day(2024, 3, 7));
    for (int repeated = 0; repeated < 2; ++repeated) {
        editCard(2024, 3);
        dtmTabele->CzytajNieobecn(2024, 3);
        cards().Post();
        EXPECT_EQ(std::pair(arrKartaPracy[6].code(), arrKartaPracy[6][workedRow]), std::pair(4, 0));
        EXPECT_EQ(dtmTabele->GetOdprac50(employment(), 2024, 4), 0);
    }
    EXPECT_EQ(asStored(), straight);
    sql(u"DELETE FROM KART_ZAS"_s);
    sql(u"DELETE FROM OkresHis"_s);
    read(2024, 3);
    EXPECT_THAT(minutes(workedRow, 5, 7), ElementsAre(480, 600, 480));
    EXPECT_EQ(dtmTabele->GetOdprac50(employment(), 2024, 4), 60);
}

TEST_F(CardWritten, IsStoredWholeOrNotAtAll) {
    workMonth(2024, 3);
    editCard(2024, 3);
    arrKartaPracy[4][workedRow] = 100;
    sql(u"UPDATE NKART_PR SET X_TIMESTAMP='20240501'"_s); // the row will not be found by its old values
    EXPECT_NE(refusalOf([] { cards().Post(); }), QString());
    EXPECT_FALSE(MainVar::mainDaneXConnection->InTransaction());
    EXPECT_EQ(storedMinutes(2024, 3, 4), 480);
    cards().Cancel();
    EXPECT_EQ(arrKartaPracy[4][workedRow], 480);

    // A caller's transaction stays his.
    refusalOf([] {
        allOrNothing([] {
            editCard(2024, 3);
            arrKartaPracy[4][workedRow] = 100;
            cards().Post();
            throw AbortException();
        });
    });
    EXPECT_EQ(storedMinutes(2024, 3, 4), 480);
    change(cards(), {{u"DONALICZ", true}});
    EXPECT_EQ(storedMinutes(2024, 3, 4), 480) << "what was taken back must not return from the buffers";
}

TEST_F(CardWritten, AsksItsWindowAndTheClosingDate) {
    std::vector<int> told;
    qint64 answer = 0;
    const int window = registerWindow([&](int message, qint64, qint64) {
        if (message > 1024 + 600 && message != 1024 + 616)
            told.push_back(message - 1024);
        return answer;
    });
    const Finally unbind([&] {
        cards()._LFormHandle = 0;
        unregisterWindow(window);
    });
    cards()._LFormHandle = window;
    editCard(2024, 3);
    cards().Post();
    cards().Edit();
    answer = -1;
    EXPECT_THROW(cards().Post(), AbortException);
    cards().Cancel();
    EXPECT_THAT(told, ElementsAre(607, 630, 606, 610, 608, 630, 609, 611));

    answer = 0;
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartPracy"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartPracy"_s, day(2024, 3, 31));
    EXPECT_NE(refusalOf([] { change(cards(), {{u"DONALICZ", true}}); }), QString());
    EXPECT_NE(refusalOf([] { cards().Delete(); }), QString());
    EXPECT_THAT(stored(u"SELECT DONALICZ FROM NKART_PR"_s), ElementsAre(u"0"_s));

    EXPECT_NE(refusalOf([] { change(cards(), {{u"MIESIAC", 5}}); }), QString()) << "out of a closed month";
    workMonth(2024, 4);
    workMonth(2024, 5);
    EXPECT_EQ(refusalOf([] { change(cards(), {{u"MIESIAC", 4}}); }), u"Karta pracy 2024-4 już istnieje"_s);
    EXPECT_THAT(stored(u"SELECT MIESIAC FROM NKART_PR ORDER BY X_I"_s), ElementsAre(u"3"_s, u"4"_s, u"5"_s));
}

TEST_F(CardWritten, CarriesOvertimeThatIsWorkedOffIntoLaterMonths) {
    setOptions({u"NadgOdprac", u"KPW"});
    const auto earn = [](int month, int at50, int at100) {
        workMonth(2024, month);
        editCard(2024, month);
        arrOdprac[15][actualOvertime50] = at50;
        arrOdprac[15][actualOvertime100] = at100;
        cards().Post();
    };
    earn(2, 120, 240);
    change(cards(), {{u"ZAPL_50", 30}, {u"ODD_100", 60}});
    earn(3, 60, 0);
    EXPECT_EQ(std::pair(arrOdprac[monthTotals][2], arrOdprac[monthTotals][3]), std::pair(150, 180));
    change(cards(), {});
    EXPECT_THAT(stored(u"SELECT X_S FROM POZKART WHERE X_N=102 ORDER BY X_I"_s),
                ElementsAre(u"120"_s, u"60"_s));
    EXPECT_EQ(dtmTabele->GetOdprac50(employment(), 2024, 2), 0);
    EXPECT_EQ(dtmTabele->GetOdprac50(employment(), 2025, 1), 150);
    EXPECT_EQ(dtmTabele->GetOdprac100(employment() + 1, 2025, 1), 0);
    arrOdprac[18][actualOvertime50] = 15;
    dtmTabele->OdpracSum();
    EXPECT_EQ(arrOdprac[monthTotals][actualOvertime50], 165);

    const int april = workMonth(2024, 4);
    put(u"KPWNIOSKI",
        {{u"X_I_KARTY", april}, {u"RODZAJ", 7}, {u"STATUS", 1}, {u"IL_FAKT", encodeTime(2, 30, 0)}});
    put(u"KPWNIOSKI",
        {{u"X_I_KARTY", april}, {u"RODZAJ", 8}, {u"STATUS", 1}, {u"IL_FAKT", encodeTime(1, 30, 0)}});
    put(u"KPWNIOSKI",
        {{u"X_I_KARTY", april}, {u"RODZAJ", 7}, {u"STATUS", 0}, {u"IL_FAKT", encodeTime(5, 0, 0)}});
    dtmTabele->CzytajLastRok(2024, 3, 0);
    double at50 = 0, at100 = 0;
    dtmTabele->GetLastOdprac(2024, 3, at50, at100);
    EXPECT_EQ(std::pair(at50, at100), std::pair(2.0, 0.0));

    // Whoever fills the card that is complete notes them, and so does a pay list.
    const QScopedValueRollback applied(MainVar::mainUwzglednijWnioski, true);
    const std::function<void()> roads[] = {[] { dtmTabele->FillKp(2024, 4); },
                                           [] { dtmTabele->CzytajLastRok(2024, 4, 0, true); }};
    for (const auto &take : roads) {
        sql(u"UPDATE NKART_PR SET ODD_50=0, ODD_100=0 WHERE MIESIAC=4"_s);
        take();
        EXPECT_THAT(stored(u"SELECT ODD_50, ODD_100 FROM NKART_PR WHERE MIESIAC=4"_s),
                    ElementsAre(u"30|180"_s));
    }
}

TEST_F(CardWritten, MarksItsDaysForTheTimeClockAndSettlesTouchedRequests) {
    setOptions({u"ECP"});
    editCard(2024, 3);
    arrKartaPracy[4].code() = arrKartaPracy[5].code() = kpDniPracy;
    cards().Post();
    cards().Edit();
    arrKartaPracy[4].code() = kpNominalne;
    const int request =
        put(u"KPWNIOSKI", {{u"X_I_KARTY", cards()[u"X_I"].Value()}, {u"DZIEN", 5}, {u"STATUS", 1}});
    dtmTabele->arrWnioski.push_back({request, 5});
    cards().Post();
    EXPECT_THAT(stored(u"SELECT DZIEN, NR FROM KPNRIMP"_s), ElementsAre(u"5|2147483647"_s));
    EXPECT_THAT(stored(u"SELECT OLD_STATUS FROM KPWNIOSKI"_s), ElementsAre(u"1"_s));
}
