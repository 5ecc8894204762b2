#pragma once

#include "foundation/sql_helpers.h"

#include <optional>

// What the statements have in common that tables run beside their own SELECT.
namespace rado {

inline constexpr int statementTimeout = 60; // seconds

// The number under which the common database's lists keep a table: 0 for its own, else the current company's.
int firmOf(bool Bin);

// The first column of the first row; none without a row. A database that is not connected is an error.
std::optional<Variant> firstValue(const QString &SQL, const SqlParameters &Parameters, bool Bin);

} // namespace rado
