#pragma once

#include "benefits/benefit_components.h"

// RyczaltT: equivalents and lump sums of an employment, with the private car that one of them is for.
class LumpSums : public virtual BenefitsComponents {
public:
    LumpSums();

private:
    void RyczaltTBeforeOpen();
    void takeTermsOfLumpSum();
};
