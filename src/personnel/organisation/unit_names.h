#pragma once

#include "platform/system/variant.h"

class RADOTable;

// Of the unit, employer or group with that name, whatever a host has filtered away; null when nobody has it.
// The table stays where it is.
Variant valueOfNamedRow(RADOTable &table, const QString &nameColumn, const QString &name,
                        const QString &result);

// The names from which a user chooses, in the table's order; with addEmpty after an empty one. Only units can
// be inactive.
QStringList choicesFrom(RADOTable &table, QStringView nameColumn, bool addEmpty, bool activeOnly = false);
