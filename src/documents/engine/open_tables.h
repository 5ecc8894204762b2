#pragma once

class RADOTable;

// A host may have opened few tables. A detail shows nothing before its master does.
void openWithMasters(RADOTable &table);
