#pragma once

#include "benefits/benefit_components.h"

// A second employment that runs during a leave from the first, such as work on maternity leave.
class LinkedEmployment : public virtual BenefitsComponents {
public:
    // The fraction of full time of that employment's first contract in the period, 0 for none.
    static double GetEtatPol(int IZatr, TDateTime DataOd, TDateTime DataDo);
};
