// The limits that nobody has entered: of a new year, and of those in which nobody looked.

#include "worktime/leave/missing_limits.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "tables/select/rado_statements.h"
#include "worktime/leave/limit_rows.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int yearsUntilForfeited = 3; // leave that is older can't be taken any more
// Nobody takes leave farther ahead: hosts write such dates for an end that isn't known.
constexpr int yearsPlannedAhead = 3;
constexpr int lastMonthOfLateEntries = 3;

int yearOfToday() { return decodeDate(MainVar::mainCurDate).year; }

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

void addInOrder(std::vector<LeaveRow> &rows, const std::vector<LimitRow> &limits) {
    for (const LimitRow &limit : limits)
        rows.push_back(limit.row);
    std::ranges::stable_sort(rows, {}, [](const LeaveRow &row) { return std::pair(row.from, !row.isLimit); });
}

std::vector<LimitRow> missingLimits(int kind, int year, LimitNeed need,
                                    const std::vector<StoredLimit> &stored) {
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

bool storeMissingLimits(std::vector<LeaveRow> &rows, int kind, int year, LimitNeed need) {
    if (isEmploymentBeingChanged())
        return false;
    constexpr int secondsForQuestion = 2; // it is answered without the limit being stored, too
    const int patience = need == LimitNeed::leave ? rado::statementTimeout : secondsForQuestion;
    try {
        inTransaction(false, [&] {
            // Another program may have stored them since.
            const std::vector<LimitRow> missing = missingLimits(kind, year, need, lockLimits(kind, patience));
            for (const LimitRow &limit : missing)
                insertLimit(limit);
            const std::vector<LeaveRow> stored = readLeaveRows();
            rows = stored;
            if (missing.empty())
                return;
            LeaveBalance::countLeft(rows, kind, missing.front().row.from);
            storeBalances(stored, rows);
        });
        leaveCardWasWritten();
        return true;
    } catch (const Exception &) {
        return false;
    }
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
        const std::vector<LimitRow> missing = missingLimits(kind, year, need, readLimits(kind));
        if (missing.empty() || storeMissingLimits(rows, kind, year, need))
            return;
        rows = readLeaveRows();
        addInOrder(rows, missing);
        LeaveBalance::countLeft(rows, kind, missing.front().row.from);
    } catch (const Exception &) { // such as a calendar whose day has no length
    }
}

std::vector<int> LeaveLimits::yearsToCountFrom(int changed) {
    const int today = yearOfToday(), due = std::max(today, changed);
    std::set<int> limited, entered;
    for (const StoredLimit &limit : readLimits(rdUrlopWypoczynkowy)) {
        limited.insert(limit.year());
        if (!limit.corrected && !limit.explained)
            entered.insert(limit.year());
    }
    std::set<int> years = limited;
    years.insert(due);
    for (const int year : yearsToComplete(limited, due, LimitNeed::leave))
        years.insert(year);
    // Who was hired at the end of last year may be entered only now. Later in the year he is somebody whose
    // leave was kept elsewhere until today.
    if (const int hired = decodeDate(PDM->ZatrT[u"Od"].AsDateTime()).year;
        hired == today - 1 && changed <= hired &&
        decodeDate(MainVar::mainCurDate).month <= lastMonthOfLateEntries)
        years.insert(hired);
    std::erase_if(years, [&](int year) {
        return (year < changed && limited.contains(year)) || (year != today && entered.contains(year));
    });
    return {years.begin(), years.end()};
}
