#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

// Dates and ranges of days. An end date of 0 is open.

namespace MyLib {
int DaysPerMonth(int year, int month); // 0 when there is no such month
}
TDateTime GetFirstDayOfYear(TDateTime date);
TDateTime wholeSeconds(TDateTime moment); // without its milliseconds
TDateTime MyRoundMin(TDateTime moment);   // to the nearest whole minute, 30 seconds up
bool DateInPeriod(TDateTime date, TDateTime from, TDateTime to);

struct DateRange {
    TDateTime from = 0, to = 0;
    int days = 0;
    friend bool operator==(const DateRange &, const DateRange &) = default;
};
// What two ranges have in common; nothing when they don't meet. Ranges that touch share one day.
std::optional<DateRange> ZawOkresy(TDateTime from1, TDateTime to1, TDateTime from2, TDateTime to2);
bool CommonPeriods(TDateTime from1, TDateTime to1, TDateTime from2, TDateTime to2);

void ValidateDateFromTo(TDateTime from, TDateTime to); // throws when both are set and the wrong way round

// Sets a range to what a list of periods offers: 1 to 12 a month of the year, 13 the whole year, 14 the same
// days in that year, 15 no limits (the year becomes 0). A year more than 100 years away becomes that of the
// reference.
void PeriodToDates(int &year, int periodCode, TDateTime &from, TDateTime &to, TDateTime reference);

void IncADay(int &year, int &month, int &day, int count);

// Hour 24 is the end of the day: its last minute (23:59), or the next midnight (1.0).
TDateTime MyEncodeTime(int hour, int minute, int second, int millisecond);
TDateTime EncodeTime24(int hour, int minute, int second, int millisecond);

QString DayOfWeekToStr(int mode, TDateTime date); // 0 "poniedziałek", 2 "Po"; empty for any other mode
QString DateToHtml(TDateTime date);               // "&nbsp;" for none
