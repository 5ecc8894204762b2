// Sums over stored positions of pay lists.

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "hr/administration_module.h"
#include "payroll/stored_pay.h"
#include "payroll/sums/charged_amounts.h"
#include "payroll/system_fields/field_ids.h"
#include "support/zloty.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

DayRange monthsOf2024(int first, int last) { return wholeMonths(first, 2024, last, 2024); }

} // namespace

// One set of stored columns is asked by code, by component, by card month and by payment date, and
// then through the tables' current position.
TEST_F(StoredPay, AddTheColumnsThatHaveTheCode) {
    const int pay = define(u"Zasadnicza", 1), bonus = define(u"Premia", 2);
    // The card month is the one given, and payment falls in the next, as the sums below show:
    // February's list is found by its payment in March.
    const int january = storeList(1), february = storeList(2);
    const int first =
        storePosition(january, {{.slot = 1, .id = pay, .WW = 1000}, {.slot = 2, .id = pay, .WW = 50}});
    // What was removed from the list stays stored, and was not paid.
    storePosition(february, {{.slot = 1, .id = pay, .WW = 2000},
                             {.slot = 2, .id = bonus, .WW = 7},
                             {.slot = 3, .id = pay, .WW = 9}});

    const ComponentCondition enters = {kodWPU, warEqual, 1};
    // January gives 1000 + 50 and February 2000. The 7 belongs to a component with code 2, and the
    // 9 was removed.
    EXPECT_EQ(
        sum(LDM->pzlstSumaSklWgKoduIKartoteki(enters, 0, employment, monthsOf2024(1, 2), ssklWszystkie)),
        3050);
    // The second argument is a list to leave out; 0 leaves out none. Without February's list,
    // January's 1050 remains.
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduIKartoteki(enters, february, employment, monthsOf2024(1, 2),
                                                    ssklWszystkie)),
              1050);
    EXPECT_EQ(
        sum(LDM->pzlstSumaSklWgKoduIDatyWyplaty(enters, 0, employment, monthsOf2024(3, 3), ssklWszystkie)),
        2000);
    // One component stands for its first column only.
    PositionIdentity position;
    // Only the employment is filled in, so no list or position of its own is taken out of the sum.
    position.IZatrudnienie = employment;
    // 1000 + 2000: January's second column of the same component, 50, counts when asked by code
    // but not here.
    EXPECT_EQ(sum(LDM->sumOfStored({StoredSum::Value::computed, StoredSum::Basis::card,
                                    StoredSum::Scope::employment, pay, day(2024, 1, 1), day(2024, 2, 29)},
                                   position)),
              3000);
    EXPECT_EQ(
        sum(LDM->pzlstSumaSklWgISklIKartoteki(pay, february, employment, monthsOf2024(1, 2), ssklWszystkie)),
        1000);
    // This variant goes by employee, and its second argument is a position, not a list. Leaving
    // out January's position leaves the 2000 paid in March.
    EXPECT_EQ(
        sum(LDM->pzlstSumaSklWgISklIDatyWyplatyPrac(pay, first, employee, monthsOf2024(1, 3), ssklWszystkie)),
        2000);

    // The query writes past the open tables, so both are reopened before anything is located in
    // them.
    ExecQuery(u"UPDATE Lista SET X_ISkl01=%1, X_ISkl02=%1 WHERE X_I=%2"_s.arg(pay).arg(january), false, 60);
    for (RADOTable *table : {&*LDM->TmpListaT, &*LDM->TmpPozListT})
        table->Reopen();
    // The questions that follow take no key: they answer for the list and the position on which
    // these tables stand, so both must be located first.
    LDM->TmpListaT->Locate(u"X_I"_s, january);
    ASSERT_TRUE(LDM->TmpPozListT->Locate(u"X_I"_s, first));
    EXPECT_TRUE(LDM->pzlstJestSklWgKodu(enters, ssklWszystkie));
    // By code both columns count, 1000 + 50; the two questions by component after it stop at the
    // first column.
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKodu(enters, ssklWszystkie)), 1050);
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgI(pay, ssklWszystkie)), 1000);
    EXPECT_EQ(sum(LDM->pzlstWartoscSkladnika(pay)), 1000);
    EXPECT_EQ(sum(LDM->pzlstWartoscPola(SysField::TWynagUrlWyp)), 0);

    // With PrzyznMode on, only components in SklPrzyzn may count. The set is empty, so the sum is
    // 0 even with a condition that names no code.
    LDM->SklPrzyzn = {};
    const QScopedValueRollback onlyGranted(LDM->PrzyznMode, true);
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduIKartoteki({}, 0, employment, monthsOf2024(1, 2), ssklWszystkie)),
              0);
}

