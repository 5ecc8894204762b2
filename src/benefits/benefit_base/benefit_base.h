#pragma once

#include "benefits/benefit_base/base_months.h"
#include "benefits/benefit_components.h"

struct CardOfBase;

// The pay on which the benefit of the card that is being edited is reckoned: the average of the months before
// the incapacity, or what the card before had.
class BenefitBase : public virtual BenefitsComponents {
public:
    void CountPodstawa(); // a new base, or that of the card before
    void LiczPodstawe();  // the average of the card's months as they are
    void NajnKrajowa();   // the least base, from the minimum wage

    void CheckLastPodstawa(); // reads the base of the card before, as corrected last

private:
    void PoprzedniaPodstawa(const BaseMonths &last);
    void PoprzedniaPodstawaKorekty();
    Money takeOffEnded(BaseMonths &months) const; // gives what that takes off the base
    void takeLastBase(Money ended);

    double periodicPay(const BaseMonths &months);
    bool keepsLastCounts() const;
};

CardOfBase currentCardOfBase();
// The linked employment is work during the maternity leave that the card is about.
bool worksOnMaternityLeave();
