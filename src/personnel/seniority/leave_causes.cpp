#include "personnel/seniority/leave_causes.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/worktime_module.h"

namespace {

void recountLimits() {
    const std::vector<StoredLimit> limits = readLimits(rdUrlopWypoczynkowy);
    if (limits.empty())
        return;
    for (const int year : dtmTabele->yearsToCountFrom(decodeDate(MainVar::mainCurDate).year))
        if (std::ranges::count(limits, year, &StoredLimit::year) > 0)
            dtmTabele->CountLimitsForYear(year, rdUrlopWypoczynkowy);
}

} // namespace

void recountLeaveAfter(RADOTable &table, std::initializer_list<QStringView> columns) {
    const auto changedIn = std::make_shared<int>(0); // the edit
    for (const QStringView column : columns) {
        TField &cause = table.FieldByName(column);
        cause.OnChange = [&table, changedIn, others = cause.OnChange](TField &field) {
            *changedIn = table.ChangesBegun;
            if (others)
                others(field);
        };
    }
    table.AfterPost = [&table, changedIn, others = table.AfterPost](TDataSet &row) {
        const bool changed = std::exchange(*changedIn, 0) == table.ChangesBegun;
        if (others)
            others(row);
        if (changed && dtmTabele)
            recountLimits();
    };
}
