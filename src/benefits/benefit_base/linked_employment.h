#pragma once

#include "benefits/benefit_components.h"

// A second employment that runs during a leave from the first, such as work on maternity leave.
class LinkedEmployment : public virtual BenefitsComponents {
public:
    // Not built yet: the fraction of full time of that employment's first contract in the period, 0 for none.
    double GetEtatPol(int /*IZatr*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/) { return 0; }
};
