#pragma once

#include "benefits/sickness/day_counters.h"

class RADOTable;

// The days for which the employee has been away without a break, by his cards from the latest back; no
// further than needed to know that they are more than 30. Absences for a child or for a birth don't count.
int daysAwayAtOnce(std::span<const CountedCard> latestFirst, const CountedCard &current);

// After more than 30 days of illness work may only begin with a medical examination. Asks the host's main
// window for its date, once the card is stored.
void remindOfExamination(const RADOTable &card);
