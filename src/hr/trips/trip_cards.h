#pragma once

#include "hr/trips_components.h"

#include <functional>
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
    void KPTest() const;          // refuses while another user holds a card that the edit will change
    void WpiszDelegacjeDoKarty(); // the last step before a post: writes what has changed, gives back the rest
    void takeTripOffCards();      // before a delete
    // Posts or deletes a break or hours of work. While the trip isn't being edited the cards follow at once:
    // its next edit would take the new days for those that they hold.
    void changeTripDays(const std::function<void()> &change);

private:
    bool standsInCards() const;
    std::vector<TDniDelegacji> tripDays() const;
    void changeCards(const std::vector<TDniDelegacji> &before, const std::vector<TDniDelegacji> &now) const;
    void writeDay(int day) const;
    void giveBackDay(int day) const;
    void clearDay(int day) const;

    std::vector<TDniDelegacji> DniDelegacji;
};
