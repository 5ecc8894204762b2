#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

// What is left of each kind of leave after each row of the leave card.
class LeaveBalance : public virtual WorktimeComponents {
public:
    // Not built yet: counts the balances anew from KartUrlDateChanged on.
    void CountPozostalo(int /*IRec*/) {}

    TDateTime KartUrlDateChanged = MAX_DATE, KartUrlDateChanged2 = 0;
    bool NotCountPozostalo = false;

    // Not built yet: hours left and days taken; each gives 0.
    double GetGodzUrlWypPoz(TDateTime /*DateOd*/, TDateTime /*DateDo*/) { return 0; }
    double GetGodzUrlDodPoz(TDateTime /*DateOd*/, TDateTime /*DateDo*/) { return 0; }
    double GetLimitUrlopuNaDzien(int /*RDnia*/, TDateTime /*NaDzien*/, bool /*OdejmijWykorzystane*/,
                                 bool /*TylkoZalegly*/) {
        return 0;
    }
    int GetDniUrlKalend(int /*Rodzaj*/, TDateTime /*OdDaty*/, TDateTime /*DoDaty*/) { return 0; }
};
