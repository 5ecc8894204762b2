#pragma once

#include "platform/system/date_time.h"

// Mode 2 counts years of 365.25 days. Mode 1 counts a year from the month after that of the birthday, any
// other mode from 1 January.
int ageOn(TDateTime day, TDateTime birth, int mode);
