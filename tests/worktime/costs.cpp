/*
 * Checks how the pay of one position is divided over departments. The fixture stores kinds of
 * cost, cost records and pay components; split() then passes amounts to allocateCosts and reads
 * the rows of POZKOSZT back. A component names its kind by number, and kinds are numbered as they
 * are added, so the order of the addKind calls matters. The later tests use the shared tables of
 * dtmTabele as an editor does, with default values, refusals and closed months.
 */
#include "foundation/rx_memory_data.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"
#include "tables/rows_by_sql.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Position 7 of a list for March 2024, whose contract is 55.
class Costs : public AtWork {
protected:
    static constexpr int position = 7, contract = 55;
    using Value = CostedPosition::Value;

    static Money zl(double amount) { return Money::fromDouble(amount); }
    static TDateTime march(int number) { return day(2024, 3, number); }

    // Returns the key of the kind, which POZKOSZT keeps in RODZAJ. pay() wants the number instead:
    // 1 for the first kind a test adds.
    static int addKind(CostMethod method, QStringView name = u"Płace") {
        return add(*dtmTabele->tblRodzKoszt, {{u"NAZWA", name.toString()}, {u"RODZAJ", int(method)}});
    }
    // The value of a new component with that number of a kind.
    static Value pay(int kindNumber, double amount) {
        static int components = 0;
        // False says that the number is the key of a component. With true, as for the fixed kinds
        // below, it is a SysField.
        return {false,
                add(*MmDM->SkladnikT,
                    {{u"Nazwa", u"Koszt%1"_s.arg(++components)}, {u"Kod_RSK", 1}, {u"Kod_WKO", kindNumber}}),
                zl(amount)};
    }
    // The further columns go into the same row by its key. An end of 0 leaves the record open, so
    // one from January still counts in March.
    static int record(int department, TDateTime from, TDateTime to, Values more = {}) {
        const int key = put(u"KOSZTY", {{u"X_I_HISTORII", employment()},
                                        {u"X_I_DZIALU", department},
                                        {u"OD_DATY", from},
                                        {u"DO_DATY", to}});
        SqlParameters columns;
        for (const auto &[name, value] : more)
            columns.emplace_back(name.toString(), value);
        updateRow(*dtmTabele->tblKoszty, key, columns);
        return key;
    }
    static int record(int department, Values more) { return record(department, march(1), march(31), more); }
    static int cardDay(int department, int number, int minutes = 0) {
        return record(department, march(number), march(number), {{u"X_I_KARTY", 1}, {u"GP1", minutes}});
    }

    // The position's rows afterwards: "department|amount", or other columns before the amount.
    static QStringList split(std::vector<Value> values, const QString &columns = u"X_I_DZIALU"_s) {
        // Computed rows of an earlier call are replaced, so a test may split again and again. Rows
        // marked KOREKTA stay.
        dtmTabele->allocateCosts({position, contract, march(1), march(31), std::move(values)});
        return stored(u"SELECT %1, KWOTA FROM POZKOSZT WHERE X_I_POZL=7 ORDER BY X_I"_s.arg(columns));
    }
};

TEST_F(Costs, GoByMinutesAndWithoutAnyEvenlyOverTheDaysOfTheCard) {
    addKind(CostMethod::byMinutes);
    dtmTabele->CzytajLastRok(2024, 3, 0);
    // These two reach into March, one by its open end and one by its last day: 120 and 360 of 480
    // minutes turn 100 into 25 and 75. Any of the 999s below would upset the shares if it were let
    // in.
    record(1, day(2024, 1, 1), 0, {{u"GP1", 120}});
    record(2, march(31), day(2024, 4, 30), {{u"GP1", 360}});
    record(3, day(2024, 2, 1), day(2024, 2, 29), {{u"GP1", 999}});
    record(4, {{u"GP1", 999}, {u"X_I_KARTY", -1}});
    record(5, {{u"GP1", 999}, {u"X_I_KARTY", 1}}); // no single day
    const Value hundred = pay(1, 100);
    EXPECT_THAT(split({hundred}), ElementsAre(u"1|25", u"2|75"));
    // Amounts of one kind are added up first: 120 gives 30 and 90. The 9s have no kind or no known
    // component and leave no trace.
    EXPECT_THAT(split({hundred, pay(1, 20), pay(0, 9), pay(2, 9), pay(127, 9), {false, 9999, zl(9)}}),
                ElementsAre(u"1|30", u"2|90"));

    sql(u"UPDATE KOSZTY SET GP1=0"_s);
    EXPECT_THAT(split({hundred}), IsEmpty());
    // Without minutes each day of the card weighs the same, one for 6 and two for 7.
    cardDay(6, 4);
    cardDay(7, 5);
    cardDay(7, 6);
    EXPECT_THAT(split({hundred}), ElementsAre(u"6|33,3333", u"7|66,6667"));
}