// February was stored as 1700 because 300.00 of January's pay was taken back in it. By card month,
// January becomes 2000 - 300 = 1700 and February 1700 + 300 = 2000. The two together stay 3700,
// since the amount only moves between them.
TEST_F(StoredPay, OfCardMonthsGoByWhatEachHasEarned) {
    const int pay = define(u"Stawka", 1);
    storePosition(storeList(1), {{.slot = 1, .id = pay, .WW = 2000}});
    const int february = storePosition(storeList(2), {{.slot = 1, .id = pay, .WW = 1700}});
    // An entry holds the first day of the month it settles, as a day number, then the component
    // and the amount in hundredths: 30000 is 300.00.
    ExecQuery(u"UPDATE NPOZLIST SET X_Rozliczone='%1:%2:30000' WHERE X_I=%3"_s.arg(int(day(2024, 1, 1)))
                  .arg(pay)
                  .arg(february),
              false, 60);
    const ComponentCondition enters = {kodWPU, warEqual, 1};
    const auto earned = [&](int first, int last) {
        return sum(LDM->pzlstSumaSklWgKoduIKartoteki(enters, 0, employment, monthsOf2024(first, last),
                                                     ssklWszystkie));
    };
    EXPECT_EQ(earned(1, 1), 1700) << "February has taken 300.00 back";
    EXPECT_EQ(earned(2, 2), 2000);
    EXPECT_EQ(earned(1, 2), 3700);
    // With this flag the settlements aren't applied, and January stands as it was paid, 2000.
    const QScopedValueRollback asPaid(LDM->averaging.InPodstChorCount, true);
    EXPECT_EQ(earned(1, 1), 2000);
}

// For January the pay is the greater of 3000 and 3200, not their sum, and the bonus adds its own
// greatest value: 3200 + 100 = 3300. February then adds 3000, and March, which has no position,
// adds nothing.
TEST_F(StoredPay, OfNominalPayTakeTheGreatestOfEachComponentInAMonth) {
    const int pay = define(u"Zasadnicza", 4), bonus = define(u"Premia", 4);
    storePosition(storeList(1), {{.slot = 1, .id = pay, .NOM = 3000}});
    storePosition(storeList(1), {{.slot = 1, .id = pay, .NOM = 3200}, {.slot = 2, .id = bonus, .NOM = 100}});
    storePosition(storeList(2), {{.slot = 1, .id = pay, .NOM = 3000}});
    const auto nominal = [&](int last) {
        return sum(LDM->pzlstSumaSklWgKoduIKartotekiNominalne({kodWPU, warEqual, 4}, employment,
                                                              monthsOf2024(1, last), false));
    };
    EXPECT_EQ(nominal(1), 3300);
    EXPECT_EQ(nominal(3), 6300);
    // January is now left out of the span of two months, so only February's 3000 remains.
    LDM->averaging.arrOffMonth = {{.M = 1, .Y = 2024}};
    EXPECT_EQ(nominal(2), 3000);
}

