#pragma once

#include "platform/system/date_time.h"

#include <QString>

class RADOTable;

// A change of relief, costs and the like holds for the pay that is computed from then on. What has been paid
// keeps the former choice in the history, for its corrections. A choice by which nobody was paid leaves
// nothing there. paidFor: the column of NPOZLIST that holds the table's key. Bind the table's own handlers
// first.
void keepFormerTaxChoices(RADOTable &table, const QString &paidFor, QStringView raisedThreshold);

// The position that was computed last is being stored, and paid on that day. Should it have been paid by a
// former choice before, it no longer is.
void forgetFormerChoicesOf(TDateTime paid);
