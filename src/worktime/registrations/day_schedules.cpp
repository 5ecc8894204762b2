#include "worktime/registrations/day_schedules.h"

#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

std::optional<PlannedTime> plannedTime(const TField &time, const TField &early, const TField &late) {
    if (time.IsNull())
        return std::nullopt;
    return PlannedTime{minutesOfTime(time.AsDateTime()), minutesOfTime(early.AsDateTime()),
                       minutesOfTime(late.AsDateTime())};
}

// A day that is there already stays.
void addScheduleDays(std::map<int, DaySchedule> &days, TDataSet &row) {
    for (; !row.Eof(); row.Next())
        days.try_emplace(row[u"DZIEN"].AsInteger(),
                         DaySchedule{row[u"X_IHARM"].AsInteger(),
                                     {plannedTime(row[u"GWE"], row[u"KWEMINUS"], row[u"KWEPLUS"]),
                                      plannedTime(row[u"GWY"], row[u"KWYMINUS"], row[u"KWYPLUS"])},
                                     timeOf(row[u"NPLUS"].AsDateTime())});
}

std::map<int, DaySchedule> schedulesOfDays(CardMonth month, int firstDay, int lastDay) {
    std::map<int, DaySchedule> days;
    const auto own = selectRows(
        u"SELECT * FROM HCP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [X_I_KARTY]>0 "
        u"AND [DZIEN] BETWEEN :First AND :Last ORDER BY [X_I]"_s,
        {{u"Card"_s, dtmTabele->cardOfMonth(month)}, {u"First"_s, firstDay}, {u"Last"_s, lastDay}});
    addScheduleDays(days, *own);
    const auto calendars = selectRows(
        u"SELECT H.* FROM LATA_KAL L WITH (NOLOCK) JOIN HCP_KAL H WITH (NOLOCK) ON H.[X_I_ROKU]=L.[X_I] "
        u"WHERE L.[X_I_KALENDARZA]=:Calendar AND L.[ROK]=:Year AND H.[MIESIAC]=:Month "
        u"AND H.[DZIEN] BETWEEN :First AND :Last ORDER BY H.[X_I]"_s,
        {{u"Calendar"_s, dtmTabele->calendarOfMonth(month)},
         {u"Year"_s, month.year},
         {u"Month"_s, month.month},
         {u"First"_s, firstDay},
         {u"Last"_s, lastDay}});
    addScheduleDays(days, *calendars);
    return days;
}

int usualStartOfWork(CardMonth month) {
    constexpr int eightInTheMorning = 8 * 60;
    const Variant start = selectValue(
        u"SELECT [GNOMWE] FROM LATA_KAL WITH (NOLOCK) WHERE [X_I_KALENDARZA]=:Calendar AND [ROK]=:Year"_s,
        {{u"Calendar"_s, dtmTabele->calendarOfMonth(month)}, {u"Year"_s, month.year}});
    return start.isNull() ? eightInTheMorning : minutesOfTime(start.toDateTime());
}

} // namespace

std::map<int, DaySchedule> schedulesOfMonth(CardMonth month) {
    return schedulesOfDays(month, 1, month.days());
}

DaySchedule scheduleOfCardDay(CardMonth month, int day) { return schedulesOfDays(month, day, day)[day]; }

Stay nominalStay(CardMonth month, const DaySchedule &schedule, int nominalMinutes) {
    const auto &entry = schedule.plan.entry;
    const int start = entry ? entry->minute : usualStartOfWork(month);
    // A shift of 24 hours ends when it began, so only the nominal minutes tell it from none.
    const int length = schedule.plan.length();
    return {start, start + (length > 0 ? length : std::clamp(nominalMinutes, 0, minutesOfWholeDay))};
}
