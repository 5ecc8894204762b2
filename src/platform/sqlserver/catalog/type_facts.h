#pragma once

#include "platform/sqlserver/value.h"

#include <QString>

#include <span>

namespace sqlserver {

// What the server says of a type. New type: a row in the source.
struct TypeFacts {
    ado::Type type;
    const char16_t *name;
    int code;       // xtype, system_type_id
    int userCode;   // xusertype, user_type_id
    int bytes;      // of a value; 0: by the size
    int precedence; // of two types the one with the higher number wins; 0 for the unknown
};
std::span<const TypeFacts> allTypes();
const TypeFacts &factsOf(ado::Type type);

// "date" lies like a datetime; what is converted to it loses its time of day.
inline constexpr SqlType dateType = {.type = ado::Type::DateTime, .size = 10};

// A type as written in a declaration: ("varchar", 30), ("decimal", 10, 2). size -1 is "max", 0 not written:
// then a text has defaultSize characters (1 in a declaration, 30 in CAST and CONVERT). Throws NoSuchType.
SqlType declaredType(const QString &name, int size = 0, int scale = 0, int defaultSize = 1);
QString declarationOf(const SqlType &type); // "nvarchar(30)"

bool isWideText(ado::Type type);     // two bytes a character
bool isWhole(ado::Type type);        // bit to bigint
int byteLength(const SqlType &type); // as syscolumns.length tells it; -1: max

// What the server tells of a type of numbers or moments; 0 for others.
int precisionOf(const SqlType &type);
int scaleOf(const SqlType &type);

} // namespace sqlserver
