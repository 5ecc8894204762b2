#pragma once

#include <functional>
#include <vector>

class RADOTable;

// Those that are open are opened again, each on the same row if possible.
void reopenUnderNewFilters(const std::vector<RADOTable *> &tables);

// For what must not depend on who is at work: while the work lasts, these tables also hold the rows that are
// hidden from the user. One in which he is entering something stays as it is.
void withHiddenRows(const std::vector<RADOTable *> &tables, const std::function<void()> &work);
