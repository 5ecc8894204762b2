#pragma once

#include "benefits/benefit_base/linked_employment.h"
#include "benefits/benefit_components.h"
#include "benefits/deductions/deduction_readers.h"
#include "benefits/piecework/piecework_readers.h"
#include "benefits/sickness/benefit_readers.h"

inline class TZDM *ZDM = nullptr;

// Sickness benefits, deductions, garnishments, piecework and lump sums.
class TZDM final : public virtual BenefitsComponents,
                   public BenefitReaders,
                   public DeductionReaders,
                   public LinkedEmployment,
                   public PieceworkReaders {
    GlobalInstance<TZDM> instance{ZDM, this};
};
