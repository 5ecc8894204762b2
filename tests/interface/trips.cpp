/*
 * Drives the business trip tables as a user would and checks what is computed, stored, printed and
 * put on the work card. A trip is begun but not posted, its legs and bills are entered beneath it,
 * and posting the trip settles the whole. The expected sums rest on the rates that SetUp writes,
 * and the helpers act on the current rows of the shared trip and leg handles. Some tests also
 * write by SQL past the open tables, or serve a bank's pages locally, to see that the program
 * picks up what it did not write itself.
 */
#include "interface/printed_page.h"
#include "interface/table_host.h"
#include "support/page_server.h"
#include "support/page_text.h"

using namespace Qt::StringLiterals;
using testing::_;
using testing::ElementsAre;

namespace {

class HostWithTrips : public HostAtWork {
protected:
    void SetUp() override {
        // Written before the base set-up, so that it is already in the database when that runs.
        // The rates below follow it, in the same database.
        onCommon(u"UPDATE FIRM SET DelToKP=1"_s);
        HostAtWork::SetUp();
        onCommon(u"UPDATE PARAM_PS SET Dieta=45, Ryczalt_za_dojazdy=9, Ryczalt_za_nocleg=67.5"_s);
        // Each INSERT takes its key from the rows of the one before, so the order of the
        // statements matters. They give one employee, an employment since 2020 and a full-time
        // contract of 1/1.
        onCompany(u"INSERT INTO PRACOWNK (Nazwisko, Imie, Umowa_o_prace, X_IKalendarz) VALUES ('Nowak', "
                  u"'Anna', 1, 1) "
                  u"INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz) "
                  u"SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK "
                  u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Status, Data_rozpoczecia_pracy, OkresOd, "
                  u"Etat_licznik, Etat_mianownik) SELECT X_I, 0, 0, Od, Od, 1, 1 FROM HISTORIA"_s);
        ASSERT_TRUE(succeeded(OpenTable(u"PRACOWNICY", false)));
        trips = OpenTable(u"DELEGACJE", false);
        legs = OpenTable(u"POZYCJE DELEGACJI", false);
        ASSERT_TRUE(succeeded(trips && legs));
    }

    // By train, on a day of March 2024.
    bool ride(int day, double fromHour, double toHour, double price = 120) const {
        // Times of day are stored as fractions of a day, so 6 becomes 0.25 and 18 becomes 0.75.
        // The leg starts and ends on the same day, and the places are left empty. The posted leg
        // stays the current row, which rideAbroad() and later edits rely on.
        return TableInsert(legs) && SetTableFieldAsDate(legs, u"DATA_WYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"DATA_PRZYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"GODZ_WYJAZDU", fromHour / 24) &&
               SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", toHour / 24) &&
               SetTableFieldAsInteger(legs, u"RODZ_SRODKA_LOK", 2) &&
               SetTableFieldAsFloat(legs, u"KWOTA_BILETU", price) && TablePost(legs);
    }
    // Leaves the trip unposted, so the caller can still add fields and legs and must end with
    // TablePost or TableCancel. The order is dated 4 March, and a start before that day is
    // refused, so firstDay must be 4 or more.
    bool begin(int firstDay, int lastDay) const { // in March 2024
        return TableInsert(trips) && SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2024, 3, 4)) &&
               SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, lastDay)) &&
               SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, firstDay));
    }

    // With 50 euro a day and 150 for a night, at 4 złoty each. Gives its X_I.
    int addGermany() const {
        // The currencies are emptied first, so that each SELECT from WALUTY below yields exactly
        // one row, the euro.
        onCompany(u"DELETE FROM WALUTY INSERT INTO WALUTY (NAZWA_NUM, NAZWA) VALUES (144, 'EUR') "
                  u"INSERT INTO KRAJEDOC (PANSTWO, X_I_WALUTY, WALUTA, DIETA, NOCLEG) "
                  u"SELECT 'Niemcy', X_I, 144, 50, 150 FROM WALUTY"_s);
        // The date is built by appending one digit to '2024030', so this loop works for days 1 to
        // 9 only. The rate of Friday 8 March serves the trips that are settled on Monday 11 March.
        for (int day = 4; day <= 8; ++day)
            onCompany(
                u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS) SELECT X_I, '2024030%1', 4 FROM WALUTY"_s.arg(
                    day));
        return onCompany(u"SELECT MAX(X_I) FROM KRAJEDOC"_s).value(0).toInt();
    }
    // The leg is first posted as a free domestic ride and then edited to lie abroad, so posting it
    // twice is part of the path. With a price of 0, the ticket adds nothing to the sums.
    bool rideAbroad(int day, double fromHour, double toHour) const {
        return ride(day, fromHour, toHour, 0) && TableEdit(legs) &&
               SetTableFieldAsBoolean(legs, u"ZAGRANICA", true) && TablePost(legs);
    }
    // Asks for the card of the month again on every call before reading its days, so a test can
    // compare the codes before and after a change. A day of a trip shows 3 and a free day 0: a
    // trip on 5 and 6 March gives "0 3 3 0" for days 4 to 7.
    static QString cardCodes(int firstDay, int lastDay) { // of March 2024
        GetKartaPracy(2024, 3, nullptr);
        QStringList codes;
        for (int day = firstDay; day <= lastDay; ++day)
            codes += QString::number(GetKPDay(1, day, 1));
        return codes.join(u' ');
    }

    int trips = 0, legs = 0;
};

} // namespace

