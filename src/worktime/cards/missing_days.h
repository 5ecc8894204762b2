#pragma once

#include "worktime/cards/card_filling.h"

#include <optional>

struct MissingOnCard {
    bool days, requests;
};

// What a stored card, whose days the buffers hold, still needs for its month; none when it stays as it is.
std::optional<MissingOnCard> missingOnCard(CardMonth month, const CardFilling::Rules &rules);

bool appliesRequests(const CardFilling::Rules &rules);
