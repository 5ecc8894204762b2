#pragma once

#include "worktime/worktime_components.h"

// What the split needs of a pay-list position of the current employment.
struct CostedPosition {
    struct Value {
        bool isSystemField = false; // else a pay component
        int I = 0;
        Money ww;
    };

    int X_I = 0, X_IUmowa = 0;
    TDateTime Od = 0, Do = 0;  // of its list
    std::vector<Value> values; // in the order of the list's columns
};

// POZKOSZT: how the amounts of a position are split over departments, orders and the other cost places. The
// split is written by statements; a row that comes through the component is somebody's correction.
class CostAllocation : public virtual WorktimeComponents {
public:
    CostAllocation();

    // For the position on which the pay lists stand. Its employment must be current, and the months of the
    // list must have been read.
    void CountKoszty(int IPozList);
    void allocateCosts(const CostedPosition &position);
};