// An hourly job and a salaried one of the same employment stand on one list, and each is corrected by itself.
TEST_F(StoredPay, OfNominalPayTakeWhatACorrectionHasPutRight) {
    const int pay = define(u"Zasadnicza", 4), bonus = define(u"Premia", 4);
    // X_NZatr tells the two jobs apart. A bonus that isn't given gets no column at all, which is
    // not the same as a bonus of zero.
    const auto store = [&](int list, int number, double ofPay, std::optional<double> ofBonus = {}) {
        std::vector<ComponentValue> values = {{.slot = 1, .id = pay, .NOM = ofPay}};
        if (ofBonus)
            values.push_back({.slot = 2, .id = bonus, .NOM = *ofBonus});
        storePosition(list, values, {}, {{u"X_NZatr"_s, number}});
    };
    const auto nominal = [&] {
        return sum(LDM->pzlstSumaSklWgKoduIKartotekiNominalne({kodWPU, warEqual, 4}, employment,
                                                              monthsOf2024(1, 1), false));
    };
    const int list = storeList(1);
    store(list, 0, 3000, 500);
    store(list, 1, 2000);
    // The greater pay of the two jobs, 3000, and the only bonus, 500.
    EXPECT_EQ(nominal(), 3500);
    const int correction = storeList(1, {{u"Korekta2"_s, true}, {u"X_IKorLista2"_s, list}});
    store(correction, 0, 1000, 200);
    // Job 0 now has 1000 and 200, but job 1 still has its 2000, so the sum is 2000 + 200.
    EXPECT_EQ(nominal(), 2200) << "the other position is as it was";
    store(correction, 1, 700);
    // Job 1 has dropped to 700, so job 0's 1000 is the greater again, with the bonus of 200.
    EXPECT_EQ(nominal(), 1200);
    // This list corrects the correction, not the first list, so the links have to be followed
    // through more than one step.
    const int second = storeList(1, {{u"Korekta2"_s, true}, {u"X_IKorLista2"_s, correction}});
    store(second, 0, 900); // the bonus has left the definition
    // The pay is the greater of 900 and 700. The bonus has no column in the last list and keeps
    // the 200 of the correction before it: values are replaced by component, not by whole
    // position.
    EXPECT_EQ(nominal(), 1100);
}

// The question about one position reads the stored row, unless that position is the one being
// computed; then it takes the nominal value held by the compiler.
TEST_F(StoredPay, NominalPayOfOnePositionIsItsOwnOrTheOneBeingComputed) {
    const int pay = define(u"Zasadnicza", 4), other = define(u"Premia", 5);
    const int list = storeList(1, {{u"X_ISkl01"_s, pay}, {u"X_ISkl02"_s, other}});
    const int position = storePosition(
        list, {{.slot = 1, .id = pay, .WW = 1, .NOM = 3000}, {.slot = 2, .id = other, .NOM = 70}});
    for (RADOTable *table : {&*LDM->TmpListaT, &*LDM->TmpPozListT})
        table->Reopen();
    LDM->TmpListaT->Locate(u"X_I"_s, list);
    ASSERT_TRUE(LDM->TmpPozListT->Locate(u"X_I"_s, position));

    const ComponentCondition enters = {kodWPU, warEqual, 4};
    // The map is compared whole at the end, so entries left from earlier questions would break
    // that comparison.
    LDM->arrSklNom.clear();
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduNomin(enters)), 3000);

    Compiler.Reset();
    // The compiler is global, so what is loaded here must be gone before the next test, even if
    // this one stops early.
    const Finally nothingLoaded([] { Compiler.Reset(); });
    Compiler.AddSkladnik(pay, 0, 0, 0, {});
    // The nominal value differs from the stored 3000, so each answer shows where it was read.
    // Components are counted from 1 here.
    Compiler.componentAt(1).SkladnikNom = 2900;
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduZarrPPNom(enters, ssklWszystkie)), 2900);
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduNomin(enters)), 3000) << "nothing is being computed";
    const QScopedValueRollback computing(LDM->lstCompiling, true);
    // The flag and the position's key now both say that this very position is being computed, and
    // the answer changes from 3000 to 2900.
    const QScopedValueRollback at(Compiler.Source.IPozListy, position);
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduNomin(enters)), 2900);
    // The map keeps the stored 3000 although the last answer was 2900: a value taken from the
    // compiler doesn't replace it.
    EXPECT_EQ(LDM->arrSklNom, (std::map<int, Money>{{pay, Money::fromInteger(3000)}}));
}

