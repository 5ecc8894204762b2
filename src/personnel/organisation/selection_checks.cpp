/*
 * Tells whether the current employee or employment falls within the units and group that a user
 * selected. Most checks first pass the names to NazwyDzialowToInt, which overwrites the bounds
 * kept in SelectionBounds, then take rangesInForce and test a Placement against it. That placement
 * comes from the current row, from the database functions for a given day, or from the recorded
 * changes in FIELDHIST. PracownikT and ZatrT must already stand on the person and employment in
 * question.
 */
#include "personnel/organisation/selection_checks.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr TDateTime placedForGood = 99999;

// Of an employee, an employment, or a statement that names its columns like theirs.
Placement placementIn(const TDataSet &row) {
    return {row[u"X_JOddzial"].AsInteger(), row[u"X_JDzial"].AsInteger(), row[u"X_JZespol"].AsInteger(),
            row[u"X_JJednostka"].AsInteger()};
}

// Both history settings must be on and a day given; a day of 0 means the present placement.
bool selectsByHistory(TDateTime day) { return MainVar::mainHistory && MainVar::mainRapHist && day > 0; }

// A SELECT without FROM gives exactly one row, so the result can be dereferenced unchecked. The
// aliases must match the columns that placementIn reads.
Placement placementOn(TDateTime day, int employment) {
    return placementIn(
        *selectRows(u"SELECT dbo.fn_X_JOddzial(:Employment,:Day) AS [X_JOddzial], "
                    u"dbo.fn_X_JDzial(:Employment,:Day) AS [X_JDzial], "
                    u"dbo.fn_X_JZespol(:Employment,:Day) AS [X_JZespol], "
                    u"dbo.fn_X_JJednostka(:Employment,:Day) AS [X_JJednostka]"_s,
                    {{u"Employment"_s, employment}, {u"Day"_s, Variant::dateTime(dateOf(day))}}));
}

struct EarlierPlacement {
    TDateTime from, to;
    Placement place;
};

// The oldest first. The four units of one placement were recorded in one transaction.
std::vector<EarlierPlacement> earlierPlacementsOf(int employment) {
    // Each row of the outer query is a change of X_IDzial. This fetches the value that the same
    // transaction recorded for another unit of the same employment, or NULL if it recorded none.
    const auto recorded = [](QStringView field) {
        return u", (SELECT TOP 1 B.[Value] FROM FIELDHIST B WHERE B.[X_TableName]=A.[X_TableName] AND "
               u"B.[X_FieldName]='%1' AND B.[X_IRec]=A.[X_IRec] AND B.[X_Trans]=A.[X_Trans]) AS [%1]"_s.arg(
                   field);
    };
    const auto rows =
        selectRows(u"SELECT A.[Od], A.[Do], A.[Value] AS [X_IDzial]"_s + recorded(u"X_IOddzial") +
                       recorded(u"X_IZespol") + recorded(u"X_IJednostka") +
                       u" FROM FIELDHIST A WHERE A.[X_TableName]='HISTORIA' AND "
                       u"A.[X_FieldName]='X_IDzial' AND A.[X_IRec]=:Employment ORDER BY A.[X_I]"_s,
                   {{u"Employment"_s, employment}});
    const auto orderNumber = [](RADOTable &units, const TField &ide) {
        // An empty or unreadable value becomes 0 here, and the order number is then 0 without a
        // lookup.
        const int unit = ide.AsString().toInt();
        return unit > 0 ? units.Lookup(u"X_I"_s, unit, u"X_J"_s, true).toInt() : 0;
    };
    std::vector<EarlierPlacement> placements;
    for (const TDataSet &row : rows)
        placements.push_back({row[u"Od"].AsDateTime(),
                              row[u"Do"].AsDateTime(),
                              {orderNumber(*BDM->LkOddzialAllT, row[u"X_IOddzial"]),
                               orderNumber(*PDM->LkDzialAllT, row[u"X_IDzial"]),
                               orderNumber(*BDM->LkZespolAllT, row[u"X_IZespol"]),
                               orderNumber(*BDM->LkJednostkaAllT, row[u"X_IJednostka"])}});
    // Being stable, the sort leaves placements that begin on the same day in the order of X_I from
    // the query.
    std::ranges::stable_sort(placements, {}, &EarlierPlacement::from);
    return placements;
}

// Two rows are enough to tell one from several, so the whole table needn't be counted. With no
// employment in force the answer is false too.
bool firmHasOneEmployment() {
    return selectRows(u"SELECT TOP 2 [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [AktZatrudnienie]=1"_s)
               ->RecordCount() == 1;
}

} // namespace

// Sets no bounds itself but uses those of the latest NazwyDzialowToInt, and doesn't look at the
// group. Where only departments are in use, an employment without one is refused whatever the
// bounds.
bool SelectionChecks::CheckPracownik(bool HighOnly) const {
    if (!MainVar::mainExDzial && ZatrT[u"X_JDzial"].IsNull())
        return false;
    return rangesInForce().admits(placementIn(*ZatrT)) && (!HighOnly || PracownikT->SelectedRecord());
}

