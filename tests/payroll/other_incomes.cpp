// Flat sums, the allowance for a car, and pay that is neither wages nor a benefit.

#include "benefits/benefits_module.h"
#include "main/data.h"
#include "payroll/field_position.h"
#include "payroll/pay_list.h"
#include "payroll/system_fields/other_incomes/flat_sums.h"
#include "payroll/system_fields/other_incomes/holiday_benefit.h"
#include "personnel/contracts/contract_kinds.h"
#include "worktime/calendars/holidays.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// October 2025 has 23 working days.
class OtherIncomes : public FieldPosition {
protected:
    static constexpr CardMonth october = {2025, 10};

    void SetUp() override {
        FieldPosition::SetUp();
        allocateMonthBuffers(october, 1);
        for (int number = 1; number <= october.days(); ++number) {
            const int dayOfWeek = int(october.day(number)) % 7; // 0 is a Saturday
            arrLastNomListaObecn[number][0] = {qint8(dayOfWeek > 1 ? dnNomDniPracy : dnNomWolne), 480, 480};
            record(number, dayOfWeek > 1 ? kpDniPracy : kpDniWolne);
        }
    }
    void TearDown() override {
        releaseMonthBuffers();
        FieldPosition::TearDown();
    }

    static void record(int number, DayCode code) { arrLastListaObecn[number][0].reset(code); }
    static void grant(int kind, TDateTime from, TDateTime to, Values values) {
        add(*ZDM->RyczaltT, {{u"RODZAJ", kind}, {u"OD", from}, {u"DO", to != 0 ? Variant(to) : Variant()}});
        change(*ZDM->RyczaltT, values);
    }
    TSourceData &beginOctober() { return begin(day(2025, 10, 31)); }
};

TEST_F(OtherIncomes, FlatSumsOfAllRowsInForceAreAddedUp) {
    constexpr int clothing = 0, flatSum2 = 4;
    grant(clothing, day(2025, 1, 1), 0, {{u"WARTOSC", 10.5}});
    grant(clothing, day(2025, 10, 31), day(2025, 12, 31), {{u"WARTOSC", 1}});
    grant(clothing, day(2025, 1, 1), 0, {{u"WARTOSC", 100}, {u"Anuluj", true}});
    grant(clothing, day(2025, 1, 1), day(2025, 9, 30), {{u"WARTOSC", 1000}});
    grant(flatSum2, day(2025, 10, 1), 0, {{u"WARTOSC", 7}});
    beginOctober();
    EXPECT_EQ(computed(TEkwiwZaOdziez), 11.5);
    EXPECT_EQ(computed(TRyczalt2), 7);
    EXPECT_EQ(computed(TRyczalt1), 0);
}

TEST_F(OtherIncomes, CarAllowanceIsLessForDaysWithoutTheCar) {
    constexpr int upTo900 = 1, motorcycle = 3;
    systemField(TStawkaRyczSam).SetElement(u"stawka_do_900_ccm", Money::fromInteger(115));
    systemField(TStawkaRyczSam).SetElement(u"stawka_motocykl", Money::fromInteger(50));
    change(*PDM->SamochodT, {{u"Pojemnosc_skokowa", motorcycle}});
    beginOctober();
    EXPECT_EQ(computed(TStawkaRyczSam), 50) << "the employee's own car, as none was ever granted";

    grant(FlatSum::car, day(2025, 1, 1), 0, {{u"ILOSC", 300}, {u"POJ_SKOKOWA", upTo900}});
    const auto allowance = [&](int absentFrom, int absentTo) {
        for (int number = absentFrom; number <= absentTo; ++number)
            record(number, kpChorobowe);
        beginOctober();
        EXPECT_EQ(computed(TStawkaRyczSam), 115);
        EXPECT_EQ(computed(TIlKmRyczSam), 300);
        EXPECT_EQ(computed(TRyczaltSamochMies), 345);
        return std::tuple(computed(TIlDniRobNieobecn), computed(TRyczaltSamochZmniejsz),
                          computed(TRyczaltSamoch));
    };
    EXPECT_EQ(allowance(1, 0), std::tuple(0, 0, 345));
    EXPECT_EQ(allowance(1, 15), std::tuple(11, 172.5, 172.5));
    EXPECT_EQ(allowance(1, 31), std::tuple(23, 345, 0));
}

