#pragma once

#include "benefits/sickness/day_counters.h"

// The kind of benefit (RIP_ZASILKU) that a kind of absence (R_NIEOB) earns on a card that begins on that day:
// while the employer still pays, and once the insurer does. Cards: where the whole card begins.
int RIPFromRN(int R_NIEOB, TDateTime start, TDateTime OKRES_OD, const BenefitHistory &before);
int RIPFromRNZas(int R_NIEOB, TDateTime OKRES_OD, const BenefitHistory &before);

// The two count as one absence, so the later card continues the earlier one.
bool SameRN(int earlier, int later, TDateTime OKRES_OD);
