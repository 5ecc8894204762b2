#pragma once

#include "platform/system/date_time.h"

class TCompiler;

// Those under 26 pay no tax on what they earn by work, up to a yearly amount.

// The employee is that young on the day of payment and has not declined the relief.
bool hasReliefOfYoung(TDateTime paid);
double yearlyExemption(TDateTime paid);

// The list has a field for the exempt income, and the position gets the relief or a similar one.
bool isExemptionOnList(const TCompiler &compiler);
// The position's exempt income; 0 for employees without the relief.
double GetPrzychodZwol26(TCompiler &compiler);
