#pragma once

#include "platform/system/money.h"

class TCompiler;

// What the employee's other positions have left of the month's relief, and of its costs. Those that were
// exempt count as if they had been taxed while the same is supposed of this one, and else by what they were
// granted. Where these went by another choice than the month that is corrected here, only what they have
// taken of its own counts.
double reliefLeft(TCompiler &compiler, double ofMonth);
double costsLeft(TCompiler &compiler, double ofMonth);
