#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "support/zloty.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// The registers of Nowak's deductions, garnishments and savings, open as in a host, and a position that may
// claim them.
class InRegisters : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        MainVar::mainCurDate = day(2024, 3, 4);
        for (RADOTable *table : {ZDM->PotrcnT, ZDM->PozPotrcnT, ZDM->KomorT, ZDM->PozKomorT, ZDM->WkladyT,
                                 ZDM->PozWkladyT, ZDM->AkordT, ZDM->PozAkordT})
            table->Reopen();
        list =
            put(u"LISTA", {{u"Od", day(2024, 3, 1)}, {u"Do", day(2024, 3, 31)}, {u"Data_wyplaty", payday}});
        position = putPosition(list);
    }

    void TearDown() override {
        Compiler.Source = {};
        AtWork::TearDown();
    }

    static int putPosition(int list) {
        return put(u"NPOZLIST", {{u"X_ILista", list},
                                 {u"X_IZatrudnienie", employment()},
                                 {u"X_IPracownik", PDM->PracownikT[u"X_I"].AsInteger()},
                                 {u"X_NZatr", 0}});
    }

    static int lend(double total, int instalments) {
        return add(*ZDM->PotrcnT, {{u"KWOTA", zl(total)}, {u"IL_RAT", instalments}, {u"N_PLAN", true}});
    }

    // What a position of March takes for deductions of kind 0.
    double take(int position, double available = 4000) const {
        return ZDM->GetRata(0, list, position, zl(4000), zl(available), {}, day(2024, 3, 1),
                            day(2024, 3, 31));
    }

    static QString plan() {
        return stored(u"SELECT KWOTA, NULLIF(X_I_POZ_L, 0) FROM POZ_POTR ORDER BY X_I"_s).join(u' ');
    }
    static QStringList balances(QStringView table, QStringView column) {
        return stored(u"SELECT %1 FROM %2 ORDER BY X_I"_s.arg(column, table));
    }

    const TDateTime payday = day(2024, 4, 10);
    int list = 0, position = 0;
};

} // namespace

TEST_F(InRegisters, APlanIsMadeWhileTheLoanIsEntered) {
    const RADOTable &instalments = *ZDM->PozPotrcnT;
    ZDM->PotrcnT->Insert();
    ZDM->PotrcnT[u"KWOTA"].SetAsCurrency(zl(100));
    ZDM->PotrcnT[u"N_PLAN"].SetAsBoolean(true);
    EXPECT_EQ(refusalOf([] { ZDM->PotrcnT[u"IL_RAT"].SetAsInteger(121); }),
              u"Ilość rat musi być w przedziale 1-120"_s);
    ZDM->PotrcnT[u"IL_RAT"].SetAsInteger(3);
    EXPECT_EQ(instalments.RecordCount(), 3);
    EXPECT_EQ(plan(), u"33,33| 33,33| 33,34|"_s);
    ZDM->PotrcnT->Cancel();
    EXPECT_EQ(plan(), QString());

    lend(100, 3);
    EXPECT_EQ(ZDM->PotrcnT[u"SALDO"].AsCurrency(), zl(100));
    EXPECT_EQ(ZDM->PotrcnT[u"PROC_BRUTTO"].AsFloat(), 100);
    const QString before = plan();
    ZDM->PotrcnT->Edit();
    ZDM->PotrcnT[u"IL_RAT"].SetAsInteger(4);
    EXPECT_EQ(plan(), before) << "a pay list may take one meanwhile";
    EXPECT_EQ(refusalOf([] { ZDM->PozPotrcnT->Edit(); }),
              u"Zapisz najpierw zmienione potrącenie: wtedy powstaną jego raty"_s);
    ZDM->PotrcnT->Cancel();
    EXPECT_EQ(plan(), before);
    EXPECT_EQ(instalments.RecordCount(), 3);
    change(*ZDM->PotrcnT, {{u"IL_RAT", 4}});
    EXPECT_EQ(plan(), u"25| 25| 25| 25|"_s);
    EXPECT_EQ(instalments.RecordCount(), 4);

    EXPECT_EQ(refusalOf([] {
                  add(*ZDM->PotrcnT, {{u"OPIS", u"x"_s}});
              }),
              u"Kwota potrącenia nie może być pusta"_s);
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkPotracenia"_s, true);
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataPotracenia"_s, day(2024, 3, 31));
    EXPECT_NE(refusalOf([] { change(*ZDM->PotrcnT, {{u"KWOTA", zl(200)}}); }), QString());
    EXPECT_EQ(refusalOf([] { change(*ZDM->PotrcnT, {{u"UWAGI", u"x"_s}}); }), QString());
}

