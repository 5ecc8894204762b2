#include "payroll/system_fields/net_pay.h"
#include "support/zloty.h"

#include <gtest/gtest.h>

namespace {

// October 2025.
NetPayRules rulesOf2025() {
    return {.contributionRates = {9.76, 1.5, 2.45},
            .taxRate = 12,
            .healthRate = 9,
            .monthlyRelief = zl(300),
            .taxExponent = 0,
            .taxBaseExponent = 0,
            .middleClassRelief = true,
            .from2022 = true};
}
NetPayRules rulesOf2021() {
    NetPayRules rules = rulesOf2025();
    rules.taxRate = 17, rules.deductibleHealthRate = 7.75;
    rules.monthlyRelief = zl(43.76);
    rules.from2022 = rules.middleClassRelief = false;
    return rules;
}
GrossPay salary(double amount, double relief = 300) {
    return {.Brutto = zl(amount), .KU = zl(250), .UL = zl(relief)};
}

} // namespace

TEST(NetPay, IsWhatThePayListPays) {
    NetPayRules under26 = rulesOf2025(), withPPK = rulesOf2025();
    under26.exempt = true;
    withPPK.employeesPPK = 2, withPPK.employersPPK = 1.5;
    GrossPay withoutHealth = salary(5000), forBailiff = {.Brutto = zl(5000), .Zus = false, .BK = true};
    withoutHealth.BK = true;

    const struct {
        const char *what;
        GrossPay pay;
        NetPayRules rules;
        double net;
    } cases[] = {
        {"usual", salary(5000), rulesOf2025(), 3738.19},
        {"minimum wage", salary(4666), rulesOf2025(), 3510.92},
        {"in 2021 health insurance comes off the tax", salary(5000, 43.76), rulesOf2021(), 3613.19},
        {"under 26", salary(5000), under26, 3926.19},
        {"with PPK", salary(5000), withPPK, 3629.19},
        {"without health insurance", withoutHealth, rulesOf2025(), 4126.50},
        {"without any contribution: 12 % of 5000", forBailiff, rulesOf2025(), 4400},
        // Income 862.90: tax of 2021 17 % of 613 less 43.78 is 60.43, less than the 77.66 of health
        // insurance.
        {"small pay: the tax of 2021 limits health insurance", salary(1000), rulesOf2025(), 802.47},
        {"and so it does for who pays no tax", salary(1000), under26, 802.47},
        // Income 5177.40, of which 250 and 119.41 are not taxed: tax 277, health insurance 465.97.
        {"middle-class relief", salary(6000), rulesOf2025(), 4434.43},
        {"nothing", salary(0), rulesOf2025(), 0},
    };
    for (const auto &[what, pay, rules, net] : cases)
        EXPECT_EQ(netPay(pay, rules).toDouble(), net) << what;
}
