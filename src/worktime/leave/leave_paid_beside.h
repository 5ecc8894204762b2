#pragma once

#include "worktime/tables/card_codes.h"

struct TSourceData;

// Hours of leave of the position's period that another list has paid. They lower a component that the other
// list doesn't have.
double hoursPaidBeside(const TSourceData &position, LeaveKind kind, int component);
