#pragma once

#include "personnel/personnel_components.h"

// What other registers ask about the days of an employment. An end of 0 is open.
class EmploymentPeriods : public virtual PersonnelComponents {
public:
    // Warns when an entry does not lie within the time for which the current employee is employed. The entry
    // stands.
    void ValidateZatr(TDateTime FromDate, TDateTime ToDate) const;
    bool DontValidateZatr = false;

    // The day on which the pay agreement began that is last in force in the period; 0 when there is none, and
    // when it has been in force from the first contract on.
    TDateTime AngazChanged(TDateTime _Od, TDateTime _Do) const;
};
