#pragma once

#include "worktime/worktime_components.h"

// The costs that work cards book by the day.
class CardCosts : public virtual WorktimeComponents {
public:
    // The number of the first kind of cost that is marked for them, 0 for none.
    int GetKosztKPNum();
    QString cardCostName; // of that kind, as last asked
};
