#pragma once

#include "platform/system/date_time.h"

// The period of papers that are printed for many people, as the user has chosen it; 0 for none. Templates of
// users name its days.
struct SerialPeriod {
    TDateTime SeryjneOd = 0, SeryjneDo = 0;
};
SerialPeriod serialPeriod();
