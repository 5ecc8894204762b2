#pragma once

#include "platform/system/date_time.h"

class RADOTable;

// Before it an owner's insurance had no periods, but stood in his own row.
inline TDateTime firstDayOfOwnerZus() { return encodeDate(2022, 1, 1); }

// Before the periods open: makes the table of an older database from the owners' rows, and gives each form of
// taxation the amounts that all forms shared at first.
void prepareOwnerZusTable(RADOTable &periods, RADOTable &owners);
