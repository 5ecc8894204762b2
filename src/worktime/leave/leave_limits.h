#pragma once

#include "worktime/leave/limit_figures.h"
#include "worktime/worktime_components.h"

struct DueLimit;

// How much leave of each kind the current employment earns in a year.
class LeaveLimits : public virtual WorktimeComponents {
public:
    // Replaces the year's limits of that kind on the leave card. Those that somebody entered as a correction
    // stay, and a year that has only such is left alone. Annual, childcare and additional leave are computed;
    // other kinds, and a teacher's annual leave, only lose their rows. A user who may not insert and
    // delete rows there is told so, and nothing changes.
    void CountLimitsForYear(int Year, int R_Dnia);

    // Of the last limit of annual leave, and the text that explains it.
    TWyjLim WL;
    QString WM;

private:
    bool removeComputedLimits(int year, int kind);
    std::vector<DueLimit> dueLimits(int year, int kind);
    int writeLimit(const DueLimit &limit, int year, int kind);
};