TEST_F(HostWithTrips, TheLegsOfANewTripDecideOnWhatItPays) {
    ASSERT_TRUE(succeeded(TableInsert(trips) &&
                          SetTableFieldAsDate(trips, u"DATA_ZLECENIA", dateOf(2024, 3, 4)) &&
                          SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 6))));
    EXPECT_TRUE(refusedWith(SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 3)),
                            u"Wyjazd nie może nastąpić przed dniem zlecenia"_s));
    // The refused date leaves the field at the day of the order.
    EXPECT_EQ(textIn(trips, u"CZAS_OD"), u"04-03-2024"_s);
    ASSERT_TRUE(succeeded(SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 5))));
    ASSERT_TRUE(succeeded(ride(5, 6, 9) && ride(6, 15, 18)));
    ASSERT_TRUE(succeeded(SetTableFieldAsInteger(trips, u"IL_POTR_S", 1) &&
                          SetTableFieldAsFloat(trips, u"ZALICZKA_KRAJ", 300) && TablePost(trips)));
    // From 6:00 on the 5th to 18:00 on the 6th are 36 hours, which make 2 per diems. One breakfast
    // takes off a quarter of 45, so 90 - 11.25 = 78.75. Two tickets of 120, a night at 67.5 and
    // twice 9 for local travel bring it to 404.25, and the advance of 300 leaves 104.25.
    EXPECT_EQ(walk(trips, u"IL_DIETY") + u' ' + walk(trips, u"DIETY") + u' ' + walk(trips, u"OGOLEM") + u' ' +
                  walk(trips, u"DO_WYPLATY"),
              u"2 78,75 404,25 104,25"_s);
    ASSERT_TRUE(succeeded(CreateMakiety()));
    const QString order = printed(44);
    for (const QStringView shown :
         {u"Diety (x 2) (potr.śn.x 1 ob.x 0 kol.x 0)<", u">78,75<", u">404,25<", u"\n104,25\r"})
        EXPECT_TRUE(order.contains(shown)) << order.toStdString();
}

// From the evening to the next afternoon: with a bill for the hotel, or the lump sum.
TEST_F(HostWithTrips, ANightAwayIsPaid) {
    const int bills = OpenTable(u"RACHUNKI DELEGACJI", false);
    const auto lumpSum = [this] {
        return textIn(trips, u"IL_NOCLEGI_RYCZ") + u'|' + textIn(trips, u"NOCLEGI_RYCZ") + u'|' +
               textIn(trips, u"OGOLEM");
    };
    ASSERT_TRUE(succeeded(begin(5, 6) && ride(5, 18, 20, 50) && ride(6, 12, 14, 50) && TablePost(trips)));
    EXPECT_EQ(lumpSum(), u"1|67,5|221,5"_s); // with a per diem of 45 and 9 for the way to the station
    ASSERT_TRUE(succeeded(
        TableEdit(trips) && TableInsert(bills) && SetTableFieldAsInteger(bills, u"RODZAJ", 0) &&
        SetTableFieldAsInteger(bills, u"IL_NOCLEGOW", 1) &&
        SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 200) && TablePost(bills) && TablePost(trips)));
    // The bill of 200 takes the place of the lump sum: 221.5 - 67.5 + 200 = 354. The count and the
    // amount of the lump sum become empty rather than 0.
    EXPECT_EQ(lumpSum(), u"||354"_s);
}

