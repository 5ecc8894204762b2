/*
 * Carries the rows of a trip along when its days change. moveRowsOfTrip chooses between shifting
 * everything alike and finding a place for each day with movedDay, then hands each table to
 * moveRows. moveRows works out all new days of a table, refuses if one has no place or the order
 * would suffer, and only then writes.
 */
#include "hr/trips/moved_trip.h"

#include "foundation/lib_general.h"
#include "hr/trips_module.h"
#include "tables/rows_by_sql.h"

#include <algorithm>
#include <functional>
#include <map>

using namespace Qt::StringLiterals;

namespace {

struct DatedRows {
    const ModuleTable &table;
    std::vector<QStringView> days;
    QStringView refusal; // none: a row may also lie outside
};

// Two days never become one: a return could then come before the departure.
bool keepsOrder(const std::map<TDateTime, TDateTime> &places) {
    return std::ranges::adjacent_find(places, std::ranges::greater_equal(),
                                      &std::pair<const TDateTime, TDateTime>::second) == places.end();
}

using PlaceOfDay = std::function<std::optional<TDateTime>(TDateTime day)>;

bool moveRows(const DatedRows &rows, int trip, const PlaceOfDay &placeOf) {
    // Changes are gathered first, so that a refusal leaves no row of this table half moved.
    std::vector<std::pair<int, SqlParameters>> moved;
    std::map<TDateTime, TDateTime> places;
    for (const TDataSet &row : selectRows(
             u"SELECT * FROM %1 WITH (NOLOCK) WHERE [X_I_DELEGACJE]=:Trip"_s.arg(rows.table->TableName),
             {{u"Trip"_s, trip}})) {
        SqlParameters columns;
        for (const QStringView name : rows.days) {
            const TDateTime day = dateOf(row.FieldByName(name).AsDateTime());
            const auto place = placeOf(day);
            if (!place && !rows.refusal.isEmpty())
                Lib::RaiseException(rows.refusal.toString());
            // A day without a place stays where it is if the table has no refusal. Columns whose
            // day doesn't change are not written.
            if (places[day] = place.value_or(day); places[day] != day)
                columns.emplace_back(name.toString(), Variant::dateTime(places[day]));
        }
        if (!columns.empty())
            moved.emplace_back(row[u"X_I"].AsInteger(), std::move(columns));
    }
    if (moved.empty())
        return false;
    if (!keepsOrder(places) && !rows.refusal.isEmpty())
        Lib::RaiseException(rows.refusal.toString());
    for (const auto &[key, columns] : moved)
        updateRow(*rows.table, key, columns);
    showChanges(*rows.table);
    return true;
}

} // namespace

std::optional<TDateTime> movedDay(TDateTime day, const TripDays &before, const TripDays &now) {
    if (now.has(day))
        return day;
    if (!before.has(day))
        return std::nullopt;
    // When a trip of 10 to 14 becomes 20 to 24, day 10 goes to 20, day 14 to 24 and day 12 to 12 +
    // 10 = 22.
    const TDateTime place = day == before.first  ? now.first
                            : day == before.last ? now.last
                                                 : day + (now.first - before.first);
    return now.has(place) ? std::optional(place) : std::nullopt;
}

bool moveRowsOfTrip(int trip, const TripDays &before, const TripDays &now, bool haveNewDays) {
    const TDateTime shift = now.first - before.first;
    // Both ends moved equally far, so every row moves too. From 10 to 14 into 12 to 16, day 13
    // becomes 15; movedDay would leave it at 13, since it still lies in the trip.
    const bool movesWhole = !haveNewDays && shift != 0 && now.last - before.last == shift;
    const auto placeOf = [&](TDateTime day) {
        return movesWhole ? std::optional(day + shift) : movedDay(day, before, now);
    };
    std::vector<DatedRows> all = {{JDM->PozDelegacjeT, {u"DATA_WYJAZDU", u"DATA_PRZYJAZDU"}, legOutsideTrip},
                                  {JDM->PrzerDelegacjeT, {u"DATA_OD", u"DATA_DO"}, breakOutsideTrip},
                                  {JDM->CzasDelegacjeT, {u"DATA"}, {}}};
    if (shift != 0) // one who comes home earlier may still pay a bill later
        all.push_back({JDM->WydDelegacjeT, {u"DATA"}, {}});
    bool any = false;
    // The call stands on the right of |=, so every table is handled even after one has moved.
    for (const DatedRows &rows : all)
        any |= moveRows(rows, trip, placeOf);
    return any;
}
