/*
 * Runs the pay calculator from both ends and compares the results with amounts worked out by hand.
 * A calculator is built from a year's rates plus the inputs of a case, computed forwards from
 * gross to net or searched backwards from a wanted net or cost, and then read slot by slot. The
 * last test instead takes its calculators from the database, where the rates depend on the day
 * asked for, the current date and the firm's own row. The options and inputs of a calculator last
 * from one computation to the next, so the order of steps within a test matters.
 */
#include "main/data.h"
#include "payroll/calculator/todays_calculator.h"
#include "payroll/definitions.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;

namespace {

using SlotValues = std::vector<std::pair<TkpParametry, double>>;

// With basic costs and one relief, by the rates of 2025 or 2021.
TKalkulatorPlacowy calculatorOfYear(int year, const SlotValues &inputs = {}) {
    const bool old = year < 2022;
    TKalkulatorPlacowy calculator({zl(250), zl(300), zl(old ? 43.76 : 300), !old, true, 0});
    calculator.sFKoszty(1);
    calculator.sFUlga(1);
    const SlotValues rates = {
        {kpSklZUSPracEProc, 9.76},
        {kpSklZUSPracRProc, 1.5},
        {kpSklZUSPracCProc, 2.45},
        {kpSklZUSZaklEProc, 9.76},
        {kpSklZUSZaklRProc, 6.5},
        {kpSklZUSZaklWProc, 1.67},
        {kpSklFPProc, 2.45},
        {kpSklFGSPProc, 0.1},
        {kpSklZdrProc, 9},
        {kpSklZdroProc, old ? 7.75 : 0},
        {kpPodatProc, old ? 17 : 12},
        {kpPodatProcRycz, old ? 17 : 12},
        {kpPodatProcRyczZagr, 20},
        {kpUmZlecProc, 20},
        {kpPrawaAutorskieProc, 50},
        {kpProgNalKosztow, 200},
    };
    // The rates go in first, so an input for the same slot replaces its rate. The search that
    // can't succeed relies on this to raise kpPodatProc from 12 to 200.
    for (const SlotValues &values : {rates, inputs})
        for (const auto &[slot, value] : values)
            calculator.sDane(slot, zl(value));
    return calculator;
}

// The comparison is exact, without a tolerance, so expected values must carry the rounding of the
// calculator: 4314.50 * 7.75 % is 334.37, not 334.37375.
void expectSlots(const TKalkulatorPlacowy &calculator, const SlotValues &expected) {
    for (const auto &[slot, value] : expected)
        EXPECT_EQ(calculator.gDane(slot).toDouble(), value) << "slot " << slot;
}

void switchOff(TKalkulatorPlacowy &calculator, std::initializer_list<TkpParametry> options) {
    for (const TkpParametry option : options)
        calculator.UstawParametr(option, false);
}

} // namespace

