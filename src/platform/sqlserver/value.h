#pragma once

#include "platform/ado/types.h"

#include <QByteArray>

#include <compare>

namespace sqlserver {

// The type of a column, a variable or an expression.
struct SqlType {
    ado::Type type = ado::Type::Unknown; // Unknown: a bare NULL
    int size = 0;                        // characters or bytes, 0 without limit; the precision of a numeric
    int scale = 0;                       // of a numeric

    friend bool operator==(const SqlType &, const SqlType &) = default;
};

// One value outside a statement (a variable, a parameter, a default), in the form in which SQLite holds it:
// see "How values lie" in README.md. Text is UTF-8.
struct Value {
    enum class Kind : quint8 { Null, Integer, Real, Text, Bytes };

    static Value null() { return {}; }
    static Value ofInteger(qint64 number) { return {.kind = Kind::Integer, .integer = number}; }
    static Value ofReal(double number) { return {.kind = Kind::Real, .real = number}; }
    static Value ofText(QByteArray utf8) { return {.kind = Kind::Text, .bytes = std::move(utf8)}; }
    static Value ofBytes(QByteArray bytes) { return {.kind = Kind::Bytes, .bytes = std::move(bytes)}; }

    bool isNull() const { return kind == Kind::Null; }

    Kind kind = Kind::Null;
    qint64 integer = 0;
    double real = 0;
    QByteArray bytes = {};
};

} // namespace sqlserver
