// The month's bases and contributions on the information for the insured.

#include "benefits/sickness/benefit_codes.h"
#include "documents/zus_information/childcare_contributions.h"
#include "documents/zus_information/monthly_absences.h"
#include "payroll/system_fields/field_ids.h"
#include "payroll/tables/component_codes.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace SysField;

namespace {

constexpr InsuranceRates rates = {.pension = 19.52, .disability = 8, .health = 9};

PaidPosition paid(std::initializer_list<std::pair<int, double>> fields) {
    PaidPosition position = {.position = 1, .yearEarned = 2024, .yearPaid = 2024};
    for (const auto &[field, amount] : fields)
        position.columns.push_back({.systemField = field, .amount = Money::fromDouble(amount)});
    return position;
}

MonthlyContributions sumOf(const std::vector<PaidPosition> &positions, MonthlyTerms terms = {}) {
    terms.rates = rates;
    return monthlyContributions(positions, terms);
}

std::string plain(Money value) { return value.toText().toStdString(); }

} // namespace

TEST(MonthlyContributions, IncomeTakesAContractOnlyBehindTheFieldThatInsuresIt) {
    EXPECT_EQ(plain(sumOf({paid({{TNalSklZUSUmZlecDz, 1}, {TKwUmZlec, 1000}})}).income), "1000");
    EXPECT_EQ(
        plain(sumOf({paid({{TKwUmZlec, 1000}, {TNalSklZUSUmZlecDz, 1}}), paid({{TKwUmZlec, 500}})}).income),
        "0");
}

TEST(MonthlyContributions, IncomeTakesComponentsByTheirLetters) {
    const struct {
        int bases;
        const char *income;
    } cases[] = {{ContributionBase::E | ContributionBase::R, "200"},
                 {ContributionBase::C, "0"},
                 {ContributionBase::R | ContributionBase::P, "0"},
                 {ContributionBase::P | ContributionBase::M, "-400"}};
    for (const auto &each : cases) {
        PaidPosition position;
        position.columns = {{.amount = Money::fromInteger(200), .contributionBases = each.bases}};
        EXPECT_EQ(plain(sumOf({position}).income), each.income) << each.bases;
    }
}

TEST(MonthlyContributions, PensionProgrammeIsIncomeAboveItsFreePart) {
    const MonthlyContributions month = sumOf({paid({{TFilar3, 300}})}, {.freePensionProgramme = 210});
    EXPECT_EQ(plain(month.income), "90");
    EXPECT_EQ(plain(month.filar3), "300");
}

TEST(MonthlyContributions, CapitalPlanGoesByTheMonthOfItsIncome) {
    const std::vector position = {
        paid({{TPPKZaklPodst, 75}, {TPPKZaklDodat, 25}, {TPPKPrzychPoprzMies, 60}})};
    EXPECT_EQ(plain(sumOf(position).PPKZakl), "100");
    EXPECT_EQ(plain(sumOf(position, {.capitalPlan = {.ofThisPay = false, .ofPayBefore = true}}).PPKZakl),
              "60");
    EXPECT_EQ(plain(sumOf(position, {.capitalPlan = {.ofThisPay = false}}).PPKZakl), "0");
}

TEST(MonthlyContributions, BasesOfAllPositionsAddUpUntilTheLimit) {
    PaidPosition second = paid({{TPodstWymER, 1000}, {TPodstWymCW, 1000}});
    const MonthlyTerms terms = {.averageWage = Money::fromInteger(7000)};
    const auto basesOf = [](const MonthlyContributions &month) {
        return plain(month.pwER) + ' ' + plain(month.pwC) + ' ' + plain(month.pwW);
    };
    EXPECT_EQ(basesOf(sumOf({paid({{TPodstWymER, 3000}, {TPodstWymCW, 3000}}), second}, terms)),
              "4000 4000 4000");
    second.hasReachedSicknessLimit = true;
    EXPECT_EQ(basesOf(sumOf({paid({{TPodstWymER, 3000}, {TPodstWymCW, 3000}}), second}, terms)),
              "4000 17500 4000");
}

