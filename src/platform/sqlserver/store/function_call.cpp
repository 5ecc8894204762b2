/*
 * Carries values between SQLite and a function's body: arguments are read from the sqlite3_value
 * array, and the answer is left in the context. Both ways meet at Value, which value() builds and
 * give() takes apart, each choosing by type and then using the typed methods beside it. No index
 * is checked here, so a body must stay below argumentCount().
 */
#include "platform/sqlserver/store/function_call.h"

#include <sqlite3.h>

namespace sqlserver {

namespace {

// SQLite takes a null pointer for NULL, and an empty text is none.
const char *dataOf(QByteArrayView bytes) { return bytes.isEmpty() ? "" : bytes.data(); }

} // namespace

bool FunctionCall::isNull(int argument) const {
    return sqlite3_value_type(arguments[argument]) == SQLITE_NULL;
}

bool FunctionCall::anyNull() const {
    for (int argument = 0; argument < count; ++argument)
        if (isNull(argument))
            return true;
    return false;
}

// SQLite converts what is of another type: NULL reads as 0 and the text '12ab' as 12. Where that
// matters, ask isNull() first.
qint64 FunctionCall::integer(int argument) const { return sqlite3_value_int64(arguments[argument]); }
double FunctionCall::real(int argument) const { return sqlite3_value_double(arguments[argument]); }

QByteArrayView FunctionCall::bytes(int argument) const {
    // Asked for as a text, bytes would count as one from then on, and the other way round.
    sqlite3_value *held = arguments[argument];
    const void *data =
        sqlite3_value_type(held) == SQLITE_BLOB ? sqlite3_value_blob(held) : sqlite3_value_text(held);
    // The pointer is fetched before the size, because fetching a number as text converts it and
    // the size must be that of the text. An empty blob and NULL both give an empty view here;
    // isNull() tells them apart.
    return {data ? static_cast<const char *>(data) : "", sqlite3_value_bytes(held)};
}

QString FunctionCall::text(int argument) const { return QString::fromUtf8(bytes(argument)); }

Value FunctionCall::value(int argument) const {
    switch (sqlite3_value_type(arguments[argument])) {
    case SQLITE_INTEGER:
        return Value::ofInteger(integer(argument));
    case SQLITE_FLOAT:
        return Value::ofReal(real(argument));
    case SQLITE_TEXT:
        return Value::ofText(bytes(argument).toByteArray());
    case SQLITE_BLOB:
        return Value::ofBytes(bytes(argument).toByteArray());
    default:
        return Value::null();
    }
}

void FunctionCall::giveInteger(qint64 value) { sqlite3_result_int64(context, value); }
void FunctionCall::giveReal(double value) { sqlite3_result_double(context, value); }

void FunctionCall::giveText(QByteArrayView utf8) {
    // SQLITE_TRANSIENT makes SQLite copy the bytes before it returns. The overload for QString
    // relies on that, as its UTF-8 copy dies with the call.
    sqlite3_result_text64(context, dataOf(utf8), sqlite3_uint64(utf8.size()), SQLITE_TRANSIENT, SQLITE_UTF8);
}

void FunctionCall::giveText(const QString &text) { giveText(QByteArrayView(text.toUtf8())); }

void FunctionCall::giveBytes(QByteArrayView data) {
    sqlite3_result_blob64(context, dataOf(data), sqlite3_uint64(data.size()), SQLITE_TRANSIENT);
}

void FunctionCall::give(const Value &value) {
    switch (value.kind) {
    case Value::Kind::Null:
        return sqlite3_result_null(context);
    case Value::Kind::Integer:
        return giveInteger(value.integer);
    case Value::Kind::Real:
        return giveReal(value.real);
    case Value::Kind::Text:
        return giveText(QByteArrayView(value.bytes));
    case Value::Kind::Bytes:
        return giveBytes(value.bytes);
    }
}

} // namespace sqlserver
