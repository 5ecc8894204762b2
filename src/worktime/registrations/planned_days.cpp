#include "worktime/registrations/planned_days.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/holidays.h"
#include "worktime/cards/day_plans.h"
#include "worktime/registrations/day_analysis.h"
#include "worktime/tables/registration_codes.h"
#include "worktime/work_context.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The day's own times hold their dates.
PlannedDay plannedDayInRow(const TDataSet &row) {
    const bool ownTimes = row[u"KOREKTA"].AsBoolean();
    const double ownLength = row[u"GWY"].AsDateTime() - row[u"GWE"].AsDateTime();
    PlannedDay day = {.kind = row[u"RODZAJ"].AsInteger(),
                      .minutes = ownTimes
                                     ? int(std::lrint(std::clamp(ownLength, 0.0, 1.0) * minutesOfWholeDay))
                                     : minutesOfTemplate(row[u"NGP"].AsDateTime()),
                      .hasOwnTimes = ownTimes,
                      .schedule = {{u"X_IHARM"_s, row[u"X_I_HCP"].Value()}, {u"KOREKTA"_s, ownTimes}}};
    for (const QStringView column : plannedTimeColumns) {
        const TField &time = row.FieldByName(column);
        day.schedule.emplace_back(column.toString(),
                                  time.IsNull() ? Variant() : Variant::dateTime(timeOf(time.AsDateTime())));
    }
    return day;
}

int nominalKindOfPlanned(int kind, TDateTime date) {
    if (kind == dayOffTemplate || kind == holidayTemplate)
        return kind == dayOffTemplate ? dnWolneDniPracy : dnSwietaDniPracy;
    constexpr int anyWork = 1;
    return nominalKind(anyWork, statutoryKind(date));
}

} // namespace

int minutesOfTemplate(TDateTime length) {
    const int minutes = minutesOfTime(length);
    return minutes == minutesOfWholeDay - 1 ? minutesOfWholeDay : minutes;
}

PlannedDays readPlannedDays(int employment, CardMonth month, int employee) {
    QStringList times;
    for (const QStringView column : plannedTimeColumns)
        times += u"CASE WHEN D.[KOREKTA]=1 THEN D.[%1] ELSE T.[%1] END AS [%1]"_s.arg(column);
    const auto rows = selectRows(
        u"SELECT D.[Dzien], D.[X_I_HCP], D.[KOREKTA], T.[RODZAJ], T.[NGP], %1 FROM GRAFIKPDZIEN D WITH "
        u"(NOLOCK) "
        u"JOIN GRAFIKPPLANY P WITH (NOLOCK) ON P.[X_I]=D.[X_I_GrafikP] "
        u"JOIN HCP_TEMPL T WITH (NOLOCK) ON T.[X_I]=D.[X_I_HCP] WHERE D.[X_I_Zatr]=:Employment "
        u"AND (:Employment<>0 OR D.[X_I_Pracownik]=:Employee) AND P.[Rok]=:Year "
        u"AND P.[Mc]=:Month AND D.[Dzien] BETWEEN 1 AND :Days ORDER BY P.[X_I], D.[X_I]"_s.arg(
            times.join(u", ")),
        {{u"Employment"_s, employment},
         {u"Employee"_s, employee},
         {u"Year"_s, month.year},
         {u"Month"_s, month.month},
         {u"Days"_s, month.days()}});
    PlannedDays plan;
    for (const TDataSet &row : rows)
        plan[row[u"Dzien"].AsInteger()] = plannedDayInRow(row);
    return plan;
}

void takeAsNominalDays(const PlannedDays &plan, CardMonth month, const ByCardDay<DayRecord> &records,
                       ByCardDay<NominalDay> &days) {
    const ByCardDay<NominalDay> calendar = days;
    quint32 daysWithShift = 0;
    for (const auto &[day, planned] : plan)
        daysWithShift |= quint32(planned.minutes > 0) << (day - 1);
    for (int day = 1; day <= month.days(); ++day) {
        NominalDay &nominal = days[day];
        const auto planned = plan.find(day);
        if (planned == plan.end()) {
            nominal = withoutShift(month, day, calendar, records, daysWithShift);
            continue;
        }
        const int minutes = planned->second.minutes;
        nominal = {nominalKindOfPlanned(planned->second.kind, month.day(day)), minutes, minutes};
    }
}

void storeAsSchedule(RADOTable &schedule, int card, const PlannedDays &plan) {
    changeRows(u"DELETE FROM HCP WHERE [X_I_KARTY]=:Card"_s, {{u"Card"_s, card}});
    for (const auto &[day, planned] : plan) {
        SqlParameters columns = planned.schedule;
        columns.insert(columns.end(), {{u"X_I_KARTY"_s, card}, {u"DZIEN"_s, day}, {u"KOREKTA_KAL"_s, true}});
        insertRow(schedule, columns);
    }
    showChanges(schedule);
}
