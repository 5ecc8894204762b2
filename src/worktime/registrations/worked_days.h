#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/worktime_components.h"

// Days of the current employment's cards that are set from outside the card: by another register, or by a
// host who has them filled.
class WorkedDays : public virtual WorktimeComponents {
public:
    // Edits the month's card, or a new one with its contracts, calendar and absences; lets the buffers be
    // changed, and posts. After a failure nothing stays, no registration either.
    void changeCardOf(CardMonth month, const std::function<void()> &change);

    // In the buffers; with "ECP" through the day's registrations. Hours of 0 and 0 are the nominal time.
    void SetDzienPracy(int Day, TDateTime OdGodz, TDateTime DoGodz);
    void ResetDzien(int Day);

    // Each of these three posts the card.
    void FillKp(int Rok, int Mc);
    // The planned days become the card's schedule and nominal days, all others days off. A month without any
    // stays as it is.
    void FillFromPlan(int Rok, int Mc);
    // Registers the working days from Od to Do that have no registration; with a calendar, by that one.
    void AnalyzeForGlobalECP(int Year, int Month, int Od, int Do, int X_IKalendarz);

    // Gives each month of the period a card.
    static void SprawdziWstawKartePracy(TDateTime DataOd, TDateTime DataDo);

private:
    void editCardOf(CardMonth month);
    void loadOtherCalendar(int calendar, CardMonth month, int firstDay, int lastDay);
};
