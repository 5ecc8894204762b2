#pragma once

#include "platform/system/date_time.h"

// Pieces of one sick note that earn the same by now are one card again, as if it had never been cut between
// them. Those of the current employment that begin after that day.
void joinPieces(TDateTime since);
