#pragma once

#include <QtGlobal>

namespace ado {

// Column types as the server names them.
enum class Type : quint8 {
    Unknown,
    Bit,
    TinyInt,
    SmallInt,
    Int,
    BigInt,
    Real,
    Float,
    Numeric,
    SmallMoney,
    Money,
    SmallDateTime,
    DateTime,
    Char,
    VarChar,
    NChar,
    NVarChar,
    Text,
    NText,
    NVarCharMax,
    VarCharMax,
    Binary,
    VarBinary,
    VarBinaryMax,
    Image,
};

constexpr bool isMoney(Type type) { return type == Type::Money || type == Type::SmallMoney; }
constexpr bool isMoment(Type type) { return type == Type::DateTime || type == Type::SmallDateTime; }

// How a value of the type lies in a row: see RowStore.
enum class Storage : quint8 { Integer, Real, Text, Bytes };

constexpr Storage storageOf(Type type) {
    switch (type) {
    case Type::Real:
    case Type::Float:
    case Type::Numeric:
        return Storage::Real;
    case Type::Char:
    case Type::VarChar:
    case Type::NChar:
    case Type::NVarChar:
    case Type::Text:
    case Type::NText:
    case Type::NVarCharMax:
    case Type::VarCharMax:
        return Storage::Text;
    case Type::Binary:
    case Type::VarBinary:
    case Type::VarBinaryMax:
    case Type::Image:
        return Storage::Bytes;
    default:
        return Storage::Integer; // money in ten-thousandths, moments in server ticks
    }
}

} // namespace ado
