/*
 * Looks through the calendar years from 2025 on and turns an ordinary worked 24 December into
 * sundayOrHoliday. Each changed row gets its December and, if need be, its factor; the table is
 * refreshed once at the end, and only after a change.
 */
#include "worktime/calendars/later_holidays.h"

#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// A day that nobody has touched has the hours of its weekday. Where Christmas Day is worked, so is the Eve.
bool isOrdinaryDayOfWork(const TMs &december) {
    // The 17th is the same weekday a week earlier: 480 on both days is ordinary, 240 against 480
    // was set by hand. A freed day differs from the 17th, so another run passes it by.
    return workMinutesOf(december[24]) > 0 && december[24] == december[17] && december[25] == sundayOrHoliday;
}

} // namespace

QStringList freeChristmasEve() {
    constexpr int firstYear = 2025;
    RADOTable &years = *dtmTabele->tblLataKalendarza;
    QStringList freed;
    const auto rows =
        selectRows(u"SELECT Y.*, C.[NAZWA] FROM LATA_KAL Y JOIN KALENDAR C ON "
                   u"C.[X_I]=Y.[X_I_KALENDARZA] WHERE Y.[ROK]>=:First ORDER BY C.[X_I], Y.[ROK]"_s,
                   {{u"First"_s, firstYear}});
    for (const TDataSet &row : rows) {
        CalendarYear year = CalendarYear::inRow(row);
        if (!isOrdinaryDayOfWork(year.months[12]))
            continue;
        // Compared before the day changes, since the factor is computed from the months. One that
        // somebody entered differs and is kept.
        const bool isFactorOfDays = row[u"WSP"].AsFloat() == year.equivalentFactor();
        year.months[12][24] = sundayOrHoliday;
        // Only the last column is written, which has to be December's.
        SqlParameters changed = {year.columns().back()};
        if (isFactorOfDays)
            changed.emplace_back(u"WSP"_s, year.equivalentFactor());
        updateRow(years, row[u"X_I"].AsInteger(), changed);
        freed += row[u"NAZWA"].AsString() + u' ' + row[u"ROK"].AsString();
    }
    if (!freed.isEmpty())
        showChanges(years);
    return freed;
}
