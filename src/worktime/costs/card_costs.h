#pragma once

#include "worktime/worktime_components.h"

// The costs that work cards book by the day: rows of KOSZTY that name their card.
class CardCosts : public virtual WorktimeComponents {
public:
    CardCosts();

    // The number of the first kind of cost that is marked for them, 0 for none.
    int GetKosztKPNum();
    QString cardCostName; // of that kind, as last asked

private:
    void tblKosztyKPNewRecord();
};