// A month's charges are settled once, over all positions but this one and but what the list corrects.
TEST_F(StoredPay, OfChargesGoByEachLawsDate) {
    // The first list has a separate date for ZUS in March, while its ordinary payment falls in
    // February. The other list has no such date and counts in February under both laws.
    const int list = storeList(1, {{u"Data_wyplaty_ZUS"_s, date(2024, 3, 10)}}), corrected = storeList(1);
    const SqlParameters charges = {{u"PodstWymER"_s, 100.5}, {u"UlgaPodat"_s, 20}, {u"PodstWymZdr"_s, 90}};
    const int first = storePosition(list, {}, {}, charges);
    storePosition(list, {}, {}, charges);
    storePosition(corrected, {}, {}, charges);
    // The position called first is the one asking, so its own charges never enter these sums.
    const auto charged = [&](int field, int month) {
        return sum(LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(field, first, employee,
                                                               monthsOf2024(month, month), {}));
    };
    // In February only the corrected list counts, and in March only the second position of the
    // other one; each has 100.5.
    EXPECT_EQ(charged(SysField::TPodstWymER, 2), 100.5);
    EXPECT_EQ(charged(SysField::TPodstWymER, 3), 100.5);
    // Tax relief goes by the ordinary payment date, so both remaining positions fall in February:
    // 20 + 20.
    EXPECT_EQ(charged(SysField::TUlgaPodat, 2), 40);
    EXPECT_EQ(charged(SysField::TPodstWymZdr, 2), 0); // no definition says that it is insured
    const QScopedValueRollback replaces(GlobalIKorListy2, corrected);
    // Positions of the list that is being replaced drop out, which leaves the 20 of the second
    // position.
    EXPECT_EQ(charged(SysField::TUlgaPodat, 2), 20);
}

// Insured pay of a contract, for the base of sick pay: 4,000, of which a correction has taken 900 back.
TEST_F(StoredPay, OfInsuredContractsCountWhatWasTakenBack) {
    constexpr int contract = 7;
    // The second amount is the sickness contribution, which decides whether the position counts as
    // insured.
    const auto pay = [=, this](int list, double bonus, double sicknessInsurance) {
        storePosition(list, {},
                      {{SysField::TKwUmZlecPremia, bonus}, {SysField::TSklPracZUS_C, sicknessInsurance}},
                      {{u"X_IUmowa"_s, contract}});
    };
    const int paid = storeList(8);
    pay(paid, 4000, 98);
    // Both amounts are negative and still count, as the contribution isn't zero. A test for more
    // than zero would drop this row and give 4000.
    pay(storeList(8, {{u"X_IKorLista2"_s, paid}}), -900, -22.05);
    pay(storeList(8), 300, 0);
    // 4000 - 900 = 3100; the 300 has no sickness contribution and stays out.
    EXPECT_EQ(sum(LDM->pzlstSumaPolaWgNumeruIKartotekiIUmowyWhereGtZero(SysField::TKwUmZlecPremia,
                                                                        SysField::TSklPracZUS_C, {contract},
                                                                        employment, monthsOf2024(8, 8))),
              3100);
}

TEST_F(StoredPay, CountsAMonthFromItsFirstDayToItsLast) {
    // The reliefs are 1, 10, 100 and 1000, so the digits of the sum tell which dates were taken:
    // 110 is 1 and 29 February, without the days just before and after.
    int relief = 1;
    for (const Variant &paid : {date(2024, 1, 31), date(2024, 2, 1), date(2024, 2, 29), date(2024, 3, 1)}) {
        storePosition(insert(u"Lista"_s, {{u"Data_wyplaty"_s, paid}}), {}, {}, {{u"UlgaPodat"_s, relief}});
        relief *= 10;
    }
    EXPECT_EQ(sum(LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(SysField::TUlgaPodat, 0, employee,
                                                              monthsOf2024(2, 2), {})),
              110);
}

