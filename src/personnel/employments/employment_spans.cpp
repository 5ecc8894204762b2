#include "personnel/employments/employment_spans.h"

#include <algorithm>

ContractSpan outermostDays(std::span<const ContractSpan> spans) {
    ContractSpan whole;
    for (const ContractSpan &span : spans) {
        if (span.from > 0 && (whole.from == 0 || span.from < whole.from))
            whole.from = span.from;
        whole.to = std::max(whole.to, span.to);
    }
    return whole;
}

ContractSpan outermostDaysOrOpen(std::span<const ContractSpan> spans) {
    ContractSpan whole = outermostDays(spans);
    if (std::ranges::any_of(spans, [](const ContractSpan &span) { return span.from != 0 && span.to == 0; }))
        whole.to = 0;
    return whole;
}
