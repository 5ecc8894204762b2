#pragma once

#include "payroll/component_slots.h"
#include "payroll/pay_list_components.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public virtual PayListComponents, public ComponentSlots {
    GlobalInstance<TLDM> instance{LDM, this};
};
