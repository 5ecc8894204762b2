/*
 * Calculates with dates held as day numbers, whose fraction is the time of day. Most functions
 * take a moment apart, change a part and put it together again. Ranges treat an end of 0 as open,
 * and ZawOkresy does the comparing for CommonPeriods too.
 */
#include "foundation/dates/calendar_dates.h"

#include "platform/system/exception.h"
#include "platform/system/format_date.h"

#include <algorithm>
#include <cstdlib>

using namespace Qt::StringLiterals;

namespace {

// Real ends must lie before this day, which falls in 2173: a common range that ends exactly here
// is given back as open.
constexpr TDateTime openEnd = 99999; // stands in for an open end while ranges are compared

// The time of day is lost. 29 February makes encodeDate throw in a year without it, which
// PeriodToDates catches.
TDateTime movedIntoYear(TDateTime date, int year) {
    const DateParts parts = decodeDate(date);
    return encodeDate(year, parts.month, parts.day);
}

} // namespace

int MyLib::DaysPerMonth(int year, int month) { return year > 0 ? daysInMonth(year, month) : 0; }

TDateTime GetFirstDayOfYear(TDateTime date) { return encodeDate(decodeDate(date).year, 1, 1); }

TDateTime wholeSeconds(TDateTime moment) {
    const TimeParts time = decodeTime(moment);
    return joinDateTime(dateOf(moment), encodeTime(time.hour, time.minute, time.second));
}

TDateTime MyRoundMin(TDateTime moment) {
    if (decodeTime(moment).second >= 30)
        moment += encodeTime(0, 1, 0);
    // Taken apart again after the addition: 23:59:40 has become 0:00:40 of the next day, and the
    // date must follow.
    const TimeParts time = decodeTime(moment);
    return joinDateTime(dateOf(moment), encodeTime(time.hour, time.minute, 0));
}

// Whole moments are compared: 10 May 14:00 is outside a period that ends on 10 May without a time.
bool DateInPeriod(TDateTime date, TDateTime from, TDateTime to) {
    return from <= date && (to == 0 || date <= to);
}

std::optional<DateRange> ZawOkresy(TDateTime from1, TDateTime to1, TDateTime from2, TDateTime to2) {
    const TDateTime end1 = to1 == 0 ? openEnd : to1, end2 = to2 == 0 ? openEnd : to2;
    // Each end is held against the other range only: a day that begins with a time and ends without one
    // counts.
    if (end1 < from2 || end2 < from1)
        return {};
    const TDateTime from = std::max(from1, from2), to = std::min(end1, end2);
    // 1 to 10 May and 8 May to open share 8 to 10 May, 3 days. When both are open, the days count
    // up to openEnd and tell no real length.
    return DateRange{from, to == openEnd ? 0 : to, int(dateOf(to) - dateOf(from)) + 1};
}

bool CommonPeriods(TDateTime from1, TDateTime to1, TDateTime from2, TDateTime to2) {
    return ZawOkresy(from1, to1, from2, to2).has_value();
}

void ValidateDateFromTo(TDateTime from, TDateTime to) {
    if (from > 0 && to > 0 && from > to)
        throw Exception(u"Data początkowa nie może być większa od końcowej"_s);
}

void PeriodToDates(int &year, int periodCode, TDateTime &from, TDateTime &to, TDateTime reference) {
    // This also catches the year 0 that code 15 leaves behind, so the next choice starts from the
    // reference's year.
    if (std::abs(year - decodeDate(today()).year) > 100)
        year = decodeDate(reference).year;
    try {
        if (periodCode == 13) {
            from = encodeDate(year, 1, 1);
            to = encodeDate(year, 12, 31);
        } else if (periodCode == 14) {
            // The start is moved first: for 1 to 29 February 2024 and the year 2025, the start
            // becomes 1 February 2025 and the end stays in 2024.
            from = movedIntoYear(from, year);
            to = movedIntoYear(to, year);
        } else if (periodCode == 15) {
            from = to = year = 0;
        } else {
            from = encodeDate(year, periodCode, 1);
            to = encodeDate(year, periodCode, MyLib::DaysPerMonth(year, periodCode));
        }
    } catch (const Exception &) {
        // A day that the year doesn't have, or an unknown code: what is set so far stays, and the user sees
        // it.
    }
}

// A negative count goes back. The parts must form a real date on entry: 28 February 2024 and 2
// days give 1 March.
void IncADay(int &year, int &month, int &day, int count) {
    const DateParts moved = decodeDate(encodeDate(year, month, day) + count);
    year = moved.year;
    month = moved.month;
    day = moved.day;
}

TDateTime MyEncodeTime(int hour, int minute, int second, int millisecond) {
    return hour == 24 ? encodeTime(23, 59, 0) : encodeTime(hour, minute, second, millisecond);
}

TDateTime EncodeTime24(int hour, int minute, int second, int millisecond) {
    // 1 is a whole day, so added to a date it gives the next midnight. The minutes are ignored, as
    // in MyEncodeTime.
    return hour == 24 ? 1 : encodeTime(hour, minute, second, millisecond);
}

QString DayOfWeekToStr(int mode, TDateTime date) {
    static const QString names[] = {u"niedziela"_s, u"poniedziałek"_s, u"wtorek"_s, u"środa"_s,
                                    u"czwartek"_s,  u"piątek"_s,       u"sobota"_s};
    static const QString shortNames[] = {u"Nd"_s, u"Po"_s, u"Wt"_s, u"Śr"_s, u"Cz"_s, u"Pi"_s, u"So"_s};
    // dayOfWeek counts from Sunday as 1, and so both lists begin with Sunday: Saturday is 7 and
    // takes place 6.
    const int day = dayOfWeek(date) - 1;
    return mode == 0 ? names[day] : mode == 2 ? shortNames[day] : QString();
}

QString DateToHtml(TDateTime date) { return date > 0 ? dateToStr(date) : u"&nbsp;"_s; }
