#include "payroll/field_position.h"

#include <QScopedValueRollback>

using namespace SysField;
using namespace Qt::StringLiterals;

class TaxBase : public FieldPosition {
protected:
    void SetUp() override {
        FieldPosition::SetUp();
        systemField(TPodstOpodat).SetElement(u"zaokr_podst", u"true");
        systemField(TPodatDochNalicz).SetElement(u"liczyc_wg_progu", u"false");
    }
};

TEST_F(TaxBase, IsTheIncomeLessCostsAndContributions) {
    constexpr int pay = 1, mandate = 3;
    const struct {
        const char *what;
        int kind;
        Inputs fields;
        double base;
        bool correction;
    } cases[] = {
        {"rounded to złoty", pay, {{TPrzychodBrutto, 5000}, {TKosztUzysk, 250}, {TSklPracZUS, 685.50}}, 4065},
        {"deductible contributions only",
         pay,
         {{TPrzychodBrutto, 5000}, {TSklPracZUS, 685}, {TSklPracZUSOdl, 600}},
         4400},
        {"costs above the income", pay, {{TPrzychodBrutto, 100}, {TKosztUzysk, 250}}, 0},
        {"pay taken back", pay, {{TPrzychodBrutto, -1500}, {TSklPracZUS, -265.5}}, -1235},
        {"pay taken back, with costs", pay, {{TPrzychodBrutto, -1500}, {TKosztUzysk, 250}}, 0},
        {"a correction takes a mandate back",
         mandate,
         {{TKwUmZlec, -1000}, {TPrzychodBrutto, -1000}, {TKosztUzysk, -200}},
         -800,
         true},
        {"a correction pays a mandate",
         mandate,
         {{TKwUmZlec, 1000}, {TPrzychodBrutto, 1000}, {TKosztUzysk, 200}},
         800,
         true},
        {"at a flat rate the whole income",
         mandate,
         {{TProgKoszt, 1}, {TPrzychodBrutto, 150}, {TKosztUzysk, 30}},
         150},
        {"interest is not rounded", pay, {{TOdsetkiOdPoz, 10.49}, {TPrzychodBrutto, 10.49}}, 10.49},
        {"freed by hand", pay, {{TPrzychodBrutto, 5000}, {TWolneOdPodatku, 1}}, 0},
        {"middle-class relief", pay, {{TPrzychodBrutto, 5000}, {TUlgaKlasaSr, 512.35}}, 4488},
        {"middle-class relief above the base", pay, {{TPrzychodBrutto, 100}, {TUlgaKlasaSr, 512.35}}, 0},
    };
    for (const auto &[what, kind, fields, base, correction] : cases) {
        begin(day(2025, 10, 31)).Korekta = correction;
        putPay({{1, {.WPO = kind}}});
        EXPECT_EQ(computed(TPodstOpodat, fields), base) << what;
    }
}

TEST_F(TaxBase, CountsIntoTheBracketsWhenItIsTaxedByThem) {
    const auto counted = [&](const Inputs &fields, int kind = 0) {
        TSourceData &s = begin(day(2025, 10, 31));
        if (kind != 0)
            putPay({{1, {.WPO = kind}}});
        put({{TPrzychodBrutto, 1000}});
        computed(TPodstOpodat, fields);
        EXPECT_EQ(s.PodstOpodat, s.PodstOpodat30);
        return s.PodstOpodat == Money::fromInteger(1000);
    };
    EXPECT_TRUE(counted({}, 1));
    EXPECT_TRUE(counted({{TWynagUrlRazem, 0}}));
    EXPECT_FALSE(counted({{TKwUmZlec, 0}}));
    EXPECT_FALSE(counted({}, 3));
    change(*PDM->POdliczT, {{u"GLOBAL", true}, {u"RyczaltWgProgu", true}});
    EXPECT_TRUE(counted({{TKwUmZlec, 0}})) << "the employee wants the scale";
    change(*PDM->POdliczT, {{u"RyczaltWgProgu", false}});
    systemField(TPodatDochNalicz).SetElement(u"liczyc_wg_progu", u"true");
    EXPECT_TRUE(counted({}, 3)) << "the firm wants the scale";
}
