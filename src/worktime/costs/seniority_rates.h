#pragma once

#include "platform/system/date_time.h"

// The rates that grow with seniority.
class SeniorityRates {
public:
    // Not built yet: the rate of definition number Ide; 0.
    double GetStaz(int /*Ide*/, TDateTime /*Date1*/, TDateTime /*Date2*/) { return 0; }
};
