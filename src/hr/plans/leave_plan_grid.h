#pragma once

#include "hr/plans/grid_rows.h"

using ByPlannedLeave = NumberedFromOne<int, 2>; // annual leave, additional leave
// By the day, and for the month: how many employees.
using PlannedLeaveSums = NumberedFromOne<ByPlannedLeave, mostDaysOfMonth + 1>;

// The leave plan of a group of employees for a month.
class LeavePlanGrid : public virtual GridRows {
public:
    PlannedLeaveSums SumaUrlopow, SumaUrlopowPlan; // on leave; of these, who may still change it

    // Fills the rows for the current leave plan, and gives their number.
    int WpiszDanePracownikowPlanUrlopowy(int rok, int mc, int X_IOddzial, int X_IDzial, int X_IZespol,
                                         int X_IJednostka);
    // Counts the leave used and the sums anew.
    void OdswiezWykorzystaneHarmonogramyPlanUrlopowy();
    // Sets the kind of leave on a day of a row, with plan only the one that is planned, or with test only
    // tells whether it may. No kind is -1. The counts stay as they are.
    bool UstawHarmonogramPlanUrlopowy(int prac, int dz, int rodzaj, bool test, bool plan);
    // Writes the changed rows to the leave cards and the plan, all or none, and fills the grid again for all
    // units.
    void ZatwierdzGrafikUrlopowy();
};
