#pragma once

#include "foundation/dates/working_days.h"
#include "worktime/cards/card_month.h"

// What the law makes of a day: workingDay, saturday or sundayOrHoliday. With sundayIsDayOff a Sunday that is
// no holiday counts as a Saturday. Any further day off is for users to put into their calendars.
int statutoryKind(TDateTime date, bool sundayIsDayOff = false);

TDateTime workingDayUpTo(TDateTime date); // the day itself, or the last working day before it

// What the day adds to the statutory norm, in working days. With holidaysShorten a holiday on a Saturday
// takes one away.
int statutoryNormDays(TDateTime date, bool holidaysShorten);

// The NominalDayKind of a day that a calendar holds as 0, 9999 or its minutes.
int nominalKind(int calendarValue, int statutory);

// Settlement periods of that many months follow each other from the first one, and precede it likewise.
CardMonth startOfSettlementPeriod(CardMonth month, CardMonth firstPeriod, int length);
bool endsSettlementPeriod(CardMonth month, CardMonth firstPeriod, int length);
