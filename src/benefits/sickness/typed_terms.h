#pragma once

#include <functional>

class TField;

// What somebody has typed into a new card in place of a proposal. When another program has stored a card
// meanwhile, the rules propose anew, but that stays.
void noteTypedTerm(const TField &term); // in its OnChange
void proposeAgain(const std::function<void()> &propose);
