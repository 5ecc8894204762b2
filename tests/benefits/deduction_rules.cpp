// What deductions, garnishments and savings take, without a database.

#include "benefits/deductions/garnishment_limits.h"
#include "benefits/deductions/savings_accounts.h"
#include "benefits/deductions/taken_instalments.h"
#include "support/zloty.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr int ownList = 7, position = 70, otherPosition = 60;
const TDateTime marchFirst = encodeDate(2024, 3, 1), marchLast = encodeDate(2024, 3, 31), never = 99999;

DeductionInstalment paidHere(double amount) { return {.KWOTA = zl(amount), .I_POZ_L = position}; }
DeductionInstalment paidElsewhere(double amount) { return {.KWOTA = zl(amount), .I_POZ_L = otherPosition}; }
DeductionInstalment open(double amount) { return {.KWOTA = zl(amount)}; }

template <typename Items, typename Member>
std::vector<double> amountsOf(const Items &items, Member member) {
    std::vector<double> amounts;
    for (const auto &each : items)
        amounts.push_back((each.*member).toDouble());
    return amounts;
}

std::vector<double> amountsOf(const std::vector<Money> &items) {
    std::vector<double> amounts;
    for (const Money each : items)
        amounts.push_back(each.toDouble());
    return amounts;
}

} // namespace

// --- Plans of instalments

TEST(InstalmentPlans, TheLastInstalmentTakesTheRounding) {
    std::vector<double> twelve(11, 83.33);
    twelve.push_back(83.37);
    EXPECT_EQ(amountsOf(missingInstalments({zl(1000), 12}, {})), twelve);

    const std::vector started = {paidElsewhere(400), DeductionInstalment{.KWOTA = zl(100), .ZAPL = true},
                                 open(500)};
    EXPECT_THAT(amountsOf(missingInstalments({zl(1000), 5}, started)), ElementsAre(166.67, 166.67, 166.66));
    EXPECT_THAT(amountsOf(missingInstalments({zl(1000), 2}, started)), ElementsAre());
    EXPECT_TRUE(hasTooFewInstalments({zl(1000), 2}, started));
    EXPECT_FALSE(hasTooFewInstalments({zl(500), 2}, started));
    EXPECT_TRUE(hasTooFewInstalments({zl(500), 1}, started)) << "a list would no longer find its own";
    EXPECT_FALSE(hasTooFewInstalments({zl(1000), 3}, started));

    EXPECT_THAT(amountsOf(missingInstalments({zl(300), 4}, started)), ElementsAre(0, 0))
        << "more is repaid than was lent";

    const std::vector<Money> tiny = missingInstalments({zl(1), 120}, {});
    EXPECT_THAT(amountsOf(tiny), testing::Each(testing::Ge(0)));
    EXPECT_EQ(tiny.back(), zl(1)) << "119 of 0.01 would take more than there is";
}

TEST(InstalmentPlans, OthersFollowAnAmountChangedByHand) {
    const struct {
        const char *what;
        size_t changed;
        double amount;
        bool shareEqually;
        std::vector<double> expected; // none: refused
    } cases[] = {
        {"those behind it share the rest", 1, 300, true, {100, 300, 200, 200, 200}},
        {"or only the last one gives way", 1, 300, false, {100, 300, 225, 225, 150}},
        {"which must not become a debt", 1, 500, false, {}},
        {"too much", 1, 901, true, {}},
        {"the last one takes from all open ones", 4, 600, true, {100, 100, 100, 100, 600}},
        {"and takes the rounding", 4, 500, true, {100, 133.33, 133.33, 133.33, 500.01}},
        {"too much for the last", 4, 901, true, {}},
    };
    for (const auto &test : cases) {
        std::vector instalments = {paidElsewhere(100), open(225), open(225), open(225), open(225)};
        instalments[test.changed].KWOTA = zl(test.amount);
        const bool fits = fitOtherInstalments(instalments, {zl(1000), 5}, test.changed, test.shareEqually);
        EXPECT_EQ(fits, !test.expected.empty()) << test.what;
        if (fits) {
            EXPECT_EQ(amountsOf(instalments, &DeductionInstalment::KWOTA), test.expected) << test.what;
        }
    }
}

