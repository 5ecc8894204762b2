#pragma once

#include "tables/rado_types.h"

class RADOTable;
class TField;

// The user's right that forbids him to read (or to write) the column; none when he may.
const ColumnRight *forbiddingRight(const RADOTable &table, QStringView column, bool writing);

// The table whose column a lookup shows, with its rights, whether the host has opened it or not.
const RADOTable *tableShownBy(const TField &lookup);

// It is neither logged nor printed.
bool holdsPassword(const TField &field);
bool isPasswordColumn(QStringView name, int tag); // the same for a column's description

// Also for a lookup of a column that is hidden in its own table.
bool isHiddenFromUser(const TField &field);
// What papers show of a field: asterisks in place of a column that the user may not read.
QString asUserMaySee(const TField &field, QString value);
QString asUserMaySee(const TField &field); // its text
