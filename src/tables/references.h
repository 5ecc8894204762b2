#pragma once

#include "platform/system/variant.h"
#include "tables/rado_types.h"

// Rows that refer to another one, which must not go from under them.

// How many rows of that table hold the key, in whichever of its columns. A table that can't be asked has
// none: it may not exist yet, or lie in a company that is not connected.
int countReferences(const TRIDetail &detail, const Variant &key);

QString referringColumn(const TRIDetail &detail, int count); // "TABLE.[COLUMN] (3)"
QString referredRowText(int count, const QString &columns);  // why the row can't be deleted
