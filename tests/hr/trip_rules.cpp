#include "hr/tables/hr_codes.h"
#include "hr/trips/trip_periods.h"
#include "hr/trips/trip_settlement.h"
#include "platform/system/format_date.h"
#include "support/zloty.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr Minutes at(int day, int hour, int minute = 0) {
    return day * minutesOfDay + hour * minutesOfHour + minute;
}

TripLeg leg(Minutes from, Minutes to, bool isAbroad = false) {
    return {.time = {from, to}, .isAbroad = isAbroad, .byPublicTransport = true, .cost = zl(10)};
}

} // namespace

TEST(TripPerDiems, FollowTheMinutesOfATrip) {
    struct Case {
        int days, hours, minutes;
        double atHome, abroad;
    };
    for (const auto &[days, hours, minutes, atHome, abroad] : {
             Case{0, 0, 0, 0, 0},
             {0, 7, 59, 0, 0.3333},
             {0, 8, 0, 0.5, 0.3333},
             {0, 8, 1, 0.5, 0.5},
             {0, 12, 0, 0.5, 0.5},
             {0, 12, 1, 1, 1},
             {1, 0, 0, 1, 1},
             {1, 0, 1, 1.5, 1.3333},
             {1, 8, 0, 1.5, 1.3333},
             {1, 8, 1, 2, 1.5},
             {2, 5, 0, 2.5, 2.3333},
             {2, 13, 0, 3, 3},
         }) {
        const Minutes time = at(days, hours, minutes);
        EXPECT_EQ(domesticPerDiems(time), zl(atHome)) << days << " d " << hours << ':' << minutes;
        EXPECT_EQ(foreignPerDiems(time), zl(abroad)) << days << " d " << hours << ':' << minutes;
    }
    for (int hour = 0; hour < 24; ++hour) // as a fraction of a day many an hour falls short
        EXPECT_EQ(toMinutes(joinDateTime(encodeDate(2024, 3, 5), encodeTime(hour, 0, 0))) % minutesOfDay,
                  at(0, hour));
}

TEST(TripPeriods, ABillShortensTheNightsOfItsOwnPeriod) {
    TripContents trip = {.legs = {leg(at(1, 6), at(3, 8)), leg(at(5, 6), at(7, 8))},
                         .expenses = {{.day = at(7, 0), .kind = domesticAccommodation, .nights = 3}}};
    TripSums sums = sumTrip(trip, false);
    EXPECT_EQ(sums.nights, 3);
    EXPECT_EQ(sums.timeAtHome, at(6, 2));

    trip.legs[0].endsPeriod = trip.legs[1].endsPeriod = true;
    sums = sumTrip(trip, false);
    EXPECT_EQ(sums.nights, 2); // those of the first journey
    EXPECT_EQ(sums.timeAtHome, at(4, 4));
    EXPECT_EQ(sums.perDiems, zl(5));
    EXPECT_EQ(sums.transport, 6);
    EXPECT_EQ(sums.journeys, zl(20));
    trip.legs[1].time.from = at(3, 7); // while the first journey still lasts
    EXPECT_EQ(sumTrip(trip, false).journeys, zl(20));

    trip.expenses = {{.day = at(1, 0), .kind = otherDomesticExpense, .cost = zl(1)},
                     {.day = at(5, 0), .kind = otherDomesticExpense, .cost = zl(2)},
                     {.day = at(9, 0), .kind = otherDomesticExpense, .cost = zl(4)}};
    EXPECT_EQ(sumTrip(trip, false).otherExpenses, zl(7)); // each once, also one dated after the trip
    EXPECT_EQ(sumTrip({.expenses = trip.expenses}, false).otherExpenses, zl(7));
}

