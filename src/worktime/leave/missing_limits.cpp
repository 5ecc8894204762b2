// The limits that nobody has entered: of a new year, and of those in which nobody looked.

#include "worktime/leave/missing_limits.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/limit_rows.h"
#include "worktime/leave/renewed_limits.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int yearsUntilForfeited = 3; // leave that is older can't be taken any more
// Nobody takes leave farther ahead: hosts write such dates for an end that isn't known.
constexpr int yearsPlannedAhead = 3;
constexpr int daysUntilEntered = 6 * 7;

int yearOfToday() { return decodeDate(MainVar::mainCurDate).year; }

// Childcare leave isn't carried over, so a limit of the past adds nothing to the present.
bool wouldReachToday(int kind, int year) { return kind != rdUrlopOpNadDzieck && year < yearOfToday(); }

std::set<int> yearsOf(const std::vector<StoredLimit> &limits) {
    std::set<int> years;
    for (const StoredLimit &limit : limits)
        years.insert(limit.year());
    return years;
}

// What costs nothing to know: for most rows of most cards nothing is missing.
bool mayLackLimit(int kind, int year) {
    const bool isComputed = kind == rdUrlopWypoczynkowy
                                ? !LeaveCard::IsTeacher()
                                : kind == rdUrlopOpNadDzieck || kind == rdUrlopDodatkowy;
    if (!isComputed || worktime::employment() == 0 || year > yearOfToday() + yearsPlannedAhead ||
        PDM->PracownikT[u"X_I"].AsInteger() != PDM->ZatrT[u"X_IPracownik"].AsInteger())
        return false;
    if (kind == rdUrlopWypoczynkowy && hasLeaveByCivilContract())
        return true;
    const TDateTime hired = PDM->ZatrT[u"Od"].AsDateTime();
    return hired != 0 &&
           !WholeDays::between(hired, PDM->ZatrT[u"Do"].AsDateTime()).within(daysOfYear(year)).isEmpty();
}

// A limit must not follow from what a host has typed in and may still take back.
bool isEmploymentBeingChanged() { return PDM->ZatrT->Modified() || PDM->PracownikT->Modified(); }

// Who was hired in the last weeks of a year may be entered only in the next one. Whoever was entered later
// had his leave kept elsewhere until then.
bool isKeptHereSinceHired(TDateTime hired) {
    const Variant entered = selectValue(u"SELECT MIN([X_F7DataCzas]) FROM UMPRACA WITH (NOLOCK) WHERE "
                                        u"[X_IAktZatrudnienie]=:Employment"_s,
                                        {{u"Employment"_s, worktime::employment()}});
    return std::min(entered.isNull() ? MAX_DATE : entered.toDateTime(), MainVar::mainCurDate) <=
           hired + daysUntilEntered;
}

void addInOrder(std::vector<LeaveRow> &rows, const std::vector<LimitRow> &limits) {
    for (const LimitRow &limit : limits)
        rows.push_back(limit.row);
    std::ranges::stable_sort(rows, {}, [](const LeaveRow &row) { return std::pair(row.from, !row.isLimit); });
}

std::vector<LimitRow> missingLimits(int kind, int year, LimitNeed need,
                                    const std::vector<StoredLimit> &stored) {
    // Whoever enters a leave of an earlier year late doesn't move the beginning of the card.
    if (need == LimitNeed::leave && wouldReachToday(kind, year))
        need = LimitNeed::card;
    std::set<int> limited = yearsOf(stored);
    std::vector<LimitRow> missing;
    for (const int each : yearsToComplete(limited, year, need)) {
        if (limited.contains(each)) // an agency worker's months run on into later years
            continue;
        for (LimitRow &limit : limitsOfYear(each, kind)) {
            limited.insert(limit.row.year());
            missing.push_back(std::move(limit));
        }
    }
    return missing;
}

