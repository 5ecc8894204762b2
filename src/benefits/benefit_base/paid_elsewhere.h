#pragma once

#include "platform/system/date_time.h"

// Of the time before the firm used the program only opening balances tell (opening_balances.h).

// The day of the last payment in an employment's balance; 0 without one, or if that is an earlier employer's.
TDateTime paidElsewhereUntil(int employment);
TDateTime lastDayPaidElsewhere(int employment); // of the months that were paid until then; 0 without any

// Warn about the current employment, once until it is mended:
// An absence of that time is still marked to be paid by the next list, or one that goes on after it isn't.
void holdLeaveAgainstBalance(TDateTime since);
void holdSicknessAgainstBalance(TDateTime since);
// Somebody is ill for the first time, and nobody has entered what he had earned in the months before.
void warnOfUnknownBaseMonths(TDateTime since);
