#pragma once

#include "worktime/leave/leave_row.h"
#include "worktime/leave/limit_figures.h"
#include "worktime/worktime_components.h"

// How much leave of each kind the current employment earns in a year.
class LeaveLimits : public virtual WorktimeComponents {
public:
    // Replaces the year's limits of that kind on the leave card. Those that somebody entered as a correction
    // stay, and a year that has only such is left alone. Annual, childcare and additional leave are computed;
    // other kinds, and a teacher's annual leave, only lose their rows.
    void CountLimitsForYear(int Year, int R_Dnia);

    // A new year has no limits until somebody needs them. If these rows of the card lack that year's limit of
    // the kind, it is stored, with those of the years before in which nobody looked, and all rows of the card
    // are read. What can't be stored now is only counted: another program may hold the database, or the host
    // may be changing what the limit follows from. Never throws.
    void provideLimits(std::vector<LeaveRow> &rows, int kind, int year, LimitNeed need);

    // Of the last limit of annual leave, and the text that explains it.
    TWyjLim WL;
    QString WM;
};
