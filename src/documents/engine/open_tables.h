#pragma once

class RADOTable;

// A host may have opened few tables. A detail shows nothing before its master does.
void openWithMasters(RADOTable &table);

// A row that is being entered has no key yet, so a document that walks the table wouldn't find back to it.
// Stores it first, as the walk would.
void storeNewRow(RADOTable &table);
