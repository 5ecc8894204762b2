#pragma once

#include "benefits/benefit_components.h"

// The pay on which the benefit of the card that is being edited is reckoned.
class BenefitBase : public virtual BenefitsComponents {
public:
    // Not built yet: the card keeps its base, and the minimum wage doesn't raise it.
    void CheckLastPodstawa() {} // reads the base of the card before
    void CountPodstawa() {}     // a new base, or that of the card before
    void LiczPodstawe() {}      // the average of the card's months
    void NajnKrajowa() {}       // the least base, from the minimum wage
};
