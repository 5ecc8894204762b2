// Data for calculations and periodic components: what users enter month by month for the pay lists.

#include "hr/administration_module.h"
#include "hr/pay_inputs/data_periods.h"
#include "hr/pay_inputs/periodic_amounts.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/pay_answers/component_average.h"
#include "support/zloty.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Starts each test with an employee at work and three components. Two take their values from the
// rows of data, where they fill the places Skl01 and Skl02 in this order, and the third from the
// periodic amounts.
class PayInputs : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        // New rows take their first dates from this day, so the dates expected below depend on it.
        MainVar::mainCurDate = day(2024, 6, 14);
        shiftPay = addComponent(u"Zmiany", ValueSource::calculationData);
        travel = addComponent(u"Dojazd", ValueSource::calculationData);
        bonus = addComponent(u"Premia", ValueSource::periodicComponents);
    }

    static int addComponent(QStringView name, int source) {
        return add(*MmDM->SkladnikT,
                   {{u"Nazwa", name.toString()}, {u"Kod_RSK", ComponentKind::bonus}, {u"Kod_POB", source}});
    }
    // Closes a register up to a day. Both settings are needed: the switch that turns the check on,
    // and the date.
    static void closeRegister(const QString &name, TDateTime upTo) {
        DM->WriteProgramIniBool(u"Ewidencje"_s, u"check"_s + name, true);
        DM->WriteProgramIniDate(u"Ewidencje"_s, u"data"_s + name, upTo);
    }
    // Shows only the first place of each row, with the component it belongs to, as a value means
    // nothing without it.
    static QStringList dataRows() {
        return stored(u"SELECT OdDaty, DoDaty, X_ISkl01, Skl01 FROM Donalicz ORDER BY OdDaty"_s);
    }

    int shiftPay = 0, travel = 0, bonus = 0;
};

} // namespace

TEST(PeriodicPay, IsEnteredMonthByMonth) {
    const TDateTime employed = day(2020, 1, 1);
    const struct {
        TDateTime lastEnd, employedFrom, today;
        DataPeriod expected;
    } cases[] = {
        {0, employed, day(2024, 6, 10), {day(2024, 5, 1), day(2024, 5, 31)}},
        {0, employed, day(2024, 6, 11), {day(2024, 6, 1), day(2024, 6, 30)}},
        {0, day(2024, 5, 20), day(2024, 6, 5), {day(2024, 5, 20), day(2024, 5, 31)}},
        {0, day(2024, 7, 1), day(2024, 6, 5), {day(2024, 7, 1), day(2024, 7, 31)}},
        {day(2024, 5, 31), employed, day(2024, 6, 5), {day(2024, 6, 1), day(2024, 6, 30)}},
        {day(2024, 5, 15), employed, day(2024, 6, 5), {day(2024, 5, 16), day(2024, 5, 31)}},
        {day(2024, 3, 31), employed, day(2024, 6, 5), {day(2024, 5, 1), day(2024, 5, 31)}},
    };
    // Up to the 10th the month before is proposed, from the 11th the current one. A period after
    // an earlier entry begins the day after its end and runs to the end of that month: after 15
    // May, 16 to 31 May. It never goes back beyond the month before today, so after 31 March it is
    // May, not April. Employment begun later moves the start.
    for (const auto &[lastEnd, employedFrom, today, expected] : cases)
        EXPECT_EQ(nextPeriodicMonth(lastEnd, employedFrom, today), expected)
            << dateOf(today) << " after " << lastEnd;
}

TEST(PeriodicPay, IsTheLatestAmountOrAnAverage) {
    // An end of 0 means that the amount is still valid. The amount of component 2 is there to be
    // passed over.
    const PeriodicAmount amounts[] = {{1, day(2024, 1, 1), day(2024, 1, 31), zl(1000)},
                                      {2, day(2024, 1, 1), 0, zl(77)},
                                      {1, day(2024, 2, 1), 0, zl(1200)}};
    const TDateTime from = day(2024, 1, 15), to = day(2024, 2, 15);
    EXPECT_EQ(latestAmount(amounts, 1, from, to), zl(1200));
    EXPECT_EQ(latestAmount(amounts, 1, from, day(2024, 1, 31)), zl(1000));
    EXPECT_EQ(latestAmount(amounts, 3, from, to), Money());
    // Stands in for the calendar: 10 days for the part in January, 20 for the part in February, 30
    // for the whole period. Other ranges give 0, which would spoil the average if wrong bounds
    // were asked for.
    const auto days = [&](TDateTime first, TDateTime last) {
        return first == from && last == to ? 30. : first == from ? 10. : last == to ? 20. : 0.;
    };
    // Without a divisor the days of the whole period are used: (1000 * 10 + 1200 * 20) / 30 =
    // 1133.3333.
    EXPECT_EQ(averageAmount(amounts, 1, from, to, {days, {}}), zl(1133.3333));
    // The same sum of 34000 divided by the 60 given.
    EXPECT_EQ(averageAmount(amounts, 1, from, to, {days, 60}), zl(566.6667));
    // A divisor of 0 gives no average at all, which differs from an average of 0.
    EXPECT_EQ(averageAmount(amounts, 1, from, to, {days, 0}), std::nullopt);
}

