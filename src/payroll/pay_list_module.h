#pragma once

#include "payroll/component_slots.h"
#include "payroll/lists/computation_state.h"
#include "payroll/lists/list_definitions.h"
#include "payroll/sums/position_sums.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public ComponentSlots,
                   public ComputationState,
                   public ListDefinitions,
                   public PositionSums {
    GlobalInstance<TLDM> instance{LDM, this};
};
