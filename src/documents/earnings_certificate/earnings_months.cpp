/*
 * Folds dated amounts into calendar months and measures the span of paid months that serves as a
 * divisor.
 */
#include "documents/earnings_certificate/earnings_months.h"

#include "documents/catalogue/category_sources.h"
#include "payroll/system_fields/field_ids.h"

#include <algorithm>

std::vector<EarningsMonth> earningsByMonth(const std::vector<PositionEarnings> &positions) {
    std::vector<EarningsMonth> months;
    for (const PositionEarnings &position : positions) {
        const DateParts date = decodeDate(position.date);
        // Compares with the last month only, so positions out of date order would give one month
        // two entries.
        if (months.empty() || months.back().year != date.year || months.back().month != date.month)
            months.push_back({.year = date.year, .month = date.month});
        for (const auto &[tag, amount] : position.amounts)
            months.back().amounts[tag] += amount;
    }
    // Each amount must be zero: a month with 100 and -100 under two tags stays.
    std::erase_if(months, [](const EarningsMonth &month) {
        return std::ranges::all_of(month.amounts, [](const auto &each) { return each.second == Money(); });
    });
    return months;
}

bool isPaid(const EarningsMonth &month) {
    const auto gross = month.amounts.find(systemFieldTagName(ctZasw, SysField::TPlacaBrutto));
    return gross != month.amounts.end() && gross->second > Money();
}

int monthsWithPay(const std::vector<EarningsMonth> &months) {
    const auto first = std::ranges::find_if(months, isPaid);
    const auto last = std::ranges::find_if(months.rbegin(), months.rend(), isPaid);
    // March to November gives 11 - 3 + 1 = 9, unpaid months between them included.
    return first == months.end() ? 0 : (last->year - first->year) * 12 + last->month - first->month + 1;
}
