#pragma once

#include "hr/trips/moved_trip.h"
#include "hr/trips_components.h"

// The dates of a trip while somebody enters or changes them. One that is not allowed becomes the nearest one
// that is, and then the error is raised.
class TripDates : public virtual TripsComponents {
public:
    TripDates();

    void rememberDays();      // before an edit
    void settleChangedTrip(); // before its post: its rows go with its days, and its totals with its rows

private:
    bool isEmployedOn(TDateTime day) const;
    TripDays daysOfTrip() const;
    void orderDateChanged();
    void startChanged();
    void endChanged();
    void followEnd();
    void cardStartChanged();
    void cardEndChanged();

    bool ValDieta = false; // a date's handler is at work
    TripDays storedDays;
    TDateTime ownDayOfBill = 0; // that the end of the trip has given: another one was entered
    // The days on the work card go with those of the trip, until a user gives them others.
    bool cardFollowsStart = false, cardFollowsEnd = false;
};
