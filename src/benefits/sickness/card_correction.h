#pragma once

#include "benefits/benefit_components.h"

// A card that corrects another one (X_KORZAS) takes over what that says, and pays the difference.
class CardCorrection : public virtual BenefitsComponents {
public:
    CardCorrection();

private:
    void correctedCardChanged();
};
