#pragma once

#include "platform/dataset/field_def.h"

#include <QString>

// The columns that DB2 and Oracle have for the fields of a table; "%1" is the size. Both count the letters of
// a text in bytes, of which a Polish one takes two, unless they are told otherwise.
struct ColumnTypes {
    TFieldType field;
    QStringView db2, oracle;
};

inline constexpr QStringView db2Memo = u"CLOB (1 M) LOGGED NOT COMPACT";

inline constexpr ColumnTypes columnTypes[] = {
    {TFieldType::String, u"VARCHAR (%1 CODEUNITS32)", u"VARCHAR2(%1 CHAR)"},
    {TFieldType::WideString, u"VARCHAR (%1 CODEUNITS32)", u"VARCHAR2(%1 CHAR)"},
    {TFieldType::SmallInt, u"SMALLINT", u"NUMBER(7)"},
    {TFieldType::Integer, u"INTEGER", u"INT"},
    {TFieldType::AutoInc, u"INTEGER", u"INT"},
    {TFieldType::Boolean, u"SMALLINT", u"NUMBER(7)"},
    {TFieldType::Float, u"REAL", u"BINARY_FLOAT"},
    {TFieldType::Currency, u"DECIMAL (19,4)", u"BINARY_DOUBLE"},
    {TFieldType::BCD, u"DECIMAL (19,4)", u"BINARY_DOUBLE"},
    {TFieldType::Date, u"DATE", u"DATE"},
    {TFieldType::Time, u"TIMESTAMP", u"DATE"},
    {TFieldType::DateTime, u"TIMESTAMP", u"DATE"},
    {TFieldType::Bytes, u"VARCHAR (%1) FOR BIT DATA", u"RAW(%1)"},
    {TFieldType::Memo, db2Memo, u"CLOB"},
    {TFieldType::FmtMemo, db2Memo, u"CLOB"},
    {TFieldType::WideMemo, db2Memo, u"CLOB"},
    {TFieldType::Graphic, u"BLOB (1 M) LOGGED NOT COMPACT", u"BLOB"},
};

// Empty when there is none. A text that may be longer than the server's longest column becomes a memo.
QString columnTypeFor(TFieldType field, int size, QStringView ColumnTypes::*server, int longestText);
