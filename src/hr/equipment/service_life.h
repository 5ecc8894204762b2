#pragma once

#include "foundation/dates/okres.h"
#include "platform/system/money.h"

// How long an issued item has to serve, and what is lost when it serves shorter.

// The months in which an item is needed; one that ends before it starts runs over the new year. 0: always.
struct Season {
    int firstMonth = 0, lastMonth = 0;
};

// The day on which the item is to be replaced, 0 for one that serves for ever. What was issued in its season
// and would end within one is due when that season begins.
TDateTime replacementDay(TDateTime issued, TOkres service, TOkres extension, Season season);

// Rodz_okr_uzytkow
enum class WriteOff { half, monthly, monthlyUpTo75Percent };

struct IssuedItem {
    TDateTime issued = 0;
    TOkres service, halfValue, returnable;
    WriteOff writeOff = WriteOff::half;
    Money value;
};

struct Liquidation {
    Money loss;            // what the item would still have been worth
    bool returned = false; // soon enough for the item to go back to the warehouse
};

Liquidation liquidate(const IssuedItem &item, TDateTime day);

int wholeMonths(TOkres period);
