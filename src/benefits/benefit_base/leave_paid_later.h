#pragma once

#include "benefits/benefit_base/month_pay.h"
#include "platform/system/money.h"
#include "worktime/cards/card_month.h"

#include <optional>
#include <vector>

// Leave that is entered after its month was paid is paid with a later one, but takes off pay of its own
// month. So its pay counts there, too.
struct LeavePaidLater {
    CardMonth taken, paid;
    int days = 0;
    double hours = 0;
    // Unknown while a note is paid with the same month: then the leave counts as time of that month.
    std::optional<Money> pay;
};
std::vector<LeavePaidLater> leavePaidLater(int employment, CardMonth since); // that was paid since then

MonthTime timePaidBy(CardMonth month, MonthTime time, const std::vector<LeavePaidLater> &late);
// What the month's leave has brought, less what the month has paid for leave.
Money payForLeaveOf(CardMonth month, const std::vector<LeavePaidLater> &late);
