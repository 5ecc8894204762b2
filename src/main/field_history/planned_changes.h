#pragma once

#include "main/main_components.h"

// Changes of one history group of a record that wait for somebody's approval: a row of FIELDFTR with the new
// values in POZFIELDFTR. Approving the row makes the change.
class PlannedChanges : public virtual MainComponents {
public:
    PlannedChanges();

private:
    void FieldFtrTAfterPost();
    void applyPlannedValues(RADOTable &target);

    int OldFStatus = 0;
};
