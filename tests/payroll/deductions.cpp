// What is left of the pay for savings, bailiffs, loans and other deductions.

#include "benefits/benefits_module.h"
#include "foundation/rx_memory_data.h"
#include "payroll/field_position.h"
#include "payroll/pay_list.h"
#include "payroll/stored_pay.h"
#include "payroll/system_fields/deductions/deductible_pay.h"

#include <QScopedValueRollback>

using namespace SysField;
using namespace Qt::StringLiterals;

class DeductionsOfPosition : public FieldPosition {};

TEST_F(DeductionsOfPosition, EachTakesFromWhatTheEarlierOnesLeave) {
    begin(day(2025, 10, 31));
    putPay({{1000, {.WRW = 1}}, {50, {.WRP = 1}}});
    put({{TPodatDoch, 100},      {TKasaChor, 80},      {TSklPracZUS, 130},   {TDoplPodatUbRok, 20},
         {TNadplPodatUbRok, 10}, {TPPKPracPodst, 20},  {TPPKPracDodat, 5},   {TKZPWklad, 33},
         {TKomornikGlob, 60},    {TKomornik, 40},      {TKZPRata, 30},       {TPozMieszk, 25},
         {TInnePoz, 15},         {TPotracenie1, 11},   {TPotracenie2, 12},   {TPotracenie3, 13},
         {TPotracenie4, 14},     {TPotracenie10, 100}, {TPotracenie14, 300}, {TPotracenie15, 7}});
    EXPECT_EQ(KwotaNetto(Compiler).toDouble(), 655);
    const struct {
        int field;
        double left;
    } cases[] = {{TKomornik, 655},     {TKZPRata, 505},      {TPozMieszk, 475},   {TInnePoz, 450},
                 {TPotracenie1, 435},  {TPotracenie4, 399},  {TPotracenie5, 385}, {TPotracenie10, 385},
                 {TPotracenie11, 285}, {TPotracenie15, -15}, {TKZPWklad, -22},    {TMieszkWklad, -55}};
    for (const auto &[field, left] : cases)
        EXPECT_EQ(payLeftFor(Compiler, field).toDouble(), left) << field;
}

TEST_F(DeductionsOfPosition, BenefitsAloneHaveTheTaxReliefToThemselves) {
    const auto netOfBenefits = [&](double pay) {
        begin(day(2025, 10, 31));
        putPay({{pay, {.WRW = 1}}});
        put({{TZasOpodatZUSRazem, 4000}, {TDnZasOpInne, 9}, {TDnZasMac, 1}});
        const GarnishedPay garnished = payForGarnishments(Compiler);
        EXPECT_EQ(garnished.DnZas, 10);
        return garnished.ZasNettoRazem.toDouble();
    };
    EXPECT_EQ(netOfBenefits(0), 3820); // 12 % less 300.00
    EXPECT_EQ(netOfBenefits(100), 3520);
}

TEST_F(DeductionsOfPosition, WithoutEntriesNothingIsTaken) {
    begin(day(2025, 10, 31));
    for (const int field : {TKZPWklad, TKomornik, TKZPRata, TPotracenie15})
        EXPECT_EQ(computed(field, {{field, 50}}), 0) << field;
    EXPECT_EQ(computed(TKomornikGlob, {{TKomornikGlobZUS, 50}}), 0);
    EXPECT_EQ(computed(TKomornikGlobZUS), 0) << "the part of an earlier computation";
}

class GarnishedOnOtherLists : public StoredPay {
protected:
    void SetUp() override {
        StoredPay::SetUp();
        Compiler.Reset();
        Compiler.Cancel();
        TSourceData &s = Compiler.Source;
        s = {};
        s.IPracownik = employee, s.IZatrudnienie = employment;
        s.DataOd = day(2024, 4, 1), s.DataDo = day(2024, 4, 30);
        s.DataW = day(2024, 5, 31), s.YearW = 2024, s.MonthW = 5;
        LDM->forgetStoredPositions();
        definition = (*ParseSQL(u"INSERT INTO DEFLIST ([Nazwa],[X_NOPOTR]) VALUES ('Lista',0) "
                                u"SELECT CAST(SCOPE_IDENTITY() AS int) AS N"_s,
                                true, 60))[u"N"]
                         .AsInteger();
    }
    void store(SqlParameters dates, double gross) const {
        dates.emplace_back(u"X_IDefList"_s, definition);
        storePosition(storeList(4, std::move(dates)), {},
                      {{TPlacaBrutto, gross},
                       {TSklPracZUS, 100},
                       {TKasaChor, 50},
                       {TPodatDoch, 20},
                       {TPPKPracPodst, 10},
                       {TPPKPracDodat, 5},
                       {TZasOpodatZUSRazem, 300},
                       {TKomornikGlob, 200},
                       {TKomornikGlobZUS, 40}});
    }

    int definition = 0;
};

