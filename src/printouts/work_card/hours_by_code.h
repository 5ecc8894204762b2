#pragma once

#include "printouts/work_card/card_days.h"

// The table that closes a printed card: the month's hours by day code, for each kind of day and together.
QString hoursByCode(const MinutesByCode &minutes);