TEST_F(InRegisters, ACopiedLoanHasAPlanOfItsOwn) {
    lend(100, 3);
    change(*ZDM->PozPotrcnT, {{u"KWOTA", zl(60)}});
    const QString before = plan(), both = before + u" 33,33| 33,33| 33,34|"_s;
    const auto beginCopy = [] {
        ZDM->PotrcnT->Buffer->SaveRecord();
        ZDM->PotrcnT->_FromBufInsert = true;
        ZDM->PotrcnT->Insert();
    };
    beginCopy();
    EXPECT_EQ(plan(), both);
    ZDM->PotrcnT->Cancel();
    EXPECT_EQ(plan(), before);
    beginCopy();
    ZDM->PotrcnT->Post();
    EXPECT_EQ(plan(), both);
}

TEST_F(InRegisters, ARefusedPostGivesThePlanBack) {
    lend(100, 3);
    const QString before = plan();
    ZDM->PotrcnT->Edit();
    ZDM->PotrcnT[u"IL_RAT"].SetAsInteger(4);
    sql(u"UPDATE POTRCN SET IL_RAT=2"_s);
    EXPECT_NE(refusalOf([] { ZDM->PotrcnT->Post(); }), QString());
    EXPECT_FALSE(ZDM->PotrcnT->Editing());
    EXPECT_EQ(plan(), before);
}

TEST_F(InRegisters, InstalmentsChangedByHandStayInStep) {
    lend(100, 4);
    const ModuleTable instalments = ZDM->PozPotrcnT;
    instalments->First();
    change(*instalments, {{u"KWOTA", zl(40)}});
    EXPECT_EQ(plan(), u"40| 20| 20| 20|"_s);
    instalments->First();
    EXPECT_EQ(refusalOf([&] {
                  change(*instalments, {{u"KWOTA", zl(101)}});
              }),
              u"Podana rata jest zbyt duża"_s);
    EXPECT_NE(refusalOf([&] { instalments->Delete(); }), QString()) << "it belongs to a plan";

    // One that was paid outside a pay list counts at once.
    instalments->First();
    change(*instalments, {{u"X_ZAPL", true}, {u"X_DATA_ZAPL", day(2024, 3, 1)}});
    EXPECT_EQ(balances(u"POTRCN", u"SALDO"), QStringList{u"60"_s});
    EXPECT_EQ(balances(u"POZ_POTR", u"SALDO"), (QStringList{u"60"_s, {}, {}, {}}));
    EXPECT_EQ(refusalOf([] {
                  change(*ZDM->PotrcnT, {{u"IL_RAT", 1}});
              }),
              u"Potrącenia: Liczba rat jest zbyt mała, aby pokryć całą kwotę potrącenia"_s);
    EXPECT_EQ(plan(), u"40| 20| 20| 20|"_s);
    EXPECT_NE(refusalOf([] { ZDM->PotrcnT->Delete(); }), QString()) << "something is paid";
}

TEST_F(InRegisters, InstalmentsHaveAWorkingTableOfTheUser) {
    const ModuleTable working = ZDM->TmpPozPotrcnT;
    for (const int time : {1, 2}) {
        working->Open();
        EXPECT_EQ(working->TableName, u"TEMP4_%1"_s.arg(MainVar::mainUserIde));
        EXPECT_EQ(working->RecordCount(), 0) << time;
        add(*working, {{u"KWOTA", zl(5)}, {u"DATA", day(2024, 3, 1)}});
        working->Close();
    }
}

