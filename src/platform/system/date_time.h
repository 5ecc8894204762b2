#pragma once

#include <QDate>
#include <QTime>

// Days since 30 December 1899 with the time of day as the fraction. 0 means "none".
// Before that day the fraction still counts forward: -1.25 is 29 December 1899, 6:00.
using TDateTime = double;

struct DateParts {
    int year = 0, month = 0, day = 0;
};
struct TimeParts {
    int hour = 0, minute = 0, second = 0, millisecond = 0;
};

TDateTime encodeDate(int year, int month, int day); // throws when there is no such day
TDateTime encodeTime(int hour, int minute, int second, int millisecond = 0);
DateParts decodeDate(TDateTime moment);
TimeParts decodeTime(TDateTime moment);
TDateTime dateOf(TDateTime moment);
TDateTime timeOf(TDateTime moment);
TDateTime joinDateTime(TDateTime date, TDateTime time);
TDateTime now();
TDateTime today();

// The day is cut to the month's last one: 31 January + 1 month is the last of February.
TDateTime addMonths(TDateTime moment, int months);
int daysInMonth(int year, int month);
int dayOfWeek(TDateTime moment); // 1 is Sunday, 7 is Saturday

QDate toQDate(TDateTime moment);
TDateTime fromQDate(QDate date);

// The server keeps a moment as whole 1/300 seconds since 1 January 1900; both ways are exact for such
// moments.
inline constexpr qint64 serverTicksPerDay = 25'920'000;
qint64 toServerTicks(TDateTime moment);
TDateTime fromServerTicks(qint64 ticks);
