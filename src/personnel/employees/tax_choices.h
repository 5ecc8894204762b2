#pragma once

#include "platform/system/date_time.h"

#include <functional>

class RADOTable;

// A change of relief, costs and the like holds for the pay that is computed from then on. What has been paid
// keeps the former choice in the history, for its corrections. A choice by which nobody was paid leaves
// nothing there. Bind the table's own handlers first.
void keepFormerTaxChoices(RADOTable &table);
// The same for a rule that changes another row, or a choice that follows from something else.
void changeTaxChoices(RADOTable &table, const std::function<void()> &assign); // quietly

// The position that was computed last is being stored, and paid on that day. Should the day have been paid by
// a former choice, this position no longer is.
void noteChoicesOf(int position, TDateTime paid);
// Whether the position, which was just computed anew, is stored by a choice that has changed since.
bool isStoredByFormerChoice(int position, TDateTime paid);

// A list that is paid on another day than planned keeps the choices by which it was computed.
void keepChoicesOfMovedPay(RADOTable &lists);
