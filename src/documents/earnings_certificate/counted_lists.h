#pragma once

#include "payroll/sums/position_selection.h"

#include <QString>

// The pay lists that a certificate counts: those of some months, by one of their dates.
struct CountedLists {
    enum DateBasis { byPayment, byWagePeriod, byCard };

    int monthFrom = 0, yearFrom = 0, monthTo = 0, yearTo = 0;
    int basis = byPayment;
    QString registerFrom, registerTo; // by name; empty for no bound
    bool selectedOnly = false;

    DayRange period() const { return wholeMonths(monthFrom, yearFrom, monthTo, yearTo); }
    int months() const { return (yearTo - yearFrom) * 12 + monthTo - monthFrom + 1; }
    QString basisText() const; // "kartotek"

    // Throws for a period that is none and for an unknown date basis.
    void check() const;
};
