/*
 * Reads the night hours of a calendar's year or of a branch, each as the first row of a small
 * query.
 */
#include "worktime/calendars/night_hours.h"

#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

NightHours firstOf(const TDataSet &rows) { return {rows[u"GNOD"].AsDateTime(), rows[u"GNDO"].AsDateTime()}; }

} // namespace

NightHours nightOfCalendar(int calendar, int year) {
    // Called for its effect alone: the year's row has to be there before the query below reads it.
    if (const auto rules = Calendars::calendarRules(calendar))
        dtmTabele->calendarYear(*rules, year); // in January nobody may have needed it yet
    return firstOf(*selectRows(
        u"SELECT [GNOD], [GNDO] FROM LATA_KAL WITH (NOLOCK) WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]=:Year"_s,
        {{u"Calendar"_s, calendar}, {u"Year"_s, year}}));
}

// A branch without Indywidualne matches no row, whatever hours it holds.
NightHours nightOfBranch(int branch) {
    return firstOf(*selectRows(
        u"SELECT [GNOD], [GNDO] FROM Dzial WITH (NOLOCK) WHERE [X_I]=:Branch AND [Indywidualne]=1"_s,
        {{u"Branch"_s, branch}}));
}
