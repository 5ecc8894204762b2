#pragma once

#include "hr/trips_components.h"

#include <vector>

// A day that a trip takes in the work card, with the hours of work that it registers there (0 for none).
struct TDniDelegacji {
    TDateTime dzien = 0, czas_od = 0, czas_do = 0;
    friend bool operator==(const TDniDelegacji &, const TDniDelegacji &) = default;
};

// The days of an approved trip in the work cards of its employment, if that wants them there (DelToKP).
class TripCards : public virtual TripsComponents {
public:
    void forgetTripDays() { DniDelegacji.clear(); } // before an insert
    void captureTripDays();       // before an edit: the days that the cards hold for the trip
    void WpiszDelegacjeDoKarty(); // the last step before a post: writes what has changed, gives back the rest
    void takeTripOffCards();      // before a delete

private:
    bool standsInCards() const;
    std::vector<TDniDelegacji> tripDays() const;
    void changeCards(const std::vector<TDniDelegacji> &before, const std::vector<TDniDelegacji> &now) const;
    void writeDay(int day) const;
    void giveBackDay(int day) const;

    std::vector<TDniDelegacji> DniDelegacji;
};