TEST(TripPeriods, ANightLiesBetweenTwoDaysOfATrip) {
    const struct {
        const char *name;
        TripLeg there, back;
        std::vector<TripBreak> breaks;
        int atHome, abroad;
    } cases[] = {
        {"evening to noon", leg(at(1, 18), at(1, 20)), leg(at(2, 12), at(2, 14)), {}, 1, 0},
        {"the same abroad", leg(at(1, 18), at(1, 20), true), leg(at(2, 12), at(2, 14), true), {}, 0, 1},
        {"home after midnight", leg(at(1, 6), at(1, 9)), leg(at(1, 22), at(2, 1)), {}, 0, 0},
        {"home in the morning", leg(at(1, 6), at(1, 9)), leg(at(2, 1), at(2, 3)), {}, 1, 0},
        {"off before dawn", leg(at(1, 1), at(1, 5)), leg(at(1, 18), at(1, 23)), {}, 0, 0},
        {"only days", leg(at(1, 0), at(2, 0)), leg(at(2, 0), at(4, 0)), {}, 3, 0},
        {"the border at noon", leg(at(1, 6), at(2, 12)), leg(at(2, 12), at(4, 20), true), {}, 1, 2},
        {"the border at midnight", leg(at(1, 6), at(2, 0)), leg(at(2, 0), at(3, 20), true), {}, 0, 2},
        {"a weekend at home",
         leg(at(1, 6), at(1, 9)),
         leg(at(8, 15), at(8, 18)),
         {{.time = {at(5, 16), at(8, 6)}}},
         4,
         0},
    };
    for (const auto &[name, there, back, breaks, atHome, abroad] : cases) {
        const TripSums sums = sumTrip({.legs = {there, back}, .breaks = breaks}, false);
        EXPECT_THAT((std::array{sums.nights, sums.nightsAbroad}), ElementsAre(atHome, abroad)) << name;
    }
}

TEST(TripPeriods, AReturnFromAbroadEndsAPeriodWhereTheFirmWantsThat) {
    const TripContents trip = {
        .legs = {leg(at(1, 6), at(1, 9), true), leg(at(2, 6), at(2, 18), true), leg(at(3, 8), at(3, 18))},
        .breaks = {{.time = {at(1, 20), at(1, 22)}, .isAbroad = true}}};
    const TripSums split = sumTrip(trip, true), whole = sumTrip(trip, false);
    EXPECT_EQ(split.timeAbroad, at(1, 12));
    EXPECT_EQ(split.timeAtHome, at(0, 10));
    EXPECT_EQ(split.breaksAbroad, at(0, 2));
    EXPECT_EQ(split.perDiemsAbroad, zl(1.5));
    EXPECT_EQ(split.perDiems, zl(0.5));
    EXPECT_EQ(split.transportAbroad, 2);
    EXPECT_EQ(split.stationsAbroad, 1); // however long he stays
    EXPECT_EQ(whole.timeAtHome, at(1, 0));
}

TEST(TripPrices, LegsAndBills) {
    const auto codeOf = [](QStringView code) {
        return int(std::ranges::find(tables::currencyCodes, code, &tables::Code::text) -
                   tables::currencyCodes.begin());
    };
    EXPECT_EQ(MnoznikWaluty(codeOf(u"EUR")), 1);
    EXPECT_EQ(MnoznikWaluty(codeOf(u"HUF")), 100);
    EXPECT_EQ(MnoznikWaluty(codeOf(u"VND")), 10000);
    EXPECT_EQ(MnoznikWaluty(-1), 1);

    const auto costOf = [](LegCost leg, const Exchange &exchange = {}) {
        priceLeg(leg, exchange);
        return leg.KOSZTY_PRZEJAZDU;
    };
    EXPECT_EQ(costOf({.SRODEK_LOK = carOver900ccm, .STAWKA_ZA_KM = zl(83.58), .ILOSC_KM = zl(153)}),
              zl(127.88));
    EXPECT_EQ(costOf({.SRODEK_LOK = train, .KWOTA_BILETU = zl(5000)}, {.rate = 1.185, .unit = 100}),
              zl(59.25));
    EXPECT_EQ(costOf({.SRODEK_LOK = companyVehicle, .KWOTA_BILETU = zl(5000)}), Money());
    EXPECT_EQ(costOf({.SRODEK_LOK = train, .ROZL = false, .KWOTA_BILETU = zl(5000)}), Money());

    const auto amounts = [](int nights, double amount, std::optional<Money> limit, bool keepsExcess) {
        ExpenseCost bill = {
            .RODZAJ = foreignAccommodation, .IL_NOCLEGOW = nights, .KWOTA_WYDATKU = zl(amount)};
        priceExpense(bill, {.rate = 4}, limit, keepsExcess);
        return std::vector{bill.KWOTA_WYDATKU, bill.KWOTA_PONAD_LIMIT, bill.KOSZT_WYDATKU, bill.PONAD_LIMIT};
    };
    EXPECT_THAT(amounts(2, 1000, zl(900), false), ElementsAre(zl(1000), Money(), zl(4000), Money()));
    EXPECT_THAT(amounts(2, 1000, zl(400), true), ElementsAre(zl(1000), zl(200), zl(4000), zl(800)));
    EXPECT_THAT(amounts(2, 1000, zl(400), false), ElementsAre(zl(800), Money(), zl(3200), Money()));
    EXPECT_THAT(amounts(2, 1000, {}, false), ElementsAre(zl(1000), Money(), zl(4000), Money()));
    EXPECT_THAT(amounts(0, 1000, zl(400), false), ElementsAre(zl(1000), Money(), zl(4000), Money()));

    ExpenseCost noLongerForNights = {.IL_NOCLEGOW = 2, .KWOTA_PONAD_LIMIT = zl(200)};
    priceExpense(noLongerForNights, {}, {}, true);
    EXPECT_EQ(noLongerForNights.PONAD_LIMIT, Money());
}

