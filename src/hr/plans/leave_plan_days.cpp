#include "hr/plans/leave_plan_days.h"

#include "hr/plans/schedule_records.h"

namespace {

bool isWorkingDay(const TPracownik &employee, int day) {
    return isWorkingKind(employee.arrDniNominalne[day].NDP);
}

LeavePeriod periodFrom(const TPracownik &employee, int first, int days, int &next) {
    LeavePeriod period = {first, first, employee.Urlop[first]};
    for (next = first + 1; next <= days && !employee.UrlopBlokada[next]; ++next) {
        if (!isWorkingDay(employee, next))
            continue;
        if (employee.Urlop[next] != period.kind)
            break;
        period.last = next;
    }
    return period;
}

// The pool from which a day of leave is taken; 0 for none.
constexpr int poolOfDay(int code) {
    return code == kpUrlopWyp || code == kpUrlopChor ? annualLeavePool
           : code == kpUrlopDod                      ? additionalLeavePool
                                                     : 0;
}

bool isUsedOn(const TPracownik &employee, int day, int pool) {
    const int planned = employee.Plan[day];
    return poolOfDay(employee.Urlop[day]) == pool || (planned != kpUrlopChor && poolOfDay(planned) == pool);
}

// What the grid has changed since it was filled isn't on the card yet.
int leftWithout(const TPracownik &employee, int dayToSet, int pool) {
    int left = employee.leftOnCard[pool];
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        left += poolOfDay(employee.leaveAsFilled[day]) == pool ? employee.Godziny[day] : 0;
        left -= day != dayToSet && isUsedOn(employee, day, pool) ? employee.Godziny[day] : 0;
    }
    return left;
}

} // namespace

std::vector<LeavePeriod> leavePeriods(const TPracownik &employee, int days) {
    std::vector<LeavePeriod> periods;
    for (int day = 1; day <= days;)
        if (employee.Urlop[day] > 0 && !employee.UrlopBlokada[day])
            periods.push_back(periodFrom(employee, day, days, day));
        else
            ++day;
    return periods;
}

LeavePeriod withoutFreeEnds(const TPracownik &employee, LeavePeriod period) {
    while (period.first < period.last && !isWorkingDay(employee, period.first))
        ++period.first;
    while (period.first < period.last && !isWorkingDay(employee, period.last))
        --period.last;
    return period;
}

int workingDays(const TPracownik &employee, const LeavePeriod &period) {
    int days = 0;
    for (int day = period.first; day <= period.last; ++day)
        days += isWorkingDay(employee, day);
    return days;
}

bool mayTakeLeave(const TPracownik &employee, int day, int kind, bool onlyPlanned) {
    constexpr std::array changeableCodes = {int(kpNominalne), int(kpDniPracy), int(kpUrlopWyp),
                                            int(kpUrlopDod)};
    const DayRecord &record = employee.arrKartaPracy[day];
    if (!isWorkingDay(employee, day) || employee.UrlopBlokada[day] || employee.isLeaveFixed[day] ||
        record[workedRow] != 0 ||
        (record.code() >= 0 && std::ranges::count(changeableCodes, record.code()) == 0) ||
        (onlyPlanned && employee.UrlopPlanowany[day] != noRequest))
        return false;
    const int pool = poolOfDay(kind);
    return pool == 0 || leftWithout(employee, day, pool) >= employee.Godziny[day];
}

void countLeave(std::span<TPracownik> employees, int days, PlannedLeaveSums &all,
                PlannedLeaveSums &changeable) {
    all = changeable = {};
    for (TPracownik &employee : employees) {
        employee.arrKartaPracy[monthTotals][workedRow] = 0;
        employee.UzyteWszystkie = employee.UzyteWszystkie0;
        employee.UzyteWszystkiePlan = employee.UzyteWszystkiePlan0;
        employee.Uzyte = employee.UzytePlan = {};
        for (int day = 1; day <= days; ++day) {
            employee.arrKartaPracy[monthTotals][workedRow] += employee.arrKartaPracy[day][workedRow];
            for (const int pool : {annualLeavePool, additionalLeavePool}) {
                if (!isUsedOn(employee, day, pool))
                    continue;
                const auto count = [&](PlannedLeaveSums &sums, int &month, int &year) {
                    ++sums[day][pool];
                    ++sums[monthTotals][pool];
                    month += employee.Godziny[day];
                    year += employee.Godziny[day];
                };
                count(all, employee.Uzyte[pool], employee.UzyteWszystkie[pool]);
                if (!employee.UrlopBlokada[day])
                    count(changeable, employee.UzytePlan[pool], employee.UzyteWszystkiePlan[pool]);
            }
        }
        for (const int pool : {annualLeavePool, additionalLeavePool})
            employee.UzyteRazem[pool] = employee.Dostepne[pool] - employee.Uzyte[pool];
    }
}