void insertWithBalance(const std::vector<LimitRow> &limits, int kind, std::vector<LeaveRow> &rows) {
    std::vector<int> inserted;
    try {
        for (const LimitRow &limit : limits)
            inserted.push_back(storeLimit(limit));
        const std::vector<LeaveRow> stored = readLeaveRows();
        rows = stored;
        if (limits.empty())
            return;
        LeaveBalance::countLeft(rows, kind, limits.front().row.from);
        storeBalances(stored, rows);
    } catch (const Exception &) {
        // Somebody else's transaction goes on, and would keep them without a balance.
        std::ranges::for_each(inserted, deleteLimit);
        throw;
    }
}

bool storeMissingLimits(std::vector<LeaveRow> &rows, int kind, int year, LimitNeed need) {
    if (isEmploymentBeingChanged())
        return false;
    constexpr int secondsForQuestion = 2; // it is answered without the limit being stored, too
    const int patience = need == LimitNeed::leave ? rado::statementTimeout : secondsForQuestion;
    try {
        inTransaction(companyDatabase, [&] {
            // Another program may have stored them since.
            insertWithBalance(missingLimits(kind, year, need, lockLimits(kind, patience)), kind, rows);
        });
    } catch (const Exception &) {
        return false;
    }
    leaveCardWasWritten();
    return true;
}

} // namespace

std::vector<int> yearsToComplete(const std::set<int> &limited, int year, LimitNeed need) {
    const auto next = limited.lower_bound(year);
    if (next != limited.end() && *next == year)
        return {};
    if (next == limited.begin())
        return need == LimitNeed::leave || (need == LimitNeed::balance && limited.empty())
                   ? std::vector{year}
                   : std::vector<int>();
    std::vector<int> years;
    for (int each = std::max(*std::prev(next) + 1, year - yearsUntilForfeited); each <= year; ++each)
        years.push_back(each);
    return years;
}

void LeaveLimits::provideLimits(std::vector<LeaveRow> &rows, int kind, int year, LimitNeed need) {
    const auto isLimitOfYear = [&](const LeaveRow &row) {
        return row.isLimit && row.kind == kind && row.year() == year;
    };
    if (std::ranges::any_of(rows, isLimitOfYear) || !mayLackLimit(kind, year))
        return;
    const QScopedValueRollback unreported(MainVar::mainLastError);
    try {
        const std::vector<StoredLimit> stored = readLimits(kind);
        const std::vector<LimitRow> missing = missingLimits(kind, year, need, stored);
        const bool onlyAsks = stored.empty() && wouldReachToday(kind, year); // no card begins with that year
        if (missing.empty() || (!onlyAsks && storeMissingLimits(rows, kind, year, need)))
            return;
        rows = readLeaveRows();
        addInOrder(rows, missing);
        LeaveBalance::countLeft(rows, kind, missing.front().row.from);
    } catch (const Exception &) { // such as a calendar whose day has no length
    }
}

std::vector<int> yearsToRenew(int changed, int kind) {
    const int today = yearOfToday();
    std::set<int> years, limited, entered;
    for (const StoredLimit &limit : readLimits(kind)) {
        limited.insert(limit.year());
        if (!limit.corrected && !limit.explained)
            entered.insert(limit.year());
        else if (limit.year() >= changed)
            years.insert(limit.year());
    }
    if (kind == rdUrlopWypoczynkowy) { // a year before the change that has none yet is due all the same
        const int due = std::max(today, changed);
        years.insert(due);
        for (const int year : yearsToComplete(limited, due, LimitNeed::leave))
            years.insert(year);
        const TDateTime hired = PDM->ZatrT[u"Od"].AsDateTime();
        if (const int first = decodeDate(hired).year; first < due && first >= today - yearsUntilForfeited &&
                                                      !limited.contains(first) && isKeptHereSinceHired(hired))
            years.insert(first);
    }
    // Leave that was forfeited must not come back, nor a closed year change.
    const TDateTime closed = BDM->closedUpTo(u"KartUrlop"_s);
    std::erase_if(years, [&](int year) {
        return year < today - yearsUntilForfeited || daysOfYear(year).to <= closed || entered.contains(year);
    });
    return {years.begin(), years.end()};
}
