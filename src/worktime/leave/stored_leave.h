#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/leave/leave_row.h"

#include <vector>

// What the rules of leave read past the components, each with one statement.

// Leave behind it takes nothing, like a rejected request, and counts again when the employment goes on after
// all. None with leave by a civil contract.
TDateTime lastDayOfLeave();

// The rows of the current employment that begin on those days and are not cancelled, in the order in which
// the balance runs: by date, a limit before the leave of its day.
std::vector<LeaveRow> readLeaveRows(WholeDays starts = {});
// Only those that change the balance of a kind: of the day's year up to the day, and the last one before it.
std::vector<LeaveRow> readBalance(int kind, TDateTime upTo);
WholeDays daysOfYear(int year);

// The limits of a kind on the card of the current employment, by date, also those that were cancelled.
struct StoredLimit {
    int key = 0;
    TDateTime from = 0;
    bool corrected = false; // KOREKTA
    bool explained = false; // so it was computed
    LeaveAmount limit;
    QString explanation;

    int year() const { return decodeDate(from).year; }
};
std::vector<StoredLimit> readLimits(int kind);
// In a transaction: until it ends, no other program can add one. Throws when one keeps writing for so long.
std::vector<StoredLimit> lockLimits(int kind, int seconds);

std::vector<EarlierJob> readEarlierJobs(); // of the current employee, by their start

// The last contract of the current employment in that year is an apprentice's.
bool isApprenticeIn(int year);

// Writes what a count has changed in rows that were read, in one transaction. False when that is nothing.
bool storeBalances(const std::vector<LeaveRow> &before, const std::vector<LeaveRow> &after);

// After a statement has changed the leave card: tells other programs, and this one's components.
void leaveCardWasWritten();

Money leavePay(Money hourlyRate, int minutes); // to the grosz
