/*
 * Copies a calendar's clock times between its yearly rows in LATA_KAL. clockTimesIn turns a row
 * into a list of parameters named after the columns, and that one form is compared with the times
 * from before, bound to the UPDATE and written to single rows. A caller has to take that list
 * before it changes the year, since passClockTimesOn tells by it which later years had their times
 * from this one.
 */
#include "worktime/calendars/clock_times.h"

#include "foundation/main_var.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

namespace {

// Not the days on which summer and winter time begin: those differ from year to year.
constexpr std::array<QStringView, 6> clockTimeColumns = {u"GNOD",  u"GNDO",   u"GSWOD",
                                                         u"GSWDO", u"DOBAOD", u"GNOMWE"};

// "[GNOD] IS NOT NULL OR [GNDO] IS NOT NULL ...", or "[GNOD]=:GNOD, ..."
QString forEachClockTime(const QString &phrase, const QString &between) {
    // QString::arg puts the column in for each %1 of the phrase, so "[%1]=:%1" becomes
    // "[GNOD]=:GNOD".
    QStringList phrases;
    for (const QStringView column : clockTimeColumns)
        phrases += phrase.arg(column);
    return phrases.join(between);
}

bool replaceInLaterYears(const TDataSet &year, const SqlParameters &timesBefore) {
    const SqlParameters times = clockTimesIn(year);
    // A year that is over may still be corrected without changing those after it.
    if (times == timesBefore || year[u"ROK"].AsInteger() < decodeDate(MainVar::mainCurDate).year)
        return false;
    const auto later = selectRows(
        u"SELECT * FROM LATA_KAL WITH (NOLOCK) WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]>:Year "
        u"ORDER BY [ROK], [X_I]"_s,
        {{u"Calendar"_s, year[u"X_I_KALENDARZA"].AsInteger()}, {u"Year"_s, year[u"ROK"].AsInteger()}});
    bool replaced = false;
    // The first year with other times ends the run. If 2026 goes from 22:00 to 23:00, a 2027 with
    // 22:00 follows; when 2028 has 21:00, it and all after it stay.
    for (; !later->Eof() && clockTimesIn(*later) == timesBefore; later->Next())
        replaced |= updateRow(*dtmTabele->tblLataKalendarza, (*later)[u"X_I"].AsInteger(), times) > 0;
    return replaced;
}

} // namespace

SqlParameters clockTimesIn(const TDataSet &year) {
    SqlParameters times;
    for (const QStringView column : clockTimeColumns)
        times.emplace_back(column.toString(), year.FieldByName(column).Value());
    return times;
}

bool namesClockTimes(const TDataSet &year) {
    return std::ranges::any_of(clockTimeColumns,
                               [&](QStringView column) { return !year.FieldByName(column).IsNull(); });
}

// An earlier year goes before a nearer later one: for 2026, with times in 2023 and 2027, those of
// 2023 are taken.
SqlParameters clockTimesAround(int calendar, int year) {
    const auto nearest = selectRows(
        u"SELECT TOP 1 * FROM LATA_KAL WITH (NOLOCK) WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]<>:Year "
        u"AND (%1) ORDER BY CASE WHEN [ROK]<:Year THEN 0 ELSE 1 END, ABS([ROK]-:Year), [X_I]"_s.arg(
            forEachClockTime(u"[%1] IS NOT NULL"_s, u" OR "_s)),
        {{u"Calendar"_s, calendar}, {u"Year"_s, year}});
    return nearest->IsEmpty() ? SqlParameters() : clockTimesIn(*nearest);
}

bool passClockTimesOn(const TDataSet &year, const SqlParameters &timesBefore) {
    // Without this the UPDATE would match the empty years only to write NULL into them.
    if (!namesClockTimes(year))
        return false;
    SqlParameters parameters = clockTimesIn(year);
    parameters.emplace_back(u"Calendar"_s, year[u"X_I_KALENDARZA"].AsInteger());
    parameters.emplace_back(u"Year"_s, year[u"ROK"].AsInteger());
    // Only a year in which all six columns are NULL is filled; one with a single time of its own
    // is left alone.
    const QString update =
        u"UPDATE LATA_KAL SET %1 WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]>:Year AND %2"_s.arg(
            forEachClockTime(u"[%1]=:%1"_s, u", "_s), forEachClockTime(u"[%1] IS NULL"_s, u" AND "_s));
    // Kept in a variable so that both statements run: the || below would skip the second if this
    // came first in it.
    const bool replaced = replaceInLaterYears(year, timesBefore);
    return changeRows(update, parameters) > 0 || replaced;
}