bool SelectionChecks::CheckPracInDzial(const QString &OdOddzialu, const QString &DoOddzialu,
                                       const QString &OdDzialu, const QString &DoDzialu,
                                       const QString &OdZespolu, const QString &DoZespolu,
                                       const QString &Grupa, const QString &OdJednostki,
                                       const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, {}, {},
                      OdJednostki, DoJednostki);
    const UnitRanges ranges = rangesInForce();
    return ranges.admits(placementIn(*PracownikT)) && ranges.admitsGroup(PracownikT[u"X_IGrupa"].AsInteger());
}

bool SelectionChecks::CheckZatrInDzial(const QString &OdOddzialu, const QString &DoOddzialu,
                                       const QString &OdDzialu, const QString &DoDzialu,
                                       const QString &OdZespolu, const QString &DoZespolu,
                                       const QString &Grupa, TDateTime ADate, const QString &OdJednostki,
                                       const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, {}, {},
                      OdJednostki, DoJednostki);
    const UnitRanges ranges = rangesInForce();
    // The group is tested first, so that the query of placementOn is spared for people whom it
    // already rules out.
    return ranges.admitsGroup(PracownikT[u"X_IGrupa"].AsInteger()) &&
           ranges.admits(selectsByHistory(ADate) ? placementOn(ADate, ZatrT[u"X_I"].AsInteger())
                                                 : placementIn(*ZatrT));
}

// One admitted employment is enough, despite the name: with two in force, of which only the second
// lies within the bounds, the answer is true.
bool SelectionChecks::CheckAllZatrInDzial(const QString &OdOddzialu, const QString &DoOddzialu,
                                          const QString &OdDzialu, const QString &DoDzialu,
                                          const QString &OdZespolu, const QString &DoZespolu,
                                          const QString &Grupa, TDateTime ADate) {
    // This returns before the names are converted, so after such a call the bounds are still those
    // of an earlier one.
    if (firmHasOneEmployment())
        return true;
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, {}, {}, {},
                      {});
    const UnitRanges ranges = rangesInForce();
    if (!ranges.admitsGroup(PracownikT[u"X_IGrupa"].AsInteger()))
        return false;
    // The aliases B, C, D, E and J must agree with those in SelectionSql::FromZatr.
    const auto employments = selectRows(
        u"SELECT B.[X_I], C.[X_J] AS [X_JOddzial], D.[X_J] AS [X_JDzial], E.[X_J] AS [X_JZespol], "
        u"J.[X_J] AS [X_JJednostka] FROM %1 WHERE B.[X_IPracownik]=:Employee AND B.[AktZatrudnienie]=1"_s.arg(
            SelectionSql::FromZatr()),
        {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}});
    for (const TDataSet &row : employments)
        if (ranges.admits(selectsByHistory(ADate) ? placementOn(ADate, row[u"X_I"].AsInteger())
                                                  : placementIn(row)))
            return true;
    return false;
}

// Puts the periods of admitted placements into Okres, the latest first, and returns whether there
// were any. Their number isn't returned and entries beyond them aren't touched, so the caller has
// to clear the array beforehand.
bool SelectionChecks::CheckZatrInDzialEx(const QString &OdOddzialu, const QString &DoOddzialu,
                                         const QString &OdDzialu, const QString &DoDzialu,
                                         const QString &OdZespolu, const QString &DoZespolu, TDateTime DataP,
                                         TDateTime DataK, TArrDzialOkres &Okres, const QString &OdJednostki,
                                         const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, {}, {}, {},
                      OdJednostki, DoJednostki);
    const UnitRanges ranges = rangesInForce();
    // Without history or without both dates only the present placement decides, and Okres stays as
    // it was.
    if (!MainVar::mainHistory || (DataP == 0 && DataK == 0))
        return ranges.admits(placementIn(*ZatrT));

    size_t count = 0;
    const auto take = [&](TDateTime from, TDateTime to) {
        // Once Okres is full, further periods are dropped. An end of 0 means an open one and is
        // stored as placedForGood, so that it compares as later than the start.
        if (count < Okres.size() && CommonPeriods(from, to, DataP, DataK))
            Okres[count++] = {from, to == 0 ? placedForGood : to};
    };
    const std::vector<EarlierPlacement> earlier = earlierPlacementsOf(ZatrT[u"X_I"].AsInteger());
    UnitRanges ofPresent = ranges;
    ofPresent.units = {};
    // The present placement begins the day after the last earlier one ended: an end on day 45000
    // gives 45001. Without earlier ones it reaches back to day 1.
    if (ofPresent.admits(placementIn(*ZatrT)))
        take(earlier.empty() ? 1 : earlier.back().to + 1, placedForGood);
    // Going backwards continues the order from latest to oldest, so if the array is too short, it
    // is the oldest periods that are lost.
    for (auto placement = earlier.rbegin(); placement != earlier.rend(); ++placement)
        if (ranges.admits(placement->place))
            take(placement->from, placement->to);
    return count > 0;
}
