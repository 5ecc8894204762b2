#pragma once

#include "platform/system/date_time.h"

// Registers whoever begins another employment after that day, and needed no registration for it while the one
// before had no end.
void registerNextEmployment(TDateTime end);

// After the current employment has changed or lost its days: while it goes on, the end of another one ends no
// insurance, in whatever order they are entered.
void deregisterWhereOthersEnd();
