#pragma once

#include <initializer_list>

#include <QStringView>

class RADOTable;

// Annual leave also depends on what is often entered after the contract. A post that changes one of the
// columns has the limits that are on the current employment's card counted again. Bind the table's own
// handlers first.
void recountLeaveAfter(RADOTable &table, std::initializer_list<QStringView> columns);
