#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <functional>
#include <vector>

class TCompiler;
struct SlotCodes;
struct TSourceData;

// What a correction pays on top can belong to another year than what it replaces. That keeps what it had of
// its own year's limits, and the addition has what its year has left. Earlier corrections may have added some
// in the same year: they are replaced as a whole.

// A field on the positions that the computed one replaces: on all of them, or on that list's and those before
// it.
double onCorrected(TCompiler &compiler, int field);
double onCorrected(TCompiler &compiler, int field, int list);
double componentsOnCorrected(TCompiler &compiler, int SlotCodes::*code, int value); // all that have this code

// A correction computes the whole pay, so what goes by the payday asks what of it was paid when. paidUntil
// tells what that list and those before it have paid. The last part comes first, and is the first to be taken
// back.
struct PaidPart {
    TDateTime paid;
    double pay;
};
std::vector<PaidPart> partsByPayday(const TCompiler &compiler, double pay,
                                    const std::function<double(int list)> &paidUntil);

// What the employee's other positions have charged in the year of that day, until the end of its month.
Money chargedInYear(const TSourceData &source, TDateTime day, int column);
Money pensionBaseLeft(const TSourceData &source, TDateTime day); // of the yearly limit, below 0 too

// The pension base belongs to the month that the list names for the insurer (Data_wyplaty_ZUS). Mostly that
// is the corrected one: then this is limited anew, which leaves more or less for those after it.
bool countsInAnotherMonth(const TSourceData &source);
double baseWithLaterPay(TCompiler &compiler, double base); // where it does
void warnOfMonthsPastLimit(TCompiler &compiler, Money left, Money due);
