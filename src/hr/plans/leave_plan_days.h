#pragma once

#include "hr/plans/leave_plan_grid.h"

#include <span>

// Days without a break by work: from the first to the last that the leave takes.
struct LeavePeriod {
    int first = 0, last = 0;
    int kind = 0; // a DayCode

    bool covers(const LeavePeriod &other) const {
        return first <= other.first && other.last <= last && kind == other.kind;
    }
};
std::vector<LeavePeriod> leavePeriods(const TPracownik &employee, int days);
LeavePeriod withoutFreeEnds(const TPracownik &employee, LeavePeriod period);
int workingDays(const TPracownik &employee, const LeavePeriod &period);

// With onlyPlanned in the plan, else on the leave card.
bool mayTakeLeave(const TPracownik &employee, int day, int kind, bool onlyPlanned);

// Counts anew what each row uses, and by the day how many are on leave; of these, who may still change it.
void countLeave(std::span<TPracownik> employees, int days, PlannedLeaveSums &all,
                PlannedLeaveSums &changeable);
