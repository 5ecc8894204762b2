#pragma once

#include "platform/system/date_time.h"

#include <QStringView>

#include <optional>

inline constexpr QStringView legOutsideTrip = u"Data wyjazdu musi zawierać się w okresie delegacji",
                             breakOutsideTrip = u"Przerwa musi zawierać się w okresie delegacji";

// The first and the last day of a trip.
struct TripDays {
    TDateTime first = 0, last = 0; // no last: it is open

    bool has(TDateTime day) const { return first <= day && (last == 0 || day <= last); }
    friend bool operator==(const TripDays &, const TripDays &) = default;
};

// Where a day of a trip goes that no longer lies in it: what was on the first or the last day stays there,
// and the others move with the first. None when it lies outside even so, or lay outside before.
std::optional<TDateTime> movedDay(TDateTime day, const TripDays &before, const TripDays &now);

// A stored trip was moved or made shorter: its journeys, breaks, hours of work and bills go with it, and with
// haveNewDays only those that now lie outside. Refuses a journey or break that finds no place in it. False
// when nothing had to move.
bool moveRowsOfTrip(int trip, const TripDays &before, const TripDays &now, bool haveNewDays);