TEST_F(HostWithTrips, AnOrderShowsWhatAnotherUserHasJustWritten) {
    ASSERT_TRUE(succeeded(begin(5, 6) && ride(5, 6, 9) && TablePost(trips) && CreateMakiety()));
    // Writes straight to the database and then raises the counter in REFS. The open table handles
    // are not used, so the printout has to find the new values by itself.
    const auto change = [this](const QString &statements) {
        onCompany(statements);
        onCommon(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    };
    EXPECT_TRUE(printed(44).contains(u">129,00<"_s)); // with a lump sum for getting to the station
    change(
        u"UPDATE POZ_DELEG SET DOKAD='Ełk', KOSZTY_PRZEJAZDU=150 UPDATE DELEGACJE SET RAZEM_PRZEJAZDY=159"_s);
    // The new total is the fare of 150 plus the same 9 as before.
    const QString order = printed(44);
    for (const QStringView shown : {u">Ełk<", u">150,00<", u">159,00<"})
        EXPECT_TRUE(order.contains(shown)) << order.toStdString();

    // The neighbour of a trip that is out of sight is never printed in its place.
    TableFilter(trips, u"", u"GDZIE IS NULL");
    // The first statement gives the trip a GDZIE, so it no longer meets the filter; the second
    // deletes it. Both times the printout must be empty and the error must be set, although the
    // trip was the current row a moment ago.
    for (const auto &statement :
         {u"UPDATE DELEGACJE SET GDZIE='Ełk' WHERE X_I=%1"_s, u"DELETE FROM DELEGACJE WHERE X_I=%1"_s}) {
        ASSERT_TRUE(succeeded(begin(8, 8) && TablePost(trips)));
        change(statement.arg(GetTableFieldAsInteger(trips, u"X_I")));
        EXPECT_EQ(printed(44), QString());
        EXPECT_EQ(lastError(), u"Delegacja została zmieniona lub usunięta przez innego użytkownika");
    }
}

TEST_F(HostWithTrips, ATripHasItsNumberAndItsDaysOnTheCard) {
    const int registers = OpenTable(u"REJESTRY DELEGACJI", false);
    ASSERT_EQ(textIn(registers, u"Nazwa"), u"Delegacja krajowa"_s);
    ASSERT_TRUE(
        succeeded(begin(5, 6) &&
                  SetTableFieldAsInteger(trips, u"X_IRejestr", GetTableFieldAsInteger(registers, u"X_I")) &&
                  TablePost(trips)));
    // The first trip of 2024 in this register gets number 1.
    EXPECT_EQ(textIn(trips, u"NUMER"), u"1/24/Kraj"_s);
    EXPECT_EQ(cardCodes(4, 7), u"0 3 3 0"_s);
    ASSERT_TRUE(succeeded(begin(5, 6)));
    EXPECT_TRUE(refusedWith(TablePost(trips), u"Delegacja pokrywa się z wcześniejszymi okresami"_s));
    // Cancelling the refused insert returns to the stored trip, which is then the one deleted. Its
    // days on the card are cleared with it.
    ASSERT_TRUE(succeeded(TableCancel(trips) && TableDelete(trips)));
    EXPECT_EQ(cardCodes(4, 7), u"0 0 0 0"_s);
}

TEST_F(HostWithTrips, ATripAbroadIsSettledAtTheBanksRate) {
    // The name carries the table's number 049 and its date, 8 March 2024. That is the Friday
    // before the bill's date, Monday 11 March, so the rate of the preceding working day is the one
    // expected.
    const QString table = u"/Kursy/xml/a049z240308.xml"_s;
    PageServer bank{
        {{"/Kursy/KursyA.html", "tabele"},
         {table.toLatin1(), "<numer_tabeli>049/A/NBP/2024</numer_tabeli>\n"
                            "<data_publikacji>2024-03-08</data_publikacji>\n"
                            "<kod_waluty>EUR</kod_waluty>\n<kurs_sredni>4,3000</kurs_sredni>\n"}}};
    // The program has to be pointed at the local server before a trip needs a rate.
    onCommon(u"UPDATE DBASEINIT SET VALUE='%1' WHERE SECTION='NBP'"_s.arg(bank.address()));
    onCompany(
        u"DELETE FROM WALUTY INSERT INTO WALUTY (NAZWA_NUM, NAZWA) VALUES (144, 'EUR') "
        u"INSERT INTO KRAJEDOC (PANSTWO, X_I_WALUTY, WALUTA, DIETA) SELECT 'Niemcy', X_I, 144, 49 FROM WALUTY"_s);
    const int country = onCompany(u"SELECT MAX(X_I) FROM KRAJEDOC"_s).value(0).toInt();
    ASSERT_TRUE(succeeded(begin(5, 7) && SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, 11)) &&
                          SetTableFieldAsInteger(trips, u"PODROZ", 1) &&
                          SetTableFieldAsInteger(trips, u"X_I_KRAJDOC", country)));
    const auto drive = [this](int day, double fromHour, double toHour) {
        return TableInsert(legs) && SetTableFieldAsDate(legs, u"DATA_WYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"DATA_PRZYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"GODZ_WYJAZDU", fromHour / 24) &&
               SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", toHour / 24) &&
               SetTableFieldAsBoolean(legs, u"ZAGRANICA", true) && TablePost(legs);
    };
    ASSERT_TRUE(succeeded(drive(5, 8, 10) && drive(7, 11, 13) && TablePost(trips)));
    // From 8:00 on the 5th to 13:00 on the 7th are 53 hours: two days and 5 hours, which count as
    // a third. 2.3333 * 49 is rounded to 114.33 before it is multiplied by 4.3, which gives
    // 491.62; converting the unrounded amount would give 491.63.
    EXPECT_EQ(textIn(trips, u"IL_DIETY_ZAGR") + u' ' + textIn(trips, u"KWOTA_DIETY_ZAGR") + u' ' +
                  textIn(trips, u"DIETY_ZAGR"),
              u"2,3333 114,33 491,62"_s);
    // Entering and posting the trip takes several steps, yet the table was fetched once. The rate
    // it brought is also kept, as the list of currencies shows below.
    EXPECT_EQ(bank.takeRequests().count(table), 1);
    EXPECT_TRUE(
        textOf(GetListaWalut).contains(u">EUR</TD><TD #_bgBiały#>4,3</TD><TD #_bgBiały#>08-03-2024<"));
}

