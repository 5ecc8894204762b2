#include "benefits/benefits_module.h"
#include "support/zloty.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class OpeningBalance : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        ZDM->BoT->Reopen();
    }

    // "2023-03 2023-02": as they show.
    static QString monthsIn(RADOTable &months) {
        QStringList shown;
        for (months.First(); !months.Eof(); months.Next()) {
            EXPECT_EQ(months[u"DATA"].AsDateTime(),
                      encodeDate(months[u"ROK"].AsInteger(), months[u"MC"].AsInteger(), 1));
            shown += u"%1-%2"_s.arg(months[u"ROK"].AsInteger()).arg(months[u"MC"].AsInteger());
        }
        return shown.join(u' ');
    }
};

} // namespace

TEST_F(OpeningBalance, ItsDatesBringTheMonthsBeforeThem) {
    RADOTable &balance = *ZDM->BoT, &forBenefits = *ZDM->PozBoT1, &forLeave = *ZDM->PozBoT2;
    add(balance, {{u"KARTA_ZAS_DO", day(2023, 3, 15)}});
    const QString oneYear =
        u"2023-3 2023-2 2023-1 2022-12 2022-11 2022-10 2022-9 2022-8 2022-7 2022-6 2022-5 2022-4"_s;
    EXPECT_EQ(monthsIn(forBenefits), oneYear);
    EXPECT_EQ(monthsIn(forLeave), QString());

    change(forBenefits, {{u"NDP", 21}});
    change(balance, {{u"KARTA_ZAS_DO", day(2023, 5, 1)}, {u"KARTA_URL_DO", day(2023, 3, 31)}});
    EXPECT_EQ(monthsIn(forBenefits), u"2023-5 2023-4 "_s + oneYear) << "none is lost";
    EXPECT_EQ(monthsIn(forLeave), oneYear);
    EXPECT_THAT(stored(u"SELECT COUNT(*) FROM Poz_bo WHERE NDP=21"_s), ElementsAre(u"1"_s));
    change(balance, {{u"KARTA_URL_DO", day(2023, 4, 30)}});
    EXPECT_EQ(monthsIn(forLeave), u"2023-4 "_s + oneYear.first(oneYear.lastIndexOf(u' ')));

    EXPECT_NE(refusalOf([&] { forBenefits.Insert(); }), QString()) << "a host neither adds nor deletes any";
    EXPECT_EQ(forBenefits.RecordCount(), 14);

    balance.Edit();
    balance[u"KARTA_ZAS_DO"].Clear();
    EXPECT_EQ(monthsIn(forBenefits), QString());
    balance.Cancel();
    EXPECT_EQ(forBenefits.RecordCount(), 14);

    takeOn(u"Lis", day(2023, 1, 1));
    EXPECT_TRUE(balance.Eof());
    EXPECT_EQ(monthsIn(forBenefits), QString());
}

TEST_F(OpeningBalance, AClosingBalanceHasMonthsOfItsOwn) {
    add(*ZDM->BoT, {{u"KARTA_ZAS_DO", day(2023, 1, 31)}});
    ZDM->PozBzT1->Reopen();
    add(*ZDM->BzT, {{u"KARTA_ZAS_DO", day(2024, 12, 31)}});
    EXPECT_EQ(ZDM->BzT->RecordCount(), 1);
    EXPECT_EQ(ZDM->BoT->RecordCount(), 1);
    EXPECT_EQ(monthsIn(*ZDM->PozBzT1).first(15), u"2024-12 2024-11"_s);
    EXPECT_EQ(monthsIn(*ZDM->PozBoT1).first(15), u"2023-1 2022-12 "_s);
}

TEST_F(OpeningBalance, TaxableIncomeIsWhatCostsLeave) {
    add(*ZDM->BoT, {{u"WYNAGR_PR", zl(5000)},
                    {u"WYNAGR_KO", zl(250)},
                    {u"WYNAGR_PR50", zl(1000)},
                    {u"WYNAGR_KO50", zl(500)},
                    {u"PR_AUT_PR2", zl(70)},
                    {u"SW_FPIFGP_PR", zl(30)}});
    EXPECT_EQ(ZDM->BoT[u"WYNAGR_DO"].AsCurrency(), zl(5250));
    EXPECT_EQ(ZDM->BoT[u"PR_AUT_DO"].AsCurrency(), zl(70));
    EXPECT_EQ(ZDM->BoT[u"SW_FPIFFGP_DO"].AsCurrency(), zl(30));
}
