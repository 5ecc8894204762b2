#pragma once

#include "payroll/component_slots.h"
#include "tables/table_module.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public TableModule, public ComponentSlots {
public:
    TLDM() : TableModule(u"LDM") {}

private:
    GlobalInstance<TLDM> instance{LDM, this};
};