TEST_F(HostWithTrips, TheWayToAStationAbroadIsPaidOnceUnlessTheUserCountsMoreTowns) {
    const int country = addGermany();
    const auto stations = [this] {
        return textIn(trips, u"IL_RYCZ_DOJAZD_DWORZEC") + u'|' + textIn(trips, u"RYCZ_DOJAZD_DWORZEC") +
               u'|' + textIn(trips, u"IL_RYCZ_DOJAZD_KOM");
    };
    ASSERT_TRUE(succeeded(begin(5, 8) && SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, 11)) &&
                          SetTableFieldAsInteger(trips, u"PODROZ", 1) &&
                          SetTableFieldAsInteger(trips, u"X_I_KRAJDOC", country) && rideAbroad(5, 6, 9) &&
                          rideAbroad(8, 6, 9) && TablePost(trips)));
    // One way to the station costs a per diem of 50 euro, at 4 złoty 200. The last number counts
    // the days of the trip: from 6:00 on the 5th to 9:00 on the 8th are 75 hours, so a fourth day
    // has begun.
    EXPECT_EQ(stations(), u"1|200|4"_s);
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsInteger(trips, u"IL_RYCZ_DOJAZD_DWORZEC", 2) &&
                          rideAbroad(7, 12, 15) && TablePost(trips)));
    // The user's 2 survives another leg and the recalculation on posting: 2 * 200 = 400.
    EXPECT_EQ(stations(), u"2|400|4"_s);

    // One that was settled when each day counted: a bill that is found later changes nothing else.
    onCompany(u"UPDATE DELEGACJE SET IL_RYCZ_DOJAZD_DWORZEC=4, MAX_RYCZ_DOJAZD_DWORZEC=4, "
              u"IL_NOCLEGI_RYCZ_ZAGR=2, MAX_NOCLEGI_RYCZ_ZAGR=2"_s);
    // The SQL above bypassed the open tables, so the counter is raised before the trip is edited
    // through them again.
    onCommon(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    const int bills = OpenTable(u"RACHUNKI DELEGACJI", false);
    // A bill is entered while its trip is in edit mode, and both are posted, the bill first. Kind
    // 1 is an expense other than a hotel, kind 2 a hotel abroad.
    const auto addBill = [&](int kind, int nights) {
        return succeeded(
            TableEdit(trips) && TableInsert(bills) && SetTableFieldAsInteger(bills, u"RODZAJ", kind) &&
            SetTableFieldAsInteger(bills, u"IL_NOCLEGOW", nights) &&
            SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 30) && TablePost(bills) && TablePost(trips));
    };
    ASSERT_TRUE(addBill(1, 0));
    EXPECT_EQ(stations() + u'|' + textIn(trips, u"IL_NOCLEGI_RYCZ_ZAGR"), u"4|800|4|2"_s);
    ASSERT_TRUE(addBill(2, 1));
    // The trip has three nights, so a bill for one of them still leaves the two that are paid as a
    // lump sum. The four ways to the station stay as well: 4 * 200 = 800.
    EXPECT_EQ(stations() + u'|' + textIn(trips, u"IL_NOCLEGI_RYCZ_ZAGR"), u"4|800|4|2"_s); // of three
}

