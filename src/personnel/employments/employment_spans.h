#pragma once

#include "platform/system/date_time.h"

#include <span>

// A first and a last day; 0 is none.
struct ContractSpan {
    TDateTime from = 0, to = 0;
    friend bool operator==(const ContractSpan &, const ContractSpan &) = default;
};

// From the earliest beginning to the latest end among those that have one.
ContractSpan outermostDays(std::span<const ContractSpan> spans);

// The same, but one span that has begun and has no end leaves the whole without one.
ContractSpan outermostDaysOrOpen(std::span<const ContractSpan> spans);
