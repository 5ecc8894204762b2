#pragma once

#include "benefits/benefit_components.h"

// The register of bailiffs' orders (KomorT) with their settlements (PozKomorT). Those of pay lists are fixed;
// one that is entered by hand has no position, and leaves its order in edit state with the new balance.
class Garnishments : public virtual BenefitsComponents {
public:
    Garnishments();

    bool PozKomorFromGrid = false; // a grid of settlements may change them all

private:
    void KomorTNewRecord();
    void KomorTBeforeDelete();
    void CountPozostalo();
    void PozKomorTBeforeEdit();
    void PozKomorTBeforeDelete();
};
