#pragma once

#include "worktime/cards/contract_days.h"

#include <functional>

// Whether leave lasted long enough without a day of work, so with the free days beside and between its
// entries. These are in order.
bool earnsHolidayBenefit(std::span<const WholeDays> leave, const std::function<bool(TDateTime)> &isFree);
