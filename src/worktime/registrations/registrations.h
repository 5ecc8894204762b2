#pragma once

#include "worktime/worktime_components.h"

// The entries and exits of a card's days.
class Registrations : public virtual WorktimeComponents {
public:
    // Not built yet: whether the current employment has registrations between the dates.
    bool SprawdzECP(TDateTime /*DataOd*/, TDateTime /*DataDo*/) { return false; }
    // Not built yet: creates the missing cards of the period's months.
    void SprawdziWstawKartePracy(TDateTime /*DataOd*/, TDateTime /*DataDo*/) {}
    // Not built yet: registers day n of the card being edited from its schedule, and analyses it.
    void InsertIntoECP(int /*n*/, int /*Month*/, bool /*NoTrans*/, bool /*FromPlan*/, bool /*Harm*/,
                       int /*IWniosek*/, bool /*Rozlicz*/, TDateTime /*OdGodz*/, TDateTime /*DoGodz*/) {}
    // Not built yet: fills the night work of arrOdprac for the month and card that heldMonth names.
    void GetOdpracNocne() {}
    // Not built yet: the same for private exits that were worked off.
    void GetOdpracPryw() {}
    // Not built yet: applies the approved requests to the card being edited.
    void UwzglednijWnioski() {}
    // Not built yet: GetHoursOdDo over the days of one schedule; 0.
    double GetGodzHarmOdDo(TDateTime /*DateOd*/, TDateTime /*DateDo*/, int /*Ide*/, int /*What*/,
                           int /*Mode*/) {
        return 0;
    }
    // Not built yet: the currency of the contract in those days; none.
    int GetIWaluty(TDateTime /*OdDaty*/, TDateTime /*DoDaty*/, int /*IAngaz*/) { return 0; }
};
