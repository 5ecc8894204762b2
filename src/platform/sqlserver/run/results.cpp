/*
 * Turns the rows of a stepping Statement, or rows already held as Values, into an ado::Result.
 * readResult() lets the statement write straight into the row store, while resultOf() goes through
 * addRow() value by value. currentRow() takes one row out as Values, which cursors and assignments
 * keep after the statement has moved on.
 */
#include "platform/sqlserver/run/results.h"

#include "platform/sqlserver/store/statement.h"

#include <QVarLengthArray>

namespace sqlserver {

namespace {

// The column's type decides how a value is stored, not the value's own kind: an integer 3 in a
// Real column goes in as 3.0. The row needs a value for each column.
void addRow(const ado::Result &result, const std::vector<Value> &row) {
    ado::RowStore &rows = *result.rows;
    rows.beginRow();
    for (qsizetype place = 0; place < result.columns.size(); ++place) {
        const ado::Storage storage = ado::storageOf(result.columns[place].type);
        const Value &value = row[size_t(place)];
        if (value.isNull())
            rows.putNull();
        else if (storage == ado::Storage::Integer)
            rows.putInteger(value.integer);
        else if (storage == ado::Storage::Real)
            rows.putReal(value.kind == Value::Kind::Real ? value.real : double(value.integer));
        else
            rows.putBytes(value.bytes);
    }
    rows.endRow();
}

ado::Result emptyResult(const ado::Columns &columns) {
    // The row store is made even when no row follows, because giveRows() asks it for its count.
    return {.columns = columns, .rows = std::make_shared<ado::RowStore>(int(columns.size()))};
}

} // namespace

ado::Result readResult(Statement &statement, const ado::Columns &columns) {
    ado::Result result = emptyResult(columns);
    QVarLengthArray<ado::Storage> storages;
    for (const ado::Column &column : columns)
        storages.append(ado::storageOf(column.type));
    while (statement.step())
        statement.copyRow(storages, *result.rows);
    return result;
}

ado::Result resultOf(const ado::Columns &columns, std::span<const std::vector<Value>> rows) {
    ado::Result result = emptyResult(columns);
    for (const std::vector<Value> &row : rows)
        addRow(result, row);
    return result;
}

std::vector<Value> currentRow(const Statement &statement) {
    std::vector<Value> row(size_t(statement.columnCount()));
    for (size_t column = 0; column < row.size(); ++column)
        row[column] = statement.value(int(column));
    return row;
}

} // namespace sqlserver
