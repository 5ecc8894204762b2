#pragma once

#include "hr/trips_components.h"

// What a trip or its leg must not overlap.
//
// Not built yet: nothing is refused.
class TripOverlaps : public virtual TripsComponents {
public:
    void SprawdzPrzejazdy() {}      // before a leg is posted: the other legs of its trip
    void refuseOverlappingTrip() {} // before a trip is posted: other trips, leave and sickness
};
