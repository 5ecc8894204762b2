#pragma once

#include "worktime/cards/contract_days.h"

// Whether leave lasted long enough without a break. The entries are in order; one may go on where the last
// has ended, as the leave card cuts them at the end of each month.
bool earnsHolidayBenefit(std::span<const WholeDays> leave);
