#pragma once

#include "payroll/component_slots.h"
#include "payroll/lists/list_definitions.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public ComponentSlots, public ListDefinitions {
    GlobalInstance<TLDM> instance{LDM, this};
};