// Two roads, one result.
TEST_F(HostWithTrips, AStoredTripThatIsMovedTakesItsJourneysAndItsDaysOnTheCardAlong) {
    // Puts the per diems, the nights, the total, the dates of the legs and the card from 4 to 13
    // March into one string, so that one comparison shows whether they moved together.
    const auto shown = [this] {
        return textIn(trips, u"IL_DIETY") + u'|' + textIn(trips, u"IL_NOCLEGI_RYCZ") + u'|' +
               textIn(trips, u"OGOLEM") + u'|' + walk(legs, u"DATA_WYJAZDU") + u'|' + cardCodes(4, 13);
    };
    ASSERT_TRUE(succeeded(begin(5, 7) && ride(5, 6, 9) && ride(7, 15, 18) && TablePost(trips)));
    // From 6:00 on the 5th to 18:00 on the 7th are 60 hours: 3 * 45 for the days, 2 * 67.5 for the
    // nights, 240 for the tickets and 3 * 9 for local travel make 537.
    EXPECT_EQ(shown(), u"3|2|537|05-03-2024,07-03-2024|0 3 3 3 0 0 0 0 0 0"_s);
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 6)) &&
                          TablePost(trips)));
    // The return leg follows the new last day. A day, a night and a 9 less give 537 - 45 - 67.5 -
    // 9 = 415.5.
    EXPECT_EQ(shown(), u"2|1|415,5|05-03-2024,06-03-2024|0 3 3 0 0 0 0 0 0 0"_s);
    // The start is set first, so for a moment it lies after the old end, 6 March. This must not be
    // refused before the end is set too. The date of the bill follows the trip to the day after
    // its end.
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 11)) &&
                          SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 12)) && TablePost(trips)));
    EXPECT_EQ(shown(), u"2|1|415,5|11-03-2024,12-03-2024|0 0 0 0 0 0 0 3 3 0"_s);
    EXPECT_EQ(textIn(trips, u"DATA_RACH"), u"13-03-2024"_s);
    const QString moved = shown();
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 4)) &&
                          SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 5)) && TablePost(trips)));
    EXPECT_EQ(textIn(trips, u"DATA_RACH"), u"06-03-2024"_s) << "else it would be paid a month late";
    // The same move with the end set first, so that the period is briefly 4 to 12 March instead of
    // being reversed. The result must equal the one saved in moved.
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 12)) &&
                          SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 11)) && TablePost(trips)));
    EXPECT_EQ(shown(), moved);

    // The old and the new period share 12 March, so the trip must not be taken for one that
    // overlaps itself, and the card must lose just the 11th.
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 13)) &&
                          SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 12)) && TablePost(trips)));
    EXPECT_EQ(shown(), u"2|1|415,5|12-03-2024,13-03-2024|0 0 0 0 0 0 0 0 3 3"_s);

    // The return would come before the departure.
    ASSERT_TRUE(succeeded(TableEdit(trips) && SetTableFieldAsDate(trips, u"CZAS_DO", dateOf(2024, 3, 12))));
    EXPECT_TRUE(refusedWith(TablePost(trips), u"Data wyjazdu musi zawierać się w okresie delegacji"_s));
    // Cancelling has to bring back the dates, the legs and the card as they were before the
    // refused post.
    ASSERT_TRUE(succeeded(TableCancel(trips)));
    EXPECT_EQ(shown(), u"2|1|415,5|12-03-2024,13-03-2024|0 0 0 0 0 0 0 0 3 3"_s);
}

