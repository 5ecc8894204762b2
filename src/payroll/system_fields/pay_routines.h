#pragma once

#include "platform/system/money.h"

class TCompiler;
class TDataSet;

// What several system fields and the interpreter ask about the position that is being computed.

// The row that holds costs, relief and rate of the tax: the employee's when he has them for all his
// employments.
TDataSet &taxSettings();

// Not built yet: the net pay; 0.
inline Money GetNetto(TCompiler &) { return {}; }
// Not built yet: the net minimum wage; 0.
inline Money GetMinKraj(TCompiler &) { return {}; }
// Not built yet: decides whether the tax is at a flat rate.
inline void CheckRyczalt(TCompiler &) {}
// Not built yet: nobody is taxed as a foreigner.
inline bool PodatCudzoziemiec(TCompiler &) { return false; }
