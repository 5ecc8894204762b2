#include "personnel/employees/amounts_from_elsewhere.h"
#include "main/data.h"
#include "payroll/stored_pay.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

// Anna Nowak is employed since 2020.
class AmountsFromElsewhere : public StoredPay {
protected:
    void payOn(TDateTime paid) const {
        storePosition(storeList(1, {{u"Data_wyplaty"_s, Variant::dateTime(paid)}}), {});
    }
    static void enter(TDateTime today, double amount) {
        MainVar::mainCurDate = today;
        change(*PDM->ZatrT, {{u"Kwota_progu", amount}});
    }
    std::vector<double> countedOn(std::initializer_list<TDateTime> days) const {
        std::vector<double> amounts;
        for (const TDateTime paid : days)
            amounts.push_back(amountFromElsewhere(PDM->ZatrT[u"Kwota_progu"], employee, paid).toDouble());
        return amounts;
    }

    const TDateTime december23 = day(2023, 12, 31), january24 = day(2024, 1, 31),
                    december24 = day(2024, 12, 31), january25 = day(2025, 1, 10),
                    december25 = day(2025, 12, 31);
};

TEST_F(AmountsFromElsewhere, CountInTheYearOfTheirEntry) {
    payOn(january24);
    enter(day(2024, 11, 5), 900);
    EXPECT_THAT(countedOn({december23, january24, december24, january25}), ElementsAre(0, 900, 900, 0));
    enter(day(2024, 11, 6), 950);
    EXPECT_THAT(countedOn({january24, january25}), ElementsAre(950, 0)) << "put right";

    payOn(december24);
    enter(day(2025, 1, 3), 0);
    EXPECT_THAT(countedOn({december24, january25}), ElementsAre(950, 0)) << "cleared for the new year";
    enter(day(2025, 2, 3), 950);
    EXPECT_THAT(countedOn({december24, january25, december25, day(2026, 1, 9)}),
                ElementsAre(950, 950, 950, 0))
        << "the same once more";
}

TEST_F(AmountsFromElsewhere, OfTheNewYearDoNotCountOnALateListOfDecember) {
    payOn(day(2024, 11, 29));
    enter(day(2025, 1, 3), 900);
    payOn(december24);
    EXPECT_THAT(countedOn({december24, january25, december25}), ElementsAre(0, 900, 900));
}

TEST_F(AmountsFromElsewhere, OfWhoeverHasNotBeenPaidYetCountOnTheFirstLists) {
    enter(day(2025, 6, 2), 900);
    EXPECT_THAT(countedOn({december24}), ElementsAre(900)) << "for lists of the past";
    payOn(december24);
    EXPECT_THAT(countedOn({december24, january25, december25}), ElementsAre(900, 0, 0));

    employee = hire(u"Kot");
    employ(day(2024, 12, 2));
    enter(day(2024, 12, 2), 900);
    EXPECT_THAT(countedOn({december24, january25}), ElementsAre(900, 0)) << "his first pay comes in January";

    employee = hire(u"Lis");
    enter(day(2025, 6, 2), 900);
    payOn(december24);
    EXPECT_THAT(countedOn({december24, january25}), ElementsAre(900, 0)) << "paid under a mandate";
}

TEST_F(AmountsFromElsewhere, ThatEarlierVersionsLeftAreNoNewerThanTheirRow) {
    ExecQuery(u"UPDATE HISTORIA SET Kwota_progu=900, X_F6DataCzas='20240601'"_s, false, 60);
    PDM->ZatrT->Requery();
    const auto count = [&] { return countedOn({december24, january25}); };
    EXPECT_THAT(count(), ElementsAre(900, 0));
    MainVar::mainCurDate = january25;
    change(*PDM->ZatrT, {{u"Miejsce_pracy", u"Gdynia"_s}});
    EXPECT_THAT(count(), ElementsAre(900, 0)) << "after a change of something else";
}

TEST_F(AmountsFromElsewhere, StayForAPositionWhileAnotherProgramDeletesThem) {
    enter(day(2024, 11, 5), 900);
    payOn(december24);
    enter(day(2025, 2, 3), 0);
    const TField &amount = PDM->ZatrT[u"Kwota_progu"];
    const auto kept = DM->keepHistories();
    EXPECT_FALSE(DM->HistIsEmpty(u"HISTORIA"_s, amount.FieldName, employment));
    TADOConnection other;
    other.ConnectionString = MainVar::mainDaneXConnection->ConnectionString;
    other.Execute(u"DELETE FROM FIELDHIST"_s);
    EXPECT_THAT(countedOn({december24, january25}), ElementsAre(900, 0));
}

TEST_F(AmountsFromElsewhere, FollowAHistoryThatAHostHasWritten) {
    const auto record = [&](const Variant &from, const Variant &to, QStringView amount) {
        insert(u"FIELDHIST"_s, {{u"X_TableName"_s, u"HISTORIA"_s},
                                {u"X_FieldName"_s, u"Kwota_progu"_s},
                                {u"X_IRec"_s, employment},
                                {u"Od"_s, from},
                                {u"Do"_s, to},
                                {u"Value"_s, amount.toString()}});
    };
    payOn(december24);
    record({}, date(2023, 12, 31), u"500");
    record(date(2024, 3, 1), {}, u"700,50");
    EXPECT_THAT(countedOn({december23, january24, december24, january25}), ElementsAre(500, 0, 700.5, 0));
}
