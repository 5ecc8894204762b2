#include "worktime/leave/leave_limits.h"

#include "tables/rows_by_sql.h"
#include "worktime/leave/limit_rows.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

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

} // namespace

void LeaveLimits::CountLimitsForYear(int Year, int R_Dnia) {
    const TDateTime newYear = CardMonth::checked(Year, 1).first();
    if (worktime::employment() == 0)
        return;
    int lastWritten = 0;
    TDateTime firstChanged = MAX_DATE; // until a row changes, no closed period is touched
    inTransaction(companyDatabase, [&] {
        const std::vector<StoredLimit> stored = lockLimits(R_Dnia, rado::statementTimeout);
        const std::vector<StoredLimit> replaced = limitsToReplace(stored, Year);
        if (replaced.empty() && std::ranges::count(stored, Year, &StoredLimit::year) > 0)
            return;
        for (const StoredLimit &limit : replaced) {
            deleteLimit(limit.key);
            firstChanged = std::min(firstChanged, limit.from);
        }
        for (const LimitRow &limit : limitsOfYear(Year, R_Dnia)) {
            lastWritten = insertLimit(limit);
            firstChanged = std::min(firstChanged, limit.row.from);
        }
    });
    if (firstChanged != MAX_DATE)
        leaveCardWasWritten();
    dtmTabele->KartUrlDateChanged = std::min(dtmTabele->KartUrlDateChanged, newYear);
    dtmTabele->KartUrlDateChanged2 = firstChanged;
    dtmTabele->CountPozostalo(lastWritten);
}
