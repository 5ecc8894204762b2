/*
 * Converts between minutes and texts of days, hours and minutes, with the length of a day from the
 * calendar on which tblLkKalendarz stands. That position is shared state: the functions with a
 * date move the table first, the others use the row they find. Duration does the arithmetic and
 * the parsing.
 */
#include "worktime/calendars/day_length.h"

#include "foundation/messages.h"
#include "worktime/calendars/durations.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <utility>

using namespace Qt::StringLiterals;

namespace {

constexpr int agencyDayMinutes = 480;

double checkedDayHours(double hours) {
    // Judged after rounding to minutes, so a tiny fraction of an hour counts as no length too.
    if (minutesOfHours(hours) <= 0)
        throw Exception(u"Kalendarz %1 nie ma określonej długości dnia pracy"_s.arg(
            dtmTabele->tblLkKalendarz[u"NAZWA"].AsString()));
    return hours;
}

double dayHoursInPlace() {
    dtmTabele->tblLkKalendarz->Reopen();
    return dtmTabele->tblLkKalendarz[u"DZIEN"].AsFloat();
}

// An agency worker's day is settled before any calendar is read, so a missing length can't fail
// there. Otherwise hours of 7.5 give 450, and 0 asks the table.
int minutesOfWorkingDay(double hours) {
    if (dtmTabele->IsTymczasowy())
        return agencyDayMinutes;
    return minutesOfHours(checkedDayHours(hours != 0 ? hours : dayHoursInPlace()));
}

} // namespace

void _LocateLkKalendarz(TDateTime Data) {
    const auto locate = [](int calendar) {
        return dtmTabele->tblLkKalendarz->Locate(u"X_I"_s, calendar, {}, true);
    };
    if (Data <= 0 || !locate(dtmTabele->calendarOfMonth(CardMonth::of(Data))))
        locate(worktime::employmentCalendar());
}

double GetUrlMod(TDateTime Data) {
    _LocateLkKalendarz(Data);
    return checkedDayHours(dayHoursInPlace());
}

QString MinTo8Days(int n, bool Long, bool NoDays, double UrlMod) {
    // With NoDays no length is looked up, so that works for a calendar without one. 1050 minutes
    // at 8 hours a day are 2 days and 90 minutes: "2D 1G 30".
    const Duration duration = Duration::of(n, NoDays ? 0 : minutesOfWorkingDay(UrlMod));
    return Long ? duration.longText() : duration.shortText(!NoDays);
}

QString MinTo8DaysEx(int n, bool Long, bool NoDays, TDateTime Data) {
    _LocateLkKalendarz(Data);
    return MinTo8Days(n, Long, NoDays, 0);
}

int _8DaysToMin(const QString &s, bool DaysOnly) {
    if (const auto read = Duration::read(s)) {
        qint64 amount = read->days;
        // Without days the length isn't needed, so "3G" can be read whatever the calendar holds.
        // The sign comes last and covers the whole: "-1D 2G 30" at 480 minutes a day is -(480 +
        // 150) = -630.
        if (!DaysOnly)
            amount = (amount == 0 ? 0 : amount * minutesOfWorkingDay(0)) + read->hours * 60 + read->minutes;
        if (read->negative)
            amount = -amount;
        // A result too large for int is reported like a malformed text instead of being cut off.
        if (std::in_range<int>(amount))
            return int(amount);
    }
    ErrorMsg(u"Niewłaściwy format (xxDxxGxx)"_s);
    return 0;
}

int _8DaysToMinEx(const QString &s, bool DaysOnly, TDateTime Data) {
    _LocateLkKalendarz(Data);
    return _8DaysToMin(s, DaysOnly);
}
