#include "hr/trips_module.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class TripNumbering : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        hire();
        employ(day(2020, 1, 1));
        JDM->RejestrDT->Reopen();
        ExecQuery(u"UPDATE RejestrD SET W_roku=2024"_s, false, 60);
    }

    // Gives its printed number.
    static QString trip(TDateTime ordered, int number = 0) {
        RADOTable &trips = *JDM->DelegacjeT;
        trips.Reopen();
        trips.Insert();
        trips[u"DATA_ZLECENIA"].SetAsDateTime(ordered);
        trips[u"X_IRejestr"].SetAsInteger(1);
        if (number != 0)
            trips[u"X_Nr"].SetAsInteger(number);
        trips.Post();
        return trips[u"NUMER"].AsString();
    }
    static QString edited(Values values) {
        change(*JDM->DelegacjeT, values);
        return JDM->DelegacjeT[u"NUMER"].AsString();
    }
};

} // namespace

TEST_F(TripNumbering, TwoRegistersStandThereFromTheStart) {
    EXPECT_THAT(
        stored(u"SELECT Nazwa, Uklad_numeru, Pierwszy, Mies, Nakl FROM RejestrD ORDER BY X_J"_s),
        ElementsAre(u"Delegacja krajowa|#/RR/Kraj|1|0|0"_s, u"Delegacja zagraniczna|#/RR/Zagranica|1|0|0"_s));
    QStringList names;
    JDM->FillRejestr(names, true);
    EXPECT_THAT(names, ElementsAre(u"<Wszystkie>"_s, u"Delegacja krajowa"_s, u"Delegacja zagraniczna"_s));
}

TEST_F(TripNumbering, EachYearOfARegisterIsASeries) {
    EXPECT_EQ(trip(day(2024, 3, 4)), u"1/24/Kraj");
    EXPECT_EQ(JDM->DelegacjeT[u"X_Uklad"].AsString(), u"#/'24'/Kraj");
    EXPECT_EQ(trip(day(2024, 4, 2)), u"2/24/Kraj");
    EXPECT_EQ(trip(day(2024, 5, 6), 4), u"4/24/Kraj");
    EXPECT_EQ(trip(day(2024, 6, 3)), u"5/24/Kraj");
    EXPECT_EQ(trip(day(2024, 7, 1), 2), u"3/24/Kraj"); // the first gap
    EXPECT_EQ(edited({{u"GDZIE", u"Gdynia"}}), u"3/24/Kraj");
    EXPECT_EQ(edited({{u"X_IRejestr", 2}, {u"X_IRejestr", 1}}), u"3/24/Kraj"); // chosen by mistake
    EXPECT_EQ(edited({{u"DATA_ZLECENIA", day(2025, 1, 2)},
                      {u"CZAS_DO", day(2025, 1, 3)},
                      {u"CZAS_OD", day(2025, 1, 3)}}),
              u"1/25/Kraj");
}

TEST_F(TripNumbering, ItMayStartLaterOrAnewEachMonth) {
    ExecQuery(u"UPDATE RejestrD SET Pierwszy=100, Mies=1, Uklad_numeru='#/MM/RRRR'"_s, false, 60);
    EXPECT_EQ(trip(day(2024, 3, 4)), u"100/03/2024");
    EXPECT_EQ(trip(day(2024, 3, 11)), u"101/03/2024");
    EXPECT_EQ(trip(day(2024, 4, 2)), u"100/04/2024");
    EXPECT_EQ(edited({{u"DATA_ZLECENIA", day(2024, 3, 25)}}), u"102/03/2024");
    EXPECT_EQ(trip(day(2025, 3, 3)), u"1/03/2025");
}
