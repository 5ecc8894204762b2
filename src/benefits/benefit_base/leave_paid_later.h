#pragma once

#include "benefits/benefit_base/month_pay.h"
#include "worktime/cards/card_month.h"

#include <vector>

// Leave that is entered after its month was paid is paid with a later one. A month's pay says something of
// its time only together with the leave that it pays, so there such leave counts.
struct LeavePaidLater {
    CardMonth taken, paid;
    int days = 0;
    double hours = 0;
};
std::vector<LeavePaidLater> leavePaidLater(int employment);

MonthTime timePaidBy(CardMonth month, MonthTime time, const std::vector<LeavePaidLater> &late);