// Employees and employments are numbered each by themselves.
TEST_F(StoredPay, OfAnEmploymentAreFoundUnderAnyNumber) {
    // With equal numbers, a query that confused the two keys would still find the rows. The change
    // comes before the first position is stored.
    employment = employee + 5;
    const int list = storeList(1);
    PositionIdentity position;
    position.ILista = list, position.IPracownik = employee, position.IZatrudnienie = employment;
    // Amounts of 1, 20 and 300 show in the total which positions were added: its own, another on
    // the same list, and one on another list.
    position.IPozListy = storePosition(list, {}, {{SysField::TDoWyplaty, 1}});
    storePosition(list, {}, {{SysField::TDoWyplaty, 20}});
    storePosition(storeList(1), {}, {{SysField::TDoWyplaty, 300}});

    using Positions = WantedSum::Positions;
    Money earned, paid, paidElsewhere;
    // The result is written through the pointer, so the amounts must outlive the call that adds
    // the sums.
    const auto wanted = [](Positions positions, int month, Money &into) {
        const DayRange days = monthsOf2024(month, month);
        return WantedSum{positions, SysField::TDoWyplaty, days.from, days.to, {}, &into};
    };
    const WantedSum sums[] = {wanted(Positions::inWagePeriod, 1, earned), wanted(Positions::paid, 2, paid),
                              wanted(Positions::paidOnOtherLists, 2, paidElsewhere)};
    // One call fills all three. The position's own 1 is left out of each, so the wage period and
    // the payments give 20 + 300, and other lists only 300.
    LDM->addSumsOfOtherPositions(sums, position);
    EXPECT_EQ(sum(earned), 320);
    EXPECT_EQ(sum(paid), 320);
    EXPECT_EQ(sum(paidElsewhere), 300);
}

TEST_F(StoredPay, OfExemptIncomeTellWhatWouldHaveBeenTaxedByTheScale) {
    storePosition(storeList(1), {}, {},
                  {{u"ObnPodstOpodat26"_s, 500}}); // a mandate, which has a rate of its own
    // A taxed base stands beside the exempt one here, and only this position counts for
    // exemptByScale: 3000. The plain column adds both, 3000 + 500.
    storePosition(storeList(1), {}, {}, {{u"ObnPodstOpodat26"_s, 3000}, {u"PodstOpodat"_s, 4000}});
    const auto exempt = [&](int column) {
        return sum(LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(column, 0, employee, monthsOf2024(1, 12), {}));
    };
    EXPECT_EQ(exempt(StoredColumn::exemptByScale), 3000);
    EXPECT_EQ(exempt(SysField::TObnPodstOpodat26), 3500);
}

// The lists are paid in February and March, and the date of joining is compared with payment. The
// contribution bases stored beside TPodstPPK don't show in the sums.
TEST_F(StoredPay, OfTheCapitalPlansBaseBeginWithTheLastTimeOfJoining) {
    storePosition(storeList(1), {}, {{SysField::TPodstPPK, 70}}, {{u"PodstWymER"_s, 100}});
    storePosition(storeList(2), {}, {{SysField::TPodstPPK, 400}},
                  {{u"PodstWymER"_s, 300}, {u"PodstWymCW"_s, 350}});
    const auto base = [&] {
        return sum(LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(SysField::TPodstPPK, 0, employee,
                                                               monthsOf2024(1, 12), {}));
    };
    // Without a row of joining there is no base, although both positions have one stored.
    EXPECT_EQ(base(), 0);
    insert(u"PPK"_s, {{u"X_IPracownik"_s, employee}, {u"Data"_s, date(2024, 1, 1)}});
    // Joined on 1 January, so both payments count: 70 + 400.
    EXPECT_EQ(base(), 470);
    insert(u"PPK"_s, {{u"X_IPracownik"_s, employee}, {u"Rodzaj"_s, 0}, {u"Data"_s, date(2024, 3, 1)}});
    // The later row moves the start to 1 March. February's 70 drops out, even though it was paid
    // under the earlier joining.
    EXPECT_EQ(base(), 400);
}

