#include "platform/ado/row_writer.h"

#include "platform/ado/bracketed_name.h"
#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// A statement that grows piece by piece, with the values for its question marks.
struct Statement {
    QString text;
    std::vector<Parameter> parameters;

    void add(const Column &column, const Variant &value) { parameters.push_back({column.type, value}); }
    std::vector<Result> run(const Server &server) {
        return server.session->execute(text, parameters, {.timeoutSeconds = server.timeoutSeconds});
    }
};

bool sameTable(const Column &a, const Column &b) {
    return a.baseTable.compare(b.baseTable, Qt::CaseInsensitive) == 0 &&
           a.baseDatabase.compare(b.baseDatabase, Qt::CaseInsensitive) == 0;
}

bool isWritten(const Column &column) { return !column.baseTable.isEmpty() && !column.baseColumn.isEmpty(); }

// Long columns can't stand in a comparison.
bool isComparable(const Column &column) {
    switch (column.type) {
    case Type::Text:
    case Type::NText:
    case Type::NVarCharMax:
    case Type::VarCharMax:
    case Type::VarBinaryMax:
    case Type::Image:
        return false;
    default:
        return isWritten(column);
    }
}

// The table that is written: that of the values given, else that of the result's columns.
const Column &tableOf(const RowSet &rows, const ColumnValues &values) {
    const Column *table = nullptr;
    const auto consider = [&](const Column &column) {
        if (!isWritten(column))
            return;
        if (table && !sameTable(*table, column))
            throw DatabaseError(u"A row that comes from several tables can't be written back"_s);
        table = &column;
    };
    for (const auto &[column, value] : values)
        consider(rows.columns()[size_t(column)]);
    if (!table)
        std::ranges::for_each(rows.columns(), consider);
    if (!table)
        throw DatabaseError(u"The rows come from no table that could be written back"_s);
    return *table;
}

QString tableName(const Column &table) {
    const QString name = u"[dbo]."_s + bracketedName(table.baseTable);
    return table.baseDatabase.isEmpty() ? name : bracketedName(table.baseDatabase) + u'.' + name;
}

// "WHERE ..." that finds the row as it was read: by its key, and with "compared" also by those columns. A row
// without a key is told by all its values; when that finds several, none is touched.
Statement condition(const RowSet &rows, RowSet::Version row, const Column &table,
                    const ColumnValues &compared) {
    Statement where{u" WHERE "_s, {}};
    const auto &columns = rows.columns();
    const bool hasKey = std::ranges::any_of(
        columns, [&](const Column &column) { return column.key && sameTable(column, table); });
    const qsizetype start = where.text.size();
    for (int i = 0; i < int(columns.size()); ++i) {
        const Column &column = columns[size_t(i)];
        if (!isComparable(column) || !sameTable(column, table) ||
            !(column.key || !hasKey || compared.contains(i)))
            continue;
        const Variant value = rows.value(row, i);
        if (value.isNull() && !column.nullable && !column.key)
            continue; // of a row added here: the server put in a default that was never read
        if (where.text.size() > start)
            where.text += u" AND "_s;
        where.text += bracketedName(column.baseColumn) + (value.isNull() ? u" IS NULL"_s : u"=?"_s);
        if (!value.isNull())
            where.add(column, value);
    }
    if (where.text.size() == start)
        throw DatabaseError(u"The row can't be written back: no column tells it from others"_s);
    if (!hasKey) {
        where.text += u" AND (SELECT COUNT(*) FROM "_s + tableName(table) + where.text + u")=1"_s;
        const std::vector<Parameter> once = where.parameters;
        where.parameters.insert(where.parameters.end(), once.begin(), once.end());
    }
    return where;
}

void append(Statement &statement, Statement where) {
    statement.text += where.text;
    std::ranges::move(where.parameters, std::back_inserter(statement.parameters));
}

bool changedRow(const std::vector<Result> &results) {
    return results.empty() || results.front().rowsAffected != 0;
}

// Callers know a deleted row by the word "usunięty".
[[noreturn]] void rowIsGone() {
    throw DatabaseError(u"Nie można zlokalizować wiersza: został usunięty od czasu ostatniego odczytu."_s);
}

} // namespace

NewIdentity insertRow(const Server &server, const RowSet &rows, const ColumnValues &values) {
    const Column &table = tableOf(rows, values);
    Statement insert;
    QString names, marks;
    for (const auto &[index, value] : values) {
        const Column &column = rows.columns()[size_t(index)];
        if (!isWritten(column) || (column.identity && value.isNull()))
            continue;
        names += (names.isEmpty() ? u""_s : u", "_s) + bracketedName(column.baseColumn);
        marks += marks.isEmpty() ? u"?"_s : u", ?"_s;
        insert.add(column, value);
    }
    insert.text = u"INSERT INTO "_s + tableName(table) +
                  (names.isEmpty() ? u" DEFAULT VALUES"_s : u" ("_s + names + u") VALUES ("_s + marks + u')');

    const auto &columns = rows.columns();
    const auto identity = std::ranges::find_if(
        columns, [&](const Column &column) { return column.identity && sameTable(column, table); });
    const int index = identity == columns.end() ? -1 : int(identity - columns.begin());
    const auto given = values.find(index);
    if (index < 0 || (given != values.end() && !given->second.isNull())) {
        insert.run(server);
        return {};
    }
    insert.text += u"; SELECT SCOPE_IDENTITY()"_s;
    for (const Result &result : insert.run(server))
        if (result.rows && result.rows->rowCount() == 1)
            return {index, RowSet(result.columns, result.rows).value(0, 0).toInt64()};
    throw DatabaseError(u"The server gave no number for the new row"_s);
}

void updateRow(const Server &server, const RowSet &rows, RowSet::Version row, const ColumnValues &values) {
    Statement update;
    for (const auto &[index, value] : values) {
        const Column &column = rows.columns()[size_t(index)];
        if (!isWritten(column))
            continue;
        update.text += (update.text.isEmpty() ? u""_s : u", "_s) + bracketedName(column.baseColumn) + u"=?"_s;
        update.add(column, value);
    }
    if (update.text.isEmpty())
        return; // only expressions were given values
    const Column &table = tableOf(rows, values);
    update.text.prepend(u"UPDATE "_s + tableName(table) + u" SET "_s);
    append(update, condition(rows, row, table, values));
    if (changedRow(update.run(server)))
        return;

    Statement exists{u"SELECT COUNT(*) FROM "_s + tableName(table), {}};
    append(exists, condition(rows, row, table, {}));
    const auto results = exists.run(server);
    if (results.empty() || !results.front().rows || results.front().rows->integer(0, 0) == 0)
        rowIsGone();
    throw DatabaseError(
        u"Nie można zlokalizować wiersza: niektóre wartości zmieniły się od czasu ostatniego odczytu."_s);
}

void deleteRow(const Server &server, const RowSet &rows, RowSet::Version row) {
    const Column &table = tableOf(rows, {});
    Statement remove{u"DELETE FROM "_s + tableName(table), {}};
    append(remove, condition(rows, row, table, {}));
    if (!changedRow(remove.run(server)))
        rowIsGone();
}

} // namespace ado
