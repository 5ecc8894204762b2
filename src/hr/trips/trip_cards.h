#pragma once

#include "hr/trips_components.h"

// The days of an approved trip in the work cards of its employment, if that wants them there (DelToKP).
//
// Not built yet: the cards stay as they are.
class TripCards : public virtual TripsComponents {
public:
    void forgetTripDays() {}        // before an insert
    void captureTripDays() {}       // before an edit: the days that the cards hold for the trip
    void WpiszDelegacjeDoKarty() {} // the last step before a post
    void takeTripOffCards() {}      // before a delete
};
