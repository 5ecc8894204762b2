#pragma once

#include "platform/system/date_time.h"

// Each change of terms says only what it changes, and has all others from the row before it. So when a row is
// entered, corrected or deleted before it, those others follow. What both have changed stays as it is: a
// warning names the row and both values, as only the user knows which holds.

void rememberTermsOfChain(TDateTime since); // of the current employment, before the change
void passTermsToLaterRows(TDateTime since);
