#include "worktime/leave/leave_by_calendar.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

constexpr int bytesOfDay = 2;

} // namespace

void recountHoursOfLeave(TDateTime since) {
    // Nobody says since when an employment has its calendar: not since earlier years.
    const TDateTime lastYear = addMonths(GetFirstDayOfYear(MainVar::mainCurDate), -12),
                    from = std::max(since != 0 ? CardMonth::of(since).first() : lastYear,
                                    BDM->closedUpTo(u"KartUrlop"_s) + 1);
    const std::vector<LeaveRow> rows = readLeaveRows({from, MAX_DATE});
    if (std::ranges::all_of(rows, &LeaveRow::isLimit))
        return;
    const QScopedValueRollback changed(dtmTabele->KartUrlDateChanged, from),
        checked(dtmTabele->KartUrlDateChanged2, from);
    dtmTabele->CountPozostalo(0);
}

std::vector<Owner> onLeaveWhenCalendarChanges(const RADOTable &year, const StoredRow &stored) {
    WholeDays changed = {MAX_DATE, 0};
    const int number = year[u"ROK"].AsInteger();
    for (int month = 0; const auto &[column, days] : CalendarYear::inRow(year).columns()) {
        const QByteArray before = stored(column).toBytes(), after = days.toBytes();
        for (const TDateTime first = encodeDate(number, ++month, 1), last = CardMonth{number, month}.last();
             const int day : std::views::iota(0, int(last - first) + 1))
            if (before.mid(day * bytesOfDay, bytesOfDay) != after.mid(day * bytesOfDay, bytesOfDay))
                changed = {std::min(changed.from, first + day), first + day};
    }
    std::vector<Owner> owners;
    if (changed.isEmpty())
        return owners;
    const auto rows = selectRows(
        u"SELECT DISTINCT H.[X_IPracownik], H.[X_I] FROM HISTORIA H WITH (NOLOCK) JOIN KART_URL K ON "
        u"K.[X_I_HISTORII]=H.[X_I] WHERE H.[X_IKalendarz]=:Calendar AND K.[L]=0 AND K.[ANULUJ]=0 AND "
        u"K.[OD]<=:Last AND K.[DO]>=:First"_s,
        {{u"Calendar"_s, year[u"X_I_KALENDARZA"].AsInteger()},
         {u"First"_s, Variant::dateTime(changed.from)},
         {u"Last"_s, Variant::dateTime(changed.to)}});
    for (const TDataSet &row : rows)
        owners.push_back({row[u"X_IPracownik"].AsInteger(), row[u"X_I"].AsInteger()});
    return owners;
}
