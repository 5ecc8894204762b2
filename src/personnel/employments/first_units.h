#pragma once

#include <optional>

class RADOTable;

struct LibraryRow {
    int key = 0, order = 0; // X_I and X_J
};

// What a new row takes from an ordered library of units, calendars or registers: the row at the place wanted,
// where there is one, else the first. None from an empty library.
std::optional<LibraryRow> firstRowOf(RADOTable &library, int wantedOrder = 0);
