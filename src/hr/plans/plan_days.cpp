/*
 * Translates the days of a work plan between rows of GRAFIKPDZIEN and cells of the grid, and
 * writes the change of one day. readPlanDays keys the stored rows, showPlanDay puts one into an
 * employee's row, and planDayToStore leads back, starting from what was stored so that values the
 * grid does not show survive. Its result and the former state then decide in storePlanDay between
 * deleting, updating and inserting.
 */
#include "hr/plans/plan_days.h"

#include "hr/plans/schedule_records.h"
#include "hr/plans/schedule_uses.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Entries and exits are stored with their date; tolerances are times of day.
bool holdsDate(QStringView column) {
    return column == u"GWE" || column == u"GWY" || column == u"GDWE" || column == u"GDWY";
}

// In the grid the day before has the number 0.
TDateTime timeInGrid(QStringView column, TDateTime stored, TDateTime date) {
    // With the date 45000, a stored 45000.25 becomes 1.25 and 44999.9 becomes 0.9; a stored 0
    // means no time and stays 0.
    return holdsDate(column) && stored != 0 ? stored - date + 1 : stored;
}

// Reverses timeInGrid: 45000 + 1.25 - 1 gives 45000.25 again, and 0 stays 0. Tolerances lose any
// date part.
TDateTime timeToStore(QStringView column, TDateTime shown, TDateTime date) {
    return !holdsDate(column) ? timeOf(shown) : shown != 0 ? date + shown - 1 : 0;
}

// A template or time of 0 is written as null.
SqlParameters columnsOf(const StoredPlanDay &day) {
    SqlParameters columns = {{u"X_I_HCP"_s, day.X_I_HCP != 0 ? Variant(day.X_I_HCP) : Variant()},
                             {u"Opis"_s, day.Opis},
                             {u"Maska"_s, day.Maska},
                             {u"KOREKTA"_s, day.KOREKTA}};
    for (size_t i = 0; i < day.times.size(); ++i)
        columns.emplace_back(plannedTimeColumns[i].toString(),
                             day.times[i] != 0 ? Variant::dateTime(day.times[i]) : Variant());
    return columns;
}

} // namespace

// Times are compared as server ticks, so a difference too small for the database to keep does not
// count as a change.
bool operator==(const StoredPlanDay &one, const StoredPlanDay &other) {
    return one.X_I == other.X_I && one.X_I_HCP == other.X_I_HCP && one.Opis == other.Opis &&
           one.Maska == other.Maska && one.KOREKTA == other.KOREKTA &&
           std::ranges::equal(one.times, other.times, {}, toServerTicks, toServerTicks);
}

StoredPlanDays readPlanDays(int plan) {
    const auto rows =
        selectRows(u"SELECT * FROM GRAFIKPDZIEN WITH (NOLOCK) WHERE [X_I_GrafikP]=:Plan ORDER BY [X_I]"_s,
                   {{u"Plan"_s, plan}});
    StoredPlanDays days;
    for (const TDataSet &row : rows) {
        StoredPlanDay day = {.X_I = row[u"X_I"].AsInteger(),
                             .X_I_HCP = row[u"X_I_HCP"].AsInteger(),
                             .Opis = row[u"Opis"].AsString(),
                             .Maska = row[u"Maska"].AsBoolean(),
                             .KOREKTA = row[u"KOREKTA"].AsBoolean()};
        for (size_t i = 0; i < day.times.size(); ++i)
            day.times[i] = row.FieldByName(plannedTimeColumns[i]).AsDateTime();
        // With two rows for one key the one with the lower X_I stays, because try_emplace does not
        // replace.
        days.try_emplace(PlanDayKey::of(row[u"X_I_Pracownik"].AsInteger(), row[u"X_I_Zatr"].AsInteger(),
                                        row[u"Dzien"].AsInteger()),
                         std::move(day));
    }
    return days;
}

// Without now there must be a before, as its X_I tells which row to delete. Only an insert uses
// ofNewRow; an update leaves those columns alone.
void storePlanDay(const RADOTable &days, const std::optional<StoredPlanDay> &before,
                  const std::optional<StoredPlanDay> &now, const SqlParameters &ofNewRow) {
    if (!now) {
        changeRows(u"DELETE FROM GRAFIKPDZIEN WHERE [X_I]=:Row"_s, {{u"Row"_s, before->X_I}});
        return;
    }
    SqlParameters columns = columnsOf(*now);
    if (before) {
        updateRow(days, before->X_I, columns);
        return;
    }
    columns.insert(columns.end(), ofNewRow.begin(), ofNewRow.end());
    insertRow(days, columns);
}

void showPlanDay(TPracownik &employee, int day, TDateTime date, const StoredPlanDay &stored,
                 std::span<const THarmonogram> patterns) {
    employee.Maska[day] = stored.Maska;
    employee.OpisDnia[day] = stored.Opis;
    const auto pattern = std::ranges::find(patterns, stored.X_I_HCP, &THarmonogram::ID);
    if (stored.X_I_HCP == 0 || pattern == patterns.end())
        return;
    // The cell keeps the place in patterns, not the key of the template, so it holds only while
    // that list stays the same.
    employee.Harmonogram[day] = int(pattern - patterns.begin());
    employee.Korekta[day] = stored.KOREKTA;
    for (size_t i = 0; stored.KOREKTA && i < stored.times.size(); ++i)
        (*employee.shiftTime(int(i)))[day] = timeInGrid(plannedTimeColumns[i], stored.times[i], date);
}

std::optional<StoredPlanDay> planDayToStore(const TPracownik &employee, int day, TDateTime date,
                                            const StoredPlanDay &before,
                                            std::span<const THarmonogram> patterns) {
    const THarmonogram *pattern = patternOn(patterns, employee, day);
    if (!pattern && !employee.Maska[day] && employee.OpisDnia[day].isEmpty())
        return {};
    StoredPlanDay stored = before;
    stored.Maska = employee.Maska[day];
    stored.Opis = employee.OpisDnia[day];
    if (!pattern)
        return stored;
    stored.X_I_HCP = pattern->ID;
    stored.KOREKTA = employee.Korekta[day];
    // Without a correction the former times stay, so they make no difference when the result is
    // compared with what was stored.
    for (size_t i = 0; stored.KOREKTA && i < stored.times.size(); ++i)
        stored.times[i] = timeToStore(plannedTimeColumns[i], (*employee.shiftTime(int(i)))[day], date);
    return stored;
}

PlannedCells plannedCells(const TPracownik &employee, CardMonth month,
                          std::span<const THarmonogram> patterns) {
    PlannedCells cells;
    // Starting from an empty former state, the cells carry only what the grid itself holds, with
    // X_I 0, so two such pictures of a row can be compared.
    for (int day = 1; day <= month.days(); ++day)
        if (const auto cell = planDayToStore(employee, day, month.day(day), {}, patterns))
            cells.emplace(day, *cell);
    return cells;
}
