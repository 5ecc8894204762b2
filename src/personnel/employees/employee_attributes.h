#pragma once

#include "personnel/personnel_components.h"

// What other rules ask about the current employee. Without the row that would tell, the answer is 0 or false.
class EmployeeAttributes : public virtual PersonnelComponents {
public:
    // Mode as for ageOn. With Mode2 somebody born on the first of a month belongs to the month before.
    int WiekPracownika(TDateTime ADate, int Mode, bool Mode2) const;
    // The same, but Mode 1 gives the year of life that begins after the month of the birthday.
    int WiekPracownika2(TDateTime ADate, int Mode, bool Mode2) const;

    bool PlecPracownika() const; // true for a man

    // The degree of the earliest decision that has a day in the period.
    int GetStopienNiepelnospr(TDateTime RDataOd, TDateTime RDataDo) const;

    // He has reached the age of retirement and has given up the pension that is due to him.
    bool UlgaDlaEmerytow(TDateTime AData) const;
};
