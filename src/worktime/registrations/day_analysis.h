#pragma once

#include "platform/system/date_time.h"

#include <optional>

// What entries and exits count for. Times are minutes from the midnight that begins the card's day, so an
// exit on the next morning lies above 1440.

inline constexpr int minutesOfWholeDay = 24 * 60;

// A column of time can't hold 24:00: it has 23:59:59 for that, which both know.
int minutesOfTime(TDateTime time);
TDateTime timeOfLength(int minutes);

struct Stay {
    int entry = 0, exit = 0;

    static Stay between(TDateTime entry, TDateTime exit); // an exit before the entry is on the next day
    int length() const { return exit - entry; }
    TDateTime entryTime() const;
    TDateTime exitTime() const; // after a whole day a second before the entry, or nothing would lie between
};

// A planned entry or exit, and by how much one may miss it.
struct PlannedTime {
    int minute = 0, early = 0, late = 0;
};
struct PlannedStay {
    std::optional<PlannedTime> entry, exit;

    int length() const; // 0 without both
};

// A time that is within the tolerances counts as the planned one.
Stay countedStay(Stay actual, const PlannedStay &plan);

// The night begins anew every day; one of no length is none.
int nightMinutes(Stay stay, Stay night);

struct OvertimeRules {
    int threshold = 0; // the minutes of the day that are no overtime
    bool allAt100 = false;
    Stay night;
};
struct OvertimeMinutes {
    int at50 = 0, at100 = 0;

    int total() const { return at50 + at100; }
    friend bool operator==(const OvertimeMinutes &, const OvertimeMinutes &) = default;
};

// Of one stay at work, after so many minutes of the day's earlier ones.
OvertimeMinutes overtimeOf(Stay stay, int workedBefore, const OvertimeRules &rules);
