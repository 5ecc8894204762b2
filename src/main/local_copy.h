#pragma once

class RADOTable;

// Where the company's database lacks the table, it gets it with the rows of the common one, if there is such.
// True when that was done now.
bool makeLocalCopy(RADOTable &table);
