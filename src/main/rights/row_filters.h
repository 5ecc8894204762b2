#pragma once

#include "main/rights_components.h"

// Which employees and pay lists a group sees: those of ranges of departments, branches, teams and registers,
// or the user's subordinates. The choices stand in RIGHTS and are turned into conditions in TBRIGHTS here.
class RowFilters : public virtual RightsComponents {
public:
    void SetLowLevelPFiltr(); // of the employees, what hangs on them, and the three dictionaries
    void limitUnits();        // of those dictionaries alone
    void SetLowLevelLFiltr(); // of the pay lists and their registers

protected:
    RowFilters();
};
