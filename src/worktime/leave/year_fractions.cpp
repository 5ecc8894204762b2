/*
 * Fills the months of a year with parts of full time, first from the contracts of the current
 * employment and then from earlier jobs, which overwrite the months they touch. That order
 * matters, as the later step assigns without comparing.
 */
#include "worktime/leave/year_fractions.h"

#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/earlier_employments.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// Changes every month that the days touch, even by one day: 20 March to 5 May reaches months 3, 4
// and 5. Cutting to the year first keeps the month numbers in that year.
template <typename Change>
void forMonthsOfYear(YearFractions &fractions, int year, WholeDays days, Change change) {
    days = days.within(WholeDays::ofMonths({year, 1}, {year, 12}));
    if (days.isEmpty())
        return;
    for (int month = decodeDate(days.from).month; month <= decodeDate(days.to).month; ++month)
        change(fractions.months[month]);
}

} // namespace

YearFractions readYearFractions(int year, bool withEarlierJobs) {
    YearFractions fractions;
    // When contracts change within a month the larger part counts: 0.5 and then 1.0 give 1.0.
    for (const ContractTerms &terms : dtmTabele->contractsOf(worktime::employment()))
        forMonthsOfYear(fractions, year, terms.inForce,
                        [&](double &month) { month = std::max(month, terms.fraction); });

    const bool beganThisYear = decodeDate(PDM->ZatrT[u"Od"].AsDateTime()).year == year;
    const auto earlier = selectEarlierEmployments(u"[X_I], [Od], [Do], [Etat], [AzNazwa], [Tymczasowy]"_s);
    for (const TDataSet &job : earlier) {
        const auto fill = [&](WholeDays days, double fraction) {
            forMonthsOfYear(fractions, year, days, [&](double &month) { month = fraction; });
        };
        const WholeDays worked = WholeDays::between(job[u"Od"].AsDateTime(), job[u"Do"].AsDateTime());
        // Months of earlier jobs are cleared only in the year in which the employment began.
        if (!withEarlierJobs) {
            if (beganThisYear)
                fill(worked, 0);
        } else if (wasInThisFirm(job)) {
            for (const ContractTerms &terms : dtmTabele->contractsOf(job[u"X_I"].AsInteger()))
                fill(terms.inForce, terms.fraction);
        } else if (const double fraction = job[u"Etat"].AsFloat(); fraction > 0) {
            // A job elsewhere without a stated part leaves its months as they are.
            fill(worked, fraction);
        }
    }
    return fractions;
}
