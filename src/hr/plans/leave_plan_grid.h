#pragma once

#include "worktime/cards/day_values.h"

using ByPlannedLeave = NumberedFromOne<int, 2>; // annual leave, leave on demand

// The leave plan of a group of employees for the card month. Its rows are those of ScheduleGrid.
class LeavePlanGrid {
public:
    // By the day: how many are on leave, and how many plan to be.
    NumberedFromOne<ByPlannedLeave, mostDaysOfMonth + 1> SumaUrlopow, SumaUrlopowPlan;

    // Not built yet: fills the rows for the current leave plan, and gives their number.
    int WpiszDanePracownikowPlanUrlopowy(int /*rok*/, int /*mc*/, int /*X_IOddzial*/, int /*X_IDzial*/,
                                         int /*X_IZespol*/, int /*X_IJednostka*/) {
        return 0;
    }
    // Not built yet: counts the leave used and the sums anew.
    void OdswiezWykorzystaneHarmonogramyPlanUrlopowy() {}
    // Not built yet: sets the kind of leave on a day of a row, or only tests whether it may; it may not.
    bool UstawHarmonogramPlanUrlopowy(int /*prac*/, int /*dz*/, int /*rodzaj*/, bool /*test*/,
                                      bool /*plan*/) {
        return false;
    }
    // Not built yet: writes the changed rows to the leave cards and the plan.
    void ZatwierdzGrafikUrlopowy() {}
};
