#pragma once

#include "platform/system/date_time.h"

// The document that an employment contract or its termination made. Without a deregistration, the
// registration that followed only because of it goes, too, unless the insurer has got that.
void withdrawDocumentOf(int contract);

// Registers whoever begins another employment after that day, and needed no registration for it while the one
// before had no end.
void registerNextEmployment(TDateTime end);

// After the current employment has changed or lost its days: while it goes on, the end of another one ends no
// insurance, in whatever order they are entered.
void deregisterWhereOthersEnd();
