#include "payroll/system_fields/pay_routines.h"

#include "hr/trips_module.h"
#include "payroll/field_position.h"
#include "payroll/system_fields/net_pay.h"

using namespace SysField;
using namespace Qt::StringLiterals;

class PayRoutines : public FieldPosition {};

TEST_F(PayRoutines, TheKindsOfIncomeDecideWhetherTheTaxIsFlat) {
    constexpr double threshold = 200; // "prog_nal_kosztow"
    ZapiszParametr(u"prog_nal_kosztow", Money::fromDouble(threshold), TKosztUzysk);
    const struct {
        const char *what;
        Inputs fields;
        SlotCodes component;
        bool flat;
    } cases[] = {
        {"nothing speaks for the scale", {{TPlacaBrutto, 0}}, {}, true},
        {"leave pay", {{TWynagUrlRazem, 0}}, {}, false},
        {"ordinary pay", {}, {.WPO = 1}, false},
        {"a mandate alone", {{TProgKoszt, 1}, {TPrzychodBrutto, 200}}, {.WPO = 3}, true},
        {"a mandate above the threshold", {{TProgKoszt, 1}, {TPrzychodBrutto, 200.01}}, {}, false},
        {"a mandate with costs", {{TProgKoszt, 0}, {TPrzychodBrutto, 100}}, {}, false},
        {"a kind with its own rate beside pay", {{TOdsetkiOdPoz, 0}, {TWynagUrlRazem, 0}}, {}, true},
        {"a dividend beside pay", {{TDywidenda, 0}, {TWynagUrlRazem, 0}}, {}, true},
        {"a foreign pension beside pay", {{TEmerytRentZagraniczne, 0}, {TWynagUrlRazem, 0}}, {}, false},
    };
    for (const auto &[what, fields, component, flat] : cases) {
        TSourceData &s = begin(day(2025, 10, 31));
        put(fields);
        putPay({{100, component}});
        CheckRyczalt(Compiler);
        EXPECT_EQ(s.PodatRyczalt, flat) << what;
    }
}

TEST_F(PayRoutines, ForeignersAreTaxedAtAFlatRateUntilTheyAreResidents) {
    const auto isForeigner = [&] {
        begin(day(2025, 10, 31));
        putPay({{100, {.WPO = 3}}});
        return PodatCudzoziemiec(Compiler);
    };
    EXPECT_FALSE(isForeigner());
    PDM->UST->Reopen();
    change(*PDM->UST, {{u"IFT_1", true}});
    EXPECT_TRUE(isForeigner());
    change(*PDM->UST, {{u"Rezydent", true}});
    EXPECT_FALSE(isForeigner());
}

TEST_F(PayRoutines, GrossDeductionsAndNet) {
    begin(day(2025, 10, 31));
    putPay({{5000, {.WRW = 1}}, {70, {.WRP = 1}}, {900, {}}});
    put({{TWynagUrlRazem, 200}, {TDodWyr, 40}, {TEkwiwZaOdziez, 50}, {TEkwiwZaPranie, 30}});
    put({{TPodatDoch, 300}, {TSklPracZUS, 600}, {TNadplPodatUbRok, 25}, {TPotracenie15, 10}});
    put({{TZasNieOpodatZUSRazem, 5}, {TDodatNieOpodatRazem, 3}});
    systemField(TDodWyr).SetElement(u"czy_wyplacac", u"false");
    systemField(TEkwiwZaOdziez).SetElement(u"dod_opodatkowany", u"true");
    systemField(TEkwiwZaPranie).SetElement(u"dod_opodatkowany", u"false");
    EXPECT_EQ(PlacaBrutto(Compiler), 5250);
    systemField(TDodWyr).SetElement(u"czy_wyplacac", u"true");
    EXPECT_EQ(PlacaBrutto(Compiler), 5290);
    EXPECT_EQ(PotrRazem(Compiler), 955);
    EXPECT_EQ(GetNetto(Compiler), Money::fromInteger(4343));
}

TEST_F(PayRoutines, TheNetMinimumWageFollowsTheContractAndTheSettings) {
    const auto net = [&] {
        begin(day(2025, 10, 31));
        return GetMinKraj(Compiler).toDouble();
    };
    EXPECT_EQ(net(), 3510.92);
}

// Whoever is told that a rate is missing enters it and computes again.
TEST_F(PayRoutines, ExchangeRatesEnteredMeanwhileCount) {
    constexpr int currency = 77;
    const TDateTime wednesday = day(2024, 4, 10), thursday = wednesday + 1;
    const auto rate = [&] { return JDM->PobierzKursWaluty(thursday, true, currency, {}); };
    EXPECT_EQ(rate(), 0);
    ExecQuery(u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS) VALUES (:Currency, :Day, 4.25)"_s,
              {{u"Currency"_s, currency}, {u"Day"_s, Variant::dateTime(wednesday)}},
              JDM->WalpozT->_Bin, 60);
    LDM->ClearBuffers();
    EXPECT_EQ(rate(), 4.25);
}
