#include "personnel/seniority/leave_causes.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"
#include "platform/system/finally.h"
#include "tables/host_rows.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"
#include "tables/typed_in.h"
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
    const std::vector<int> later = selectNumbers(
        u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1 "
        u"AND [X_I]<>:Own AND [Od]>:End AND [Od]<=:YearsEnd ORDER BY [Od], [X_I]"_s,
        {{u"Employee"_s, employments[u"X_IPracownik"].AsInteger()},
         {u"Own"_s, employments[u"X_I"].AsInteger()},
         {u"End"_s, Variant::dateTime(end)},
         {u"YearsEnd"_s, Variant::dateTime(daysOfYear(year).to)}});
    if (later.empty() || employments.Editing() || employments.MasterDetailEdited())
        return;
    const Finally back([rows = RowPositions(employments)] { rows.restore(); });
    const TableWalk walk(employments, {.detailsFollow = true});
    for (const int employment : later)
        if (employments.Locate(u"X_I"_s, employment, {}, true))
            recountLimits(year);
}

struct LongAbsences {
    std::map<int, int> days;               // by year, of all that bring no leave
    std::vector<std::vector<double>> rows; // without unpaid leave: that reduces the seniority, too
};

LongAbsences longAbsences() {
    LongAbsences absences;
    const auto rows = selectRows(
        u"SELECT [Od], [Do], [Rodzaj_nieobecnosci] FROM OkresHis WITH (NOLOCK) WHERE "
        u"[X_IHistoria]=:Employment AND [Rodzaj_nieobecnosci]<>:Excused AND %1 ORDER BY [Od], [Do], [X_I]"_s
            .arg(absenceInForce),
        {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}, {u"Excused"_s, int(AbsenceKind::excused)}});
    for (; !rows->Eof(); rows->Next()) {
        const TDateTime from = (*rows)[u"Od"].AsDateTime(), to = (*rows)[u"Do"].AsDateTime();
        const int kind = (*rows)[u"Rodzaj_nieobecnosci"].AsInteger();
        for (int year = decodeDate(from).year; year <= decodeDate(to).year; ++year) {
            const WholeDays inYear = WholeDays::between(from, to).within(daysOfYear(year));
            absences.days[year] += int(inYear.to - inYear.from) + 1;
        }
        if (AbsenceKind(kind) != AbsenceKind::unpaidLeave)
            absences.rows.push_back({from, to, double(kind)});
    }
    return absences;
}

} // namespace

void recountLeaveAfter(RADOTable &table, std::initializer_list<QStringView> columns,
                       const std::function<bool(int year)> &concerns) {
    std::vector<const TField *> causes;
    for (const QStringView column : columns) {
        TField &cause = table.FieldByName(column);
        runFirst(cause.OnChange, noteChange);
        causes.push_back(&cause);
    }
    table.AfterPost = [causes, concerns, others = table.AfterPost](TDataSet &row) {
        if (others)
            others(row);
        if (dtmTabele && std::ranges::any_of(causes, [](const TField *cause) { return wasSet(*cause); }))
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

void changeWithLeaveOfAbsentYears(const std::function<void()> &change) {
    allOrNothing([&change] {
        const LongAbsences before = longAbsences();
        change();
        if (PDM->DeletingPracownik || PDM->DeletingZatr || !dtmTabele)
            return;
        const LongAbsences now = longAbsences();
        if (before.rows == now.rows)
            return;
        constexpr int shortestMonth = 28; // only whole months take leave away
        for (const auto &days : {before.days, now.days})
            for (const auto &[year, count] : days)
                if (count >= shortestMonth)
                    return recountLimits(year);
    });
}
