#pragma once

#include "benefits/benefit_components.h"

// Electronic sick notes. One that is on a benefit card can't be changed any more.
class SickNotes : public virtual BenefitsComponents {
public:
    SickNotes();

    // Puts the note on which the table stands on the cards of its employee. One that is cancelled, not
    // approved or on a card already is passed over; a card that is refused is reported, and the others go on.
    void AddEZlaToKZ(RADOTable &Table);
};
