#include "platform/sqlserver/run/results.h"

#include "platform/sqlserver/store/statement.h"

namespace sqlserver {

namespace {

// Lets values be read like the row of a statement.
struct RowOfValues {
    bool isNull(int column) const { return at(column).isNull(); }
    qint64 integer(int column) const { return at(column).integer; }
    double real(int column) const {
        return at(column).kind == Value::Kind::Real ? at(column).real : double(integer(column));
    }
    QByteArrayView bytes(int column) const { return at(column).bytes; }
    const Value &at(int column) const { return values[size_t(column)]; }

    const std::vector<Value> &values;
};

template <typename Row>
void addRow(ado::Result &result, const Row &row) {
    ado::RowStore &rows = *result.rows;
    rows.beginRow();
    int place = 0;
    for (const ado::Column &column : result.columns) {
        const ado::Storage storage = ado::storageOf(column.type);
        if (row.isNull(place))
            rows.putNull();
        else if (storage == ado::Storage::Integer)
            rows.putInteger(row.integer(place));
        else if (storage == ado::Storage::Real)
            rows.putReal(row.real(place));
        else
            rows.putBytes(row.bytes(place));
        ++place;
    }
    rows.endRow();
}

ado::Result emptyResult(const std::vector<ado::Column> &columns) {
    return {.columns = columns, .rows = std::make_shared<ado::RowStore>(int(columns.size()))};
}

} // namespace

ado::Result readResult(Statement &statement, const std::vector<ado::Column> &columns) {
    ado::Result result = emptyResult(columns);
    while (statement.step())
        addRow(result, statement);
    return result;
}

ado::Result resultOf(const std::vector<ado::Column> &columns, std::span<const std::vector<Value>> rows) {
    ado::Result result = emptyResult(columns);
    for (const std::vector<Value> &row : rows)
        addRow(result, RowOfValues{row});
    return result;
}

std::vector<Value> currentRow(const Statement &statement) {
    std::vector<Value> row(size_t(statement.columnCount()));
    for (size_t column = 0; column < row.size(); ++column)
        row[column] = statement.value(int(column));
    return row;
}

} // namespace sqlserver
