/*
 * Lends a compiled statement to its user: bind(), then step() until it gives false, reading the
 * columns of each row in between. Stepping goes through the connection, while binding and reading
 * speak to SQLite directly. On destruction the statement returns to the connection's cache.
 */
#include "platform/sqlserver/store/statement.h"

#include "platform/ado/row_store.h"
#include "platform/sqlserver/store/connection.h"

#include <sqlite3.h>

namespace sqlserver {

Statement::Statement(Connection &connection, Prepared &prepared)
    : connection(connection), prepared(&prepared), handle(prepared.handle) {}

// The source is left with a null prepared, so the statement is given back once and not twice. Its
// handle stays set, but it must not be used any more.
Statement::Statement(Statement &&other) noexcept
    : connection(other.connection), prepared(std::exchange(other.prepared, nullptr)), handle(other.handle) {}

Statement::~Statement() {
    if (prepared)
        connection.statements.giveBack(*prepared);
}

// SQLite refuses to bind while a statement is between its first step and a reset; that ends in the
// throw below. So call reset() before binding anew.
Statement &Statement::bind(int index, const Value &value) {
    // constData() is not null even for an empty array, so an empty text is bound as an empty text
    // and not as NULL.
    const char *data = value.bytes.constData();
    const auto size = sqlite3_uint64(value.bytes.size());
    int result = SQLITE_OK;
    switch (value.kind) {
    case Value::Kind::Null:
        result = sqlite3_bind_null(handle, index);
        break;
    case Value::Kind::Integer:
        result = sqlite3_bind_int64(handle, index, value.integer);
        break;
    case Value::Kind::Real:
        result = sqlite3_bind_double(handle, index, value.real);
        break;
    case Value::Kind::Text:
        // SQLite copies the bytes, so the value may be gone before the first step.
        result = sqlite3_bind_text64(handle, index, data, size, SQLITE_TRANSIENT, SQLITE_UTF8);
        break;
    case Value::Kind::Bytes:
        result = sqlite3_bind_blob64(handle, index, data, size, SQLITE_TRANSIENT);
        break;
    }
    // A parameter behind the last one that the text mentions is simply not needed.
    if (result != SQLITE_OK && result != SQLITE_RANGE)
        throwPacked(sqlite3_errstr(result));
    return *this;
}

bool Statement::step() { return connection.step(*prepared); }
// Bindings survive a reset, so a loop needs to bind only what changes.
void Statement::reset() { sqlite3_reset(handle); }

int Statement::columnCount() const { return sqlite3_column_count(handle); }
bool Statement::isNull(int column) const { return sqlite3_column_type(handle, column) == SQLITE_NULL; }
qint64 Statement::integer(int column) const { return sqlite3_column_int64(handle, column); }
double Statement::real(int column) const { return sqlite3_column_double(handle, column); }

QByteArrayView Statement::bytes(int column) const {
    // Fetch the pointer first: it may convert the cell, and the size then belongs to the converted
    // form.
    const auto *data = static_cast<const char *>(sqlite3_column_blob(handle, column));
    return {data ? data : "", sqlite3_column_bytes(handle, column)};
}

QString Statement::text(int column) const { return QString::fromUtf8(bytes(column)); }

Value Statement::value(int column) const {
    sqlite3_value *cell = sqlite3_column_value(handle, column);
    // FunctionCall already maps SQLite's types to Value. It needs no context for that, as value()
    // only reads arguments.
    return FunctionCall(nullptr, 1, &cell).value(0);
}

// Asks the statement once for each cell: its sqlite3_column_ functions cost several times what a value's do.
void Statement::copyRow(std::span<const ado::Storage> columns, ado::RowStore &rows) const {
    rows.beginRow();
    int place = 0;
    for (const ado::Storage storage : columns) {
        sqlite3_value *cell = sqlite3_column_value(handle, place++);
        // NULL has to be sorted out first, since the conversions below would turn it into 0 or
        // into empty bytes.
        if (sqlite3_value_type(cell) == SQLITE_NULL) {
            rows.putNull();
        } else if (storage == ado::Storage::Integer) {
            rows.putInteger(sqlite3_value_int64(cell));
        } else if (storage == ado::Storage::Real) {
            rows.putReal(sqlite3_value_double(cell));
        } else {
            // Texts and blobs share this branch, as the bytes of a text come out as they are. An
            // empty blob gives a null pointer with size 0, which is still put as bytes and not as
            // NULL.
            const auto *data = static_cast<const char *>(sqlite3_value_blob(cell));
            rows.putBytes({data, sqlite3_value_bytes(cell)});
        }
    }
    rows.endRow();
}

} // namespace sqlserver
