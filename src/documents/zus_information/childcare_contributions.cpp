#include "documents/zus_information/childcare_contributions.h"

#include "foundation/law.h"
#include "foundation/rounding.h"
#include "payroll/sums/contribution_rates.h"

namespace {

// Who has a pension is insured by it.
bool hasPension(const QString &title) {
    constexpr int pensionDigit = 4;
    return title.size() > pensionDigit && title[pensionDigit] != u'0';
}

} // namespace

void addChildcare(MonthlyContributions &contributions, const ChildcareLeave &leave, ChildcareBases bases,
                  const InsuranceRates &rates, TDateTime month) {
    constexpr int ownBaseCountsFrom = 2012;
    const DateParts date = decodeDate(month);

    Money social = hasPension(leave.title) ? Money() : bases.social;
    if (date.year >= ownBaseCountsFrom && leave.ownBase)
        social = std::min(social, *leave.ownBase);
    const double partOfMonth = double(leave.days) / daysInMonth(date.year, date.month);
    contributions.pwERW = Money::fromDouble(MyRound(partOfMonth * social.toDouble(), -2));
    contributions.ksEPW = percentOf(contributions.pwERW, rates.pension);
    contributions.ksRPW = percentOf(contributions.pwERW, rates.disability);

    if (hasPension(leave.title))
        contributions.pwZW = {};
    else if (contributions.childcareBenefit > Money())
        contributions.pwZW = contributions.childcareBenefit;
    else
        contributions.pwZW =
            month >= childcareBasesAreOneFrom && month <= childcareBasesAreOneUntil ? social : bases.health;
    contributions.ksZW = percentOf(contributions.pwZW, rates.health);
}
