#pragma once

#include "platform/system/date_time.h"

// Work cards keep their nominal time once something is recorded on them. So where a change of the contracts
// gives days another fraction of full time, the cards get it, too.

void rememberFractions(TDateTime since); // of the current employment, before the change
void renewNominalTime(TDateTime since);