TEST(TripSettlements, ProvidedMealsShortenPerDiems) {
    TripSettlement trip = {.country = {.rate = 4.3},
                           .DIETA_KRAJU = zl(49),
                           .IL_DIETY = zl(2),
                           .STAWKA_DIETY = zl(45),
                           .IL_POTR_S = zl(2),
                           .IL_POTR_O = zl(1),
                           .IL_DIETY_ZAGR = zl(2.3333)};
    trip.settle();
    EXPECT_EQ(trip.DIETY, zl(45));
    EXPECT_EQ(trip.KWOTA_DIETY_ZAGR, zl(114.33));
    EXPECT_EQ(trip.DIETY_ZAGR, zl(491.62));
    EXPECT_EQ(trip.DO_ZAPLATY, zl(536.62));
    EXPECT_EQ(trip.RYCZ_DOJAZD, std::nullopt);

    trip.IL_DIETY = zl(0.5); // loses a whole breakfast
    trip.IL_POTR_O = {};
    trip.IL_DIETY_ZAGR = zl(0.3333); // loses a third of one
    trip.IL_POTR_ZAGR_S = zl(1);
    trip.settle();
    EXPECT_EQ(trip.DIETY, zl(11.25));
    EXPECT_EQ(trip.KWOTA_DIETY_ZAGR, zl(13.88)); // 16.3317 - 2.4498
    trip.IL_POTR_O = zl(1);
    trip.settle();
    EXPECT_EQ(trip.DIETY, Money());
}

TEST(TripSettlements, TheAdvanceIsTakenOffInTheCurrencyOfSettlement) {
    TripSettlement trip = {.country = {.rate = 1.2, .unit = 100},
                           .advance = {.rate = 4},
                           .KWOTA_ZAL = zl(100),
                           .ZALICZKA_KRAJ = zl(20),
                           .DIETA_KRAJU = zl(1000),
                           .INNE_WYD = zl(300),
                           .DYSPOZYCJA_WAL = zl(5000),
                           .IL_RYCZ_DOJAZD_DWORZEC = zl(1),
                           .IL_RYCZ_DOJAZD_KOM = zl(2)};
    trip.settle();
    EXPECT_EQ(trip.ZALICZKA, zl(420));
    EXPECT_EQ(trip.RYCZ_DOJAZD_RAZEM, zl(12 + 2.40));
    EXPECT_EQ(trip.DO_ZAPLATY, zl(-105.60));
    EXPECT_EQ(trip.KWOTA_ROZLICZENIA, zl(-165.60));
    trip.inForeignCurrency = true;
    trip.settle();
    EXPECT_EQ(trip.KWOTA_ROZLICZENIA, zl(-8800 - 5000));
    trip.country.rate = 0;
    trip.settle();
    EXPECT_EQ(trip.KWOTA_ROZLICZENIA, Money());
    trip.advance.rate = 0; // nobody knows how much is left to pay
    trip.settle();
    EXPECT_EQ(trip.DO_ZAPLATY, std::nullopt);
    EXPECT_EQ(trip.KWOTA_ROZLICZENIA, std::nullopt);
}