TEST_F(HostWithTrips, ATripCostsWhatItsRowsCost) {
    const auto total = [this] { return textIn(trips, u"OGOLEM") + u'|' + textIn(trips, u"IL_DIETY"); };
    ASSERT_TRUE(succeeded(begin(5, 5) && ride(5, 6, 19) && TablePost(trips)));
    // 13 hours give a whole per diem: 45 + 120 for the ticket + 9 = 174.
    EXPECT_EQ(total(), u"174|1"_s);
    ASSERT_TRUE(succeeded(TableEdit(trips) && TableEdit(legs) &&
                          SetTableFieldAsFloat(legs, u"KWOTA_BILETU", 150) && TablePost(legs)));
    // Cancelling the trip does not undo the posted leg, so the stored total has to follow the new
    // fare: 174 + 30 = 204.
    ASSERT_TRUE(succeeded(TableCancel(trips)));
    EXPECT_EQ(total(), u"204|1"_s); // the journey was stored at once
    EXPECT_EQ(onCompany(u"SELECT OGOLEM FROM DELEGACJE"_s), QStringList{u"204"_s});

    // The point in 16. matters: 16 / 24 in integers would be 0. From 6:00 to 16:00 are 10 hours,
    // which give half a per diem: 22.5 + 150 + 9 = 181.5. The trip is posted without a change of
    // its own and is recalculated all the same.
    ASSERT_TRUE(succeeded(TableEdit(legs) && SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", 16. / 24) &&
                          TablePost(legs) && TableEdit(trips) && TablePost(trips)));
    EXPECT_EQ(total(), u"181,5|0,5"_s);
    ASSERT_TRUE(succeeded(TableEdit(legs) && SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", 19. / 24) &&
                          TablePost(legs) && TableEdit(trips) &&
                          SetTableFieldAsInteger(trips, u"KURSY_WG", 1) && TablePost(trips)));
    EXPECT_EQ(total(), u"204|1"_s);
}

TEST_F(HostWithTrips, AHotelAbroadHasTheLimitOfACountryThatIsEnteredLater) {
    const int country = addGermany(), bills = OpenTable(u"RACHUNKI DELEGACJI", false);
    // The bill is posted before the country is chosen, so no limit is known yet when its 400 is
    // entered. Choosing Germany must apply it afterwards: 2 nights * 150 = 300 euro, at 4 złoty
    // 1200.
    ASSERT_TRUE(succeeded(begin(5, 7) && SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, 11)) &&
                          SetTableFieldAsInteger(trips, u"PODROZ", 1) && rideAbroad(5, 6, 9) &&
                          rideAbroad(7, 6, 9) && TableInsert(bills) &&
                          SetTableFieldAsInteger(bills, u"RODZAJ", 2) &&
                          SetTableFieldAsInteger(bills, u"IL_NOCLEGOW", 2) &&
                          SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 400) && TablePost(bills) &&
                          SetTableFieldAsInteger(trips, u"X_I_KRAJDOC", country) && TablePost(trips)));
    EXPECT_EQ(textIn(bills, u"KWOTA_WYDATKU") + u'|' + textIn(trips, u"NOCLEGI_RACH"), u"300|1200"_s);
}

