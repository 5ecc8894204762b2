#pragma once

#include <QString>

// The columns of a register, or of all, as people read them: name, type, label, and what its codes mean.
// Empty for an unknown name.
QString columnsOfRegisters(const QString &name);
