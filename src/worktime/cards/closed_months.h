#pragma once

#include "hr/administration_module.h"
#include "worktime/cards/card_month.h"

// Whether the firm has closed the work cards of the month. Nobody is told.
inline bool isClosedForCards(CardMonth month) {
    return !BDM->DostepnaData(QStringLiteral("KartPracy"), true, month.last(), false);
}
