#pragma once

#include "platform/dataset/dataset.h"

inline constexpr int deductionSlots = 36; // of a row: X_I_POZ_L1 and ODL1, X_I_POZ_L2 and ODL2 ...

// What the positions have left of KWOTA.
Money deductionLeft(const TDataSet &row);
