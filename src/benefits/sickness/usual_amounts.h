#pragma once

#include "platform/system/money.h"

class TDataSet;

// What the rules give a benefit card, whatever was typed into it.
double usualPercent(const TDataSet &card);
Money usualDailyBenefit(const TDataSet &card);
bool isPaidHere(int benefitKind); // else the insurer pays it himself
