#pragma once

#include "hr/trips/trip_prices.h"

#include <QString>

#include <span>

// An expense of a trip for which there is a bill.
struct BilledExpense {
    int kind = otherDomesticExpense; // ExpenseKind
    Money cost;                      // in złoty
    int nights = 0;
    Money price; // in its currency
    QString currency;
    bool isAttached = false;
};

// Cells that list the expenses of one kind, a line each, so that they stand beside each other in a row.
struct ExpenseColumns {
    QString costs, nights, prices, currencies, marks;

    static ExpenseColumns of(std::span<const BilledExpense> expenses, int kind);
};
