#pragma once

#include "worktime/cards/card_month.h"

#include <vector>

// Leave pay of the time before the firm used the system, as somebody has entered it.
struct MonthTakenOver {
    CardMonth month;
    double NDP = 0, DP = 0, GP = 0; // days to work, days and hours worked
    double PODST_URL = 0;           // the pay that enters the base
    int X_IANGAZ = 0;

    bool isEmpty() const;
    double hours(double fractionOfFullTime) const;
};

struct LeaveOpeningBalance {
    int IL_MIES = 0; // the period that it serves (ReferencePeriod::openingBalance)
    TDateTime KARTA_URL_DO = 0;
    std::vector<MonthTakenOver> months;

    // None when the system has the month's own lists, or the pay is of another engagement (0: any).
    const MonthTakenOver *of(CardMonth month, int engagement = 0) const;
};

// Read once for a position.
LeaveOpeningBalance leaveOpeningBalance(int employment);
