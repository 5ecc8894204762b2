#pragma once

#include "benefits/benefit_components.h"

// The register of memberships in savings funds (WkladyT) with the operations on their accounts (PozWkladyT).
class Savings : public virtual BenefitsComponents {
public:
    Savings();

private:
    void WkladyTNewRecord();
    void WkladyTBeforeDelete();
    void PozWkladyTNewRecord();
    void LiczSaldoWkl();

    std::vector<Variant> termsBeforeEdit;
};
