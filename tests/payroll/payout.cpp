#include "payroll/field_position.h"
#include "payroll/system_fields/contributions/posted_workers.h"
#include "worktime/registrations/work_abroad.h"

using namespace SysField;
using namespace Qt::StringLiterals;

class Payout : public FieldPosition {
protected:
    void share(const char *what, double account1, double account2, double cash) {
        EXPECT_EQ(computed(TRachRoz1), account1) << what;
        EXPECT_EQ(computed(TRachRoz2), account2) << what;
        EXPECT_EQ(computed(TDoWyplaty), std::max(cash, 0.)) << what;
        EXPECT_EQ(computed(TDoZwrotu), std::max(-cash, 0.)) << what;
    }
    TSourceData &beginWith(double pay) {
        TSourceData &s = begin(day(2025, 10, 31));
        s.Main = true;
        putPay({{pay, {.WRW = 1}}});
        return s;
    }
};

TEST_F(Payout, FollowsTheStandingOrders) {
    const struct {
        const char *what;
        double pay, fixed1, fixed2;
        QString rest;
        double account1, account2, cash;
    } cases[] = {
        {"rest to the second account", 1000, 300, 0, u"2"_s, 300, 700, 0},
        {"order above the pay", 1000, 1200, 0, u"G"_s, 1000, 0, 0},
        {"rest in cash", 1000, 300, 200, u"G"_s, 300, 200, 500},
        {"an unknown destination is cash", 1000, 0, 0, u"x"_s, 0, 0, 1000},
        {"a debt", -100, 300, 0, u"1"_s, 0, 0, -100},
    };
    for (const auto &[what, pay, fixed1, fixed2, rest, account1, account2, cash] : cases) {
        change(*PDM->ZatrT, {{u"Zlecenie_stale_na_rach_1", fixed1},
                             {u"Zlecenie_stale_na_rach_2", fixed2},
                             {u"Reszta", rest}});
        beginWith(pay);
        share(what, account1, account2, cash);
    }
    change(*PDM->ZatrT, {{u"Zlecenie_stale_na_rach_1", 300}, {u"Reszta", u"2"}});
    beginWith(1000).Main = false;
    share("not the main position", 0, 1000, 0);
}

TEST_F(Payout, LeavesInCashWhatAnEnteredShareDoesNotTake) {
    change(*PDM->ZatrT, {{u"Zlecenie_stale_na_rach_1", 300}, {u"Reszta", u"2"}});
    beginWith(1000);
    put({{TRachRoz1, 450}});
    systemField(TRachRoz1).SetElement(u"automat", u"false");
    share("entered", 450, 0, 550);
    systemField(TRachRoz1).SetElement(u"automat", u"true");
    share("by the order", 300, 700, 0);
}

TEST_F(Payout, AllowancesForPostingLowerTheTaxedIncome) {
    const auto income = [&](double typedDays, double exemptBefore, double pay) {
        TSourceData &s = begin(day(2025, 10, 31));
        arrDelDays = {};
        for (int d = 1; d <= 10; ++d)
            arrDelDays[d] = {.IWaluty = 1, .Kwota = Money::fromInteger(50)};
        s.arrKursy.fill(Money::fromDouble(4.5));
        s.D3OD = Money::fromDouble(exemptBefore);
        IlDniDeleg = 10;
        putPay({{pay, {.WPO = 1}}});
        return computed(TPrzychodBrutto, {{TIsOddelegowany, 1}, {TIlDniOddelegowany, typedDays}});
    };
    EXPECT_EQ(income(10, 0, 5000), 4325);
    EXPECT_EQ(Compiler.Source.DietaLaczna, Money::fromInteger(2250));
    EXPECT_EQ(income(12, 0, 5000), 4190);
    EXPECT_EQ(income(10, 75, 5000), 4400);
    EXPECT_EQ(income(10, 0, 500), 0);
}
