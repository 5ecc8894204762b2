#pragma once

#include "platform/system/variant.h"
#include "tables/rado_types.h"

class RADOTable;

// Rows that refer to another one, which must not go from under them.
struct References {
    int count = 0;
    QStringList columns; // "TABLE.[COLUMN] (3)"
};

// To the current row, in the common database and the company's. What other firms have in their databases
// counts only where these have nothing, and only of the first firm that has any.
References referencesTo(const RADOTable &table);

QString referredRowText(const References &references); // why the row can't be deleted
