#pragma once

#include "benefits/sickness/day_counters.h"

#include <optional>

// A card that counts, with what the one after it asks of it.
struct StoredCard {
    CountedCard counted;
    LastCard asLast;
};
using StoredCards = std::vector<StoredCard>;

StoredCards readStoredCards(); // of the employment, in their order

// Set while somebody asks what the rules gave before a card was changed: they count these. What differs from
// their answer has been typed in, and stays.
inline std::optional<StoredCards> cardsBeforeChange;
