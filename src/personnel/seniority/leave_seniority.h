#pragma once

#include "foundation/dates/okres.h"
#include "personnel/personnel_components.h"

// The limit of annual leave follows from the seniority for leave, the leave taken at the last employer and
// the working time. Whoever changes one of them calls GetPrevStaz before and CheckLimUrl afterwards. Hist:
// the current row of HistoriaT is the one that changes.
class LeaveSeniority : public virtual PersonnelComponents {
public:
    void GetPrevStaz(bool Hist);
    void CheckLimUrl(bool Hist); // has this year's limit counted again when anything differs

    bool UmPracaSerial_StazFlag = false; // contracts are changed in bulk: no limit is checked

private:
    double workingTimeOfYear(int year);

    TOkres StazUrlopActYear;
    int StazUrlopWyk = 0;
    double EtatUrlopActEtat = 0;
};
