#pragma once

#include "hr/trips/trip_periods.h"
#include "hr/trips_components.h"

// What a trip entitles to by its legs, bills and breaks, and the amounts of its settlement. A count that is
// empty follows the legs, and one that a user has set to 0 stays 0. So does any number of ways to a station
// abroad that a user has entered.
class TripTotals : public virtual TripsComponents {
public:
    TripTotals();

    // Adds up what is stored of the trip that is being changed. With a rate mode (0 to 3) it is priced anew
    // first, and the counts stay; with -1 they are made anew.
    void SumPozDelegacji(int kursy);
    void SumDeleg(); // its amounts, from the counts, rates and sums

    // Before a leg, expense or break is stored or deleted: what the trip entitles to so far.
    void noteEntitlement();
    bool hasNotedEntitlement() const; // so rows were changed in this edit
    int nightsWithoutBill(bool abroad) const;

    void followLegsLikeOriginal(); // the counts of a trip that was just filled with a copy
    // After one of its legs, expenses or breaks was stored or deleted; after the edit in which that happened
    // was cancelled; and at its post, as they may have changed while it was not edited.
    void recountTrip();
    void recountAfterCancel(NotesOfEdit &cancelled);
    void recountChangedRows();

    bool disable_sum_deleg = false; // a new trip gets its defaults, or more sums are to come

private:
    void bindCounts();
    void countChanged(const std::function<void()> &takeRate);
    void takePerDiemRate();
    TripSums storedSums() const;
    void settle(const TripSums &sums, bool withCounts);
    void writeSums(const TripSums &sums, bool withCounts);
    void renewCounts(const TripSums &sums);
    bool lastedAsIn(const TripSums &sums) const;
    bool isSettledBy(const TripSums &sums) const;

    bool ValDietaK = false; // a count's handler is at work
};
