#include "tables/description/create_sql.h"

#include "foundation/sql_helpers.h"
#include "tables/description/declared_fields.h"

#include <QStringList>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace tables {

namespace {

QString bracketed(QStringView name) { return ::bracketed(name.toString()); }

QString columnList(QStringView names) {
    QStringList list;
    for (QStringView name : names.split(u';', Qt::SkipEmptyParts))
        list += bracketed(name);
    return list.join(u", "_s);
}

std::vector<const Table *> tablesOf(Database database) {
    std::vector<const Table *> tables = allTables();
    std::erase_if(tables, [&](const Table *table) {
        return (table->database == Database::company) != (database == Database::company);
    });
    return tables;
}

QString insertRow(const Table &table, List<Value> row, QStringView without = {}) {
    QStringList columns;
    QStringList literals;
    for (const Value &value : row) {
        if (value.column == without)
            continue;
        columns += bracketed(value.column);
        literals += value.literal.toString();
    }
    return u"INSERT INTO dbo.[%1] (%2) VALUES (%3)"_s.arg(table.name, columns.join(u", "_s),
                                                          literals.join(u", "_s));
}

QStringView numberedBy(const Table &table) {
    const std::vector<Field> columns = columnsOf(table);
    const auto numbered = std::ranges::find(columns, Type::identity, &Field::type);
    return numbered == columns.end() ? QStringView() : numbered->name;
}

// The server numbers identity columns itself and refuses a given number unless it is told.
bool givesIdentity(const Table &table) {
    return std::ranges::any_of(table.firstRows, [column = numberedBy(table)](List<Value> row) {
        return std::ranges::find(row, column, &Value::column) != row.end();
    });
}

} // namespace

std::vector<SqlDialect::Column> definitions(std::span<const Field> columns) {
    std::vector<SqlDialect::Column> all;
    for (const Field &column : columns)
        all.push_back(
            {.name = column.name.toString(),
             .type = fieldTypeOf(column.type),
             .size = sizeOf(column),
             .isNull = column.defaultValue.isEmpty() && column.type != Type::boolean,
             .defaultValue = column.defaultValue.isEmpty() ? u"0"_s : column.defaultValue.toString(),
             .isKey = column.name == u"X_I" || column.type == Type::identity});
    return all;
}

std::vector<SqlDialect::Column> definitions(const Table &table) {
    std::vector<Field> columns = columnsOf(table);
    if (table.stamps)
        std::ranges::copy(stampColumns, std::back_inserter(columns));
    return definitions(columns);
}

QString createTable(const Table &table) {
    return SqlDialect().createTable(table.name.toString(), definitions(table)).front();
}

QString createIndex(QStringView table, const Index &index) {
    const QString text = u"CREATE %1INDEX %2 ON dbo.%3 (%4)"_s.arg(index.unique ? u"UNIQUE "_s : QString(),
                                                                   bracketed(index.name), bracketed(table),
                                                                   columnList(index.columns));
    return index.include.isEmpty() ? text : text + u" INCLUDE (%1)"_s.arg(columnList(index.include));
}

QString insertFirstRows(const Table &table) {
    QStringList statements;
    const bool numbered = givesIdentity(table);
    if (numbered)
        statements += u"SET IDENTITY_INSERT dbo.[%1] ON"_s.arg(table.name);
    for (List<Value> row : table.firstRows)
        statements += insertRow(table, row);
    if (numbered)
        statements += u"SET IDENTITY_INSERT dbo.[%1] OFF"_s.arg(table.name);
    return statements.join(u"\r\n"_s);
}

QString createWithRows(const Table &table) {
    QStringList statements = {createTable(table)};
    for (const Index &index : table.indexes)
        statements += createIndex(table.name, index);
    if (table.firstRows.size() > 0)
        statements += insertFirstRows(table);
    return u"IF OBJECT_ID(N'dbo.[%1]') IS NULL\r\nBEGIN\r\n%2\r\nEND\r\n"_s.arg(table.name,
                                                                                statements.join(u"\r\n"_s));
}

QString createDatabase(Database database) {
    QString script;
    for (const Table *table : tablesOf(database))
        script += createWithRows(*table);
    return script;
}

QStringList createDatabase(Database database, const SqlDialect &server) {
    QStringList statements;
    for (const Table *table : tablesOf(database)) {
        statements += server.createTable(table->name.toString(), definitions(*table));
        for (List<Value> row : table->firstRows) // the server gives them the same numbers, as it begins at 1
            statements += server.translate(insertRow(*table, row, numberedBy(*table)));
    }
    return statements;
}

} // namespace tables
