#pragma once

#include "foundation/sql_helpers.h"
#include "hr/administration_components.h"

// Registers whose numbers start again each year: the rule for a new one, to which a table may add what its
// own usually begin with, and one of those that stand in the table from the start.
TDataSetNotifyEvent newYearlyRegister(const TDataSetNotifyEvent &usuallyBesides = {});
SqlParameters firstYearlyRegister(int place, const QString &name, const QString &layout);

// The series in which employees and civil contracts are numbered.
class NumberRegisters : public virtual AdministrationComponents {
public:
    NumberRegisters();
};
