#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <functional>
#include <optional>
#include <span>

// What an employment has of its periodic components: the amounts in the order of their start.
struct PeriodicAmount {
    int component = 0;
    TDateTime from = 0, to = 0; // 0: open
    Money amount;
};

Money latestAmount(std::span<const PeriodicAmount> amounts, int component, TDateTime from, TDateTime to);

// Each amount for the hours or days that it was in force. None when the period has no such time.
struct PeriodicAverage {
    std::function<double(TDateTime from, TDateTime to)> time;
    std::optional<double> timeOfPeriod; // what counts as the whole period, unless it is counted too
};
std::optional<Money> averageAmount(std::span<const PeriodicAmount> amounts, int component, TDateTime from,
                                   TDateTime to, const PeriodicAverage &average);
