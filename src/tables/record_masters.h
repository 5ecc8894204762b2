#pragma once

#include <functional>

class RADOTable;

// A detail shows only the rows of its master's current one. This puts the masters of a record, up to four
// levels and the topmost first, on the rows that the record hangs on, so that it can be found by its key.
//
// "located" hears of each master that was found. Its number is the record's second value in a virtual link
// (the day of a work card), else 0.
using MasterLocated = std::function<void(RADOTable &master, int second)>;
void locateMastersOf(RADOTable &table, int key, const MasterLocated &located = {});

// Brings the table and its masters to a record and runs the work there. False when there is no such record.
// A host's filters are away meanwhile: behind one the record would not be found. Unlike a walk, this leaves
// the tables where the work put them.
bool atRecord(RADOTable &table, int key, const std::function<void()> &work,
              const MasterLocated &located = {});

// A host may have detached the details (TableDisableMasterDetail). They follow the master during the work.
void withDetailsFollowing(RADOTable &master, const std::function<void()> &work);

int levelOf(const RADOTable &table); // how many masters it hangs on

// Whether the table is the other one or hangs on it, over however many masters.
bool hangsOn(const RADOTable *table, const RADOTable &other);
