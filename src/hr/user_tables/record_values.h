#pragma once

#include <QString>

#include <vector>

class RADOTable;

// A column and what users wrote for its new value: a statement, or an expression over the record's columns.
struct NewValue {
    QString column, definition;
};

// What a change by an action counts as.
enum class ChangeBy {
    action,   // its history is kept as for a change in a window
    workflow, // with a master that is saved together with the table, both belong to one window
};

// Brings the table and its masters to the record and stores the values. A definition without a value, or
// whose statement gives no row, leaves its column alone. False when there is no such record.
bool storeNewValues(RADOTable &table, int key, const std::vector<NewValue> &values, ChangeBy how);
