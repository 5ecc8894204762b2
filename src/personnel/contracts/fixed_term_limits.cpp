#include "personnel/contracts/fixed_term_limits.h"

#include "personnel/contracts/contract_kinds.h"
#include "personnel/seniority/period_length.h"

#include <algorithm>

FixedTermExcess fixedTermExcess(std::span<const ContractRow> stored, const ContractRow *posted) {
    constexpr int mostContracts = 3, mostMonths = 33;
    constexpr TOkres longest = {mostMonths / 12, mostMonths % 12, 0};
    std::vector rows(stored.begin(), stored.end());
    if (posted)
        rows.push_back(*posted);
    std::ranges::stable_sort(rows, {}, [](const ContractRow &row) { return row.period.from; });

    std::vector<ContractSpan> employed; // without the days between
    int contracts = 0;
    TDateTime end = 0;
    for (const ContractRow &row : rows) {
        if (!employed.empty() && row.period.from <= employed.back().to + 1)
            employed.back().to = std::max(employed.back().to, row.period.to);
        else
            employed.push_back(row.period);
        contracts += row.rowKind == tuUmowa || (row.rowKind == tuZmiana && row.work.to > end);
        end = row.work.to;
    }
    TOkres total;
    for (const ContractSpan &span : employed)
        IncOkres(total, coCountOkres(span.from, span.to, OddDays::inLastMonth), 1);
    return {.tooLong = total > longest, .tooMany = contracts > mostContracts};
}
