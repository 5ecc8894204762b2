/*
 * Counts what a leave takes and what is left after each row of the leave card. leaveTaken turns
 * the days of a leave into an amount. LeavePools then works row by row: leftAfter computes the
 * balance without changing anything, and goOnFrom makes the row's left the start for the next one.
 * So a row's left must be set before goOnFrom is called, and kinds that share a balance meet
 * through poolOf.
 */
#include "worktime/leave/leave_pools.h"

#include "worktime/calendars/durations.h"

#include <cmath>

namespace {

constexpr int firstYearOfLeaveInHours = 2004;

bool isLeaveKind(int kind) { return kind >= rdUrlopWypoczynkowy && kind <= rdNieobPlatnaEkwiw; }

// A day of it is a whole day of the calendar, however long that day was to be.
bool goesByWholeDays(const LeaveRow &leave, const LeaveRules &rules) {
    return rules.agencyWorker || leave.year() < firstYearOfLeaveInHours ||
           (leave.kind == rdUrlopOpNadDzieck && (rules.teacher || !rules.childcareInHours)) ||
           (leave.kind == rdUrlopSzkoleniowy && !rules.teacher && !rules.trainingInHours);
}

// Rounds down, below zero too: with a day of 8 hours, 800 minutes are 1 day and -300 minutes are
// -1. A day length of 0 leaves the days as they were.
LeaveAmount daysOfMinutes(LeaveAmount left, double dayHours) {
    if (const int minutesOfDay = minutesOfHours(dayHours); minutesOfDay > 0)
        left.days = int(std::floor(double(left.minutes) / minutesOfDay));
    return left;
}

// A balance has days of full time. A part-timer's day takes only a part of one, and in a first year of work
// each month gives a day and two thirds: then the minutes tell how many are left.
LeaveAmount inWholeDays(LeaveAmount left, const LeaveAmount &changed, double dayHours) {
    // A limit of 2 days with 800 minutes is less than 2 days of 480, so the days are taken from
    // the minutes: 800 left make 1 day. Leave by the hour changes no days and doesn't get here.
    const bool isLess = changed.days > 0 && changed.minutes < changed.days * minutesOfHours(dayHours);
    return isLess ? daysOfMinutes(left, dayHours) : left;
}

} // namespace

LeaveAmount leaveTaken(const LeaveRow &leave, std::span<const DayOfLeave> days, const LeaveRules &rules) {
    if (leave.givenMinutes) // a request that is approved after all still has them
        return leave.taken;
    if (leave.rejected)
        return {};
    LeaveAmount taken;
    // A sick day takes no leave, except from a cash equivalent. For teachers days off count as
    // well.
    for (const DayOfLeave &day : days)
        if ((rules.teacher || day.isWorkingDay) && (!day.isSick || isCashEquivalent(leave.kind))) {
            ++taken.days;
            taken.minutes += day.minutes;
        }
    // Replaces the sum of the planned minutes: two days of 720 minutes take 960 at a day of 8
    // hours.
    if (goesByWholeDays(leave, rules))
        taken.minutes = taken.days * minutesOfHours(leave.dayHours);
    return taken;
}

// Keeps the number of days when their length changes: 960 minutes at 4 hours a day become 1920 at
// 8.
int LeavePools::Pool::minutesWith(double newDayHours) const {
    return dayHours == 0 || dayHours == newDayHours ? left.minutes
                                                    : int(std::lrint(newDayHours * left.minutes / dayHours));
}

LeaveAmount LeavePools::leftAfter(const LeaveRow &row) const {
    const Pool pool = isLeaveKind(row.kind) ? pools[size_t(poolOf(row.kind))] : Pool();
    if (!row.isLimit)
        return afterLeave(row, pool);
    // With no days in the limit, adding it would leave the days behind the minutes, so they are
    // derived from the total.
    const bool hasOnlyMinutes = row.limit.days == 0 && row.limit.minutes != 0;
    const LeaveAmount left = afterLimit(row, pool);
    return hasOnlyMinutes ? daysOfMinutes(left, row.dayHours) : left;
}

// Childcare limits and those of a contract replace the balance; others are added to what is
// carried over.
LeaveAmount LeavePools::afterLimit(const LeaveRow &row, const Pool &pool) const {
    if (row.kind == rdUrlopOpNadDzieck || rules.limitOfContract)
        return row.limit;
    const int correction = row.corrected ? row.correction : 0;
    if (rules.teacher && (row.kind == rdUrlopWypoczynkowy || isCashEquivalent(row.kind)))
        return {0, correction};

    LeaveAmount carried = pool.left;
    if (!rules.teacher && !rules.agencyWorker) {
        if (!row.corrected)
            carried.minutes = pool.minutesWith(row.dayHours);
        // A debt of 2 days and 960 minutes, forgiven on the first of a month, lets a limit of 20
        // days and 9600 minutes count in full. Otherwise 18 days and 8640 minutes would remain.
        const bool inDebt = pool.left.days < 0 || pool.left.minutes < 0;
        if (inDebt && rules.forgivesDebt && decodeDate(row.from).day == 1) {
            const bool forgiven = !rules.keepsDebtIn(row.year());
            if (forgiven)
                carried.days = std::max(carried.days, 0);
            if (forgiven || row.corrected)
                carried.minutes = std::max(carried.minutes, 0);
        }
    }
    return inWholeDays({carried.days + row.limit.days, carried.minutes + row.limit.minutes + correction},
                       row.limit, row.dayHours);
}

LeaveAmount LeavePools::afterLeave(const LeaveRow &row, const Pool &pool) const {
    const bool teachersHolidays = poolOf(row.kind) == rdUrlopWypoczynkowy || row.kind == rdEkwiwUrlDod;
    if (!hasBalance(row.kind) || (rules.teacher && teachersHolidays))
        return row.left;
    // A corrected row adds its correction to the minutes as they stand, without converting them to
    // a new day length.
    const int before = row.corrected                         ? pool.left.minutes + row.correction
                       : rules.teacher || rules.agencyWorker ? pool.left.minutes
                                                             : pool.minutesWith(row.dayHours);
    const LeaveAmount taken = row.rejected ? LeaveAmount() : row.taken;
    return inWholeDays({pool.left.days - taken.days, before - taken.minutes}, taken, row.dayHours);
}

bool LeavePools::followsDayLength(int kind) const {
    return kind == rdUrlopOpNadDzieck   ? rules.childcareInHours
           : kind == rdUrlopSzkoleniowy ? rules.trainingInHours
                                        : hasBalance(kind);
}

// A teacher's annual leave is never stored, so its pool stays empty.
void LeavePools::goOnFrom(const LeaveRow &row) {
    if (isLeaveKind(row.kind) && !(rules.teacher && poolOf(row.kind) == rdUrlopWypoczynkowy))
        pools[size_t(poolOf(row.kind))] = {row.left, followsDayLength(row.kind) ? row.dayHours : 0};
}