TEST_F(OtherIncomes, CarIsOutOfUseOutsideItsPeriodAndOnDaysOfRemoteWork) {
    const auto daysWithoutCar = [&](TDateTime from, TDateTime to) {
        change(*ZDM->RyczaltT, {{u"OD", from}, {u"DO", to != 0 ? Variant(to) : Variant()}});
        beginOctober();
        return computed(TIlDniRobNieobecn);
    };
    grant(FlatSum::car, 0, 0, {{u"ILOSC", 300}});
    record(6, kpChorobowe);
    // The sick day before the period counts once.
    EXPECT_EQ(daysWithoutCar(day(2025, 10, 8), day(2025, 10, 10)), 5 + 15);
    EXPECT_EQ(daysWithoutCar(day(2025, 10, 8), 0), 5);
    EXPECT_EQ(daysWithoutCar(day(2025, 10, 1), day(2025, 10, 10)), 1 + 15);

    add(*PDM->PracaZdalnaT, {{u"PracaZdalnaOD", day(2025, 10, 20)}, {u"PracaZdalnaDO", day(2025, 11, 2)}});
    EXPECT_EQ(daysWithoutCar(day(2025, 1, 1), 0), 1);
    change(*DM->FirmT, {{u"PomnRyczPZd", true}});
    EXPECT_EQ(daysWithoutCar(day(2025, 1, 1), 0), 1 + 10) << "without the weekends";
    record(21, kpUrlopWyp);
    EXPECT_EQ(daysWithoutCar(day(2025, 1, 1), 0), 2 + 9) << "nobody works on a day of leave";
    EXPECT_EQ(daysWithoutCar(day(2025, 10, 1), day(2025, 10, 24)), 2 + 4 + 5);
}

TEST_F(OtherIncomes, AFlatRateForTheCarMayChangeWithinTheMonth) {
    constexpr int upTo900 = 1;
    systemField(TStawkaRyczSam).SetElement(u"stawka_do_900_ccm", Money::fromInteger(100));
    const auto ofRates = [&](std::initializer_list<std::tuple<int, int, int>> rates) {
        ZDM->RyczaltT->Empty();
        for (const auto &[from, to, limit] : rates)
            grant(FlatSum::car, day(2025, 10, from), day(2025, 10, to),
                  {{u"ILOSC", limit}, {u"POJ_SKOKOWA", upTo900}});
        beginOctober();
        EXPECT_EQ(computed(TStawkaRyczSam), 100);
        const double limit = computed(TIlKmRyczSam);
        return std::tuple(limit, computed(TIlDniRobNieobecn), computed(TRyczaltSamoch));
    };
    record(6, kpChorobowe);
    const auto unchanged = ofRates({{1, 31, 440}});
    EXPECT_EQ(unchanged, std::tuple(440, 1, 420));
    EXPECT_EQ(ofRates({{1, 15, 440}, {16, 31, 440}}), unchanged);
    EXPECT_EQ(ofRates({{1, 31, 440}, {1, 31, 220}}), std::tuple(660, 1, 630)) << "two cars";
    record(6, kpDniPracy);
    // 11 and 12 of the 23 working days.
    EXPECT_EQ(ofRates({{1, 15, 230}, {16, 31, 460}}), std::tuple(110 + 240, 0, 350));
    EXPECT_EQ(ofRates({{1, 15, 220}}), std::tuple(220, 12, 100));
}

TEST(HolidayBenefit, IsEarnedByFourteenDaysInARow) {
    const auto leave = [](std::initializer_list<std::pair<int, int>> entries) {
        std::vector<WholeDays> days;
        for (const auto &[from, to] : entries)
            days.push_back({day(2025, 7, 1) + from, day(2025, 7, 1) + to});
        return earnsHolidayBenefit(days, [](TDateTime date) { return statutoryKind(date) != workingDay; });
    };
    // Numbered from 0, a Tuesday.
    EXPECT_TRUE(leave({{1, 14}}));
    EXPECT_FALSE(leave({{1, 13}, {15, 27}})) << "one day of work between";
    EXPECT_TRUE(leave({{1, 7}, {8, 14}})) << "cut where a month ends";
    EXPECT_TRUE(leave({{6, 10}, {13, 17}})) << "two weeks from Monday to Friday";
    EXPECT_TRUE(leave({{6, 17}})) << "with the free days on both sides";
    EXPECT_FALSE(leave({{6, 10}, {14, 17}}));
    EXPECT_FALSE(leave({{7, 17}})) << "13 days with the weekend behind it";
    EXPECT_FALSE(leave({}));
}