TEST_F(PayInputs, RowsOfDataFollowEachOtherAndTakeTheValuesAlong) {
    const ModuleTable data = BDM->DoNaliczT;
    ASSERT_EQ(data->RecordCount(), 1) << "everybody gets a first row";
    change(*data, {{u"OdDaty", day(2024, 3, 10)}});
    change(*data, {{u"Skl01", 150}, {u"Skl02", 80}});
    data->Insert();
    EXPECT_EQ(data[u"OdDaty"].AsDateTime(), day(2024, 6, 14));
    data->Cancel();
    // Today is now before the start of the last row, so today can't be proposed. The new row is
    // offered two days after that start, 12 March, and the 11th is refused.
    MainVar::mainCurDate = day(2024, 3, 1);
    data->Insert();
    EXPECT_EQ(data[u"OdDaty"].AsDateTime(), day(2024, 3, 12));
    EXPECT_EQ(refusalOf([&] { data[u"OdDaty"].SetAsDateTime(day(2024, 3, 11)); }),
              u"Data początkowa mniejsza od początkowej z ostatniego wpisu. Wpisz np. 12-03-2024"_s);
    EXPECT_EQ(refusalOf([&] { data[u"DoDaty"].SetAsDateTime(day(2024, 3, 11)); }),
              u"Data końcowa mniejsza od początkowej. Wpisz np. 13-03-2024"_s);
    data->Cancel();

    // The first component no longer takes its values from here, so the second moves up.
    MmDM->SkladnikT->Locate(u"X_I"_s, shiftPay);
    change(*MmDM->SkladnikT, {{u"Kod_POB", 0}});
    // The earlier row is ended on the day before, 31 July, and keeps the component and value it
    // had. Only the new row has the second component in the first place, with its 80 brought
    // along.
    add(*data, {{u"OdDaty", day(2024, 8, 1)}, {u"DoDaty", day(2024, 8, 1)}});
    EXPECT_THAT(dataRows(), ElementsAre(u"10-03-2024|31-07-2024|%1|150"_s.arg(shiftPay),
                                        u"01-08-2024|01-08-2024|%1|80"_s.arg(travel)));
    EXPECT_EQ(refusalOf([&] {
                  add(*data, {{u"OdDaty", day(2024, 8, 1)}});
              }),
              u"Data początkowa mniejsza od początkowej z ostatniego wpisu. Wpisz np. 03-08-2024"_s);
    add(*data, {}); // behind the single day
    EXPECT_EQ(data[u"OdDaty"].AsDateTime(), day(2024, 8, 2));

    data->First();
    // The start may move within the row's own period, but not past its end on 31 July, as the next
    // attempt shows.
    change(*data, {{u"OdDaty", day(2024, 4, 1)}});
    EXPECT_EQ(refusalOf([&] {
                  change(*data, {{u"OdDaty", day(2024, 9, 1)}});
              }),
              u"Data końcowa mniejsza od początkowej. Wpisz np. 02-09-2024"_s);
    // The row begins on the closed day itself, which is enough to lock it.
    closeRegister(u"DaneDoNalicz"_s, day(2024, 4, 1));
    EXPECT_EQ(refusalOf([&] {
                  change(*data, {{u"Skl01", 1}});
              }),
              u"Nie można dokonać zmian, ewidencja na dzień 01-04-2024 została zamknięta (Nowak Anna)"_s);
    // Deletion is refused here too, with the bare abort in place of a message, and all three rows
    // stay.
    const QScopedValueRollback silent(BDM->DoNaliczDelSilent, true);
    EXPECT_EQ(refusalOf([&] { data->Delete(); }), u"Operation aborted"_s);
    EXPECT_EQ(dataRows().size(), 3);
}

