#pragma once

#include "worktime/registrations/period_norm.h"
#include "worktime/worktime_components.h"

// The months over which working time is settled.
class SettlementPeriod : public virtual WorktimeComponents {
public:
    // Not built yet: read the period of the card month into tmpArrKartaPracy and its siblings.
    void CzytajOkresRozl(bool /*OneMonth*/) {}
    void CzytajTmpOkresRozl() {}
    // Not built yet: that flag of the employment's calendar.
    bool GetKalendarIndParams(const QString & /*Name*/) { return false; }
    // Not built yet: the norm and the overtime of the card month's period; an error code.
    TWynikOLG OblLimituGodz(bool /*AOdprac*/, bool /*OneMonth*/) { return {.KodBledu = 1}; }
};
