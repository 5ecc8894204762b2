#include "documents/earnings_certificate/earnings_months.h"

#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

std::vector<EarningsMonth> earningsByMonth(const std::vector<PositionEarnings> &positions) {
    static constexpr size_t mostMonths = 36;
    std::vector<EarningsMonth> months;
    for (const PositionEarnings &position : positions) {
        const DateParts date = decodeDate(position.date);
        if (months.empty() || months.back().year != date.year || months.back().month != date.month)
            months.push_back({.year = date.year, .month = date.month});
        for (const auto &[tag, amount] : position.amounts)
            months.back().amounts[tag] += amount;
    }
    if (months.size() > mostMonths)
        throw Exception(u"Przekroczony zakres %1 miesięcy"_s.arg(mostMonths));
    std::erase_if(months, [](const EarningsMonth &month) {
        return std::ranges::all_of(month.amounts, [](const auto &each) { return each.second == Money(); });
    });
    return months;
}