// It would end theirs before that begins, and begins with a copy of what they have changed.
TEST_F(PayInputs, ANewRowOfDataIsHeldAgainstThoseOfOtherPrograms) {
    const ModuleTable data = BDM->DoNaliczT;
    change(*data, {{u"OdDaty", day(2024, 3, 10)}});
    change(*data, {{u"Skl01", 150}, {u"Skl02", 80}});
    data->Insert();
    // A failed check would otherwise leave the row in insertion for the next test.
    const Finally leaveNothingHalfDone([&] { data->Cancel(); });
    data[u"OdDaty"].SetAsDateTime(day(2024, 8, 1));
    data[u"Skl02"].SetAsInteger(95);
    // Another program stores a row for the same day while this one is still open, with both values
    // changed.
    ExecQuery(u"INSERT INTO Donalicz (X_IAktZatrudnienie, OdDaty, X_SkladnikCount, X_ISkl01, Skl01, "
              u"X_ISkl02, Skl02) SELECT X_IAktZatrudnienie, '20240801', X_SkladnikCount, X_ISkl01, 170, "
              u"X_ISkl02, 70 FROM Donalicz"_s,
              false, 60);
    // Tried twice, because the first refusal must not leave anything behind that lets the second
    // attempt through.
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(refusalOf([&] { data->Post(); }),
                  u"Data początkowa mniejsza od początkowej z ostatniego wpisu. Wpisz np. 03-08-2024"_s);
    data[u"OdDaty"].SetAsDateTime(day(2024, 8, 5));
    data->Post();
    // Skl01 was not touched here, so it follows the other program's 170 and not the 150 copied at
    // the start. The 95 typed here wins over the 70.
    EXPECT_THAT(stored(u"SELECT Skl01, Skl02 FROM Donalicz ORDER BY OdDaty"_s),
                ElementsAre(u"150|80"_s, u"170|70"_s, u"170|95"_s));
}

TEST_F(PayInputs, ANewRowOfDataTakesNoValueFromPlacesThatAreNoLongerUsed) {
    const ModuleTable data = BDM->DoNaliczT;
    change(*data, {{u"Skl01", 150}, {u"Skl02", 80}});
    MmDM->SkladnikT->Locate(u"X_I"_s, shiftPay);
    change(*MmDM->SkladnikT, {{u"Kod_POB", 0}});
    change(*data, {{u"OdDaty", day(2024, 3, 10)}}); // the second component moves up
    change(*data, {{u"Skl01", 95}});
    // Before it moved up, the component had its 80 in Skl02. The new row must take the 95 from its
    // present place.
    add(*data, {{u"OdDaty", day(2024, 8, 1)}});
    EXPECT_THAT(dataRows(), ElementsAre(u"10-03-2024|31-07-2024|%1|95"_s.arg(travel),
                                        u"01-08-2024||%1|95"_s.arg(travel)));
}

TEST_F(PayInputs, DataAreShownAndTypedByTheirComponent) {
    const ModuleTable data = BDM->DoNaliczT;
    change(*data, {{u"OdDaty", day(2024, 3, 10)}});
    // In the order of the numbers stored in Typ_pola_Wz, from 0 to 3, so the order must not
    // change.
    enum { amount, quantity, percentage, yesOrNo };
    const struct {
        int type;
        QString typed, shown;
    } cases[] = {{amount, u"1 234,5"_s, u"1\u00a0234,50"_s},
                 {quantity, u"2,5"_s, u"2,5"_s},
                 {percentage, u"x"_s, QString()},
                 {yesOrNo, u"tak"_s, u"Tak"_s},
                 {yesOrNo, u"Nie"_s, u"Nie"_s},
                 {yesOrNo, u"0"_s, u"Nie"_s}};
    MmDM->SkladnikT->Locate(u"X_I"_s, shiftPay);
    data->Edit();
    for (const auto &[type, typed, shown] : cases) {
        // The type changes while the row is being edited, and the field has to follow it at once,
        // both in reading the typed text and in showing it.
        change(*MmDM->SkladnikT, {{u"Typ_pola_Wz", type}});
        data[u"Skl01"].SetText(typed);
        EXPECT_EQ(data[u"Skl01"].DisplayText(), shown) << typed.toStdString();
    }
    // The text is dropped without an error, and the value stays 0.
    data[u"Skl03"].SetText(u"5"_s);
    EXPECT_TRUE(data[u"Skl03"].AsFloat() == 0) << "no component has this place";
    data->Cancel();
}

