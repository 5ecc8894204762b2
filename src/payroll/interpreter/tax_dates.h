#pragma once

#include "platform/system/date_time.h"

// Days of payment from which the tax is computed differently.
inline constexpr TDateTime youthReliefFrom = 43678;    // 1 August 2019
inline constexpr TDateTime mixedRateFrom = 43739;      // 1 October 2019: the first rate fell within the year
inline constexpr TDateTime mixedRateUntil = 43830;     // 31 December 2019
inline constexpr TDateTime taxRulesOf2020From = 43831; // 1 January 2020
inline constexpr TDateTime taxRulesOf2022From = 44562; // 1 January 2022