TEST_F(OtherIncomes, HolidayBenefitIsPaidOnceALongLeaveIsOnTheCard) {
    systemField(TSwiadczUrlop).SetElement(u"swiadcz_urlop", Money::fromInteger(2000));
    beginOctober();
    EXPECT_EQ(computed(TSwiadczUrlop), 2000);
    EXPECT_EQ(computed(TSwiadczUrlop, {{TEtat, 0.5}}), 1000);
    systemField(TSwiadczUrlop).SetElement(u"swiadcz_urlop_auto", u"true");
    const auto benefitWith = [&](QStringView from, QStringView to, int status) {
        ExecQuery(u"DELETE FROM KART_URL INSERT INTO KART_URL ([X_I_HISTORII], [R_DNIA], [L], [ANULUJ], "
                  u"[STATUS], [OD], [DO]) VALUES (%1, 0, 0, 0, %2, '%3', '%4')"_s
                      .arg(PDM->ZatrT[u"X_I"].AsInteger())
                      .arg(status)
                      .arg(from, to),
                  false, 60);
        beginOctober();
        return computed(TSwiadczUrlop);
    };
    constexpr int approved = 0, planned = 1;
    EXPECT_EQ(benefitWith(u"2025-07-01", u"2025-07-14", approved), 2000);
    EXPECT_EQ(benefitWith(u"2025-07-01", u"2025-07-13", approved), 0);
    EXPECT_EQ(benefitWith(u"2025-07-01", u"2025-07-14", planned), 0);
    EXPECT_EQ(benefitWith(u"2025-11-01", u"2025-11-30", approved), 2000) << "up to a month ahead";
    EXPECT_EQ(benefitWith(u"2025-12-01", u"2025-12-31", approved), 0);
    EXPECT_EQ(benefitWith(u"2024-07-01", u"2024-07-31", approved), 0);
}

TEST_F(OtherIncomes, InternsArePaidForTheirPartOfThePeriod) {
    add(*ZDM->PraktAbsT, {{u"Data_zawarcia_umowy", day(2025, 10, 1)},
                          {u"Data_rozpoczecia_pracy", day(2025, 10, 17)},
                          {u"Data_zakonczenia_pracy", day(2025, 12, 31)},
                          {u"Kwota", 3100}});
    const auto pay = [&](bool byCard) {
        change(*PDM->ZatrT, {{u"EnableKP", byCard}});
        TSourceData &s = beginOctober();
        s.NDP = 23, s.NDM = 31;
        return computed(TWynagrPraktAbs);
    };
    EXPECT_EQ(pay(false), 1500);
    record(20, kpChorobowe);
    EXPECT_EQ(pay(true), 1347.83); // 10 of 23 days
    beginOctober();
    EXPECT_THROW(computed(TWynagrPraktAbs), Exception);
}

TEST_F(OtherIncomes, DependOnTheKindOfEmployee) {
    systemField(TWynagrUczniow).SetElement(u"wyn_uczniow_2", Money::fromInteger(500));
    change(*PDM->UmPracaT, {{u"Rodzaj_pracownika", int(WorkerKind::juvenileSecondYear)}});
    beginOctober();
    EXPECT_EQ(computed(TWynagrUczniow), 500);
    TSourceData &s = beginOctober();
    s.CountWsp = true;
    s.NGP_ALL = 168, s.GNZ = 80, s.GP = 88; // hired in the middle of the month
    EXPECT_EQ(computed(TWynagrUczniow), 261.9);
    EXPECT_EQ(computed(TZasilekZleceniobiorcy), 0);
    change(*PDM->PracownikT, {{u"Umowa_o_prace", false}});
    EXPECT_EQ(computed(TZasilekZleceniobiorcy), 1);
}

TEST_F(OtherIncomes, TypedInAmountsStay) {
    beginOctober();
    EXPECT_EQ(computed(TWygrane, {{TWygrane, 12.5}}), 12.5);
    EXPECT_EQ(computed(TProcDywidenda, {{TProcDywidenda, 10}}), 10);
    EXPECT_EQ(computed(TProcDywidenda, {{TProcDywidenda, 0}}), 19);
    EXPECT_EQ(computed(TUdzRolnSpProd, {{TUdzRolnSpProd, 12.5}}), 0);
}

TEST_F(PayList, TheEmployersPaymentToTheCapitalPlanOfLastMonthIsIncomeOnce) {
    change(*DM->FirmT, {{u"PPKPM", true}});
    ExecQuery(u"INSERT INTO POZLSYS (X_I_POZL, X_IP, X_I_SYS, WW) VALUES (%1,2,%2,75)"_s.arg(position).arg(
                  int(TPPKZaklPodst)),
              false, 60);
    addList(day(2024, 5, 10),
            {{u"X_IDefList", define(u"Maj"_s, {basicPay}, {TPPKPrzychPoprzMies}, {{u"X_NOKART", true}})}});
    for (const double income : {75, 0}) { // the list pays him twice
        enter();
        compute();
        EXPECT_EQ(Compiler.Sys(TPPKPrzychPoprzMies), income);
    }
}