TEST(MonthlyContributions, AMandateHasABaseOfSicknessInsuranceOnlyWhenItBearsIt) {
    PaidPosition mandate = paid({{TPodstWymCW, 3000}});
    mandate.isOfCivilContract = true;
    EXPECT_EQ(plain(sumOf({mandate}).pwC) + ' ' + plain(sumOf({mandate}).pwW), "0 3000");
    PaidPosition insured = paid({{TPodstWymCW, 3000}, {TSklPracZUS_C, 73.5}});
    insured.isOfCivilContract = true;
    EXPECT_EQ(plain(sumOf({mandate, insured}).pwC), "3000");
}

TEST(MonthlyContributions, IncomeOfOtherYearsIsToldByKind) {
    PaidPosition december = paid({{TPodstWymER, 5000}, {TPodstWymCW, 4000}, {TWynagCzasChorZakl, 300}});
    december.yearEarned = 2023;
    QStringList told;
    for (const auto &income :
         sumOf({december, paid({{TPodstWymER, 5000}, {TWynagCzasChorZUS, 100}})}).ofOtherYears)
        told += QChar(char16_t(income.Typ)) + QString::number(income.Rok) + u' ' + income.Suma.toText();
    EXPECT_EQ(told.join(u", "), u"E2023 5000, F2023 4000, H2023 300, G2024 100");
}

// Nobody loses the section because a later list of the month pays no benefit.
TEST(MonthlyContributions, StatePaysForMaternityUpToItsBase) {
    PaidPosition mother = paid({{TZasMac, 4000}});
    mother.baseOfMaternity = Money::fromInteger(3500);
    const MonthlyContributions month = sumOf({mother, paid({{TZasMac, 0}})});
    EXPECT_TRUE(month.hasMaternity);
    EXPECT_EQ(plain(month.pwERM) + ' ' + plain(month.ksEPM) + ' ' + plain(month.ksRPM), "3500 683.2 280");
    EXPECT_EQ(month.benefitPositions, std::vector{1});
    EXPECT_FALSE(sumOf({paid({{TZasMac, 4000}})}).hasMaternity);
}

TEST(ChildcareContributions, GoByTheDaysOfTheMonth) {
    const struct {
        ChildcareLeave leave;
        TDateTime month;
        double benefit;
        const char *expected; // bases of pension and health, contributions to pension, disability and health
    } cases[] = {
        {{.title = u"121100"_s, .days = 30}, encodeDate(2024, 6, 1), 0, "3000 620 585.6 240 55.8"},
        {{.title = u"121100"_s, .days = 15}, encodeDate(2024, 6, 1), 0, "1500 620 292.8 120 55.8"},
        {{.title = u"121110"_s, .days = 30}, encodeDate(2024, 6, 1), 400, "0 0 0 0 0"},
        {{.title = u"121100"_s, .days = 30, .ownBase = Money::fromInteger(2000)},
         encodeDate(2024, 6, 1),
         400,
         "2000 400 390.4 160 36"},
        {{.title = u"121100"_s, .days = 30, .ownBase = Money::fromInteger(2000)},
         encodeDate(2008, 6, 1),
         0,
         "3000 3000 585.6 240 270"},
    };
    for (const auto &each : cases) {
        MonthlyContributions month;
        month.childcareBenefit = Money::fromDouble(each.benefit);
        addChildcare(month, each.leave, {Money::fromInteger(3000), Money::fromInteger(620)}, rates,
                     each.month);
        std::string found;
        for (const Money value : {month.pwERW, month.pwZW, month.ksEPW, month.ksRPW, month.ksZW})
            found += (found.empty() ? "" : " ") + plain(value);
        EXPECT_EQ(found, each.expected);
    }
}

TEST(BenefitCodes, TellLeavesOfParentsApartSince2013) {
    ReportedBenefit benefit{{.code = u"313"_s}};
    benefit.absenceKind = BenefitAbsence::sickness;
    EXPECT_EQ(benefitCodeIn(2024, benefit), u"313");
    benefit.absenceKind = BenefitAbsence::paternity;
    EXPECT_EQ(benefitCodeIn(2012, benefit), u"313");
    EXPECT_EQ(benefitCodeIn(2013, benefit), u"327");
    benefit.corrects = true;
    EXPECT_EQ(benefitCodeIn(2013, benefit), u"328");
}
