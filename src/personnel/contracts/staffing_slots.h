#pragma once

#include "personnel/personnel_components.h"

// The place in the staffing plan (HR_STANOW) that the current employment holds.
class StaffingSlots : public virtual PersonnelComponents {
public:
    // Not built yet: frees no slot.
    void DeleteHRStanowiska() {}
    // Not built yet: finds no free slot.
    void InsertHRStanowiska(int /*IStanowiska*/) {}
};
