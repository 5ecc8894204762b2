#pragma once

#include "payroll/sums/position_selection.h"

// Which month the monthly information tells of: that of the work card which was read last.
struct ReportedMonth {
    int year = 0, month = 0;
    DayRange days;
    QString identifier; // "01102025": its number, month and year
    bool onlyCurrentEmployments = false;
};
ReportedMonth reportedMonth(); // refuses when no card was read

// A title of insurance of four digits, with those for pension and disability on the first day of the month.
QString titleIn(const ReportedMonth &report, QString title);
