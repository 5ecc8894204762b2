#include "personnel/seniority/leave_causes.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/host_rows.h"
#include "tables/select/rado_statements.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Nobody is asked, so what somebody has typed in stands.
void recountLimits(int since, const std::function<bool(int year)> &concerns = {}) {
    const std::vector<StoredLimit> limits = readLimits(rdUrlopWypoczynkowy);
    if (limits.empty())
        return;
    const auto isComputed = [&](int year) {
        const auto isOfYear = [year](const StoredLimit &limit) { return limit.year() == year; };
        return std::ranges::any_of(limits, isOfYear) &&
               std::ranges::none_of(limits, [&](const StoredLimit &limit) {
                   return isOfYear(limit) && !limit.corrected && !limit.explained;
               });
    };
    for (const int year : dtmTabele->yearsToCountFrom(since))
        if (isComputed(year) && (!concerns || concerns(year)))
            dtmTabele->CountLimitsForYear(year, rdUrlopWypoczynkowy);
}

TDateTime endOfEmployment() { return PDM->ZatrT[u"Do"].AsDateTime(); }

void recountLaterEmployments(TDateTime end) {
    RADOTable &employments = *PDM->ZatrT;
    const int year = decodeDate(end).year;
    const std::vector<int> later = rado::firstColumn(
        u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1 "
        u"AND [X_I]<>:Own AND [Od]>:End AND [Od]<=:YearsEnd ORDER BY [Od], [X_I]"_s,
        {{u"Employee"_s, employments[u"X_IPracownik"].AsInteger()},
         {u"Own"_s, employments[u"X_I"].AsInteger()},
         {u"End"_s, Variant::dateTime(end)},
         {u"YearsEnd"_s, Variant::dateTime(daysOfYear(year).to)}},
        false);
    if (later.empty() || employments.Editing() || employments.MasterDetailEdited())
        return;
    const Finally back([rows = RowPositions(employments)] { rows.restore(); });
    const TableWalk walk(employments, {.detailsFollow = true});
    for (const int employment : later)
        if (employments.Locate(u"X_I"_s, employment, {}, true))
            recountLimits(year);
}

} // namespace

void recountLeaveAfter(RADOTable &table, std::initializer_list<QStringView> columns,
                       const std::function<bool(int year)> &concerns) {
    const auto changedIn = std::make_shared<int>(0); // the edit
    for (const QStringView column : columns) {
        TField &cause = table.FieldByName(column);
        cause.OnChange = [&table, changedIn, others = cause.OnChange](TField &field) {
            *changedIn = table.ChangesBegun;
            if (others)
                others(field);
        };
    }
    table.AfterPost = [&table, changedIn, concerns, others = table.AfterPost](TDataSet &row) {
        const bool changed = std::exchange(*changedIn, 0) == table.ChangesBegun;
        if (others)
            others(row);
        if (changed && dtmTabele)
            recountLimits(decodeDate(MainVar::mainCurDate).year, concerns);
    };
}

void changeWithLaterLeave(const std::function<void()> &change) {
    static bool isUnderWay = false; // a change writes further rows, and they still need its employment
    if (isUnderWay || PDM->DeletingZatr)
        return allOrNothing(change);
    allOrNothing([&change] {
        const TDateTime before = endOfEmployment();
        {
            const QScopedValueRollback outermost(isUnderWay, true);
            change();
        }
        const TDateTime now = endOfEmployment();
        const TDateTime end = before == 0 || now == 0 ? std::max(before, now) : std::min(before, now);
        if (end != 0 && dtmTabele)
            recountLaterEmployments(end);
    });
}