TEST_F(InRegisters, FromTheirWindowOnlyInstalmentsPaidOutsideListsChange) {
    const QScopedValueRollback fromWindow(ZDM->FromPotrcnCalled, true);
    const ModuleTable instalments = ZDM->PozPotrcnT;
    add(*ZDM->PotrcnT, {{u"KWOTA", zl(100)}});
    ZDM->PotrcnT->Edit();
    for (const int dayPaid : {20, 5})
        add(*instalments,
            {{u"KWOTA", zl(dayPaid)}, {u"X_ZAPL", true}, {u"X_DATA_ZAPL", day(2024, 3, dayPaid)}});
    ZDM->PotrcnT->Post();
    EXPECT_EQ(stored(u"SELECT KWOTA, SALDO FROM POZ_POTR ORDER BY X_I"_s),
              (QStringList{u"5|95"_s, u"20|75"_s}))
        << "in the order of their payment";
    sql(u"UPDATE POZ_POTR SET X_I_POZ_L=%1 WHERE KWOTA=20"_s.arg(position));
    instalments->Requery();
    instalments->Last();
    EXPECT_NE(refusalOf([&] { instalments->Edit(); }), QString());
    EXPECT_NE(refusalOf([&] { instalments->Delete(); }), QString());
    instalments->First();
    EXPECT_EQ(refusalOf([&] { instalments->Delete(); }), QString());

    lend(100, 2);
    EXPECT_NE(refusalOf([&] { instalments->Insert(); }), QString()) << "the plan is complete";
}

TEST_F(InRegisters, APositionTakesAnInstalmentAndGivesItBack) {
    lend(100, 3);
    const int open = add(*ZDM->PotrcnT, {{u"PROC_BRUTTO", 1}, {u"KWOTA", zl(500)}});
    const QString own = QString::number(position);
    for (int computed = 1; computed <= 2; ++computed) {
        ZDM->GetPotrcToBufor();
        for (const int lap : {1, 2})
            EXPECT_EQ(take(position), 33.33 + 6.67) << lap; // 1 % of 4,000.00, less what the plan took
        if (computed == 1)
            ZDM->PutBuforToPotrc();
    }
    EXPECT_EQ(ZDM->GetSaldo(0, position, payday), zl(66.67 + 493.33));
    ZDM->PutBuforToPotrc();
    EXPECT_EQ(plan(), u"33,33|%1 33,33| 33,34| 6,67|%1"_s.arg(own));
    EXPECT_EQ(balances(u"POTRCN", u"SALDO"), (QStringList{u"66,67"_s, u"493,33"_s}));
    EXPECT_EQ(ZDM->PotrcnT[u"SALDO"].AsCurrency(), zl(493.33)) << "a host sees it at once";
    EXPECT_EQ(ZDM->GetSaldoPSQL(employment(), 0, day(2024, 3, 1), payday), zl(560));
    EXPECT_EQ(ZDM->GetSaldoPSQL(employment(), 0, day(2024, 5, 1), day(2024, 5, 31)), Money());

    const int next = putPosition(list);
    ZDM->GetPotrcToBufor();
    EXPECT_EQ(take(next, 10), 10) << "the plan asks for more";
    ZDM->GetPotrcToBufor();
    sql(u"DELETE FROM POTRCN WHERE X_I=%1"_s.arg(open));
    take(next);
    ZDM->PutBuforToPotrc();
    EXPECT_EQ(balances(u"POTRCN", u"SALDO"), QStringList{u"33,34"_s}) << "the other one is gone";

    ZDM->ClearRata(position);
    ZDM->ClearRata(next);
    EXPECT_TRUE(plan().startsWith(u"33,33| "_s)) << plan().toStdString();
}

TEST_F(InRegisters, AClearedCorrectionRestoresWhatTheCorrectedListTook) {
    lend(100, 2);
    for (const double amount : {100, 300})
        add(*ZDM->PotrcnT, {{u"PROC_BRUTTO", 0}, {u"N_MAX", zl(amount)}, {u"KWOTA", zl(1000)}});
    ZDM->GetPotrcToBufor();
    EXPECT_EQ(take(position), 50 + 100 + 300);
    ZDM->PutBuforToPotrc();
    add(*ZDM->KomorT, {{u"OD", day(2024, 1, 1)}, {u"KWOTA", zl(1000)}});
    put(u"POZ_KOM",
        {{u"X_I_KOMOR", ZDM->KomorT[u"X_I"].AsInteger()}, {u"KWOTA", zl(10)}, {u"X_I_POZLISTY", position}});

    const int correctingList = put(u"LISTA", {{u"X_IKorLista2", list}});
    const int correction = putPosition(correctingList);
    for (const auto &[field, amount] :
         {std::pair<int, double>{SysField::TKZPRata, 90}, {SysField::TKomornikGlob, 25}})
        sql(u"INSERT INTO POZLSYS (X_I_POZL, X_I_SYS, WW) VALUES (%1, %2, %3)"_s.arg(position).arg(field).arg(
            amount));
    ZDM->ClearRata(correction);
    const QString own = QString::number(position);
    EXPECT_EQ(plan(), u"50|%1 50| 10|%1 30|%1"_s.arg(own));
    ZDM->ClearKomor(correction);
    EXPECT_EQ(balances(u"POZ_KOM", u"KWOTA"), QStringList{u"25"_s});
    EXPECT_EQ(balances(u"KOMOR", u"POZOSTALO"), QStringList{u"975"_s});
}

