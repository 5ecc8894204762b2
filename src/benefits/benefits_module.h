#pragma once

#include "benefits/benefit_base/linked_employment.h"
#include "benefits/benefit_components.h"

inline class TZDM *ZDM = nullptr;

// Sickness benefits, deductions, garnishments, piecework and lump sums.
class TZDM final : public virtual BenefitsComponents, public LinkedEmployment {
    GlobalInstance<TZDM> instance{ZDM, this};
};
