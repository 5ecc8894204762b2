#pragma once

#include "platform/system/variant.h"

#include <functional>
#include <optional>

class TField;

// What somebody has typed into a new card in place of a proposal. When another program has stored a card
// meanwhile, the rules propose anew, but that stays.
void noteTypedTerm(const TField &term); // in its OnChange
void proposeAgain(const std::function<void()> &propose);

// What stands on a card, new or stored, in place of the amounts that the rules give.
struct TypedAmounts {
    struct ForBenefit {
        int benefit = 0;
        Variant percent, daily, gross; // null: as the rules say
    };
    ForBenefit own;
    std::optional<ForBenefit> waiting; // beside the card
    std::optional<int> days;           // fewer than those of the card

    static TypedAmounts ofCurrentCard();
    void typeAgain() const;

    // An earlier card may leave this one to another payer, and give it back later. What was typed in for the
    // benefit of the one waits until then. But amounts stay where the firm pays both.
    static TypedAmounts ofAnyPayer();
    void typeForPayer() const;
    // For the first of the cards into which it is split: so many days of those that are left.
    TypedAmounts takeShare(int ofDays, int left);
};

// Around a change of the card's dates or kind, which works out another base: what was typed in stays.
void keepTypedAmounts(const std::function<void()> &change);
