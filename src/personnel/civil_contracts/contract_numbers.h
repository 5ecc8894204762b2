#pragma once

#include "personnel/personnel_components.h"

// The numbers of employment contracts, mandates and contracts for a specific work.
class ContractNumbers : public virtual PersonnelComponents {
public:
    // Not built yet: no contract gets a number.
    void FirstAndLastNr(RADOTable &) {}
    void rememberNumber(RADOTable &) {}
    void replaceTakenNumber(RADOTable &) {}
};
