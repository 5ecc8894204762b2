#pragma once

#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/value.h"

namespace sqlserver {

// CAST, CONVERT and every conversion that the server makes by itself. A text is cut to the target's size.
// In SQLite: convert(value, from, to, size, scale [, style]), types as int(ado::Type); convert_column(value,
// from, to, size, scale) refuses (Truncated) what does not fit, as the server does when it writes into a
// column.
Value convert(const Value &value, const SqlType &from, const SqlType &to, int style,
              const Settings &settings);

// Between the client's values and stored ones.
Value fromVariant(const class Variant &value, const SqlType &type, const Settings &settings);
class Variant toVariant(const Value &value, const SqlType &type);

} // namespace sqlserver
