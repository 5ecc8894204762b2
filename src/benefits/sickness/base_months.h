#pragma once

#include "platform/system/money.h"

#include <array>

// A month of the base of the card before, from which a card that continues it takes over. Without a month
// and a year it is empty.
struct TLastPodstawa {
    int MC = 0, ROK = 0, NDP = 0, DPU = 0;
    Money PODST_CHOR, PODST_CHOR3, PODST_CHOR6, PODST_CHOR12;
    double WSP_REWAL = 0, ETAT = 0;
    int NIEOB = 0;
    bool KOREKTA = false; // corrected by hand
};
using LastBase = std::array<TLastPodstawa, 12>;

LastBase readBase(int card);           // the card's rows, in their stored order
void SortLastPodstawa(LastBase &base); // the latest month first, empty ones last
