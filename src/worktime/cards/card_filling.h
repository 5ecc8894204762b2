#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

// Gives a month of the current employment a card on which every day is as the calendar planned it, as far as
// nothing else is recorded. Only for an employee with a contract of employment, and a user with the right.
class CardFilling : public virtual WorktimeComponents {
public:
    struct Rules {
        bool completes = true;        // a card that exists too
        bool readsPeriod = true;      // a new card with registration, where overtime goes by the period
        bool appliesRequests = false; // where the employment has them and the setting allows
    };
    struct Outcome {
        bool accepted = false; // for payroll, as the card was found
        bool posted = false;
    };
    Outcome fillCard(CardMonth month, const Rules &rules);
    void registerPlannedDays(CardMonth month); // on the card that is being changed

private:
    bool completeCard(CardMonth month, const Rules &rules);
    bool createCard(CardMonth month, const Rules &rules);
    void changeCard(bool isNew, bool readsPeriod, bool withRequests, const std::function<void()> &change);
    void fillPlannedDays(CardMonth month);
    void noteWorkingHours(CardMonth month);
};
