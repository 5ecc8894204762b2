#pragma once

#include "platform/system/date_time.h"

#include <vector>

// Works out anew what the current employment earns in the years from that day on, and stores what differs. A
// limit that somebody has typed in stands.
void renewLimits(TDateTime since);

// The years that it looks at, from that one on: those of the kind that are on the card and, of annual leave,
// those that are due without a leave.
std::vector<int> yearsToRenew(int changed, int kind);
