#pragma once

#include "payroll/component_slots.h"
#include "payroll/lists/computation_state.h"
#include "payroll/lists/list_definitions.h"
#include "payroll/lists/position_search.h"
#include "payroll/sums/component_sets.h"
#include "payroll/sums/position_sums.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public ComponentSets,
                   public ComponentSlots,
                   public ComputationState,
                   public ListDefinitions,
                   public PositionSearch,
                   public PositionSums {
    GlobalInstance<TLDM> instance{LDM, this};
};
