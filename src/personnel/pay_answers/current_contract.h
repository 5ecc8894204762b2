#pragma once

#include "payroll/interpreter/compiler.h"

// Tells the interpreter, and users' SQL, which contract the position pays. A title of insurance that the
// computation has put in place of the contract's stays.
void setCurrentContract(nuOps kind, int id);
void setCurrentContract(nuOps kind, int id, const QString &title);

// In the current row of instalments or appointments: the position pays it. The row is stamped as well, so
// that whoever has begun to edit it while it was unpaid can't post his change.
void noteAsPaid(TDataSet &row);
