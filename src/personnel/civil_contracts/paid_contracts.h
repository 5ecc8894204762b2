#pragma once

#include "personnel/personnel_components.h"

// The way back from the current position of the pay list to the civil contract or appointment that it paid.
class PaidContracts : public virtual PersonnelComponents {
public:
    // What the position paid is unpaid again. The tables go to that employee and employment.
    void DeleteIListaInUmowy(int IPracownik, int IZatrudnienie, int IUmowa);

    // Put the tables on the rows from which a bill is printed, and fail when there are none.
    void PrepareToPrintRachunek(RADOTable &MTable, RADOTable &DTable);
    void PrepareToPrintRachunekOrgStan();
    bool FromPozlist =
        false; // bills take date and amount from the current instalment; their printer clears it

private:
    void goToEmployment(int employee, int employment);
    void goToEmploymentOfPosition();
    void NullifyIPozList(RADOTable &MTable, RADOTable &DTable, int IPozList);
    void releaseAppointment(int position);
};
