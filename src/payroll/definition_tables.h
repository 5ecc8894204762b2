#pragma once

#include "foundation/code_fields.h"
#include "platform/dataset/dataset.h"
#include "tables/rows_by_sql.h"

class RADOTable;

// What the rules of the tables of definitions share. Those that change or count rows go to the server: the
// component may stand behind a host's filter, or be in the middle of an edit.

// Before each open: in the common database, or in the firm's own when it keeps its own definitions.
void placeDefinitions(RADOTable &table, RADOTable *first = nullptr);

int storedRowCount(RADOTable &table);
void deleteRowsOfMaster(RADOTable &detail); // of its current row
// All of them or none, when the table is empty. Rows are numbered from 1.
void storeFirstRows(RADOTable &table, int count, const std::function<SqlParameters(int number)> &row);

// The n-th row of such a table stands for the n-th bit of a code of the components: so there are only so
// many, and none is ever deleted.
void limitToBits(RADOTable &table, int most, QStringView ofWhat);

void refuseSilently(TDataSet &);
TDataSetNotifyEvent tellsWindow(RADOTable &table, int message); // the one that is bound to the table