TEST_F(Costs, GoByPercentagesAmountsAndLastInProportion) {
    const int byPercent = addKind(CostMethod::byPercent), byAmounts = addKind(CostMethod::byAmounts);
    addKind(CostMethod::proportional);
    const Value percent = pay(1, 100), amounts = pay(2, 5000), rest = pay(3, 10);
    // The digit in KWOTA2 is the number of the kind. Records tied to another contract or position
    // are left out; those tied to none or to this one count.
    record(1, {{u"KWOTA2", 300}});
    record(2, {{u"KWOTA2", 100}, {u"X_I_UZ", contract}});
    record(3, {{u"KWOTA2", 1}, {u"X_I_UD", contract + 1}});
    record(4, {{u"KWOTA2", 2}, {u"X_I_AKORDU", put(u"POZ_AKOR", {{u"X_I_POZLISTY", position + 1}})}});
    record(5, {{u"KWOTA2", 500}, {u"X_I_AKORDU", put(u"POZ_AKOR", {{u"X_I_POZLISTY", position}})}});
    EXPECT_THAT(split({percent, rest}), IsEmpty());
    EXPECT_THAT(split({amounts}), ElementsAre(u"1|300", u"2|100", u"5|500"));

    sql(u"UPDATE KOSZTY SET PROCENT1=30 WHERE X_I_DZIALU<=2"_s);
    const auto row = [](int kind, QStringView rest) { return QString::number(kind) + rest.toString(); };
    // The percentages are weights, so 30 and 30 share 100 as 50 and 50. The rest is divided last
    // although it is passed first: the other rows make 100 + 900 = 1000, and 10 more raises each
    // by 1%, as 300 to 303.
    EXPECT_THAT(split({rest, percent, amounts}, u"RODZAJ, X_I_DZIALU"_s),
                ElementsAre(row(byPercent, u"|1|50,5"), row(byPercent, u"|2|50,5"), row(byAmounts, u"|1|303"),
                            row(byAmounts, u"|2|101"), row(byAmounts, u"|5|505")));
}

TEST_F(Costs, GoByDaysOfLeaveAndByTheHoursOfThePeriod) {
    add(*dtmTabele->tblRodzKoszt, {{u"RODZAJ", int(CostMethod::byOrderDays)}, {u"TYP_DNI", 1}});
    addKind(CostMethod::byPeriodHours);
    const Value leavePay = pay(1, 90), wage = pay(2, 210);
    workMonth(2024, 3);
    dtmTabele->CzytajLastRok(2024, 3, 0);
    cardDay(1, 4);
    cardDay(2, 5);
    cardDay(3, 6);
    EXPECT_THAT(split({leavePay}), ElementsAre(u"1|30", u"2|30", u"3|30"));
    // Now the 5th and 6th are leave. The card day of department 1 is the 4th, so it drops out and
    // two days share 90.
    putLeave(rdUrlopWypoczynkowy, march(5), march(6));
    dtmTabele->CzytajLastRok(2024, 3, 0);
    EXPECT_THAT(split({leavePay}), ElementsAre(u"2|45", u"3|45"));

    // Six and fifteen working days, of which four and fifteen were worked.
    sql(u"DELETE FROM KOSZTY"_s);
    record(1, day(2024, 1, 1), march(10));
    record(2, march(11), 0);
    EXPECT_THAT(split({wage}), ElementsAre(u"1|60", u"2|150"));
    // With 2 the days of leave no longer count: 190 over 4 + 15 days is again 10 a day.
    arrKosztNum[1] = 2;
    EXPECT_THAT(split({pay(2, 190)}), ElementsAre(u"1|40", u"2|150"));
}

