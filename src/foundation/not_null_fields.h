#pragma once

#include <QString>

class TADODataSet;

// Before a row is posted into a table that another program designed: null integers become 0 and null Booleans
// false where the table's column refuses null. Fields of other types stay null.
void CheckNotNullFields(TADODataSet &dataSet, const QString &tableName);
