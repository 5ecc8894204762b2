#pragma once

#include "documents/work_certificate/certified_work.h"

// From benefit cards, which end with each month: those that follow each other at once are one period.
struct CertifiedBenefit {
    TDateTime from = 0, to = 0;
    int child = 0;
};

// The absence is a BenefitAbsence::Code.
std::vector<CertifiedBenefit> earlierBenefits(const CertifiedWork &work,
                                              int absence); // of earlier employments
// Of the certified employment, without days for which a request for leave was entered.
std::vector<CertifiedBenefit> benefitsWithoutRequest(const CertifiedWork &work, int absence);