// France, where a night may cost 200, and Germany by mistake, where it may cost 150.
TEST_F(HostWithTrips, AHotelBillIsNotCutByACountryThatIsGivenUp) {
    const int germany = addGermany(), bills = OpenTable(u"RACHUNKI DELEGACJI", false);
    onCompany(u"INSERT INTO KRAJEDOC (PANSTWO, X_I_WALUTY, WALUTA, DIETA, NOCLEG) "
              u"SELECT 'Francja', X_I_WALUTY, WALUTA, 55, 200 FROM KRAJEDOC WHERE X_I=%1"_s.arg(germany));
    const int france = onCompany(u"SELECT MAX(X_I) FROM KRAJEDOC"_s).value(0).toInt();
    const auto choose = [this](int country) {
        return SetTableFieldAsInteger(trips, u"X_I_KRAJDOC", country) != 0;
    };
    const auto cost = [&] { return textIn(bills, u"KWOTA_WYDATKU") + u'|' + textIn(trips, u"NOCLEGI_RACH"); };
    ASSERT_TRUE(
        succeeded(begin(5, 7) && SetTableFieldAsDate(trips, u"DATA_RACH", dateOf(2024, 3, 11)) &&
                  SetTableFieldAsInteger(trips, u"PODROZ", 1) && choose(france) && rideAbroad(5, 6, 9) &&
                  rideAbroad(7, 6, 9) && TableInsert(bills) && SetTableFieldAsInteger(bills, u"RODZAJ", 2) &&
                  SetTableFieldAsInteger(bills, u"IL_NOCLEGOW", 2) &&
                  SetTableFieldAsFloat(bills, u"KWOTA_WYDATKU", 400) && TablePost(bills) && choose(germany)));
    // The total already shows the German limit, 300 * 4, while the trip is still being edited. The
    // bill itself must keep its 400, or going back to France could not give 1600.
    EXPECT_EQ(textIn(trips, u"NOCLEGI_RACH"), u"1200"_s);
    ASSERT_TRUE(succeeded(choose(france) && TablePost(trips)));
    EXPECT_EQ(cost(), u"400|1600"_s);
    // A cancelled choice leaves no trace; the same choice cuts the bill for good once the trip is
    // posted, as the next step shows.
    ASSERT_TRUE(succeeded(TableEdit(trips) && choose(germany) && TableCancel(trips)));
    EXPECT_EQ(cost(), u"400|1600"_s);
    ASSERT_TRUE(succeeded(TableEdit(trips) && choose(germany) && TablePost(trips)));
    EXPECT_EQ(cost(), u"300|1200"_s);
}

