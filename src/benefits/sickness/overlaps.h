#pragma once

#include "platform/system/date_time.h"

// Whether the employment has, on one of these days, an entry that a benefit would meet: a long absence, or a
// leave that takes days. Rejected ones don't count, and an absence without an end goes on.
bool SprawdzNieobecnosci(int employment, TDateTime DataOd, TDateTime DataDo);
bool SprawdzKarteUrlopowa(int employment, TDateTime DataOd, TDateTime DataDo);
