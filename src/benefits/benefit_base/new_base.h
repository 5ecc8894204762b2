#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// Fills the months of the card that is being edited anew from what was paid before it, or before the
// incapacity that began on that day, and averages them. What was corrected by hand is lost.
void NowaPodstawa(TDateTime ADate = 0);

// What the whole of the month would have paid in which the card begins.
Money payOfIncapacity();
