#pragma once

#include "personnel/personnel_components.h"

// The working time of the current mandate (UMZLECCZAS): a row for each of its days.
class MandateTime : public virtual PersonnelComponents {
public:
    // Writes all days anew. Unless forced, not for a contract by hours that lasts over three years.
    void FillCzasUmZlec(bool ForceFill);
    void deleteMandateTime();
    static void deleteTimeOf(int mandate);
    static void showStoredMandateTime(); // after days were written past the component
};
