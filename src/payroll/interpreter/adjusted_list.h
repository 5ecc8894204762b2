#pragma once

#include "payroll/interpreter/source_data.h"

namespace AdjustedPay { // Kod_KOR: what the list pays that adjusts an earlier one
enum : int { difference = 1, nothing = 2 };
} // namespace AdjustedPay

// An adjustment computes what it compares as that was computed for the list that it adjusts: by its day of
// payment, and beside the same other lists.
bool isComputedForAdjusted(const TSourceData &position, int component);
// For sums over other lists, of which the adjusted ones then are none.
PositionIdentity positionSummedFor(const TSourceData &position, int component);

// Whether the component that is being computed for a position takes an entry of another register, which payer
// has paid; 0: nobody has. What was paid before is counted only to be compared, and stays with its payer.
// What an adjustment leaves out waits for the next list.
bool takesEntry(int payer, int position);
// In statements, the payers whose entries the position may take: to follow "0,:Position". Mostly empty.
QString furtherPayers(int position);