// The rates are found from what the position was charged: 97.6, 15 and 24.5 of a base of 1000 are
// 9.76, 1.5 and 2.45 percent, together 13.71. Of 500 that is 68.55, for the component and for the
// field alike.
TEST_F(StoredPay, OfContributionsUseTheRateOfEachPosition) {
    const int pay = define(u"Zasadnicza", 1);
    storePosition(storeList(1), {{.slot = 1, .id = pay, .WW = 500}},
                  {{SysField::TPodstWymCW, 1000},
                   {SysField::TSklPracZUS_E, 97.6},
                   {SysField::TSklPracZUS_R, 15},
                   {SysField::TSklPracZUS_C, 24.5},
                   {SysField::TWynagUrlWyp, 500}});
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduIKartotekiZUSPrac({kodWPU, warEqual, 1}, 0, employment,
                                                           monthsOf2024(1, 1))),
              68.55);
    EXPECT_EQ(sum(LDM->pzlstSumaPolaWgNumeruIKartotekiZUSPrac(SysField::TWynagUrlWyp, employment,
                                                              monthsOf2024(1, 1))),
              68.55);
    // Of a base that the yearly limit has taken away, the rates of the month are left.
    const ContributionRates rates = {.pension = 9.76, .disability = 1.5, .sickness = 2.45};
    // With nothing charged there is no base to divide by, so the rates passed in are added up:
    // 9.76 + 1.5 + 2.45.
    EXPECT_DOUBLE_EQ(ChargedContributions{}.rate(rates), 13.71);
}

// By today's formulas, and for the days of then.
TEST_F(StoredPay, AtCurrentRatesIsComputedAnew) {
    PDM->UmPracaBeforeInsert(tuUmowa);
    add(*PDM->UmPracaT, {{u"Data_zawarcia_umowy", day(2020, 1, 1)}});
    const int pay = define(u"Zasadnicza", 3), other = define(u"Premia", 1);
    MmDM->SkladnikT->Locate(u"X_I"_s, pay);
    change(*MmDM->SkladnikT, {{u"Definicja", u"dni(0,0,0)*10+zas()+kng(1)+zfss(0)"_s}});
    // The list's period runs from the first day of the month to its last, so the formula gets 31
    // days for January and 29 for February 2024.
    const auto listOf = [](int month, int component, SqlParameters further = {}) {
        further.insert(further.end(), {{u"KpOd"_s, day(2024, month, 1)},
                                       {u"KpDo"_s, addMonths(day(2024, month, 1), 1) - 1},
                                       {u"X_ISkl01"_s, component},
                                       {u"X_Indeks"_s, QByteArray("\1\0", 2)}});
        return storeList(month, further);
    };
    const int january = storePosition(listOf(1, pay), {{.slot = 1, .id = pay, .WW = 7}});
    storePosition(listOf(2, pay), {{.slot = 1, .id = pay, .WW = 7}});
    // A list marked Korekta isn't computed again, or February would count twice. The next list
    // holds a component with code 1 and doesn't meet the condition.
    storePosition(listOf(2, pay, {{u"Korekta"_s, true}}), {{.slot = 1, .id = pay, .WW = 7}});
    storePosition(listOf(2, other), {{.slot = 1, .id = other, .WW = 7}});
    // Both values are marks: computing other positions must leave them as they were, which is
    // checked after the sum.
    LDM->IAngazForUrl = 5;
    GlobalIKorListy2 = 99;
    ZDM->arrKartZasBufor = {
        {.WYPL_NA_KOL_L = true, .RIP_ZASILKU = BenefitKind::sickness80, ._DO = day(2024, 1, 5)}};
    // This award was already paid with January's position, so it belongs to that month and adds
    // 40.
    insert(u"Nagrody"_s, {{u"X_IPracownik"_s, employee},
                          {u"Rodzaj"_s, 1},
                          {u"Rodzaj_Kary_Nagr"_s, 0},
                          {u"Kwota"_s, 40},
                          {u"WYPL_NA_KOL_L"_s, true},
                          {u"X_I_POZ_LISTY"_s, january}});
    // An amount this large would show at once if an unpaid entry were drawn into a month computed
    // anew.
    const claims::PaidEntry unpaid = {.KWOTA = zl(5000), .RODZAJ = 1, .WKL = true};
    BDM->arrNagrBufor = {{unpaid, 0}};
    BDM->arrZFSSBufor = {{unpaid, 1}};
    // 31 days at 10 and the award of 40 for January, then 29 days at 10 for February.
    EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduIKartotekiIAktStawek({kodWPU, warEqual, 3}, 0, employment,
                                                              monthsOf2024(1, 2), ssklWszystkie)),
              310 + 40 + 290);
    EXPECT_EQ(LDM->IAngazForUrl, 5);
    // Reads the mark and sets the global back to 0 in one step, so that later tests don't start
    // with a list to leave out.
    EXPECT_EQ(std::exchange(GlobalIKorListy2, 0), 99);
    // What nobody has paid yet is the current position's to pay.
    EXPECT_FALSE(ZDM->arrKartZasBufor.front().CHANGED || BDM->arrNagrBufor.front().CHANGED ||
                 BDM->arrZFSSBufor.front().CHANGED);
}

