#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/leave/leave_row.h"

#include <vector>

// What the rules of leave read past the components, each with one statement.

// The rows of the current employment that begin on those days and are not cancelled, in the order in which
// the balance runs: by date, a limit before the leave of its day.
std::vector<LeaveRow> readLeaveRows(WholeDays starts = {});
WholeDays daysOfYear(int year);

std::vector<EarlierJob> readEarlierJobs(); // of the current employee, by their start

// The last contract of the current employment in that year is an apprentice's.
bool isApprenticeIn(int year);

// After a statement has changed the leave card: tells other programs, and this one's components.
void leaveCardWasWritten();

Money leavePay(Money hourlyRate, int minutes); // to the grosz
