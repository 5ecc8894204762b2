#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

class TCompiler;
struct TSourceData;

// What a correction pays on top can belong to another year than what it replaces, which keeps what it had of
// its own year's limits.

// A field on the positions that the computed one replaces.
double onCorrected(TCompiler &compiler, int field);

// The pension base belongs to the month that the list names for the insurer (Data_wyplaty_ZUS). Mostly that
// is the corrected one: then this is limited anew, which leaves more or less for those after it.
bool countsInAnotherMonth(const TSourceData &source);
double baseWithLaterPay(TCompiler &compiler, double base); // where it does
void warnOfMonthsPastLimit(TCompiler &compiler, Money left, Money due);
