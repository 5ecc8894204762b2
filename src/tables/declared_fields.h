#pragma once

#include "platform/dataset/field.h"
#include "tables/table_data.h"

class RADOTable;

// From the rows of the table data to the field objects of a dataset.

TFieldType fieldTypeOf(tables::Type type);

// Adds the field that the row describes. Where a lookup looks is left to the module, which knows the others.
TField &declareField(TDataSet &dataSet, const tables::Field &row);
// The same; code texts go to the table, where users can replace them and hosts can ask for them.
TField &declareField(RADOTable &table, const tables::Field &row);
