#pragma once

#include "main/connected_modules.h"

// Rows of table components, entered and read as a host does.

using Entries = std::vector<std::pair<QStringView, Variant>>;

inline void enter(TDataSet &row, const Entries &entries) {
    for (const auto &[name, value] : entries)
        row.FieldByName(name).SetValue(value);
}

// Gives its X_I.
inline int addRow(RADOTable &table, const Entries &entries) {
    table.Reopen();
    table.Insert();
    enter(table, entries);
    table.Post();
    return table.FieldByName(u"X_I").AsInteger();
}

inline void changeRow(RADOTable &table, const Entries &entries) {
    table.Edit();
    enter(table, entries);
    table.Post();
}

// Joined by "|".
inline QString valuesOf(const TDataSet &row, std::initializer_list<QStringView> names) {
    QStringList values;
    for (const QStringView name : names)
        values += row.FieldByName(name).AsString();
    return values.join(u'|');
}

// Why the row that is being edited doesn't take the value; empty when it does.
inline QString refusalOf(TDataSet &row, QStringView name, const Variant &value) {
    return failureOf([&] { row.FieldByName(name).SetValue(value); });
}
