#pragma once

#include "platform/system/date_time.h"

// For a date outside the period that the user works in: moves the period to the date's month, or aborts when
// he doesn't want that.
void AdjustMonthAndYear(TDateTime ADate);

// True for a date outside the period when the user agrees to leave it; aborts when he doesn't.
bool leavesPeriodFor(TDateTime ADate);
