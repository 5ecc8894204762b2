#pragma once

#include "personnel/personnel_components.h"

// The rows that a new employee gets in the registers that have one for everybody. Neither routine fails: the
// employee is stored already, and stays without a row that was refused.
class DefaultRows : public virtual PersonnelComponents {
public:
    void pracdaneSetDefaultData(); // with the sex that the given name tells
    void standardSetDefaultData(RADOTable &Table);
};