TEST_F(Costs, OfAFixedKindGoToTheKeyOfThePeriodOrTheEmploymentsDepartment) {
    for (int kind = 1; kind <= 9; ++kind)
        addKind(CostMethod::fixedKey);
    setEmployment({{u"X_IDzial", 1}, {u"X_IOddzial", 6}});
    const std::vector values = {pay(1, 10),
                                pay(2, 20),
                                pay(9, 90),
                                {true, SysField::TWynagUrlWyp, zl(5)},
                                {true, SysField::TEtat, zl(1)}};
    const QString place = u"X_I_DZIALU, X_I_ZLEC, X_I_ODDZIALU"_s;
    EXPECT_THAT(split(values, place), ElementsAre(u"1|0||15", u"1|0||20", u"1|0||90"));

    RADOTable &keys = *dtmTabele->tblFKoszty;
    const int first =
        add(keys, {{u"OD_DATY", day(2023, 1, 1)}, {u"DO_DATY", day(2023, 6, 30)}, {u"X_I_D1", 2}});
    // Neither key covers March 2024. The digit ending a column is the kind, so kind 2 takes 4 from
    // X_I_Z2 but its department from the employment, as does kind 9 with no entry at all.
    add(keys, {{u"OD_DATY", day(2025, 1, 1)}, {u"X_I_D1", 3}, {u"X_I_Z2", 4}});
    EXPECT_THAT(split(values, place), ElementsAre(u"3|0||15", u"1|4||20", u"1|0||90")) << "the last of all";

    keys.Locate(u"X_I"_s, first);
    change(keys, {{u"DO_DATY", march(1)}, {u"X_I_O2", 8}});
    // Moves off the expected key, so that the last check proves that the allocation itself has
    // found it by its dates.
    keys.Last();
    const QScopedValueRollback widerKey(MainVar::mainExDzial, true);
    EXPECT_THAT(split(values, place), ElementsAre(u"2|0|6|15", u"1|0|8|20", u"1|0|6|90"));
    EXPECT_EQ(keys[u"X_I"].AsInteger(), first);
}

TEST_F(Costs, KeepCorrectionsInThePlaceOfTheirLinesAndHaveTheKeyThatTheSettingsGive) {
    const int kind = addKind(CostMethod::byPercent);
    record(1, {{u"PROCENT1", 10}, {u"X_I_ODDZIALU", 1}});
    record(1, {{u"PROCENT1", 30}, {u"X_I_ODDZIALU", 2}});
    record(2, {{u"PROCENT1", 60}});
    const Value hundred = pay(1, 100);
    EXPECT_THAT(split({hundred}), ElementsAre(u"1|40", u"2|60"));

    // The correction replaces the computed row with the same key. That is the whole 10 + 30 at
    // first; with X_I_ODDZIALU in the key it is just the 30, and the 10 stands beside it.
    put(u"POZKOSZT", {{u"X_I_POZL", position},
                      {u"X_I_DZIALU", 1},
                      {u"X_I_ODDZIALU", 2},
                      {u"RODZAJ", kind},
                      {u"KWOTA", 7},
                      {u"KOREKTA", true}});
    EXPECT_THAT(split({hundred}), ElementsAre(u"1|7", u"2|60"));
    const QScopedValueRollback widerKey(MainVar::mainExDzial, true);
    EXPECT_THAT(split({hundred}), ElementsAre(u"1|7", u"1|10", u"2|60"));
    EXPECT_THAT(split({}), ElementsAre(u"1|7"));
}

