#pragma once

#include "hr/administration_components.h"

// The hazards of a workplace, for which an employee is sent to the doctor.
class ExaminationSets : public virtual AdministrationComponents {
public:
    // Not built yet: the set of the position that the current employee holds on that day, 0 for none.
    int DajZestawBadanWgAktualnegoStanowiska(TDateTime /*data*/) { return 0; }
};