TEST_F(HostWithTrips, AMonthsLegsArePrintedForEachVehicle) {
    const int cars = OpenTable(u"SAMOCHÓD PRYWATNY", false);
    ASSERT_TRUE(succeeded(TableInsert(cars) &&
                          SetTableFieldAsString(cars, u"Nr_rejestracyjny", u"WX 12345") &&
                          SetTableFieldAsString(cars, u"Marka", u"Skoda") &&
                          SetTableFieldAsInteger(cars, u"Pojemnosc_skokowa", 2) && TablePost(cars)));
    // Unlike in ride(), the times are given as text. The rate per kilometre is in hundredths: 115
    // is printed as 1,15, and 120 km cost 138.00.
    const auto drive = [this](int day, const dadeve_char *from, const dadeve_char *to) {
        return TableInsert(legs) && SetTableFieldAsDate(legs, u"DATA_WYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"DATA_PRZYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsString(legs, u"GODZ_WYJAZDU", u"07:30") &&
               SetTableFieldAsString(legs, u"GODZ_PRZYJAZDU", u"09:30") &&
               SetTableFieldAsString(legs, u"SKAD", from) && SetTableFieldAsString(legs, u"DOKAD", to) &&
               SetTableFieldAsInteger(legs, u"RODZ_SRODKA_LOK", 1) &&
               SetTableFieldAsFloat(legs, u"STAWKA_ZA_KM", 115) &&
               SetTableFieldAsFloat(legs, u"ILOSC_KM", 120) && TablePost(legs);
    };
    // The purpose holds characters that HTML reserves, so the page has to escape them. The train
    // ride of the 6th is entered last, so the order of entry differs from the order by date.
    ASSERT_TRUE(succeeded(begin(5, 7) && SetTableFieldAsString(trips, u"W_CELU", u"Targi <Lato & Zima>") &&
                          drive(5, u"Warszawa", u"Łódź") && drive(7, u"Łódź", u"Warszawa") &&
                          ride(6, 10, 12, 85.5) && TablePost(trips)));
    onCompany(u"INSERT INTO ADRES (X_IPracownik, Z_Kod_pocztowy, Z_Miejscowosc, Z_Ulica, Z_Nr_domu, "
              u"Z_Nr_lokalu) SELECT X_I, '00-950', 'Warszawa', 'Długa', '7', '2' FROM PRACOWNK"_s);
    // The two drives now differ by a trailing space in RODZAJ_BILETU, yet they are still expected
    // under one heading.
    onCompany(u"UPDATE POZ_DELEG SET RODZAJ_BILETU=RODZAJ_BILETU+' ' WHERE SKAD='Warszawa'"_s);

    const QString path = installation.folder() + u"/mileage.htm"_s;
    // Prints the page, checks the two heading rows and returns the rest. The month's name is
    // worked out for 3 and otherwise taken to be April, so another month needs a change here.
    const auto print = [&](int month, bool byDate, bool byPublicMeans) {
        GetEwPrzebiegu(wide(path), month, 2024, byDate, true, true, byPublicMeans);
        EXPECT_EQ(lastError(), QString());
        QStringList rows = tableRows(pageIn(path));
        EXPECT_TRUE(
            rows.takeFirst().endsWith(u"za miesiąc: %1 2024"_s.arg(month == 3 ? u"marzec" : u"kwiecień")));
        EXPECT_EQ(rows.takeFirst(), u"Nowak Anna 00-950 Warszawa, Długa 7/2"_s);
        EXPECT_EQ(rows.takeFirst().contains(u"(środek lok.)"), byDate);
        return rows;
    };
    // These hold the middle of a row without its number and its sums, because the number depends
    // on the grouping: the train is third when grouped by vehicle and second by date.
    const QString there = u"05-03-2024|07:30|Warszawa|Łódź|05-03-2024|09:30|Targi &lt;Lato &amp; Zima&gt;"_s,
                  back = u"07-03-2024|07:30|Łódź|Warszawa|07-03-2024|09:30|Targi &lt;Lato &amp; Zima&gt;"_s,
                  train = u"06-03-2024|10:00|||06-03-2024|12:00|Targi &lt;Lato &amp; Zima&gt;"_s,
                  car = u"WX 12345 (Skoda) pow.900"_s;
    // Numbering runs on across the groups, while each vehicle has its own sum. The last row adds
    // them up: 276 + 85.50 = 361.50, with the 240 km of the car alone.
    EXPECT_THAT(print(3, false, true),
                ElementsAre(car, u"1|"_s + there + u"|120|1,15|138,00"_s,
                            u"2|"_s + back + u"|120|1,15|138,00"_s, u"Podsumowanie|240||276,00"_s,
                            u"pociąg"_s, u"3|"_s + train + u"|0||85,50"_s, u"Podsumowanie|0||85,50"_s,
                            QString(), u"Podsumowanie|240||361,50"_s));
    EXPECT_THAT(print(3, false, false), ElementsAre(car, _, _, u"Podsumowanie|240||276,00"_s, QString(),
                                                    u"Podsumowanie|240||276,00"_s));
    EXPECT_THAT(print(3, true, true),
                ElementsAre(_, u"2|"_s + train + u" ( pociąg )|0||85,50"_s, _, QString(), _));
    EXPECT_THAT(print(4, false, true), ElementsAre(QString(), u"Podsumowanie|0||0,00"_s));
    TableFilter(OpenTable(u"ADRESY", false), u"[X_IPracownik]<0", u""); // the page still has his address
    onCompany(u"UPDATE DELEGACJE SET STATUS=2"_s);                      // a rejected trip was never made
    EXPECT_THAT(print(3, false, true), ElementsAre(QString(), u"Podsumowanie|0||0,00"_s));

    // The earlier calls left a page at this path; without removing it, the last check could not
    // tell whether the refused month wrote one.
    QFile::remove(path);
    GetEwPrzebiegu(wide(path), 13, 2024, 0, true, true, true);
    EXPECT_EQ(lastError(), u"Nieprawidłowy miesiąc: 2024-13"_s);
    EXPECT_FALSE(QFile::exists(path));
}