TEST_F(Costs, AreReadByFormulasAndShownForTheCurrentPosition) {
    addKind(CostMethod::byPercent);
    addKind(CostMethod::byAmounts);
    // The modes add up the numbered columns of minutes, amounts or percentages, also those without
    // a kind: 60 + 30 + 90 = 180. The record from April is outside.
    record(1, {{u"GP1", 60}, {u"KWOTA1", 1}, {u"KWOTA2", 20}, {u"PROCENT1", 2.5}});
    record(2, march(31), 0, {{u"GP3", 30}, {u"GP5", 90}, {u"KWOTA2", 300}, {u"KWOTA3", 4000}});
    record(3, day(2024, 4, 1), 0, {{u"GP1", 1}, {u"KWOTA2", 1}});
    for (const auto &[mode, sum] : {std::pair(1, 180.0), {2, 4321}, {3, 2.5}, {4, 0}, {0, 0}})
        EXPECT_EQ(dtmTabele->GetKoszt(march(1), march(31), mode), sum) << mode;

    const int list = put(u"Lista", {{u"Od", march(1)}, {u"Do", march(31)}});
    const int current = put(u"NPOZLIST", {{u"X_ILista", list}});
    LDM->ListaT->ForceReopen();
    // Kind 2 takes 20 + 300. Kind 1 gives 0 despite its KWOTA1, because it goes by percentages.
    for (const auto &[kind, sum] : {std::pair(2, 320), {1, 0}, {0, 0}, {3, 0}, {17, 0}})
        EXPECT_EQ(dtmTabele->GetKwotaKosztu(kind), zl(sum)) << kind;

    ASSERT_NE(RApi::OpenTable(u"POZYCJE LISTY"_s, false), 0);
    ASSERT_NE(RApi::OpenTable(u"STRUKTURA KOSZTÓW"_s, false), 0);
    RADOTable &structure = *dtmTabele->tblPozKoszt;
    // A row entered by hand becomes a correction by itself. It outlives both calls below, while
    // the computed row comes with the first and goes with the second.
    add(structure, {{u"X_I_DZIALU", 9}});
    EXPECT_EQ(structure[u"KOREKTA"].Text(), u"X");
    dtmTabele->allocateCosts({current, 0, march(1), march(31), {pay(1, 100)}});
    EXPECT_EQ(structure.RecordCount(), 2);
    dtmTabele->CountKoszty(current); // its list has no columns
    EXPECT_EQ(structure.RecordCount(), 1);
}

TEST_F(Costs, HaveUpToSixteenNumberedKindsOfWhichOnlyTheLastMayGo) {
    RADOTable &kinds = *dtmTabele->tblRodzKoszt;
    const int first = add(kinds, {{u"X_KP", true}});
    EXPECT_EQ(kinds[u"RODZAJ"].Text(), u"według godzin pracy");
    add(kinds, {{u"X_KP", true}, {u"NR", 9}});
    EXPECT_EQ(kinds[u"NR"].AsInteger(), 2);
    EXPECT_EQ(dtmTabele->GetKosztKPNum(), 2);
    for (int number = 3; number <= 16; ++number)
        addKind(CostMethod::byPercent);

    // With one row in sight, both refusals must go by all 16 kinds: the first kind is the last
    // visible row and still has to stay.
    kinds.SetFilter(u"X_I=%1"_s.arg(first), {});
    EXPECT_EQ(refusalOf([&] { kinds.Insert(); }), u"Można wprowadzić maksymalnie 16 rodzajów kosztów");
    EXPECT_EQ(refusalOf([&] { kinds.Delete(); }), u"Wolno kasować tylko ostatnio wprowadzony rodzaj kosztów");
    kinds.RestoreFilter();
    kinds.Last();
    kinds.Delete();
    EXPECT_EQ(dtmTabele->IlKosztNazwy, 15);

    ExecQuery(u"UPDATE RODZ_KO SET NR=0"_s, true, 60);
    kinds.ForceReopen();
    kinds.Last();
    EXPECT_EQ(kinds[u"NR"].AsInteger(), 15);
}

