#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

class HostWithTrips : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        onCommon(u"UPDATE PARAM_PS SET Dieta=45, Ryczalt_za_dojazdy=9, Ryczalt_za_nocleg=67.5"_s);
        onCompany(u"INSERT INTO PRACOWNK (Nazwisko, Imie, Umowa_o_prace, X_IKalendarz) VALUES ('Nowak', "
                  u"'Anna', 1, 1) "
                  u"INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz) "
                  u"SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK"_s);
        ASSERT_TRUE(succeeded(OpenTable(u"PRACOWNICY", false)));
        trips = OpenTable(u"DELEGACJE", false);
        legs = OpenTable(u"POZYCJE DELEGACJI", false);
        ASSERT_TRUE(succeeded(trips && legs));
    }

    // By train, on a day of March 2024.
    bool ride(int day, double fromHour, double toHour) const {
        return TableInsert(legs) && SetTableFieldAsDate(legs, u"DATA_WYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"DATA_PRZYJAZDU", dateOf(2024, 3, day)) &&
               SetTableFieldAsDate(legs, u"GODZ_WYJAZDU", fromHour / 24) &&
               SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", toHour / 24) &&
               SetTableFieldAsInteger(legs, u"RODZ_SRODKA_LOK", 2) &&
               SetTableFieldAsFloat(legs, u"KWOTA_BILETU", 120) && TablePost(legs);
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
    EXPECT_EQ(textIn(trips, u"CZAS_OD"), u"04-03-2024"_s);
    ASSERT_TRUE(succeeded(SetTableFieldAsDate(trips, u"CZAS_OD", dateOf(2024, 3, 5))));
    ASSERT_TRUE(succeeded(ride(5, 6, 9) && ride(6, 15, 18)));
    ASSERT_TRUE(succeeded(SetTableFieldAsInteger(trips, u"IL_POTR_S", 1) &&
                          SetTableFieldAsFloat(trips, u"ZALICZKA_KRAJ", 300) && TablePost(trips)));
    EXPECT_EQ(walk(trips, u"IL_DIETY") + u' ' + walk(trips, u"DIETY") + u' ' + walk(trips, u"OGOLEM") + u' ' +
                  walk(trips, u"DO_WYPLATY"),
              u"2 78,75 404,25 104,25"_s);
}
