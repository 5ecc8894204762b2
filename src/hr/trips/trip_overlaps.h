#pragma once

#include "hr/trips_components.h"

// What a trip or its leg must not overlap. Days within a break of a trip are free.
class TripOverlaps : public virtual TripsComponents {
public:
    void SprawdzPrzejazdy() const;      // before a leg is posted: the other legs of its trip
    void refuseOverlappingTrip() const; // before a trip is posted: the employment's trips, leave and sickness

private:
    bool SprawdzPoprzOkres() const;
    bool SprawdzUrlopy() const;
    bool SprawdzChorobowe() const;
};
