// Taxes that few positions have, on whole lists.

#include "interface/r_api_pay_lists.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/with_lists.h"

using namespace Qt::StringLiterals;
using namespace SysField;

namespace {

class RareTaxes : public WithLists {
protected:
    void SetUp() override {
        WithLists::SetUp();
        for (const QStringView table :
             {u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            ASSERT_NE(RApi::OpenTable(table.toString(), false), 0) << MainVar::mainLastError.toStdString();
        PDM->UST->Reopen();
    }

    // The tax stands before the health contribution, which is limited by the tax of 2021.
    static int defineFromGrossToNet(const std::vector<int> &components, std::vector<int> fields) {
        fields.insert(fields.end(),
                      {TPrzychodBrutto, TPodstWymER, TPodstWymCW, TSklPracZUS_E, TSklPracZUS_R, TSklPracZUS_C,
                       TSklPracZUS, TPodstWymZdr, TKosztUzysk, TPodstOpodat, TUlgaPodat, TPodatDochNalicz,
                       TKasaChor, TPodatDoch, TDoplPodatUbRok, TNadplPodatUbRok, TDoWyplaty});
        return define(u"Od brutto do netto"_s, components, fields, {{u"X_NOKART", true}});
    }

    // These fields of the current employment's position on a new list.
    static std::vector<double> paid(int definition, std::initializer_list<int> fields,
                                    TDateTime date = day(2024, 3, 28)) {
        addList(date, {{u"X_IDefList", definition}});
        enter();
        LDM->pzlstPrzelicz(pwzlAloud);
        std::vector<double> amounts;
        for (const int field : fields)
            amounts.push_back(Compiler.Sys(field));
        return amounts;
    }
};

} // namespace

TEST_F(RareTaxes, AForeignersMandateIsTaxedWhole) {
    change(*PDM->UST, {{u"IFT_1", true}});
    add(*PDM->UmZlecT, {{u"Data_zawarcia_umowy", day(2024, 3, 4)},
                        {u"Data_zakonczenia_pracy", day(2024, 3, 8)},
                        {u"Kwota", 3000},
                        {u"Zus", true}});
    EXPECT_EQ(paid(defineFromGrossToNet({}, {TKwUmZlec}), {TSklPracZUS, TPodatDoch, TDoWyplaty}),
              (std::vector{337.8, 600., 2062.2}));
}

TEST_F(RareTaxes, OneListOfTheMonthGivesBackWhatLastYearsSettlementLeft) {
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2020, 1, 1)}, {u"X_01Zadany", 5000}});
    PDM->POdliczT->Reopen();
    change(*PDM->UST, {{u"Rozliczenie_PIT", 2}});
    change(*PDM->POdliczT, {{u"P40ROK", 2023}, {u"P40M_K", 0}, {u"P40KWOTA", -150}});
    const int definition = defineFromGrossToNet({basicPay}, {});
    EXPECT_EQ(paid(definition, {TSklPracZUS, TPodatDoch, TNadplPodatUbRok, TDoWyplaty}),
              (std::vector{685.5, 188., 150., 3888.19}));
    EXPECT_EQ(paid(definition, {TNadplPodatUbRok}), std::vector{0.});
}

// 150.00 to be given back for 2023, 80.00 to be paid for 2024.
TEST_F(RareTaxes, EachYearsSettlementIsAccountedOnce) {
    const auto settle = [](int year, int amount) {
        change(*PDM->POdliczT, {{u"P40ROK", year}, {u"P40KWOTA", amount}});
    };
    const auto computeAgain = [](int list) {
        EXPECT_TRUE(LDM->ListaT->Locate(u"X_I"_s, list));
        LDM->pzlstPrzelicz(pwzlAloud);
        return std::pair(Compiler.Sys(TNadplPodatUbRok), Compiler.Sys(TDoplPodatUbRok));
    };
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2020, 1, 1)}, {u"X_01Zadany", 5000}});
    PDM->POdliczT->Reopen();
    change(*PDM->UST, {{u"Rozliczenie_PIT", 2}});
    const int definition = defineFromGrossToNet({basicPay}, {});

    settle(2023, -150);
    EXPECT_EQ(paid(definition, {TNadplPodatUbRok}), std::vector{150.});
    const int first = LDM->ListaT[u"X_I"].AsInteger();
    settle(2024, 80);
    EXPECT_EQ(paid(definition, {TDoplPodatUbRok}, day(2025, 3, 28)), std::vector{80.});
    const int second = LDM->ListaT[u"X_I"].AsInteger();
    EXPECT_EQ(paid(definition, {TDoplPodatUbRok}, day(2025, 3, 31)), std::vector{0.});
    EXPECT_EQ(computeAgain(first), std::pair(150., 0.)) << "it was paid out then";

    // Whoever looks back finds the year as it was left.
    settle(2023, -150);
    EXPECT_EQ(paid(definition, {TNadplPodatUbRok}), std::vector{0.});
    settle(2024, 80);
    EXPECT_EQ(paid(definition, {TDoplPodatUbRok}, day(2025, 3, 31)), std::vector{0.});
    EXPECT_EQ(computeAgain(second), std::pair(0., 80.));

    for (const int corrected : {first, second}) {
        addList(day(2025, 4, 10), {{u"Korekta2", true}, {u"X_IKorLista2", corrected}});
        enter();
        EXPECT_EQ(computeAgain(LDM->ListaT[u"X_I"].AsInteger()), std::pair(0., 0.)) << "nothing has changed";
    }
}

TEST_F(RareTaxes, AWaiverIsTypedInOnThePosition) {
    addRow(tuUmowa, {{u"Data_zawarcia_umowy", day(2020, 1, 1)}, {u"X_01Zadany", 5000}});
    paid(defineFromGrossToNet({basicPay}, {TZaniechaniePodatku}), {});
    EXPECT_EQ(Compiler.Sys(TPodatDoch), 188);
    constexpr int columnOfWaiver = 2, fixed = 1;
    LDM->prepareColumns();
    LDM->PozListT->Edit();
    RApi::SetPozList(columnOfWaiver, 0, 1, fixed);
    LDM->lstCompile();
    LDM->PozListT->Post();
    EXPECT_EQ(Compiler.Sys(TPodatDoch), 0);
    EXPECT_EQ(Compiler.Sys(TKasaChor), 0) << "never more than the tax";
    EXPECT_EQ(Compiler.Sys(TDoWyplaty), 4314.5);
    LDM->pzlstPrzelicz(pwzlAloud);
    EXPECT_EQ(Compiler.Sys(TDoWyplaty), 4314.5);
}
