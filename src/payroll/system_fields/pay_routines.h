#pragma once

#include "platform/system/money.h"

class TDataSet;

// What several system fields and the interpreter ask about the position that is being computed.

// The row that holds costs, relief and rate of the tax: the employee's when he has them for all his
// employments.
TDataSet &taxSettings();

inline Money GetNetto() { return {}; }            // Not built yet: the net pay; 0.
inline Money GetMinKraj() { return {}; }          // Not built yet: the net minimum wage; 0.
inline void CheckRyczalt() {}                     // Not built yet: decides whether the tax is at a flat rate.
inline bool PodatCudzoziemiec() { return false; } // Not built yet: nobody is taxed as a foreigner.