TEST_F(InRegisters, GarnishmentsAreSettledByPositionsAndByHand) {
    const ModuleTable orders = ZDM->KomorT, settlements = ZDM->PozKomorT;
    const int bailiff = 5;
    add(*orders, {{u"OD", day(2024, 1, 1)}, {u"KWOTA", zl(10'000)}, {u"X_I_KOMORNIK", bailiff}});
    EXPECT_EQ(orders[u"PROCENT"].AsFloat(), 50);
    EXPECT_EQ(orders[u"POZOSTALO"].AsCurrency(), zl(10'000));
    add(*settlements, {{u"KWOTA", zl(100)}, {u"DATA_ZAPL", day(2024, 2, 1)}});
    EXPECT_TRUE(settlements[u"K"].AsBoolean());
    EXPECT_TRUE(orders->Editing());
    orders->Post();
    EXPECT_EQ(balances(u"KOMOR", u"POZOSTALO"), QStringList{u"9900"_s});

    LDM->ListaT->Reopen();
    LDM->ListaT->Locate(u"X_I"_s, list);
    Compiler.Source.DataW = Compiler.Source.OrgDataW = payday, Compiler.Source.YearW = 2024,
    Compiler.Source.MonthW = 4;
    setEmployment({{u"IKW", true}, {u"KwotaWolna", zl(3221.98)}});
    const auto garnish = [&] {
        ZDM->GetKomorToBufor();
        return ZDM->GetKomor(list, position, {.KwotaNetto = zl(5000)}, day(2024, 3, 1), day(2024, 3, 31));
    };
    change(*orders, {{u"RODZAJ", alimony}, {u"PROCENT", 60}});
    EXPECT_EQ(garnish(), 3000);
    change(*orders, {{u"RODZAJ", 0}, {u"PROCENT", 50}});
    EXPECT_EQ(garnish(), 1778.02);
    EXPECT_EQ(ZDM->GetRestKwotaKomor(day(2024, 3, 1), day(2024, 3, 31), 0, position, list, 0), zl(1778.02));
    ZDM->PutBuforToKomor();
    EXPECT_EQ(balances(u"KOMOR", u"POZOSTALO"), QStringList{u"8121,98"_s});
    EXPECT_EQ(balances(u"POZ_KOM", u"KWOTA"), (QStringList{u"100"_s, u"1778,02"_s}));
    EXPECT_EQ(ZDM->GetSaldoKSQL(PDM->PracownikT[u"X_I"].AsInteger(), 0, day(2024, 3, 1), payday),
              zl(8121.98));

    settlements->Last();
    EXPECT_NE(refusalOf([&] { settlements->Delete(); }), QString()) << "a list has it";
    EXPECT_NE(refusalOf([&] { settlements->Edit(); }), QString());
    EXPECT_NE(refusalOf([&] { orders->Delete(); }), QString());

    sql(u"UPDATE KOMOR SET RODZAJ=7"_s);
    orders->Requery();
    EXPECT_EQ(orders[u"RODZAJ"].DisplayText(), u"pozostałe"_s);
    orders->Edit();
    for (const auto &[text, kind] : {std::pair{u"alimenty"_s, alimony}, {u"inne"_s, 0}}) {
        orders[u"RODZAJ"].SetText(text);
        EXPECT_EQ(orders[u"RODZAJ"].AsInteger(), kind);
    }
    orders->Cancel();

    TKomorIde bailiffs;
    ZDM->GetKomornikGlobIde(position, zl(250), bailiffs);
    EXPECT_EQ(bailiffs.Ilosc, 1);
    EXPECT_EQ(bailiffs.Ide[1], bailiff);
    EXPECT_EQ(bailiffs.Kwota[1], zl(250));
    ZDM->GetKomornikIde(position, zl(250), bailiffs);
    EXPECT_EQ(bailiffs.Ilosc, 0);

    ZDM->ClearKomor(position);
    EXPECT_EQ(balances(u"KOMOR", u"POZOSTALO"), QStringList{u"9900"_s});
}

TEST_F(InRegisters, ContributionsGoToTheMembersAccount) {
    const ModuleTable memberships = ZDM->WkladyT, operations = ZDM->PozWkladyT;
    add(*memberships, {{u"WKLAD", zl(50)}});
    EXPECT_EQ(refusalOf([&] {
                  add(*operations, {{u"X_DATA_OPER", Variant()}});
              }),
              u"Data operacji nie może by pusta"_s);
    add(*operations, {{u"KWOTAPLUS", zl(20)}});
    EXPECT_EQ(memberships[u"SALDO"].AsCurrency(), zl(20));
    memberships->Post();

    const auto contribute = [&] {
        return ZDM->GetWklad(0, list, position, day(2024, 3, 1), day(2024, 3, 31), payday, {}, false);
    };
    ZDM->GetWkladToBufor();
    EXPECT_EQ(contribute(), 50);
    EXPECT_EQ(ZDM->GetWkladZ(0, list, position, day(2024, 3, 1), day(2024, 3, 31), 1), 20);
    EXPECT_EQ(ZDM->GetSaldoZ(0, position, payday), zl(70));
    ZDM->PutBuforToWklad();
    EXPECT_EQ(balances(u"POZ_WKLAD", u"SALDO"), (QStringList{u"20"_s, u"70"_s}));
    EXPECT_EQ(memberships[u"SALDO"].AsCurrency(), zl(70));
    EXPECT_EQ(ZDM->GetSaldoWSQL(employment(), 0, day(2024, 3, 5), payday), zl(70));
    operations->Last();
    EXPECT_NE(refusalOf([&] { operations->Delete(); }), QString());
    EXPECT_NE(refusalOf([&] { memberships->Delete(); }), QString()) << "not without a yes";

    ZDM->ClearWklad(position);
    EXPECT_EQ(stored(u"SELECT KWOTAPLUS, X_I_POZ_L, SALDO FROM POZ_WKLAD"_s), QStringList{u"20|0|20"_s});
    EXPECT_EQ(balances(u"WKLADY", u"SALDO"), QStringList{u"20"_s});
}

TEST_F(InRegisters, KindsHaveTheNamesThatUsersGaveTheirFields) {
    const auto kinds = [](const ModuleTable &registry) {
        registry->Reopen();
        return registry->CodeTexts(u"RODZAJ"_s)->Texts.first(3).join(u", "_s);
    };
    EXPECT_EQ(kinds(ZDM->WkladyT), u"KZP, Fundusz mieszkaniowy, Inne"_s);
    EXPECT_EQ(kinds(ZDM->RyczaltT), u"Ekwiwalent za odzież, Ekwiwalent za pranie, Ryczałt samochodowy"_s);

    const ModuleTable fields = MmDM->PolaSysT;
    fields->Reopen();
    for (const int renamed : {SysField::TInneWklad, SysField::TRyczaltSamoch, SysField::TPozMieszk}) {
        ASSERT_TRUE(fields->Locate(u"X_I"_s, renamed));
        change(*fields, {{u"Nazwa", u"Pole %1"_s.arg(renamed)}});
    }
    EXPECT_EQ(ZDM->WkladyT->CodeTexts(u"RODZAJ"_s)->Texts.last(), u"Pole 189"_s) << "while it is open";
    EXPECT_EQ(kinds(ZDM->WkladyT), u"KZP, Fundusz mieszkaniowy, Pole 189"_s);
    EXPECT_EQ(kinds(ZDM->RyczaltT), u"Ekwiwalent za odzież, Ekwiwalent za pranie, Pole 29"_s);
    EXPECT_EQ(kinds(ZDM->PotrcnT), u"Pożyczka KZP, Pole 88, Komornik"_s);
}
