#pragma once

#include "hr/trips_components.h"

// The legs, expenses and breaks of a trip and its hours of work, while somebody enters them. A date outside
// the trip becomes the nearest one in it, and then the error is raised.
class TripDetails : public virtual TripsComponents {
public:
    TripDetails();

    void deleteTripDetails(int trip); // also of one that was never stored

private:
    struct Period;

    void bindLegs();
    void bindExpenses();
    void bindBreaks();
    void bindWorkTimes();
    void bindPeriod(const Period &period, const std::function<void()> &startFollows,
                    const std::function<void()> &hourFollows);

    void beginPeriod(const Period &period) const;
    bool keepWithinTrip(TField &day) const;
    void newLeg();
    void takeTravelTime();
    void takeMileageRate();
    void newExpense();
    void requireNights();

    bool ValDieta = false; // the handler of a date or an hour is at work
    // Nights of the bill that is being changed, as it was.
    int old_il_noclegow_kraj = 0, old_il_noclegow_zagr = 0;
};
