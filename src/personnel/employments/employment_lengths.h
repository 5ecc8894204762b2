#pragma once

#include "personnel/personnel_components.h"
#include "personnel/seniority/seniority_kinds.h"

// Seniority on a day as one number, for formulas. What: 0 whole years, 1 whole months, 2 days.
class EmploymentLengths : public virtual PersonnelComponents {
public:
    int GetAktZatr(int What, TDateTime Data) const;                // of the current employment
    int GetHistZatr(stazOps Staz, int What, TDateTime Data) const; // of the whole history
};

int lengthInUnits(TOkres length, int What); // a month has its mean number of days; 0 for any other unit
