#pragma once

#include "platform/system/date_time.h"

// Each change of terms says only what it changes, and has all others from the row before it. So when a row is
// entered, corrected or deleted before it, those others follow. What both have changed stays as it is: a
// warning names the row and both values, as only the user knows which holds. Where a row that is entered
// later has the same value as a change behind it, that notes the term as its own (X_Wpisane), and keeps it.

void rememberTermsOfChain(TDateTime since); // of the current employment, before the change
void passTermsToLaterRows(TDateTime since);
