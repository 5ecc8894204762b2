#pragma once

#include "payroll/interpreter/formula_reads.h"
#include "tables/references.h"

// Formulas name the rows of some registers by their place. Who deletes one moves those behind it.
int placeOf(const RADOTable &table); // of its current row, from 1 on

// The formulas of components and system fields that name a row from the first to the last of these places.
References formulasNaming(std::vector<int> FormulaReads::*rows, int first, int last);
