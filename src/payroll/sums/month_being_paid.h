#pragma once

#include "payroll/sums/position_selection.h"

// Set while a rule works out what a list pays from pay that was there before it: sums by card months then
// leave out the list's own month. Else its pay would depend on whether it has been computed already.
inline std::optional<DayRange> monthBeingPaid;
