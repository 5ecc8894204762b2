#pragma once

#include "platform/ado/ado_connection.h"
#include "platform/ado/recordset.h"

#include <QString>

class RADOTable;

// A misspelt column in an expression that users wrote, or one row by whose 0 it divides, makes the whole
// SELECT fail, and would keep everybody out of the register. It is then read with these columns empty.
namespace rado {

// The table's SELECT without the expressions, and its parameters. held: the rows so far, if there are any.
std::unique_ptr<ado::Recordset> readWithoutExpressions(RADOTable &table, const QString &select,
                                                       std::vector<ado::Parameter> values,
                                                       const ado::Recordset *held);

// People are warned when it begins, not at every reading.
void warnOfExpressions(RADOTable &table, const QString &reason);
void expressionsWork(const RADOTable &table);

} // namespace rado
