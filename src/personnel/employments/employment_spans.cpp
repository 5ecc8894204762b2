#include "personnel/employments/employment_spans.h"

#include <algorithm>

DaySpan outermostDays(std::span<const DaySpan> spans) {
    DaySpan whole;
    for (const DaySpan &span : spans) {
        if (span.from > 0 && (whole.from == 0 || span.from < whole.from))
            whole.from = span.from;
        whole.to = std::max(whole.to, span.to);
    }
    return whole;
}

DaySpan outermostDaysOrOpen(std::span<const DaySpan> spans) {
    DaySpan whole = outermostDays(spans);
    if (std::ranges::any_of(spans, [](const DaySpan &span) { return span.from != 0 && span.to == 0; }))
        whole.to = 0;
    return whole;
}
