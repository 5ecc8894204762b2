#pragma once

#include <functional>

class RADOTable;

// A detail shows only the rows of its master's current one. This puts the masters of a record, up to four
// levels and the topmost first, on the rows that the record hangs on, so that it can be found by its key.
//
// "located" hears of each master that was found. Its number is the record's second value in a virtual link
// (the day of a work card), else 0.
void locateMastersOf(RADOTable &table, int key,
                     const std::function<void(RADOTable &master, int second)> &located = {});