TEST_F(Costs, AreEnteredForTheMonthAndShowTheKeyOfEachKind) {
    ASSERT_NE(RApi::OpenTable(u"EWIDENCJA KOSZTÓW"_s, false), 0);
    RADOTable &records = *dtmTabele->tblKoszty;
    addKind(CostMethod::byMinutes, u"Płace");
    addKind(CostMethod::byPercent, u"Gratyfikacje");
    setEmployment({{u"X_IDzial", 1}});
    const QScopedValueRollback programDate(MainVar::mainCurDate, day(2024, 2, 10));

    records.Insert();
    records[u"GP1"].SetText(u"7'30"_s);
    records[u"PROCENT2"].SetAsFloat(12.5);
    EXPECT_EQ(refusalOf([&] { records[u"DO_DATY"].SetAsDateTime(day(2024, 1, 31)); }),
              u"Data początkowa nie może być większa od końcowej");
    records.Post();
    EXPECT_THAT(stored(u"SELECT OD_DATY, DO_DATY, X_I_DZIALU, GP1 FROM KOSZTY"_s),
                ElementsAre(u"01-02-2024|29-02-2024|1|450"));
    // P1 to P3 show the column that the method of each kind uses. There is no third kind, so P3 is
    // null.
    EXPECT_EQ(records[u"P1"].DisplayLabel() + records[u"P1"].Text(), u"Płace (G)7:30");
    EXPECT_EQ(records[u"P2"].DisplayLabel() + records[u"P2"].Text(), u"Gratyfikacje (P)12,50%");
    EXPECT_TRUE(records[u"P3"].IsNull());

    const int card = workMonth(2024, 3);
    worktime::requeryWith(*dtmTabele->tblKosztyKP, {{u"IHistorii"_s, employment()},
                                                    {u"IKarty"_s, card},
                                                    {u"D_DataOd"_s, Variant::dateTime(march(1))},
                                                    {u"D_DataDo"_s, Variant::dateTime(march(31))}});
    add(*dtmTabele->tblKosztyKP, {{u"OD_DATY", march(5)}});
    EXPECT_THAT(stored(u"SELECT DO_DATY, X_I_DZIALU FROM KOSZTY WHERE X_I_KARTY=%1"_s.arg(card)),
                ElementsAre(u"05-03-2024|1"));
    EXPECT_EQ(records.RecordCount(), 2);

    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKoszty"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKoszty"_s, day(2024, 2, 29));
    records.First();
    EXPECT_NE(refusalOf([&] { change(records, {{u"GP1", 1}}); }), u"");
    records.Cancel();
    EXPECT_NE(refusalOf([&] {
                  // The end goes first: a start in March before it would pass the end in February,
                  // which is a refusal of its own.
                  change(records, {{u"DO_DATY", march(31)}, {u"OD_DATY", march(1)}});
              }),
              u"")
        << "nor can it be moved out of the closed month";
    records.Cancel();
    EXPECT_NE(refusalOf([&] { records.Delete(); }), u"");
    EXPECT_THAT(stored(u"SELECT GP1 FROM KOSZTY WHERE GP1>0"_s), ElementsAre(u"450"));
}

TEST_F(Costs, FixedKeysAreEditedAsAListOfKinds) {
    RADOTable &keys = *dtmTabele->tblFKoszty;
    TRxMemoryData &list = *dtmTabele->tblTmpFKoszty;
    add(keys, {{u"OD_DATY", march(1)}});
    // Rows stand for kinds, so none can be added unless the flag below says that the list is being
    // filled.
    EXPECT_THROW(list.Insert(), AbortException);
    for (const int kind : {2, 9}) {
        const QScopedValueRollback filling(dtmTabele->TmpFKosztyAfterScroll, true);
        list.Append();
        list[u"X_N"].SetAsInteger(kind);
        list[u"X_I_O"].SetAsInteger(5);
        list.Post();
    }
    list.First();
    list.Edit();
    list[u"X_I_D"].SetAsInteger(3);
    keys.Cancel();
    EXPECT_FALSE(list.Editing());

    list.Edit();
    list[u"X_I_D"].SetAsInteger(4);
    // Posting the key takes the open row of the list along: X_I_D of the row with X_N 2 lands in
    // X_I_D2.
    keys.Post();
    EXPECT_THAT(stored(u"SELECT X_I_D2, X_I_O2 FROM FKoszty"_s), ElementsAre(u"4|"));
}

} // namespace
