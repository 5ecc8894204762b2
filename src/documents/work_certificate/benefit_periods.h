#pragma once

#include "documents/work_certificate/certified_work.h"

// From the benefit cards of the earlier employments that a certificate covers.
struct EarlierBenefit {
    TDateTime from = 0, to = 0;
    int child = 0;
};
std::vector<EarlierBenefit> earlierBenefits(const CertifiedWork &work, int absence); // a BenefitAbsence::Code
