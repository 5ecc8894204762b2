#pragma once

#include "tables/table_module.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public TableModule {
public:
    TLDM() : TableModule(u"LDM") {}

private:
    GlobalInstance<TLDM> instance{LDM, this};
};
