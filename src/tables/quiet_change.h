#pragma once

#include <functional>

class RADOTable;

// For a rule that keeps columns of another table's current row up to date: edits the row, assigns and posts,
// without the table's handlers, questions and rights, and without disturbing its details. A table without
// rows gets one. A refused change is cancelled. A row that somebody is editing only takes the values: the
// post is his.
void changeQuietly(RADOTable &table, const std::function<void()> &assign);