TEST_F(PayInputs, PeriodicComponentsAreAskedForByPayLists) {
    const ModuleTable periodic = BDM->tblSkladOkr;
    const TDateTime from = day(2024, 1, 15), to = day(2024, 2, 15);
    // Asks for the bonus over 15 January to 15 February, a period that both amounts entered below
    // reach into.
    const auto inPeriod = [&] { return BDM->SkladnikOkresowy(bonus, employment(), from, to); };
    add(*periodic,
        {{u"Od", day(2024, 1, 1)}, {u"Do", day(2024, 1, 31)}, {u"Kwota", zl(1000)}, {u"X_ISkladnik", bonus}});
    periodic->Insert();
    EXPECT_EQ(periodic[u"Od"].AsDateTime(), day(2024, 6, 1));
    // The bonus is the only component with periodic amounts, and it is filled in unasked.
    EXPECT_EQ(periodic[u"X_ISkladnik"].AsInteger(), bonus);
    // The end follows the start to the last day of its month.
    periodic[u"Od"].SetAsDateTime(day(2024, 7, 5));
    EXPECT_EQ(periodic[u"Do"].AsDateTime(), day(2024, 7, 31));
    EXPECT_EQ(refusalOf([&] { periodic[u"Od"].SetAsDateTime(day(2019, 12, 31)); }),
              u"Data początkowa mniejsza od daty zatrudnienia. Wpisz np. 01-01-2020"_s);
    EXPECT_EQ(refusalOf([&] { periodic[u"Do"].SetAsDateTime(day(2024, 7, 1)); }),
              u"Data początkowa większa od daty końcowej"_s);
    periodic->Cancel();
    // Without an end the amount goes on, so it is the latest one in the period.
    add(*periodic, {{u"Od", day(2024, 2, 1)}, {u"Do", {}}, {u"Kwota", zl(1200)}});
    EXPECT_EQ(inPeriod(), zl(1200));
    // The answer must not depend on which rows are on display: with only the 1000 in view it is
    // still 1200.
    periodic->SetFilter(u"Kwota=1000"_s, {}); // a host looks at some of them
    EXPECT_EQ(inPeriod(), zl(1200));

    LDM->SklPrzyzn = {bonus};
    EXPECT_EQ(
        BDM->SkladnikOkresowyWgKodu(kodRSK, warEqual, ComponentKind::bonus, employment(), from, to, false),
        zl(1200));
    // The list of granted components is used up by the call, so it has to be filled again before
    // another one.
    EXPECT_TRUE(LDM->SklPrzyzn.empty());
    EXPECT_EQ(refusalOf([&] { BDM->SkladnikOkresowy(bonus, employment() + 1, from, to); }),
              u"Niewłaściwe zatrudnienie (może zostało już przeniesione do historii)"_s);

    // 13 working days of January and 11 of February; 17 and 15 days by the calendar.
    const QScopedValueRollback averaging(MainVar::mainAveCounting, true);
    // The averages need the working time of both months, which is then loaded for the calculation.
    workMonth(2024, 1);
    workMonth(2024, 2);
    dtmTabele->CzytajLastRok(2024, 2, 1);
    MmDM->SkladnikT->Locate(u"X_I"_s, bonus);
    change(*MmDM->SkladnikT, {{u"Kod_USR", byNominalDays}});
    // By working days: (1000 * 13 + 1200 * 11) / 24 = 1091.6667.
    EXPECT_EQ(inPeriod(), zl(1091.6667));
    change(*MmDM->SkladnikT, {{u"Kod_USR", byThirtyDays}});
    // By calendar days, but always divided by 30 and not by the 32 days counted: (1000 * 17 + 1200
    // * 15) / 30 = 1166.6667.
    EXPECT_EQ(inPeriod(), zl(1166.6667));
    change(*MmDM->SkladnikT, {{u"Kod_USR", byHoursBeyondNominal}});
    // This way of counting has no average, so the latest amount is taken whole even with averaging
    // on.
    EXPECT_EQ(inPeriod(), zl(1200));
}

TEST_F(PayInputs, TaxDeductionsShowWhatIsLeft) {
    const ModuleTable deductions = BDM->OdliczT;
    // Uses the first and the last of the numbered deductions, so that a sum that stops short
    // shows: 100 - 30 - 5 = 65.
    add(*deductions, {{u"KWOTA", zl(100)}, {u"ODL1", zl(30)}, {u"ODL36", zl(5)}});
    EXPECT_EQ(deductions[u"POZOSTALO"].AsCurrency(), zl(65));
    // Opening the employment for editing must open its deductions along with it.
    PDM->ZatrT->Edit();
    EXPECT_EQ(deductions->State(), TDataSetState::Edit) << "they are edited in the employment's window";
    PDM->ZatrT->Cancel();
}