// 10.00 for each day of January, whatever was paid and corrected then.
TEST_F(StoredPay, AtCurrentRatesCountACorrectedMonthOnce) {
    PDM->UmPracaBeforeInsert(tuUmowa);
    add(*PDM->UmPracaT, {{u"Data_zawarcia_umowy", day(2020, 1, 1)}});
    const int pay = define(u"Zasadnicza", 3);
    MmDM->SkladnikT->Locate(u"X_I"_s, pay);
    change(*MmDM->SkladnikT, {{u"Definicja", u"dni(0,0,0)*10"_s}});
    // With corrected at 0 the list is an ordinary one; otherwise it corrects the list with that
    // number.
    const auto store = [&](int corrected, double paid) {
        const int list = storeList(1, {{u"KpOd"_s, day(2024, 1, 1)},
                                       {u"KpDo"_s, day(2024, 1, 31)},
                                       {u"X_ISkl01"_s, pay},
                                       {u"X_Indeks"_s, QByteArray("\1\0", 2)},
                                       {u"Korekta2"_s, corrected != 0},
                                       {u"X_IKorLista2"_s, corrected}});
        storePosition(list, {{.slot = 1, .id = pay, .WW = paid}}, {}, {{u"X_NZatr"_s, 0}});
        return list;
    };
    int list = 0;
    // Each round corrects the list of the round before, so up to three lists stand for January.
    // The answer stays 31 * 10 = 310, not 620 or 930, and neither the paid amounts nor their sign
    // change it.
    for (const double paid : {200, 50, -20}) {
        list = store(list, paid);
        EXPECT_EQ(sum(LDM->pzlstSumaSklWgKoduIKartotekiIAktStawek({kodWPU, warEqual, 3}, 0, employment,
                                                                  monthsOf2024(1, 1), ssklWszystkie)),
                  310)
            << paid;
    }
}

// The same question is asked before and after storing. An answer of 0 remembered from the first
// time would hide the new 10.
TEST_F(StoredPay, OutsideAComputationSeeWhatWasJustStored) {
    const int list = storeList(1);
    const auto paid = [&] {
        return sum(
            LDM->pzlstSumaPolaWgNumeruIDatyWyplaty(SysField::TDoWyplaty, 0, employment, monthsOf2024(1, 12)));
    };
    EXPECT_EQ(paid(), 0);
    EXPECT_FALSE(LDM->pzlstCheck());
    storePosition(list, {}, {{SysField::TDoWyplaty, 10}});
    EXPECT_EQ(paid(), 10);
    EXPECT_TRUE(LDM->pzlstCheck());
}

// The three lists that follow point to the first one, by X_IKorLista or by X_IKorLista2, and each
// check follows its own link. A later list counts only if this employment has a position on it.
TEST_F(StoredPay, FindALaterListBehindTheFirst) {
    const int list = storeList(1);
    storeList(2, {{u"X_IKorLista"_s, list}}); // without a position of his
    const int second = storeList(3, {{u"X_IKorLista"_s, list}}),
              correction = storeList(4, {{u"X_IKorLista2"_s, list}});
    storePosition(correction, {});
    // Neither list linked by X_IKorLista has a position yet, so only the correction is found, and
    // the combined check needs just one of the two.
    EXPECT_FALSE(LDM->CheckWyrList(list, employment));
    EXPECT_TRUE(LDM->CheckKorList(list, employment));
    EXPECT_TRUE(LDM->CheckKorOrWyrList(list, employment));
    storePosition(second, {});
    // The empty list from February comes first, so the search must go past it to reach this
    // position.
    EXPECT_TRUE(LDM->CheckWyrList(list, employment));
    EXPECT_FALSE(LDM->CheckWyrList(list, employment + 1));
    EXPECT_FALSE(LDM->CheckKorOrWyrList(0, employment)); // nothing corrects a list that isn't there
}
