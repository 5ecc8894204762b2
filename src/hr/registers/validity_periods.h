#pragma once

#include "foundation/dates/okres.h"

// How long trainings and what else people are entitled to stay valid.
class ValidityPeriods {
public:
    // Years count as 365 days and months as 30, wherever the period begins.
    static TDateTime DodajOkres(int OdKiedy, TDateTime PracujeOd) {
        const TOkres period = TOkres::fromColumn(OdKiedy);
        return PracujeOd + period.Year * 365 + period.Month * 30 + period.Day;
    }
};
