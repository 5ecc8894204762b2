#pragma once

#include "hr/administration_components.h"

// OdliczT: what an employment may deduct from tax, and the positions that have deducted it. It has one row,
// edited in the window of the employment.
class TaxDeductions : public virtual AdministrationComponents {
public:
    TaxDeductions();
};
