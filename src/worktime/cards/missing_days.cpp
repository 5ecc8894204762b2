#include "worktime/cards/missing_days.h"

#include "personnel/pay_answers/kept_for_position.h"
#include "worktime/cards/card_predicates.h"
#include "worktime/cards/closed_months.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/noted_time_off.h"
#include "worktime/work_context.h"

bool appliesRequests(const CardFilling::Rules &rules) {
    return rules.appliesRequests && notesTimeOffFromRequests();
}

std::optional<MissingOnCard> missingOnCard(CardMonth month, const CardFilling::Rules &rules) {
    const bool registers = worktime::hasOption(u"ECP");
    // With registration only a card that another register has made, which is as good as none.
    const bool isIncomplete = rules.completes && !CardPredicates::JestKartaPelna() &&
                              (!registers || (isUntouched() && !worktime::hasOption(u"KPD"))),
               withRequests = !registers && appliesRequests(rules);
    if (!isIncomplete && !withRequests && !planHasChanged)
        return {};
    // A pay list leaves the cards of closed months alone, where others are refused, and counts what they lack
    // (PreviousMonths). Nobody is refused who has nothing to complete.
    if ((isComputingPayList() || !isIncomplete) && isClosedForCards(month))
        return {};
    return MissingOnCard{isIncomplete, withRequests};
}
