#pragma once

#include <functional>

// Puts PracownikT on the employee whom a position pays. Pay reads him and his registers through components,
// which keep what they have read while others work on in their programs, or this one in another view of the
// same table: so whatever was changed is read again, and with him those whom others have hired. While nobody
// else has written it costs a statement at the most.
//
// False when there is no such employee, or the user may not see him.
bool goToPaidEmployee(int employee);

// What somebody has earned doesn't depend on who computes it: meanwhile the registers of employees also hold
// the rows that are hidden from the user.
void countingHiddenRows(const std::function<void()> &work);
