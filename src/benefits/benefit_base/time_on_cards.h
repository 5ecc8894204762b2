#pragma once

#include "benefits/benefit_base/month_pay.h"
#include "worktime/cards/card_month.h"

struct BaseCodes;

// Days and hours of the months before an incapacity, from the work cards that were read last. Buffer 0 is the
// month in which it began. They may load the calendar into the buffers of the card month.

int monthsToRead(const BaseCodes &codes); // how far back the firm's components look
void readWorkCards(CardMonth incapacity, int monthsBefore);

MonthTime timeOfMonth(int buffer, CardMonth month);
MonthTime timeOfIncapacityMonth(CardMonth month); // as if he were employed on all of its days
PeriodTime timeOfPeriod(int newestBuffer, int months);

double dailyNorm(); // the hours of a day by the calendar of the current employment
