#include "worktime/leave/leave_limits.h"

#include "foundation/messages.h"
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

// Of a year, without those that the user has corrected. An agency worker's months run on into later years.
std::vector<StoredLimit> limitsToReplace(std::vector<StoredLimit> limits, int year) {
    const bool runOn = LeaveCard::IsTymczasowy();
    std::erase_if(limits, [&](const StoredLimit &limit) {
        return limit.corrected || (runOn ? limit.year() < year : limit.year() != year);
    });
    return limits;
}

bool areStored(const std::vector<LimitRow> &due, int year, int kind) {
    const auto isStored = [year](const LimitRow &limit, const StoredLimit &stored) {
        return limit.row.from == stored.from && limit.row.limit == stored.limit &&
               (stored.year() != year || limit.explanation == stored.explanation);
    };
    return std::ranges::equal(due, limitsToReplace(readLimits(kind), year), isStored);
}

bool isRecountWanted(int year) {
    return Confirm(
               u"Staż do urlopu zmienił się. Czy przeliczyć limit urlopu wypoczynkowego za rok %1 ?"_s.arg(
                   year)) == answerYes;
}

void replaceLimits(int year, int kind, const std::vector<LimitRow> &due) {
    int lastWritten = 0;
    TDateTime firstChanged = MAX_DATE; // until a row changes, no closed period is touched
    inTransaction(companyDatabase, [&] {
        const std::vector<StoredLimit> stored = lockLimits(kind, rado::statementTimeout);
        const std::vector<StoredLimit> replaced = limitsToReplace(stored, year);
        if (replaced.empty() && std::ranges::count(stored, year, &StoredLimit::year) > 0)
            return;
        for (size_t i = 0; i < std::max(replaced.size(), due.size()); ++i) {
            const int key = i < replaced.size() ? replaced[i].key : 0;
            if (i < due.size())
                lastWritten = storeLimit(due[i], key);
            else
                deleteLimit(key);
        }
        for (const StoredLimit &limit : replaced)
            firstChanged = std::min(firstChanged, limit.from);
        for (const LimitRow &limit : due)
            firstChanged = std::min(firstChanged, limit.row.from);
    });
    if (firstChanged != MAX_DATE)
        leaveCardWasWritten();
    dtmTabele->KartUrlDateChanged = std::min(dtmTabele->KartUrlDateChanged, daysOfYear(year).from);
    dtmTabele->KartUrlDateChanged2 = firstChanged;
    dtmTabele->CountPozostalo(lastWritten);
}

} // namespace

void renewLimits(TDateTime since) {
    if (worktime::employment() == 0 || PDM->ZatrT[u"Od"].IsNull())
        return;
    const QScopedValueRollback unasked(dtmTabele->tblKartUrl->_BeforePostConfirmation, false);
    for (const int kind : {rdUrlopWypoczynkowy, rdUrlopOpNadDzieck, rdUrlopDodatkowy})
        for (const int year : yearsToRenew(decodeDate(since).year, kind))
            if (const std::vector<LimitRow> due = limitsOfYear(year, kind);
                !areStored(due, year, kind) && (kind != rdUrlopWypoczynkowy || isRecountWanted(year)))
                replaceLimits(year, kind, due);
}

void LeaveLimits::CountLimitsForYear(int Year, int R_Dnia) {
    CardMonth::checked(Year, 1);
    if (worktime::employment() != 0)
        replaceLimits(Year, R_Dnia, limitsOfYear(Year, R_Dnia));
}
