/*
 * Makes days of a card's schedule in HCP equal to those of a calendar's month in HCP_KAL. Both
 * sides are read into maps by day, the days that differ are collected, and only these are deleted,
 * updated or inserted. When none differs, no transaction is begun.
 */
#include "worktime/calendars/schedule_copy.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

// Serves for reading, comparing and writing alike, so both tables need each of these columns.
constexpr QStringView scheduleColumns[] = {u"GWE",      u"GWY",     u"NPLUS",    u"NMINUS", u"KWEPLUS",
                                           u"KWEMINUS", u"KWYPLUS", u"KWYMINUS", u"GDWE",   u"GDWY",
                                           u"GPB",      u"GPE",     u"GPB2",     u"GPE2",   u"X_IHARM"};

// A row of either table; the key is used only for the card's, to update it.
struct StoredScheduleDay {
    int key = 0;
    SqlParameters values;
    bool corrected = false;
};

// The first row of each day.
std::map<int, StoredScheduleDay> scheduleDays(const QString &fromWhere, const SqlParameters &parameters) {
    std::map<int, StoredScheduleDay> days;
    for (const TDataSet &row : selectRows(u"SELECT * FROM %1 ORDER BY [X_I]"_s.arg(fromWhere), parameters)) {
        StoredScheduleDay day = {.key = row[u"X_I"].AsInteger(), .corrected = row[u"KOREKTA"].AsBoolean()};
        for (const QStringView column : scheduleColumns)
            day.values.emplace_back(column.toString(), row.FieldByName(column).Value());
        // emplace leaves a day that is already there as it is, so with the order by X_I the lowest
        // key stays.
        days.emplace(row[u"DZIEN"].AsInteger(), std::move(day));
    }
    return days;
}

} // namespace

bool copyCalendarSchedule(const RADOTable &cardSchedule, const ScheduleCopy &copy) {
    const auto wanted = scheduleDays(u"HCP_KAL WITH (NOLOCK) WHERE [X_I_ROKU]=:Year AND [MIESIAC]=:Month"_s,
                                     {{u"Year"_s, copy.calendarYear}, {u"Month"_s, copy.month}});
    const auto held = scheduleDays(u"HCP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card"_s, {{u"Card"_s, copy.card}});
    std::vector<int> differing;
    // A day differs when only one side has it, when it is marked as corrected, or when a value is
    // not the same. The last test is reached only if both sides have the day, so at() finds it.
    for (int day = copy.firstDay; day <= copy.lastDay; ++day)
        if (wanted.contains(day) != held.contains(day) ||
            (held.contains(day) && (held.at(day).corrected || held.at(day).values != wanted.at(day).values)))
            differing.push_back(day);
    if (differing.empty())
        return false;

    inTransaction(companyDatabase, [&] {
        for (const int day : differing) {
            SqlParameters columns = {{u"X_I_KARTY"_s, copy.card}, {u"DZIEN"_s, day}};
            // Deleted by card and day, not by key, so further rows of the same day go as well.
            if (!wanted.contains(day)) {
                changeRows(u"DELETE FROM HCP WHERE [X_I_KARTY]=:X_I_KARTY AND [DZIEN]=:DZIEN"_s, columns);
                continue;
            }
            columns.insert(columns.end(), wanted.at(day).values.begin(), wanted.at(day).values.end());
            // The mark has to go, or the day would count as differing at every call.
            columns.emplace_back(u"KOREKTA"_s, false);
            if (held.contains(day))
                updateRow(cardSchedule, held.at(day).key, columns);
            else
                insertRow(cardSchedule, columns);
        }
    });
    return true;
}
