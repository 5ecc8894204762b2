#pragma once

#include "foundation/sql_helpers.h"
#include "hr/administration_components.h"

// Registers whose numbers start again each year: what a new one begins with, and one of those that stand in
// the table from the start.
void beginYearlyRegister(TDataSet &series);
SqlParameters firstYearlyRegister(int place, const QString &name, const QString &layout);

// The series in which employees and civil contracts are numbered.
class NumberRegisters : public virtual AdministrationComponents {
public:
    NumberRegisters();
};
