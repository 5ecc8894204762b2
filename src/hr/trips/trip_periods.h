#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <vector>

// What a trip entitles to by its legs, bills and breaks. Times are whole minutes: as a fraction of a day
// eight hours fall short of 8:00, which would lose half a per diem.

using Minutes = qint64;
inline constexpr Minutes minutesOfHour = 60, minutesOfDay = 24 * minutesOfHour;
Minutes toMinutes(TDateTime moment);

struct TimeSpan {
    Minutes from = 0, to = 0;

    Minutes length() const { return to - from; }
    bool isEmpty() const { return to <= from; }
    TimeSpan within(const TimeSpan &other) const;
    void extendOver(const TimeSpan &other); // an empty one becomes the other
};

struct TripLeg {
    TimeSpan time;
    bool isAbroad = false;
    bool endsPeriod = false;
    bool byPublicTransport = false;
    bool isAttached = false; // its ticket
    Money cost;
};
struct TripExpense {
    Minutes day = 0;
    int kind = 0;
    int nights = 0;
    bool isAttached = false;
    Money cost, overLimit;
};
struct TripBreak {
    TimeSpan time;
    bool isAbroad = false;
};
struct TripContents {
    std::vector<TripLeg> legs; // in the order in which they are settled
    std::vector<TripExpense> expenses;
    std::vector<TripBreak> breaks;
};

struct TripSums {
    Money journeys, accommodation, otherExpenses, overLimit;
    int attachments = 0;
    Minutes timeAtHome = 0, timeAbroad = 0, breaksAtHome = 0, breaksAbroad = 0;
    // Lump sums for days and nights to which the trip entitles.
    Money perDiems, perDiemsAbroad;   // halves and thirds too
    int nights = 0, nightsAbroad = 0; // without a bill
    int transport = 0, transportAbroad = 0;
    int stationsAbroad = 0; // to which somebody travelled
    friend bool operator==(const TripSums &, const TripSums &) = default;
};

// Legs that follow each other are settled together, in one period. One ends with a leg that says so, and with
// splitsOnReturn also where the journey comes back from abroad.
TripSums sumTrip(const TripContents &trip, bool splitsOnReturn);

Money domesticPerDiems(Minutes time);
Money foreignPerDiems(Minutes time);
