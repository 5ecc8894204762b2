#pragma once

#include "platform/sqlserver/catalog/catalog.h"

// What the server allows to be added to a table. These check, hand out names and numbers, and change the
// description only.
namespace sqlserver {

void appendColumn(DatabaseCatalog &database, Table &table, Column column);
void setDefault(DatabaseCatalog &database, Table &table, Column &column, const QString &text,
                const QString &name);
const Index &appendKey(DatabaseCatalog &database, Table &table, const Catalog::TableConstraint &key);
Index &appendIndex(Table &table, const Catalog::NewIndex &index);

// The collation that a column of the type reports when this one, or none, was asked for.
QString collationOf(const SqlType &type, const QString &asked);
void checkIdentityType(const Column &column);

std::vector<Index>::iterator findIndex(Table &table, const QString &name);

} // namespace sqlserver