TEST(InstalmentPlans, AmountsAreSharedInProportion) {
    const auto shared = [](double total, std::vector<Money> parts) {
        std::vector<Money *> places;
        for (Money &part : parts)
            places.push_back(&part);
        shareInProportion(zl(total), places);
        return amountsOf(parts);
    };
    EXPECT_THAT(shared(200, {zl(100), zl(100), zl(100)}), ElementsAre(66.67, 66.67, 66.66));
    EXPECT_THAT(shared(30, {zl(10), zl(20)}), ElementsAre(10, 20));
    EXPECT_THAT(shared(30, {Money(), Money()}), ElementsAre(0, 30));
}

// --- Instalments that a position takes

namespace {

struct TakingCase {
    const char *what;
    TPotrcBufor deduction;
    DeductionClaim claim;
    double taken;
    std::vector<double> instalments; // amounts afterwards
};

TPotrcBufor deduction(bool plan, double total, std::vector<DeductionInstalment> instalments) {
    Money balance = zl(total);
    for (const DeductionInstalment &each : instalments)
        if (each.isSettled())
            balance -= each.KWOTA;
    return {.DATA = marchFirst,
            ._KWOTA = zl(total),
            .PLAN = plan,
            .PROC_BRUTTO = 100,
            .IL_RAT = plan ? int(instalments.size()) : 0,
            .SALDO = balance,
            .ZAW_OD = never,
            .instalments = std::move(instalments)};
}
TPotrcBufor plan(std::vector<DeductionInstalment> instalments) {
    return deduction(true, 1000, std::move(instalments));
}
TPotrcBufor shareOf(double percent, double total, std::vector<DeductionInstalment> instalments = {}) {
    TPotrcBufor result = deduction(false, total, std::move(instalments));
    result.PROC_BRUTTO = percent;
    return result;
}
template <typename Change>
TPotrcBufor with(TPotrcBufor deduction, Change change) {
    change(deduction);
    return deduction;
}

DeductionClaim claimOf(double netPay, double available, double takenInPeriod = 0) {
    return {.list = ownList,
            .position = position,
            .from = marchFirst,
            .to = marchLast,
            .netPay = zl(netPay),
            .available = zl(available),
            .takenInPeriod = zl(takenInPeriod),
            .exempt = zl(3000)};
}

DeductionClaim ofMonth(DeductionClaim claim, std::vector<int> othersOfMonth) {
    claim.othersOfMonth = std::move(othersOfMonth);
    return claim;
}

const TakingCase takingCases[] = {
    {"the first open instalment",
     plan({paidElsewhere(100), open(100), open(200)}),
     claimOf(4000, 4000),
     100,
     {100, 100, 200}},
    {"the position's own comes first",
     plan({open(100), paidHere(150), open(200)}),
     claimOf(4000, 4000),
     150,
     {100, 150, 200}},
    {"a plan is not split", plan({open(100)}), claimOf(4000, 99.99), 0, {100}},
    {"another list of the period has taken one", plan({open(100)}), claimOf(4000, 4000, 100), 0, {100}},
    {"no further than the free amount",
     with(plan({open(100)}), [](auto &d) { d.NK = true; }),
     claimOf(4000, 3100),
     0,
     {100}},
    {"just above it",
     with(plan({open(100)}), [](auto &d) { d.NK = true; }),
     claimOf(4000, 3100.01),
     100,
     {100}},
    {"before it begins, what it had taken is given back",
     with(plan({paidHere(100)}), [](auto &d) { d.DATA = marchLast + 1; }),
     claimOf(4000, 4000),
     0,
     {100}},

    {"a share of the pay", shareOf(20, 1000), claimOf(4000, 4000), 800, {800}},
    {"no more than the balance",
     shareOf(20, 1000, {paidElsewhere(300)}),
     claimOf(4000, 4000),
     700,
     {300, 700}},
    {"whatever its own instalment was",
     shareOf(20, 1000, {paidElsewhere(300), paidHere(50)}),
     claimOf(4000, 4000),
     700,
     {300, 700}},
    {"later instalments count too",
     shareOf(20, 1000, {paidHere(50), paidElsewhere(900)}),
     claimOf(4000, 4000),
     100,
     {100, 900}},
    {"repaid", shareOf(20, 1000, {paidElsewhere(1000)}), claimOf(4000, 4000), 0, {1000}},
    {"at least the minimum",
     with(shareOf(1, 1000), [](auto &d) { d.MIN = zl(100); }),
     claimOf(4000, 4000),
     100,
     {100}},
    {"at most the maximum",
     with(shareOf(20, 1000), [](auto &d) { d.MAX = zl(100); }),
     claimOf(4000, 4000),
     100,
     {100}},
    {"what is available wins over the minimum",
     with(shareOf(20, 1000), [](auto &d) { d.MIN = zl(100); }),
     claimOf(4000, 50),
     50,
     {50}},
    {"never a negative amount", shareOf(20, 1000), claimOf(4000, -50), 0, {0}},
    {"of a monthly amount what other lists have left",
     with(shareOf(60, 100'000, {paidElsewhere(300), {.KWOTA = zl(800), .I_POZ_L = 50}}),
          [](auto &d) { d.MAX = zl(800); }),
     ofMonth(claimOf(4000, 4000), {otherPosition}),
     500,
     {300, 800, 500}},
    {"for as many years as a child grows up",
     with(shareOf(60, 100'000, std::vector(120, paidElsewhere(10))), [](auto &d) { d.MAX = zl(10); }),
     claimOf(4000, 4000), 10, std::vector<double>(121, 10)},
    {"less what other lists of the period took", shareOf(20, 1000), claimOf(4000, 4000, 300), 560, {560}},
    {"down to the free amount",
     with(shareOf(50, 5000), [](auto &d) { d.NK = true; }),
     claimOf(4000, 4000),
     1000,
     {1000}},
    {"a corrected amount stays",
     shareOf(20, 1000, {{.KWOTA = zl(12), .I_POZ_L = position, .KOR = true}}),
     claimOf(4000, 4000),
     12,
     {12}},
    {"suspended: it gives back what it had taken",
     with(shareOf(20, 1000, {paidHere(50)}), [](auto &d) { d.ZAW_OD = marchLast; }),
     claimOf(4000, 4000),
     0,
     {0}},
};

} // namespace

TEST(Instalments, ThatAPositionTakes) {
    for (const TakingCase &test : takingCases) {
        std::vector deductions = {test.deduction};
        for (const int lap : {1, 2}) {
            EXPECT_EQ(takeInstalments(deductions, test.claim).sum.toDouble(), test.taken)
                << test.what << ", lap " << lap;
            EXPECT_EQ(amountsOf(deductions[0].instalments, &DeductionInstalment::KWOTA), test.instalments)
                << test.what << ", lap " << lap;
        }
        const auto claimed =
            std::ranges::count(deductions[0].instalments, position, &DeductionInstalment::I_POZ_L);
        EXPECT_EQ(claimed, test.taken > 0 || std::string(test.what).starts_with("never")) << test.what;
    }
}

TEST(Instalments, TwoDeductionsOfAKindShareWhatIsAvailable) {
    std::vector deductions = {plan({open(100)}), plan({open(100)}), shareOf(100, 1000)};
    const TakenInstalments taken = takeInstalments(deductions, claimOf(4000, 150));
    EXPECT_EQ(taken.sum, zl(150));
    ASSERT_EQ(taken.refused.size(), 1u);
    EXPECT_EQ(taken.refused[0].available, zl(50));
    EXPECT_EQ(amountsOf(deductions[2].instalments, &DeductionInstalment::KWOTA), std::vector{50.});

    EXPECT_EQ(balanceAfterPosition(deductions, 0, position), zl(900 + 1000 + 950));
    EXPECT_EQ(balanceAfterPosition(deductions, 1, position), Money());
}

TEST(Instalments, OneThatTheFreeAmountKeepsOutIsNamed) {
    std::vector deductions = {with(plan({open(200)}), [](auto &d) { d.NK = true; })};
    const TakenInstalments taken = takeInstalments(deductions, claimOf(4000, 3100));
    EXPECT_EQ(taken.sum, Money());
    ASSERT_EQ(taken.refused.size(), 1u);
    EXPECT_EQ(taken.refused[0].available, zl(100));
}

// --- Garnishments

namespace {

GarnishmentLimits limits(double ofPay, double ofBenefits = 0, double ofBenefitsAlimony = 0) {
    return {.ofPay = ofPay, .ofBenefits = ofBenefits, .ofBenefitsAlimony = ofBenefitsAlimony};
}
TKomorBufor order(int kind, double percent, double total = 100'000) {
    return {.RODZAJ = kind, ._OD = marchFirst, .KWOTA = zl(total), .PROCENT = percent, .ZAW_OD = never};
}
GarnishedPay netPay(double amount) { return {.KwotaNetto = zl(amount)}; }

constexpr int otherDebts = 0;
const TRozl settlement = {.I_POZL = position,
                          .I_L = ownList,
                          .listFrom = marchFirst,
                          .listPaid = marchLast,
                          .ofOrdinaryList = true};

std::vector<double> taken(std::vector<TKomorBufor> &orders, const GarnishedPay &pay, GarnishmentLimits limits,
                          double *fromBenefits = nullptr) {
    TakenGarnishments result;
    for (int lap = 1; lap <= 2; ++lap)
        result = takeGarnishments(orders, settlement, pay, limits, {marchLast, marchFirst, marchLast});
    if (fromBenefits)
        *fromBenefits = result.fromBenefits;
    std::vector<double> amounts;
    double sum = 0;
    for (const TKomorBufor &each : orders) {
        amounts.push_back(each.ROZL.empty() ? 0 : each.ROZL.back().KWOTA.toDouble());
        sum += amounts.back();
    }
    EXPECT_DOUBLE_EQ(result.sum, sum);
    return amounts;
}

} // namespace

TEST(Garnishing, KeepsToTheLimitsOfTheLaw) {
    const GarnishedPay benefitsOnly = {
        .KwotaNetto = zl(1800), .Zas = zl(2000), .ZasNettoRazem = zl(1800), .DnZas = 15};
    const struct {
        const char *what;
        std::vector<TKomorBufor> orders;
        GarnishedPay pay;
        GarnishmentLimits limits;
        std::vector<double> expected;
    } cases[] = {
        {"half of the pay, above the free amount",
         {order(otherDebts, 50)},
         netPay(5000),
         limits(3221.98),
         {1778.02}},
        {"alimony has no free amount", {order(alimony, 60)}, netPay(5000), limits(3221.98), {3000}},
        {"nothing below it", {order(otherDebts, 50)}, netPay(3221.98), limits(3221.98), {0}},
        {"an order takes what it is for", {order(otherDebts, 50, 100)}, netPay(5000), limits(3000), {100}},
        {"the second takes what the first has left",
         {order(alimony, 40), order(otherDebts, 50)},
         netPay(5000),
         limits(0),
         {2000, 500}},
        {"other lists of the period count",
         {order(alimony, 60)},
         {.KwotaNetto = zl(4000), .KwotaNettoWOkresie = zl(1000), .PotrKwotaWOkresie = zl(600)},
         limits(0),
         {2400}},
        {"benefits have limits of their own",
         {order(otherDebts, 50)},
         benefitsOnly,
         limits(3000, 1700),
         {300}},
        {"a quarter of them", {order(otherDebts, 50)}, benefitsOnly, limits(3000, 500), {500}},
        {"for alimony 60 %", {order(alimony, 60)}, benefitsOnly, limits(3000, 0, 500), {1200}},
    };
    for (const auto &test : cases) {
        std::vector orders = test.orders;
        EXPECT_EQ(taken(orders, test.pay, test.limits), test.expected) << test.what;
    }
}

TEST(Garnishing, WithoutLimitsTakesWhatThereIs) {
    GarnishedPay pay = netPay(2000);
    pay.PotrKwotaWOkresie = zl(500);
    GarnishmentLimits none = limits(3000);
    none.none = true;
    std::vector orders = {order(otherDebts, 50), order(alimony, 60, 1500)};
    EXPECT_THAT(taken(orders, pay, none), ElementsAre(500, 1500));
    none.onlyAlimonyHasNone = true;
    orders = {order(otherDebts, 50, 1500), order(alimony, 60)};
    EXPECT_THAT(taken(orders, pay, none), ElementsAre(0, 2000));
}

TEST(Garnishing, PayAndBenefitsApart) {
    GarnishedPay pay = {.KwotaNetto = zl(5000), .Zas = zl(2000), .ZasNettoRazem = zl(1800)};
    GarnishmentLimits apart = limits(1000, 500, 300);
    apart.partsApart = true;
    // Alimony takes half of 3200.00 of pay, and 60 % of the benefits. Of the pay 60 % may go in all, so
    // 320.00 more.
    std::vector orders = {order(alimony, 50), order(otherDebts, 50)};
    double fromBenefits = 0;
    EXPECT_THAT(taken(orders, pay, apart, &fromBenefits), ElementsAre(1600 + 1200, 320));
    EXPECT_EQ(fromBenefits, 1200);
    const GarnishmentPeriod march = {marchLast, marchFirst, marchLast};
    EXPECT_EQ(garnishedInPeriod(orders, alimony, march, GarnishedPart::pay), zl(1600));
    EXPECT_EQ(garnishedInPeriod(orders, alimony, march, GarnishedPart::benefits), zl(1200));
    EXPECT_EQ(garnishedInPeriod(orders, otherDebts, march, GarnishedPart::all), zl(320));
    EXPECT_EQ(garnishedInPeriod(orders, alimony, {0, marchLast + 1, marchLast + 30}, GarnishedPart::all),
              Money());
}

TEST(Garnishing, AlimonyGoesFirstAndAllTakeThreeFifthsAtMost) {
    GarnishmentLimits law = limits(3510.92, 500, 300);
    law.partsApart = true;
    const GarnishedPay salary = netPay(6465.15),
                       ill = {.KwotaNetto = zl(5467), .Zas = zl(6213), .ZasNettoRazem = zl(5467)};
    const auto bothTake = [&](const GarnishedPay &pay, double ofAlimony = 100'000) {
        std::vector orders = {order(otherDebts, 50), order(alimony, 60, ofAlimony)};
        return taken(orders, pay, law);
    };
    EXPECT_THAT(bothTake(salary), ElementsAre(0, 3879.09));
    EXPECT_THAT(bothTake(salary, 2000), ElementsAre(954.23, 2000)) << "the free amount stays";
    EXPECT_THAT(bothTake(ill), ElementsAre(0, 3727.80));
    // 800.00 of current alimony are taken as a deduction.
    GarnishedPay deducted = salary;
    deducted.Komornik = zl(800);
    EXPECT_THAT(bothTake(deducted, 0), ElementsAre(2154.23, 0));
}

TEST(Garnishing, AnOrderActsOnTheDayOfPayment) {
    const TDateTime paid = marchLast + 10;
    const auto takes = [&](TKomorBufor each) {
        std::vector orders = {each};
        return takeGarnishments(orders, settlement, netPay(5000), limits(0), {paid, marchFirst, marchLast})
            .sum;
    };
    TKomorBufor since = order(otherDebts, 50), until = since, suspended = since;
    since._OD = paid;
    until._DO = marchLast;
    suspended.ZAW_OD = suspended.ZAW_DO = paid;
    EXPECT_EQ(takes(since), 2500);
    EXPECT_EQ(takes(until), 0);
    EXPECT_EQ(takes(suspended), 0);

    // What it took on another list of the month counts for the others all the same.
    TRozl earlier = settlement;
    earlier.I_POZL = otherPosition;
    earlier.KWOTA = zl(1000);
    suspended.ROZL = {earlier};
    EXPECT_EQ(garnishedInPeriod({{suspended}}, otherDebts, {paid, marchFirst, marchLast}, GarnishedPart::all),
              zl(1000));
}

TEST(Garnishing, ACorrectionLeavesWhatTheEmployeeHasGotAlready) {
    const TDateTime secondCorrection = marchLast + 30, firstCorrection = marchLast;
    const auto takes = [&](TDateTime firstPaid, double added, double takenBefore, double paidNow = 0) {
        std::vector orders = {order(otherDebts, 50)};
        orders[0].takenBefore = zl(takenBefore);
        GarnishedPay pay = netPay(4000 + added + paidNow);
        pay.byPayday = {{secondCorrection, paidNow}, {firstCorrection, added}, {firstPaid, 4000}};
        return takeGarnishments(orders, settlement, pay, limits(0), {secondCorrection, marchFirst, marchLast})
            .sum;
    };
    const TDateTime beforeOrder = marchFirst - 1;
    EXPECT_EQ(takes(beforeOrder, 340, 340), 340) << "nothing has changed since";
    EXPECT_EQ(takes(beforeOrder, 340, 0), 0) << "the order was entered late";
    EXPECT_EQ(takes(beforeOrder, 0, 340), 0) << "what was added has been taken back";
    EXPECT_EQ(takes(marchFirst, 340, 0), 0) << "also one that is dated before all pay";
    EXPECT_EQ(takes(marchFirst, 340, 2170, 200), 2270) << "half of what is added now";
    EXPECT_EQ(takes(marchFirst, 340, 0, 200), 200) << "no more than that";
}

TEST(Garnishing, ComputesAnewWhatThePositionHadTaken) {
    TKomorBufor corrected = order(otherDebts, 50), suspended = order(otherDebts, 50),
                partlyPaid = order(otherDebts, 50, 1000);
    corrected.ROZL = {{.KWOTA = zl(11), .I_POZL = position, .KOR = true}};
    suspended.ROZL = {{.KWOTA = zl(12), .I_POZL = position}};
    suspended.ZAW_OD = marchLast;
    partlyPaid.ROZL = {{.KWOTA = zl(13), .I_POZL = position},
                       {.KWOTA = zl(600), .I_POZL = otherPosition},
                       {.KWOTA = zl(100), .I_POZL = -1}};
    std::vector orders = {corrected, suspended, partlyPaid};
    EXPECT_THAT(taken(orders, netPay(5000), limits(0)), ElementsAre(11, 0, 300));
    EXPECT_TRUE(orders[1].CHANGED);
}

TEST(Garnishing, FreeAmountsOfBenefitsChangedTwice) {
    const ExemptAmounts amounts = {
        .pay = 1500, .leastPension = 1000, .ofBenefitsAlimony = 500, .ofBenefits = 825};
    const struct {
        TDateTime day;
        BenefitDays days;
        double ofBenefits, alimony;
    } cases[] = {
        {encodeDate(2017, 6, 30), {}, 500, 500},        {encodeDate(2017, 7, 1), {}, 750, 750},
        {encodeDate(2017, 7, 1), {10, 20}, 375, 375},   {encodeDate(2018, 7, 1), {}, 825, 500},
        {encodeDate(2018, 7, 1), {15, 20}, 412.5, 250}, {encodeDate(2018, 7, 1), {31, 31}, 825, 500}};
    for (const auto &[day, days, ofBenefits, ofAlimony] : cases) {
        const GarnishmentLimits limits = limitsOn(day, amounts, days);
        EXPECT_DOUBLE_EQ(limits.ofBenefits, ofBenefits) << day;
        EXPECT_DOUBLE_EQ(limits.ofBenefitsAlimony, ofAlimony) << day;
    }
    EXPECT_EQ(limitsOn(encodeDate(2018, 6, 30), {.pay = 1000}, {}).ofBenefits, 750)
        << "no least pension known";
}

// --- Savings

namespace {

TWkladBufor membership(double contribution, std::vector<SavingsOperation> operations = {}) {
    return {.DATA = marchFirst,
            .DATA_LIKW = never,
            .WKLAD = zl(contribution),
            .ZAW_OD = never,
            .operations = std::move(operations)};
}
const SavingsClaim savingsClaim = {
    .list = ownList, .position = position, .from = marchFirst, .to = marchLast, .paid = marchLast + 10};

} // namespace

TEST(SavingsAccounts, APositionPaysTheContributionOfEachMembership) {
    std::vector memberships = {membership(50), membership(30), membership(20), membership(10)};
    memberships[2].DATA_LIKW = marchLast;
    memberships[2].operations = {{.I_POZ_L = position, .KWOTAPLUS = zl(20)}};
    memberships[3].RODZAJ = 1;
    EXPECT_EQ(contributionsOf(memberships, savingsClaim), zl(80));
    for (const int lap : {1, 2}) {
        EXPECT_EQ(takeContributions(memberships, savingsClaim, nullptr), zl(80)) << lap;
        EXPECT_EQ(memberships[0].operations.size(), 1u);
    }
    EXPECT_EQ(memberships[2].operations[0].I_POZ_L, 0) << "it has ended";
    EXPECT_TRUE(memberships[3].operations.empty());

    const Money given = zl(70);
    EXPECT_EQ(takeContributions(memberships, savingsClaim, &given), given);
    EXPECT_EQ(memberships[0].operations[0].KWOTAPLUS, given);
    EXPECT_EQ(memberships[1].operations[0].KWOTAPLUS, Money());

    emptyContributions(memberships, savingsClaim);
    EXPECT_EQ(memberships[0].operations[0].KWOTAPLUS, Money());
    EXPECT_EQ(memberships[0].operations[0].I_POZ_L, position);
}

TEST(SavingsAccounts, OperationsEnteredByHandWaitForTheNextList) {
    using namespace SavingsOperationKind;
    std::vector memberships = {
        membership(50, {{.KWOTAPLUS = zl(5), ._RODZAJ = increase, .DATA_OPER = marchFirst, .WKOL = true},
                        {.KWOTAPLUS = zl(7), ._RODZAJ = increase, .DATA_OPER = marchFirst},
                        {.KWOTAPLUS = zl(9), ._RODZAJ = increase, .DATA_OPER = marchLast + 1, .WKOL = true},
                        {.KWOTAMINUS = zl(3), ._RODZAJ = reduction, .DATA_OPER = marchLast, .WKOL = true}})};
    for (const int lap : {1, 2}) {
        EXPECT_EQ(takeOperations(memberships, savingsClaim, increase), zl(5)) << lap;
        EXPECT_EQ(takeOperations(memberships, savingsClaim, reduction), zl(3)) << lap;
    }
    EXPECT_EQ(takeOperations(memberships, {.position = otherPosition, .from = marchFirst, .to = marchLast},
                             increase),
              Money());
}

TEST(SavingsAccounts, HaveABalanceAfterEachPosition) {
    std::vector memberships = {
        membership(50, {{.I_POZ_L = otherPosition, .KWOTAPLUS = zl(40), .DATA_OPER = marchFirst}})};
    EXPECT_EQ(settleAccount(memberships[0].operations), zl(40));
    memberships[0].SALDO = zl(40);
    takeContributions(memberships, savingsClaim, nullptr);
    EXPECT_EQ(savingsAfterPosition(memberships, 0, position, 0, marchLast), zl(90));
    EXPECT_EQ(savingsAfterPosition(memberships, 0, otherPosition, 0, marchLast), zl(40));
    EXPECT_EQ(savingsAfterPosition(memberships, 0, position + 1, otherPosition, marchLast), zl(40));
    EXPECT_EQ(savingsAfterPosition(memberships, 0, position + 1, 0, marchLast), zl(40)) << "as stored";
    EXPECT_EQ(savingsAfterPosition(memberships, 2, position, 0, marchLast), Money());
}
