#pragma once

#include "platform/sqlserver/bind/bound.h"
#include "platform/sqlserver/functions/settings.h"

// Where types meet: which one wins, and what turns a value into another type.
namespace sqlserver {

constexpr int mostDigits = 38; // of a numeric value

inline bool isText(ado::Type type) { return ado::storageOf(type) == ado::Storage::Text; }
inline bool isBinary(ado::Type type) { return ado::storageOf(type) == ado::Storage::Bytes; }
inline bool isFloating(ado::Type type) { return type == ado::Type::Float || type == ado::Type::Real; }
inline bool isUnlimited(const SqlType &type) { return type.size <= 0; } // of a text or binary
QString nameOf(const SqlType &type);                                    // as in messages

// The type of a bare NULL is int once it has to have one.
SqlType definite(const SqlType &type);
// Precision and scale with which a value takes part in arithmetic with a numeric.
SqlType asNumeric(const bound::Expression &value);
// The text or binary type without a fixed width that holds so many characters or bytes; 0: any number.
SqlType varying(ado::Type like, int size);

// The type with the highest precedence, wide enough for all: of CASE, COALESCE and UNION.
SqlType commonType(const bound::Expressions &values);

// As the server converts by itself, for an operator or a variable: a text that is too long is cut.
bound::ExpressionPtr converted(const bound::ExpressionPtr &value, const SqlType &to,
                               const Settings &settings);
// CAST and CONVERT; the style may be null.
bound::ExpressionPtr cast(const bound::ExpressionPtr &value, const SqlType &to,
                          const bound::ExpressionPtr &style, const Settings &settings);
// For a column: a text that is too long is an error.
bound::ExpressionPtr fitted(const bound::ExpressionPtr &value, const SqlType &to, const Settings &settings);

// Whether SQLite compares the values of this type rightly with those of the common type, as they are.
bool comparesAs(const SqlType &type, const SqlType &common);
// Converts as little as will do, so that indexes stay usable, and collates the first of them.
bound::Expressions comparable(bound::Expressions values, const Settings &settings);
// What an 8-bit column gives has the nearest letters, so it is compared with texts of these.
void spellAsStored(bound::Expressions &values);
// A text that is compared, sorted or grouped with the server's rules; anything else stays as it is.
bound::ExpressionPtr collated(const bound::ExpressionPtr &value);

} // namespace sqlserver
