#pragma once

#include "personnel/personnel_components.h"

inline class TPDM *PDM = nullptr;

// Employees, their employments, contracts and personal data.
class TPDM final : public virtual PersonnelComponents {
    GlobalInstance<TPDM> instance{PDM, this};
};
