#pragma once

#include "tables/table_module.h"

inline class TPDM *PDM = nullptr;

// Employees, their employments, contracts and personal data.
class TPDM final : public TableModule {
public:
    TPDM() : TableModule(u"PDM") {}

private:
    GlobalInstance<TPDM> instance{PDM, this};
};
