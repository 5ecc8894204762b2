/*
 * Tests seniority rates, first as plain arithmetic on bands and then through the rate table and
 * the employment history. A band holds a first year, a last year where 0 means no end, a
 * percentage, and a step in years where 0 means a flat rate. The fixture appends a definition for
 * each query and asks for it by position, so rates pile up within a test. Formulas name a rate by
 * the same position, which is why deleting one can be refused.
 */
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/field_ids.h"
#include "worktime/at_work.h"
#include "worktime/costs/seniority_bands.h"

using namespace Qt::StringLiterals;

namespace {

TEST(SeniorityBand, GivesAFlatYearlyOrSteppedRateOnTopOfTheEarlierBands) {
    const SeniorityBands yearly = {{{5, 0, 1, 1}}}, afterFlat = {{{2, 4, 3, 0}, {5, 0, 1, 1}}},
                         jubilee = {{{20, 0, 100, 5}}},
                         afterSteps = {{{1, 2, 50, 0}, {3, 8, 2, 3}, {9, 10, 1, 1}, {11, 0, 7, 0}}};
    // Steps add up: afterFlat at 7 gives 3 from the flat band and 3 for years 5 to 7. The jubilee
    // pays in a step year, so 24 gives 0 unless continuous, which holds 100 until 25 brings 200.
    // In afterSteps year 6 is 50 + 2 * 2, while the flat band from 11 stands alone at 7.
    const struct {
        const SeniorityBands &bands;
        int years;
        double rate;
        bool continuous = false;
    } cases[] = {{yearly, 4, 0},     {yearly, 5, 1},      {yearly, 24, 20},     {afterFlat, 4, 3},
                 {afterFlat, 7, 6},  {jubilee, 20, 100},  {jubilee, 24, 0},     {jubilee, 24, 100, true},
                 {jubilee, 25, 200}, {afterSteps, 6, 54}, {afterSteps, 10, 56}, {afterSteps, 11, 7}};
    for (const auto &each : cases)
        EXPECT_EQ(rateOfSeniority(each.bands, each.years, each.continuous), each.rate) << &each - cases;
}

// Every year of seniority gives one percent, unless a test says otherwise.
class RatesOfSeniority : public AtWork {
protected:
    // The new row is the last, so RecordCount is its number. GetStaz takes the later date before
    // the earlier one.
    static double rate(Values definition, int year = 2024, int month = 6) {
        add(*dtmTabele->tblStaze, {{u"OD1", 1}, {u"PROCENT1", 1}, {u"CO_ILE1", 1}});
        change(*dtmTabele->tblStaze, definition);
        const CardMonth period = {year, month};
        return dtmTabele->GetStaz(dtmTabele->tblStaze->RecordCount(), period.last(), period.first());
    }
};

TEST_F(RatesOfSeniority, StayWhileAFormulaNamesThem) {
    for (int count = 0; count < 3; ++count)
        rate({});
    add(*MmDM->SkladnikT, {{u"Nazwa", u"Staż"}, {u"Kod_RSK", 1}, {u"Definicja", u"staz(2)*10"}});
    RADOTable &rates = *dtmTabele->tblStaze;
    rates.First();
    EXPECT_NE(refusalOf([&] { rates.Delete(); }), u"") << "the second would become the first";
    rates.Last();
    // The third rate is not named and nothing follows it, so it can go. The second is then the
    // last, but staz(2) still names it.
    EXPECT_EQ(refusalOf([&] { rates.Delete(); }), u"");
    EXPECT_NE(refusalOf([&] { rates.Delete(); }), u"");

    change(*MmDM->SkladnikT, {{u"Definicja", u"10"_s}});
    MmDM->PolaSysT->Reopen();
    MmDM->PolaSysT->Locate(u"X_I"_s, int(SysField::TPoleDzielace1));
    change(*MmDM->PolaSysT, {{u"Definicja", u"stla(1,2)"_s}});
    EXPECT_NE(refusalOf([&] { rates.Delete(); }), u"") << "a system field's names it";
    change(*MmDM->PolaSysT, {{u"Definicja", u""_s}});
    EXPECT_EQ(refusalOf([&] { rates.Delete(); }), u"");
}

TEST_F(RatesOfSeniority, CountTheKindAndTheEmploymentsThatTheyName) {
    // While there are no rates, number 3 gives 0; once some exist, number 99 throws, as checked
    // further down.
    EXPECT_EQ(dtmTabele->GetStaz(3, day(2024, 6, 30), day(2024, 6, 1)), 0);
    // Four and a half years here, all in the trade, and ten years before outside it.
    setEmployment({{u"Zaliczyc_do_stazu", true}, {u"Zaliczyc_do_stazu_branz", true}});
    add(*PDM->HistoriaT, {{u"Od", day(2000, 1, 1)},
                          {u"Do", day(2009, 12, 31)},
                          {u"Zaliczyc_do_stazu", true},
                          {u"Zaliczyc_do_stazu_branz", false}});
    const Variant older;
    // RODZAJ 0 takes the 4 whole years here, 1 the earlier 10 and 2 both. CO 4 takes what is
    // outside the trade: nothing of the present employment, 10 years of the earlier one. A null CO
    // counts as 0.
    const struct {
        Variant CO;
        int RODZAJ;
        double rate;
    } cases[] = {{0, 0, 4}, {0, 1, 10}, {0, 2, 14},    {1, 2, 4},      {4, 2, 10},    {4, 0, 0},
                 {6, 2, 0}, {0, 3, 0},  {older, 0, 4}, {older, 1, 10}, {older, 2, 14}};
    for (const auto &each : cases)
        EXPECT_EQ(rate({{u"CO", each.CO}, {u"RODZAJ", each.RODZAJ}}), each.rate) << &each - cases;
    // From 2005 the earlier employment leaves 5 years, which with 4.5 here make 9 whole ones. Up
    // to the middle of 2021 it is 10 + 1.5, so 11.
    EXPECT_EQ(rate({{u"OD_DATY", day(2005, 1, 1)}}), 9);
    EXPECT_EQ(rate({{u"DO_DATY", day(2021, 6, 30)}}), 11);
    EXPECT_EQ(dtmTabele->tblStaze[u"RODZAJ"].Text(), u"wszystko");
    EXPECT_EQ(reported(), u"");
    EXPECT_THROW(dtmTabele->GetStaz(99, day(2024, 6, 30), day(2024, 6, 1)), Exception);

    // A missing start date is reported and gives 0 instead of an exception.
    sql(u"UPDATE HISTORIA SET Od=NULL"_s);
    EXPECT_EQ(rate({}), 0);
    EXPECT_NE(reported(), u"");
}

TEST_F(RatesOfSeniority, AreProratedAroundTheAnniversary) {
    // The fourth year is complete with 11 July 2024.
    setEmployment({{u"Od", day(2020, 7, 12)}, {u"Zaliczyc_do_stazu", true}});
    EXPECT_EQ(rate({{u"JAK", 0}}, 2024, 7), 4);
    EXPECT_EQ(rate({{u"JAK", 1}}, 2024, 7), 3);
    // The higher rate holds from the 12th, for 20 of the 31 days of July.
    EXPECT_DOUBLE_EQ(rate({{u"JAK", 2}}, 2024, 7), 3 + 20.0 / 31);
    EXPECT_DOUBLE_EQ(rate({{u"JAK", 3}, {u"RODZAJ", 0}}, 2024, 7), 3.0 / 3 + 4.0 * 2 / 3);
    EXPECT_EQ(rate({{u"JAK", 3}}, 2024, 8), 4);
    // With SHARP the rate is paid in the month of the anniversary and not in the one after.
    EXPECT_EQ(rate({{u"SHARP", true}}, 2024, 7), 4);
    EXPECT_EQ(rate({{u"SHARP", true}}, 2024, 8), 0);
    setEmployment({{u"Zaliczyc_do_stazu_branz", false}});
    EXPECT_EQ(rate({{u"JAK", 2}, {u"CO", 4}}, 2024, 7), 4) << "a difference has no anniversary";

    const int terms =
        putContract(day(2021, 1, 1), day(2021, 1, 31), 1, {{u"Staz_off", true}, {u"Status", 2}});
    EXPECT_DOUBLE_EQ(rate({{u"JAK", 2}}, 2024, 7), 3 + 20.0 / 31) << "rejected terms change nothing";
    sql(u"UPDATE UMPRACA SET Status=0 WHERE X_I=%1"_s.arg(terms));
    // With January 2021 not counted, the fourth year is complete a month later, with 11 August.
    // July stays at 3, and August has 20 of its 31 days at the higher rate.
    EXPECT_EQ(rate({{u"JAK", 2}}, 2024, 7), 3);
    EXPECT_DOUBLE_EQ(rate({{u"JAK", 2}}, 2024, 8), 3 + 20.0 / 31)
        << "a month that is switched off puts it off";
}

TEST_F(RatesOfSeniority, AreTheCompanysOwnByTheSetting) {
    EXPECT_EQ(rate({{u"PROCENT1", 2}}), 8);
    DM->WriteProgramIniBool(u"Definicje plac"_s, u"StLocal"_s, true);
    ASSERT_TRUE(RApi::ConnectDaneX(1));
    ASSERT_NE(RApi::OpenTable(u"PRACOWNICY"_s, false), 0);
    // The company's own table starts empty, so the rate added before is not found. A new one of 3
    // percent then gives 4 * 3 = 12.
    EXPECT_EQ(dtmTabele->GetStaz(1, day(2024, 6, 30), day(2024, 6, 1)), 0);
    EXPECT_EQ(rate({{u"PROCENT1", 3}}), 12);
    EXPECT_EQ(stored(u"SELECT PROCENT1 FROM Staze"_s), QStringList{u"3"_s});
}

} // namespace
