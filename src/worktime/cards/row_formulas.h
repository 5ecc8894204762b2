#pragma once

#include "worktime/cards/card_buffers.h"

#include <span>

// Users' card rows that a formula fills for each day, on the card month and in the previous months alike.

struct FormulaMonth {
    CardMonth month;
    int employment = 0, calendar = 0;
    int card = 0;            // 0: the month has none
    bool isPrevious = false; // there two functions answer differently, and users' formulas may rely on it
};

struct FormulaDay {
    int number = 0;
    DayRecord &record;
    NominalDay nominal;
    std::span<const qint32> actualTimes; // kind 1 first
};

bool hasRowFormulas();
// In the order of the rows, so that a formula sees the results above it. Whatever fails gives 0.
void computeRowFormulas(const FormulaMonth &month, const FormulaDay &day);
