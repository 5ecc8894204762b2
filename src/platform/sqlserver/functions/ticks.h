#pragma once

#include "platform/system/date_time.h"

namespace sqlserver {

// A datetime is a count of ticks, 1/300 s each, since 1 January 1900.

inline constexpr qint64 ticksPerSecond = 300;
inline constexpr qint64 ticksPerMinute = 60 * ticksPerSecond;
inline constexpr qint64 ticksPerHour = 60 * ticksPerMinute;

// Rounds down also below zero, where moments before 1900 lie.
constexpr qint64 dividedDown(qint64 count, qint64 unit) { return count / unit - (count % unit < 0); }

constexpr qint64 daysOfTicks(qint64 ticks) { return dividedDown(ticks, serverTicksPerDay); }
constexpr qint64 ticksSinceMidnight(qint64 ticks) { return ticks - daysOfTicks(ticks) * serverTicksPerDay; }

// Milliseconds end in 0, 3 or 7.
constexpr qint64 ticksOfMilliseconds(qint64 milliseconds) { return dividedDown(milliseconds * 3 + 5, 10); }
constexpr qint64 millisecondsOfTicks(qint64 ticks) { return dividedDown(ticks * 10 + 1, 3); }

inline constexpr qint64 julianDayOfTickZero = 2'415'021;
inline QDate dateOfTicks(qint64 ticks) {
    return QDate::fromJulianDay(julianDayOfTickZero + daysOfTicks(ticks));
}
inline QTime timeOfTicks(qint64 ticks) {
    return QTime::fromMSecsSinceStartOfDay(int(millisecondsOfTicks(ticksSinceMidnight(ticks))));
}
inline qint64 ticksOfDate(QDate date) {
    return (date.toJulianDay() - julianDayOfTickZero) * serverTicksPerDay;
}

// From 1 January 1753 to 31 December 9999.
constexpr bool fitsDateTime(qint64 ticks) {
    return daysOfTicks(ticks) >= -53'690 && daysOfTicks(ticks) <= 2'958'463;
}

} // namespace sqlserver