TEST_F(GarnishedOnOtherLists, CountByWagePeriodOrByPayment) {
    store({}, 1000);                                                          // paid on 10 May
    store({{u"Data_wyplaty"_s, date(2024, 4, 10)}}, 2000);                    // of April, paid in April
    store({{u"Od"_s, date(2024, 3, 1)}, {u"Do"_s, date(2024, 3, 31)}}, 4000); // of March, paid in May
    const GarnishedPay ofPeriod = payForGarnishments(Compiler);
    EXPECT_EQ(ofPeriod.KwotaNettoWOkresie.toDouble(), 3000 - 2 * 185);
    EXPECT_EQ(ofPeriod.ZasWOkresie.toDouble(), 600);
    EXPECT_EQ(ofPeriod.PotrKwotaWOkresie.toDouble(), 400);
    EXPECT_EQ(ofPeriod.PotrKwotaWOkresieZUS.toDouble(), 80);
    const QScopedValueRollback byPayment(MainVar::mainKomorWypl, true);
    EXPECT_EQ(payForGarnishments(Compiler).KwotaNettoWOkresie.toDouble(), 5000 - 2 * 185);
}

TEST_F(PayList, MayHoldTheNetPayForGarnishmentsInAComponent) {
    compute();
    EXPECT_EQ(payForGarnishments(Compiler).KwotaNetto.toDouble(), 5500);
    change(*LDM->DefListT, {{u"X_NiestNetto", true}, {u"X_NiestNettoISkladnik", bonus}});
    compute();
    EXPECT_EQ(payForGarnishments(Compiler).KwotaNetto.toDouble(), 500);
}