TEST(Calculator, AnEmployeesPayGoesFromGrossToNet) {
    // The first case in full: contributions are 13.71 % of 5000, or 685.50, and 5000 - 685.50 -
    // 250 rounds to a tax base of 4065. 17 % of it less 43.76 is 647.29, and less 334.37 of health
    // insurance it rounds to 313. The net is 5000 - 685.50 - 388.31 - 313 = 3613.19. For a gross
    // of 1000, 17 % of 613 is 104.21, above the 77.66 of health insurance; less the relief of
    // 43.76 it is 60.45, which then becomes the limit.
    const struct {
        const char *name;
        int year = 2025;
        std::function<void(TKalkulatorPlacowy &)> prepare = [](TKalkulatorPlacowy &) {};
        SlotValues inputs, expected;
    } cases[] = {
        {.name = "part of health insurance came off the tax",
         .year = 2021,
         .inputs = {{kpBrutto, 5000}},
         .expected = {{kpSklZUSPracE, 488},
                      {kpSklZUSZaklW, 83.5},
                      {kpPodstOpod, 4065},
                      {kpSklZdro, 334.37},
                      {kpPodatDochodowy, 313},
                      {kpNetto, 3613.19}}},
        {.name = "the limit of health insurance is a tax of 17 %",
         .prepare = [](auto &c) { c.sFUlga(0); },
         .inputs = {{kpBrutto, 1000}},
         .expected = {{kpPodstOpod, 613}, {kpPodatNal, 73.56}, {kpSklZdr, 77.66}}},
        {.name = "and less the relief of 2021",
         .inputs = {{kpBrutto, 1000}},
         .expected = {{kpPodatDochodowy, 0}, {kpSklZdr, 60.45}, {kpNetto, 802.45}}},
        {.name = "under 26",
         .inputs = {{kpBrutto, 5000}, {kpUlga26, 1}, {kpProcentWynagrodzeniaObjete50Kosztami, 50}},
         .expected = {{kpKoszty50, 0}, {kpPodatDochodowy, 0}, {kpNetto, 3926.19}}},
        {.name = "PPK",
         .prepare = [](auto &c) { c.sFPPKPrac(zl(2)), c.sFPPKZakl(zl(1.5)); },
         .inputs = {{kpBrutto, 5000}},
         .expected = {{kpPodatDochodowy, 197}, {kpNetto, 3629.19}, {kpKosztZakladu, 6099}}},
        {.name = "author's rights",
         .inputs = {{kpBrutto, 5000}, {kpProcentWynagrodzeniaObjete50Kosztami, 40}},
         .expected = {{kpSklZUSPrac50, 274.2}, {kpKoszty50, 862.9}, {kpPodstOpod, 3202}}},
        {.name = "middle class",
         .inputs = {{kpBrutto, 6000}, {kpUlgaKlasaSr, 1}},
         .expected = {{kpUlgaKlasaSr, 119.4118}, {kpPodstOpod, 4808}}},
        {.name = "above the yearly limit the funds take the whole pay",
         .prepare = [](auto &c) { c.UstawParametr(kpPodstWymER, true); },
         .inputs = {{kpBrutto, 5000}, {kpPodstWymER, 1000}},
         .expected = {{kpSklZUSPrac, 235.1}, {kpSklZUSZakl, 246.1}, {kpSklFP, 122.5}, {kpSklFGSP, 5}}},
    };
    for (const auto &one : cases) {
        SCOPED_TRACE(one.name);
        TKalkulatorPlacowy calculator = calculatorOfYear(one.year, one.inputs);
        // Runs after the inputs are in and before the computation. For the yearly limit it
        // switches on the given base of 1000, so 11.26 % of 1000 and 2.45 % of 5000 make the
        // 235.10.
        one.prepare(calculator);
        calculator.ObliczUPNetto();
        expectSlots(calculator, one.expected);
    }
}

// One calculator goes through all the steps, and an option once switched off stays off. Each
// expectation therefore depends on the steps above it, and moving or dropping one changes the
// later amounts.
TEST(Calculator, AContractorPaysWhatHisOptionsSay) {
    TKalkulatorPlacowy calculator = calculatorOfYear(2025, {{kpBrutto, 3000}});
    const auto expectNext = [&](std::initializer_list<TkpParametry> off, const SlotValues &expected) {
        switchOff(calculator, off);
        calculator.ObliczUZNetto();
        expectSlots(calculator, expected);
    };
    // With every option on, a flat 20 % is taken from the whole 3000, without costs and without
    // the relief chosen by sFUlga(1).
    expectNext({}, {{kpUlga, 0}, {kpKoszty, 0}, {kpPodstOpod, 3000}, {kpPodatDochodowy, 600}});
    // Contributions are now 11.26 %, or 337.80, and costs half of the remaining 2662.20. The tax
    // base rounds to 1331, and its 12 %, 159.72, caps the health insurance, which would otherwise
    // be 239.60.
    expectNext({kpPodatProcRyczZagr, kpSklZUSPracC},
               {{kpSklZUSPrac, 337.8}, {kpKoszty, 1331.1}, {kpSklZdr, 159.72}});
    // Costs fall back from 50 % to 20 % of 2662.20. The higher tax no longer caps the health
    // insurance, so 3000 - 337.80 - 239.60 - 256 leaves 2166.60.
    expectNext({kpPrawaAutorskieProc}, {{kpKoszty, 532.44}, {kpPodatDochodowy, 256}, {kpNetto, 2166.6}});
    expectNext({kpSklZdr, kpSklFP, kpSklZUSZaklW}, {{kpSklZdr, 0}, {kpKosztZakladu, 3490.8}});
    // 200 is just at the threshold kpProgNalKosztow, where no costs are granted and the tax is 12
    // % of the full 200 even with kpUlga26 set. Once the threshold is ignored, costs are 20 % of
    // 200 - 22.52, and the tax is 0.
    calculator.sDane(kpBrutto, zl(200));
    calculator.sDane(kpUlga26, zl(1));
    expectNext({}, {{kpKoszty, 0}, {kpPodatDochodowy, 24}});
    expectNext({kpUwzglProgKoszt}, {{kpKoszty, 35.5}, {kpPodatDochodowy, 0}});
}

