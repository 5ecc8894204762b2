#pragma once

#include <initializer_list>
#include <optional>

class RADOTable;

// A host may have opened few tables. A detail shows nothing before its master does.
void openWithMasters(RADOTable &table);
void openWithMasters(std::initializer_list<RADOTable *> tables);

// A host may have closed the employments, or the employees, and still see the rows that hang on them.
// Whatever opens such a table later takes them to its first row, so it is opened on the row that they belong
// to.
void openMastersOfShownRows();

// Where employers are firms of their own, papers come from the employee's.
std::optional<int> firmOfEmployer();
