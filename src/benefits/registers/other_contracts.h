#pragma once

#include "benefits/benefit_components.h"

// Contracts of graduates on internship (PraktAbsT), and of cooperation with another firm (UmowaWspolpracyT).
class OtherContracts : public virtual BenefitsComponents {
public:
    OtherContracts();

private:
    void bindInternships();
    void bindInternshipDates();
    void bindCooperation();
    void endInternshipByNotice();
};
