#pragma once

#include "worktime/cards/card_month.h"

// Begins a card of the current employment, with its contracts, calendar and absences in the buffers.
void insertCard(CardMonth month);
