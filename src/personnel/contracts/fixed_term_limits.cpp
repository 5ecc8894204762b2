#include "personnel/contracts/fixed_term_limits.h"

#include "personnel/contracts/contract_kinds.h"
#include "personnel/seniority/period_length.h"

FixedTermExcess fixedTermExcess(std::span<const ContractRow> stored, const ContractRow *posted) {
    constexpr int mostContracts = 3, mostMonths = 33;
    constexpr TOkres longest = {mostMonths / 12, mostMonths % 12, 0},
                     aDayMore = {longest.Year, longest.Month, 1};
    TOkres total;
    int contracts = 0;
    TDateTime end = 0;
    const auto count = [&](const ContractRow &row, TDateTime from) {
        IncOkres(total, coCountOkres(from, row.period.to, OddDays::inLastMonth), 1);
        contracts += row.rowKind == tuUmowa || (row.rowKind == tuZmiana && row.work.to > end);
        end = row.work.to;
    };
    for (const ContractRow &row : stored)
        count(row, row.period.from);
    if (posted && (posted->period.from > end || posted->period.to > end))
        count(*posted, std::max(posted->period.from, end));

    // Adding up pieces of months can give a day more than the calendar has.
    const TDateTime first = stored.empty() ? 0 : stored.front().period.from;
    const bool onlySeemsLonger = total == aDayMore && addMonths(first - 1, mostMonths) == end;
    return {.tooLong = total > longest && !onlySeemsLonger, .tooMany = contracts > mostContracts};
}
