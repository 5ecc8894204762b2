#include "benefits/sickness/benefit_amounts.h"

#include "benefits/sickness/benefit_codes.h"
#include "foundation/law.h"
#include "foundation/rounding.h"

#include <array>

namespace {

constexpr int graceDays = 7; // for the note to arrive
constexpr double lateShare = 0.25;

Money toGrosz(double amount) { return Money::fromDouble(MyRound(amount, -2)); }
Money toZloty(double amount) { return Money::fromDouble(MyRound(amount, 0)); }

// From 2019 on the first rate is firstTaxRate's.
struct TaxScale {
    TDateTime from;
    std::array<double, 3> rates;
};

const TaxScale &scaleOn(TDateTime start) {
    static const TaxScale scales[] = {
        {mixedRateFrom, {0, 0.32, 0.32}}, {twoTaxRatesFrom, {0.18, 0.32, 0.32}}, {0, {0.19, 0.30, 0.40}}};
    return *std::ranges::find_if(scales, [start](const TaxScale &scale) { return start >= scale.from; });
}

double lowestRate(TDateTime start, double firstRate) {
    const double rate = scaleOn(start).rates.front();
    return rate != 0 ? rate : firstRate;
}

} // namespace

int benefitPercent(int RIP_ZASILKU, int Proc_chor) {
    constexpr int least = 80, most = 100;
    switch (RIP_ZASILKU) {
    case BenefitKind::sickPay80:
        return Proc_chor >= least && Proc_chor <= most ? Proc_chor : least;
    case BenefitKind::sickness80:
    case BenefitKind::childCare:
    case BenefitKind::familyCare:
    case BenefitKind::maternity80:
        return 80;
    case BenefitKind::rehabilitation90:
        return 90;
    case BenefitKind::rehabilitation75:
        return 75;
    case BenefitKind::sickness70:
        return 70;
    case BenefitKind::maternity60:
        return 60;
    case BenefitKind::sickPay100:
    case BenefitKind::sickPayForAccident:
    case BenefitKind::sickness100:
    case BenefitKind::accident:
    case BenefitKind::rehabilitationAfterAccident:
    case BenefitKind::rehabilitation100:
    case BenefitKind::maternity100:
        return 100;
    default: // unpaid, or paid abroad
        return 0;
    }
}

Money dailyBenefit(Money base, double WSP_WALOR, double percent) {
    constexpr int daysOfBenefitMonth = 30;
    const double raised = WSP_WALOR > 100 ? base.toDouble() * WSP_WALOR / 100 : base.toDouble();
    return toGrosz(raised / daysOfBenefitMonth * percent / 100);
}

// --- Late notes

int lateDays(const SickNoteWay &note) {
    if (note.issued == 0 || note.received <= note.issued + graceDays)
        return 0;
    const TDateTime first = std::max(note.incapacityFrom + graceDays, note.cardFrom),
                    last = std::min(note.received, note.lastPaidDay);
    return std::max(int(last - first) + 1, 0);
}

Money lateReduction(Money daily, int lateDays) { return toGrosz(daily.toDouble() * lateDays * lateShare); }

Money grossBenefit(Money daily, int days, int lateDays) {
    if (daily <= Money() || lateDays == 0)
        return daily * days;
    return toGrosz(lateDays * daily.toDouble() * (1 - lateShare)) + daily * (days - lateDays);
}

// --- Tax

bool mayBeTaxedByAverage(TDateTime start) { return start >= mixedRateFrom && start < taxRulesOf2020From; }

double firstTaxRate(TDateTime start, bool byAverage) {
    return byAverage && mayBeTaxedByAverage(start) ? 0.1775 : 0.17;
}

Money assessedTax(TDateTime start, int R_NIEOB, Money gross, double firstRate) {
    return isAbroad(R_NIEOB) ? Money()
                             : toZloty(lowestRate(start, firstRate) * toZloty(gross.toDouble()).toDouble());
}

std::optional<Money> taxAdvance(TDateTime start, int R_NIEOB, Money gross, double firstRate, int bracket) {
    if (isAbroad(R_NIEOB))
        return Money();
    const auto &rates = scaleOn(start).rates;
    const bool isKnown = bracket >= 0 && bracket <= std::ssize(rates);
    if (!isKnown && start < mixedRateFrom)
        return std::nullopt;
    const double rate = isKnown && bracket > 1 ? rates[size_t(bracket - 1)] : lowestRate(start, firstRate);
    return toZloty(gross.toDouble() * rate);
}

// --- Maternity

Money maternityTopUp(const MaternityMonth &month) {
    const Money due = toGrosz(month.least.toDouble() * month.days / month.daysOfMonth),
                received = month.net + month.other + month.relief + month.paidBefore;
    return toGrosz(RDod((due - received).toDouble()));
}
