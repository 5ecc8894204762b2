#pragma once

#include "worktime/cards/contract_days.h"

// The minutes above the norm of a settlement period are noted on the card of its last month, as its user has
// had them counted. Whatever changes the norm or the work of these days afterwards, another month's card, an
// absence or a contract, has them counted anew. Not on the card that is just being posted.
void renewOvertimeOfPeriods(WholeDays changed, CardMonth posted = {});

// The current employment's settlement period ends with that month, or before its time, as the employment does.
bool isOvertimeSettledIn(CardMonth month);
