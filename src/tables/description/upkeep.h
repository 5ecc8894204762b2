#pragma once

#include <QStringView>

#include <functional>
#include <initializer_list>

class RADOTable;

// Brings a table of an older database up to its description in the table data, so that no handler describes
// a column again. Like the component's own routines, all of it does nothing while no upkeep is due.
namespace upkeep {

bool addColumn(RADOTable &table, QStringView name); // true when it was missing: its one-time filling is due
void addColumns(RADOTable &table, std::initializer_list<QStringView> names);
void addColumns(RADOTable &table); // all that it lacks; those that need a filling first

bool isTooShort(RADOTable &table, QStringView name);
bool widen(RADOTable &table, QStringView name); // true when it was too short, and is not any more
bool retype(RADOTable &table, QStringView name);

void addIndexes(RADOTable &table);
// The server alters no column of an index. Those that exist are dropped for the change and made again, also
// in library mode and when the change fails.
void withoutIndexes(RADOTable &table, const std::function<void()> &change);

} // namespace upkeep
