#pragma once

#include "foundation/sql_dialect.h"
#include "tables/description/table_data.h"

// The T-SQL that makes databases out of the table data. Every statement leaves alone what exists already, so
// a script that was interrupted can simply run again.

namespace tables {

inline constexpr Field stampColumns[] = {
    {.name = u"X_F6", .type = Type::smallint},
    {.name = u"X_F7", .type = Type::smallint},
    {.name = u"X_F6DataCzas", .type = Type::dateTime},
    {.name = u"X_F7DataCzas", .type = Type::dateTime},
};

// The columns as a dialect makes them; of a table with its stamps.
std::vector<SqlDialect::Column> definitions(std::span<const Field> columns);
std::vector<SqlDialect::Column> definitions(const Table &table);

// CREATE TABLE without its guard, indexes and first rows.
QString createTable(const Table &table);

QString createIndex(QStringView table, const Index &index);

QString insertFirstRows(const Table &table);

// The table with indexes and first rows; nothing happens where it exists.
QString createWithRows(const Table &table);

// All tables of one kind of database as one batch. The company database gets no definition tables: a firm
// that keeps its own definitions gets a copy of the common ones, rows included, when it first opens them.
QString createDatabase(Database database);

// The statements that make the same in an empty database of another server, which has no indexes of ours.
QStringList createDatabase(Database database, const SqlDialect &server);

} // namespace tables
