#pragma once

#include "worktime/cards/card_month.h"

// The time of agency workers is counted over all their employments, from the server. Asked once for a
// position.
int minutesWorked(int employee, CardMonth month);
int daysWorked(int employee, CardMonth month);
int daysEmployed(int employee, CardMonth month);
