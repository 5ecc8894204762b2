#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <map>
#include <vector>

// What one position of a pay list has brought, by the names of the tags that show it.
struct PositionEarnings {
    TDateTime date = 0; // by which it counts
    std::map<QString, Money> amounts;
};

struct EarningsMonth {
    int year = 0, month = 0;
    std::map<QString, Money> amounts;
};
// The positions come in the order of their dates. A month without any amount has no row. One whose amounts
// add up to less than nothing has: a correction has taken back there what other months show.
std::vector<EarningsMonth> earningsByMonth(const std::vector<PositionEarnings> &positions);

// Whether it brought any gross pay: not when somebody was away without pay, or lost it to a correction.
bool isPaid(const EarningsMonth &month);
// By these an average divides: from the first month that was paid to the last, so that neither a hiring nor
// the pay that is still to come lowers it. 0 when none was.
int monthsWithPay(const std::vector<EarningsMonth> &months);
