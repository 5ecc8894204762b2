#pragma once

#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/value.h"

class Variant;

namespace sqlserver {

// CAST, CONVERT and every conversion that the server makes by itself. A text is cut to the target's size;
// size 0 neither cuts nor fills up. Style 0 is the usual one. In SQLite: convert(value, from, to, size, scale
// [, style]), "from" as typeNumber(), "to" as int(ado::Type).
Value convert(const Value &value, const SqlType &from, const SqlType &to, int style,
              const Settings &settings);

// The same, but refuses (Truncated) what does not fit, as the server does when it writes into a column.
// In SQLite: convert_column(value, from, to, size, scale).
Value convertForColumn(const Value &value, const SqlType &from, const SqlType &to, const Settings &settings);

// A whole type as one number for generated SQL: a numeric as text needs its scale.
constexpr int typeNumber(const SqlType &type) { return int(type.type) | type.scale << 8 | type.size << 16; }
constexpr SqlType numberedType(qint64 number) {
    return {.type = ado::Type(number & 0xFF), .size = int(number >> 16), .scale = int(number >> 8 & 0xFF)};
}

// Between the client's values and stored ones.
SqlType typeOfVariant(const Variant &value); // the type that holds it as it is
Value fromVariant(const Variant &value, const SqlType &type, const Settings &settings);
Variant toVariant(const Value &value, const SqlType &type);

} // namespace sqlserver
