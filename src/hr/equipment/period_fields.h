#pragma once

class RADOTable;

// Shows the periods that each of the equipment tables has as "2L 6M", and takes them so: how long an item
// serves, by when it has lost half its value, and until when it may be returned.
void bindPeriods(RADOTable &equipment);
