#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

// The benefits of the employment's parental leaves that meet those days, each with its whole amount.
Money parentalBenefit(int employment, TDateTime from, TDateTime to);
