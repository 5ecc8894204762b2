#pragma once

#include "worktime/worktime_components.h"

// The costs that work cards book by the day.
class CardCosts : public virtual WorktimeComponents {
public:
    // The number of the first kind of cost that is marked for them, 0 for none.
    int GetKosztKPNum();
    QString cardCostName; // of that kind, as last asked

    // Not built yet: what the position's period books to that kind of cost; nothing.
    Money GetKwotaKosztu(int /*Kod_WKO*/) { return {}; }
    // Not built yet: the hours (Mode 1), amounts (2) or percentages (3) booked in those days; none.
    double GetKoszt(TDateTime /*FromDate*/, TDateTime /*ToDate*/, int /*Mode*/) { return 0; }
};
