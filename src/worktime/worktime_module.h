#pragma once

#include "worktime/worktime_components.h"

inline class TdtmTabele *dtmTabele = nullptr;

// Calendars, work cards, leave, time registration and costs.
class TdtmTabele final : public virtual WorktimeComponents {
    GlobalInstance<TdtmTabele> instance{dtmTabele, this};
};
