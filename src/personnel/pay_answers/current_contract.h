#pragma once

#include "payroll/interpreter/compiler.h"

// Tells the interpreter, and users' SQL, which contract the position pays. A title of insurance that the
// computation has put in place of the contract's stays.
void setCurrentContract(nuOps kind, int id);
void setCurrentContract(nuOps kind, int id, const QString &title);