TEST(Calculator, SearchesEndOnWholeGroszeFromAnyStart) {
    for (const double start : {-100.0, 0.0, 10.0033, 30000.0}) {
        SCOPED_TRACE(start);
        TKalkulatorPlacowy employee = calculatorOfYear(2025, {{kpBrutto, start}, {kpUlgaKlasaSr, 1}});
        // Copied before the first search, so that these two also begin from the given start and
        // not from a gross already found.
        TKalkulatorPlacowy cost = employee, contractor = employee;
        employee.ObliczUPBrutto(zl(5000));
        expectSlots(employee, {{kpNetto, 5000}});
        EXPECT_GT(employee.gDane(kpUlgaKlasaSr), Money());
        // One grosz is 100 ten-thousandths. A start such as 10.0033 must not leave its fraction in
        // the gross that is found.
        EXPECT_EQ(employee.gDane(kpBrutto).tenThousandths() % 100, 0);
        // The firm adds 20.48 % to the gross, so 6024 is the cost of exactly 5000, and 3614.40
        // that of 3000 for the contractor.
        cost.ObliczUPKoszt(zl(6024));
        expectSlots(cost, {{kpBrutto, 5000}});
        contractor.ObliczUZKoszt(zl(3614.4));
        expectSlots(contractor, {{kpBrutto, 3000}});
        contractor.ObliczUZBrutto(zl(2000));
        // No whole-grosz gross need give exactly 2000, so the tolerance admits both 1999.99 and
        // 2000.00.
        EXPECT_NEAR(contractor.gDane(kpNetto).toDouble(), 1999.995, 0.0051);
    }
    // At a tax of 200 % the net doesn't rise with the gross towards 5000, so the search has to
    // give up with an exception instead of looping.
    TKalkulatorPlacowy hopeless = calculatorOfYear(2025, {{kpPodatProc, 200}});
    EXPECT_THROW(hopeless.ObliczUPBrutto(zl(5000)), Exception);
}

TEST_F(PayDefinitions, ACalculatorHasTheRatesOfItsDayAndOfTheFirm) {
    MainVar::mainCurDate = encodeDate(2024, 5, 10);
    TKalkulatorPlacowy old = calculatorFor(encodeDate(2019, 3, 15));
    old.sFKoszty(2);
    old.sFUlga(2);
    expectSlots(old, {{kpPodatProc, 18},
                      {kpKoszty, 139.06},
                      {kpUlga, 92.66},
                      {kpSklZUSZaklWProc, 1.67},
                      {kpSklFGSPProc, 0.1}});
    EXPECT_EQ(MainVar::mainLastError, QString());

    ExecQuery(u"UPDATE FIRM SET Skladka_wypadkowa=2.13, NieNalFGSP=1"_s, true, 60);
    // The update went past the open table, which has to be read again before the calculator can
    // see the new rates.
    DM->FirmT->Requery();
    ExecQuery(u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, [Value], Do) "
              "VALUES ('FIRM', 'Skladka_wypadkowa', 1, '0,93', '20240331')"_s,
              false, 60);
    // The history entry holds 0.93 up to 31 March 2024, yet the accident rate is 2.13: it follows
    // the current date in May 2024, not the day asked for. NieNalFGSP brings the other rate to 0.
    // For 2018 the tax rate still comes out as 18, but an error is left behind.
    expectSlots(calculatorFor(encodeDate(2018, 1, 1)),
                {{kpPodatProc, 18}, {kpSklZUSZaklWProc, 2.13}, {kpSklFGSPProc, 0}});
    EXPECT_EQ(MainVar::mainLastError, u"Brak aktywnego zestawu parametrów naliczania."_s);
    // The closing day of a history entry still belongs to it.
    MainVar::mainCurDate = encodeDate(2024, 3, 31);
    EXPECT_EQ(accidentRateToday().toDouble(), 0.93);
}
