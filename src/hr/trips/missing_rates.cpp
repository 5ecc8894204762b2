/*
 * Tells whether a trip still has an amount in a currency without a rate, and tries to price such a
 * trip again. lacksRate looks at the trip's own row and then at its legs and bills in the
 * database. fetchMissingRates recalculates the stored trip and asks lacksRate once more.
 */
#include "hr/trips/missing_rates.h"

#include "hr/trips/trip_prices.h"
#include "hr/trips_module.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool hasAny(const TDataSet &trip, std::initializer_list<QStringView> amounts) {
    return std::ranges::any_of(
        amounts, [&](QStringView amount) { return trip.FieldByName(amount).AsCurrency() != Money(); });
}

// The rate of the country turns these into złoty, and a settlement in its currency out of them.
bool needsRateOfCountry(const TDataSet &trip) {
    // The amount to pay needs the rate only with a ROZLICZENIE other than 0; the others need it
    // whenever they aren't zero.
    return hasAny(trip, {u"KWOTA_DIETY_ZAGR", u"KWOTA_NOCLEGI_RYCZ_ZAGR", u"KWOTA_NOCLEGI_RYCZ_SZPITAL",
                         u"KWOTA_RYCZ_DOJAZD_DWORZEC", u"KWOTA_RYCZ_DOJAZD_KOM", u"DYSPOZYCJA_WAL"}) ||
           (trip[u"ROZLICZENIE"].AsInteger() != 0 && hasAny(trip, {u"DO_ZAPLATY"}));
}

// A rate of 0 matters only beside an amount: an advance of 0 without KURS_ZAL lacks nothing.
bool lacksOwnRate(const TDataSet &trip) {
    return (trip[u"KURS_ZAL"].AsFloat() == 0 && hasAny(trip, {u"KWOTA_ZAL"})) ||
           (trip[u"KURS"].AsFloat() == 0 && needsRateOfCountry(trip));
}

// The text in rows must already contain a WHERE, as further conditions are appended with AND. A
// rate that is NULL counts as 0.
bool isAnyUnpriced(const TDataSet &trip, const QString &rows) {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM %1 AND [X_I_DELEGACJE]=:Trip AND [ROZL]=1 "
                        u"AND ISNULL([KURS],0)=0"_s.arg(rows),
                        {{u"Trip"_s, trip[u"X_I"].AsInteger()}})
                .isNull();
}

} // namespace

// Also at home there are bills and tickets in a currency.
bool lacksRate(const TDataSet &trip) {
    return (trip[u"PODROZ"].AsInteger() == foreignTrip && lacksOwnRate(trip)) ||
           isAnyUnpriced(trip, u"POZ_DELEG WITH (NOLOCK) WHERE [ZAGRANICA]=1 AND [KWOTA_BILETU]<>0"_s) ||
           isAnyUnpriced(trip, u"WYD_DELEG WITH (NOLOCK) WHERE [RODZAJ] IN (%1,%2) AND [KWOTA_WYDATKU]<>0"_s
                                   .arg(foreignAccommodation)
                                   .arg(otherForeignExpense));
}

bool fetchMissingRates(int trip) {
    RADOTable &trips = *JDM->DelegacjeT;
    if (trips.Editing() || trips.CheckLock(trip, true))
        return false;
    const TableWalk allTrips(trips);
    // The recalculation and the last check both work on the current row, so the trip has to be
    // found first.
    if (!trips.Locate(u"X_I"_s, trip, {}, true))
        return false;
    changeQuietly(trips, [] {
        JDM->PrzeliczKursy();
        JDM->storePrices();
    });
    return !lacksRate(trips);
}