TEST_F(PayList, TakesWhatTheEmployeeOwes) {
    add(*ZDM->PotrcnT, {{u"DATA", day(2024, 1, 1)}, {u"KWOTA", 1000}, {u"IL_RAT", 12}, {u"N_PLAN", true}});
    add(*ZDM->WkladyT, {{u"DATA", day(2024, 1, 1)}, {u"WKLAD", 50}});
    add(*ZDM->KomorT, {{u"OD", day(2024, 1, 1)}, {u"KWOTA", 100'000}});
    change(*PDM->ZatrT, {{u"IKW", true}, {u"KwotaWolna", 3221.98}});
    const int definition =
        define(u"Potrącenia"_s, {basicPay, bonus},
               {TKZPRata, TKomornikGlob, TKZPWklad, TPlacaBrutto, TPlacaNetto}, {{u"X_NOKART", true}});
    const auto taken = [&] {
        compute();
        return std::tuple(Compiler.Sys(TKZPWklad), Compiler.Sys(TKomornikGlob), Compiler.Sys(TKZPRata),
                          Compiler.Sys(TPlacaNetto));
    };
    addList(day(2024, 4, 12), {{u"X_IDefList", definition}});
    enter();
    const auto first = std::tuple(50., 2278.02, 83.33, 5500 - 50 - 2278.02 - 83.33);
    EXPECT_EQ(taken(), first);
    EXPECT_EQ(taken(), first) << "computed again";
    EXPECT_EQ(stored(u"SELECT SALDO FROM POTRCN"_s), QStringList{u"916,67"_s});

    // Half of 11,000.00, less what the first list took.
    addList(day(2024, 4, 20), {{u"X_IDefList", definition}});
    enter();
    EXPECT_EQ(taken(), std::tuple(0., 3221.98, 0., 5500 - 3221.98)) << "savings and loans once a month";
    enter();
    EXPECT_EQ(taken(), std::tuple(0., 2750., 0., 2750.)) << "also where one list pays him twice";
}

TEST_F(PayList, ACorrectionTakesNothingOfWhatTheEmployeeHasGotAlready) {
    const int definition = define(u"Potrącenia"_s, {basicPay, bonus},
                                  {TKZPRata, TKomornikGlob, TKZPWklad, TPlacaBrutto}, {{u"X_NOKART", true}});
    const auto taken = [&](const Values &ofList) {
        addList(day(2024, 4, 20), ofList);
        enter();
        compute();
        return std::tuple(Compiler.Sys(TKomornikGlob), Compiler.Sys(TKZPRata), Compiler.Sys(TKZPWklad));
    };
    const auto corrected = [&] {
        return taken({{u"Korekta2", true}, {u"X_IKorLista2", LDM->ListaT[u"X_I"].AsInteger()}});
    };
    const std::tuple nothing(0., 0., 0.);
    EXPECT_EQ(taken({{u"X_IDefList", definition}}), nothing);
    add(*ZDM->PotrcnT, {{u"DATA", day(2024, 1, 1)}, {u"KWOTA", 100}});
    add(*ZDM->WkladyT, {{u"DATA", day(2024, 1, 1)}, {u"WKLAD", 50}});
    add(*ZDM->KomorT, {{u"OD", day(2024, 1, 1)}, {u"KWOTA", 700}});
    EXPECT_EQ(corrected(), nothing) << "they were entered after the pay";

    MmDM->SkladnikT->Locate(u"X_I"_s, bonus);
    change(*MmDM->SkladnikT, {{u"Definicja", u"1320"_s}});
    EXPECT_EQ(corrected(), std::tuple(700., 100., 0.)) << "820.00 more don't reach for the savings";
}

TEST_F(PayList, OwnDeductionsOfACorrectionComeOffWhatItAdds) {
    const int own = addComponent(u"Za telefon", ComponentKind::deduction, 0);
    const int definition =
        define(u"Potrącenia"_s, {basicPay, bonus, own}, {TKZPRata, TPlacaBrutto}, {{u"X_NOKART", true}});
    const int paid = addList(day(2024, 4, 20), {{u"X_IDefList", definition}});
    enter();
    compute();
    add(*ZDM->PotrcnT, {{u"DATA", day(2024, 1, 1)}, {u"KWOTA", 2000}});
    const auto pays = [](int component, int amount) {
        MmDM->SkladnikT->Locate(u"X_I"_s, component);
        change(*MmDM->SkladnikT, {{u"Definicja", QString::number(amount)}});
    };
    pays(bonus, 1320);
    addList(day(2024, 4, 20), {{u"Korekta2", true}, {u"X_IKorLista2", paid}});
    enter();
    const struct {
        int own;
        double left;
    } cases[] = {{0, 820}, {50, 770}, {900, 0}};
    for (const auto &[deducted, left] : cases) {
        pays(own, deducted);
        compute();
        EXPECT_EQ(Compiler.Sys(TKZPRata), left) << deducted;
    }
}

// The bonus list had them by mistake.
TEST_F(PayList, GivesBackWhatItTookThroughFieldsThatItHasNoMore) {
    add(*ZDM->PotrcnT, {{u"DATA", day(2024, 1, 1)}, {u"KWOTA", 1000}, {u"IL_RAT", 10}, {u"N_PLAN", true}});
    add(*ZDM->WkladyT, {{u"DATA", day(2024, 1, 1)}, {u"WKLAD", 50}});
    const int definition = define(u"Premie"_s, {basicPay}, {TKZPRata, TKZPWklad}, {{u"X_NOKART", true}});
    addList(day(2024, 4, 12), {{u"X_IDefList", definition}});
    enter();
    const auto balances = [] {
        compute();
        return (stored(u"SELECT SALDO FROM POTRCN"_s) + stored(u"SELECT SALDO FROM WKLADY"_s)).join(u' ');
    };
    EXPECT_EQ(balances(), u"900 50"_s);
    LDM->dflstCreateDefListPolaT();
    for (const int field : {TKZPRata, TKZPWklad}) {
        ASSERT_TRUE(LDM->DefListPolaT->Locate(u"X_IPole"_s, field));
        LDM->DefListPolaT->Delete();
    }
    LDM->DefListT->Post();
    LDM->lstUpdateDefinicjeListy(udlSilent, false);
    EXPECT_EQ(balances(), u"1000 0"_s);

    const int main = define(u"Główna"_s, {basicPay}, {TKZPRata, TKZPWklad}, {{u"X_NOKART", true}});
    addList(day(2024, 4, 30), {{u"X_IDefList", main}});
    enter();
    EXPECT_EQ(balances(), u"900 50"_s) << "the month's own list takes them";
}

TEST_F(PayList, TakesALinkedContributionOnceInAPeriod) {
    MmDM->SkladnikT->Locate(u"X_I"_s, bonus);
    change(*MmDM->SkladnikT, {{u"Link_SYS", int(TKZPWklad)}});
    const int definition = define(u"Składki"_s, {basicPay, bonus}, {TKZPWklad}, {{u"X_NOKART", true}});
    const auto contributed = [&](TDateTime paid) {
        addList(paid, {{u"X_IDefList", definition}});
        enter();
        compute();
        return Compiler.Sys(TKZPWklad);
    };
    EXPECT_EQ(contributed(day(2024, 4, 11)), 500) << "nobody keeps accounts";
    ASSERT_TRUE(LDM->PozListT->Active());
    LDM->PozListT->Delete();
    add(*ZDM->WkladyT, {{u"DATA", day(2024, 1, 1)}, {u"WKLAD", 50}});
    EXPECT_EQ(contributed(day(2024, 4, 12)), 500);
    EXPECT_EQ(contributed(day(2024, 4, 13)), 0);
    EXPECT_EQ(stored(u"SELECT SALDO FROM WKLADY"_s), QStringList{u"500"_s});

    const int withoutLink = define(u"Bez premii"_s, {basicPay}, {TKZPWklad}, {{u"X_NOKART", true}});
    addList(day(2024, 5, 12), {{u"X_IDefList", withoutLink}});
    enter();
    compute();
    EXPECT_EQ(Compiler.Sys(TKZPWklad), 50) << "as his membership says";
}
