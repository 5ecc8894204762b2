#pragma once

#include "payroll/kept_rows.h"
#include "worktime/costs/cost_split.h"
#include "worktime/worktime_components.h"

// FKoszty: for each period, the one place of the whole firm to which a kind of fixed costs goes. A window
// edits the row as a list of kinds, in tblTmpFKoszty.
class FixedCosts : public virtual WorktimeComponents {
public:
    FixedCosts();

    // What the key leaves open is the current employment's. Leaves the table on the period that it used.
    CostPlace fixedCostPlace(int kindNumber, TDateTime from, TDateTime to);

    bool TmpFKosztyAfterScroll = false; // a window is filling the list, to which users can't add

protected:
    void lookForChangedFixedCosts() { keptPeriods.lookAtCounter(); }

private:
    struct FixedKeys {
        int X_I = 0;
        TDateTime from = 0, to = 0;
        NumberedFromOne<CostPlace, kindsWithFixedKeys> places;
    };

    static std::vector<FixedKeys> readPeriods();
    FixedKeys keysOfPeriod(TDateTime from, TDateTime to);
    void tblFKosztyBeforePost();

    KeptRows<std::vector<FixedKeys>> keptPeriods{*tblFKoszty, readPeriods};
};
