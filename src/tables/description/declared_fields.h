#pragma once

#include "platform/dataset/field.h"
#include "tables/description/table_data.h"

#include <optional>

class RADOTable;
struct TSI;

// From the rows of the table data to the field objects of a dataset.

TFieldType fieldTypeOf(tables::Type type);
std::optional<tables::Type>
columnTypeOfField(TFieldType type); // none: no column is ever made for such a field

// Gives a code field its text handlers. They ask for the codes at every call, do nothing without them, and
// work on any field that is handed to them.
void showAsWords(TField &field, const std::function<const TSI *()> &currentCodes);

// Adds the field that the row describes. Where a lookup looks is left to the module, which knows the others.
TField &declareField(TDataSet &dataSet, const tables::Field &row);
// The same; code texts go to the table, where users can replace them and hosts can ask for them.
TField &declareField(RADOTable &table, const tables::Field &row);
