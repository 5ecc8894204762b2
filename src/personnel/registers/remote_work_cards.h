#pragma once

#include "platform/system/date_time.h"

struct RemotePeriod {
    enum Entry { notEntered, nominalTime, givenHours }; // DoKP: how its days go into the work cards

    TDateTime from = 0, to = 0;
    int entry = notEntered;
    bool approved = false;
    TDateTime fromHour = 0, toHour = 0;

    bool isMeantForCards() const { return entry > notEntered && from > 0 && to > 0; }
    bool standsInCards() const { return isMeantForCards() && approved; }
};

// In the work cards of the current employment: clears the working days of the period as it was, and makes
// those of the period as it is now days of work, unless something else than the plan stands there. Either may
// be none. Cards that are missing are made. Nothing changes when one of the cards is held by another user, or
// refuses the change.
void replaceRemoteDaysInCards(const RemotePeriod &before, const RemotePeriod &now);
