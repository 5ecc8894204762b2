#pragma once

#include "platform/ado/row_set.h"

namespace ado {

// Where rows are written back to.
struct Server {
    Session *session = nullptr; // none: the rows exist in memory only
    int timeoutSeconds = 30;
    WriteLog *writes = nullptr; // is told the key of each row
};

// Write a row back to the table that its columns come from. Columns that are expressions are left out,
// but for those in "behind": each of these values goes into the table's column of the expression's name.

// Gives what the server has put into the row by itself: the number that it counted up, and the defaults of
// columns that were left out.
ColumnValues insertRow(const Server &server, const RowSet &rows, const ColumnValues &values,
                       const ColumnValues &behind = {});

// Both throw when somebody else deleted the row meanwhile (the message then has the word "usunięty"),
// updateRow also when one of the columns given has another value by now than the one that was read. What
// this program wrote past the rows ("ownWrites") is nobody else's change, nor is a column's default.
void updateRow(const Server &server, const RowSet &rows, RowSet::Version row, const ColumnValues &ownWrites,
               const ColumnValues &values, const ColumnValues &behind = {});
void deleteRow(const Server &server, const RowSet &rows, RowSet::Version row, const ColumnValues &ownWrites);

} // namespace ado
