#pragma once

#include <QStringList>

#include <functional>

class RADOTable;
class TDataSet;

// What personal data and addresses have in common: one row for each person, who is an employee or, while the
// table is linked to the recruitment register, a candidate.

// Switches its history on or off, as the settings say; true when its groups of fields are wanted.
bool openAsRowOfPerson(RADOTable &table);
void addHistoryGroup(RADOTable &table, int group, const QString &title, const QStringList &fields);

bool belongsToCandidates(const RADOTable &table);
// For papers and pay: they are about the employee, also while a host has these rows show a candidate, or has
// filtered the employee's own out of sight.
void withRowsOfEmployee(const std::function<void()> &work);
void giveNewRowToCandidate(RADOTable &table); // nothing while the table is linked to the employees

// For BeforeEdit and BeforeInsert.
void announceChangeOfPerson(TDataSet &table);
