#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <initializer_list>

#include <QStringView>

class RADOTable;
class TField;

// What an employee has earned or used up at other firms. Limits, thresholds and exemptions begin anew each
// January, so such an amount counts in one year only: in the one for which it was entered. The column's
// history says which that is.

// Has each post of the table note the year of the columns that were entered, also with an amount as before.
// Bind the table's own handlers first.
void noteYearsOf(RADOTable &table, std::initializer_list<QStringView> columns);

// What counts of the column's amounts when the employee is paid on that day.
Money amountFromElsewhere(const TField &column, int employee, TDateTime paid);

// The position that was computed last is being stored, and paid on that day: the amounts that it has used
// stay in its year.
void keepYearsOfAmounts(TDateTime paid);
