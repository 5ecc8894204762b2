#pragma once

#include "platform/system/date_time.h"

#include <span>

// A row of an employment's flat rates and equivalents.
struct Allowance {
    int id = 0, kind = 0;
    TDateTime from = 0, to = 0; // 0: it goes on
};

// For a vehicle that was paid in a period: the last one that is in force then, else the first of all rows.
// 0 without rows.
int vehicleAllowance(std::span<const Allowance> allowances, TDateTime from, TDateTime to);
