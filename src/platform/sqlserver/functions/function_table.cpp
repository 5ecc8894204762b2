/*
 * Maps T-SQL function names to the ways they may be called: the argument kinds, a callback that
 * works out the result type, and the SQLite name of the body. A caller gets the rows of one name
 * from findFunctions, settles on one and asks its result callback with the types the arguments
 * have after conversion. Rows may share a body and differ only in the types around it: the five
 * ABS rows all lead to "abs", DATEFROMPARTS and DATETIMEFROMPARTS both to "date_from_parts". The
 * table doesn't change once it is built, so the spans handed out stay valid, but rows of one name
 * must stand next to each other.
 */
#include "platform/sqlserver/functions/function_table.h"

#include "platform/sqlserver/catalog/type_facts.h"

#include <algorithm>

namespace sqlserver {

namespace {

using enum ArgumentKind;
using Types = std::span<const SqlType>;

// Makes a separate plain function for each result type, because Function::result is a bare
// function pointer and can't carry a captured type. The argument types are ignored, so this also
// serves rows without arguments, such as GETDATE and PI, where the span is empty.
template <ado::Type type, int size = 0>
SqlType always(Types) {
    return {.type = type, .size = size};
}
// These names are pointers to functions, not types: a row stores the pointer, and the type comes
// into being when the binder's side calls it.
constexpr auto integer = always<ado::Type::Int>;
constexpr auto bigInteger = always<ado::Type::BigInt>;
constexpr auto real = always<ado::Type::Float>;
constexpr auto money = always<ado::Type::Money>;
constexpr auto moment = always<ado::Type::DateTime>;
// Type and size are both taken from dateType, so the date functions answer with the same type as
// the rest of the program uses for a date column.
constexpr auto date = always<dateType.type, dateType.size>;
constexpr auto systemName = always<ado::Type::NVarChar, 128>;
constexpr auto flag = integer; // 0, 1, or NULL for what is not known

// Keeps the whole type of the argument, with everything SqlType holds. It reads arguments[0]
// unchecked, as do wholeNumeric and firstVarying, so a row that can be called without arguments
// ({} or .required = 0) must not use any of the three.
SqlType first(Types arguments) { return arguments[0]; }
// For CEILING and FLOOR of a numeric. Only type and size are set; what else SqlType holds stays at
// its default instead of following the argument, unlike in first, which ABS, ROUND, SIGN and POWER
// use for a numeric.
SqlType wholeNumeric(Types arguments) { return {.type = ado::Type::Numeric, .size = arguments[0].size}; }

// The first argument's type without a fixed width: LEFT of a char(10) is a varchar(10).
SqlType firstVarying(Types arguments) {
    // A copy, so the size goes along unchanged and only the kind of type is swapped below. That
    // size is still a true upper limit, as long as the functions using this callback don't make a
    // text longer; those that can use longText.
    SqlType type = arguments[0];
    switch (type.type) {
    case ado::Type::Char:
        type.type = ado::Type::VarChar;
        break;
    case ado::Type::NChar:
        type.type = ado::Type::NVarChar;
        break;
    // The old large types have no varying twin with a length, so they go to the max types: LEFT of
    // a text is a varchar(max).
    case ado::Type::Text:
        type.type = ado::Type::VarCharMax;
        break;
    case ado::Type::NText:
        type.type = ado::Type::NVarCharMax;
        break;
    case ado::Type::Binary:
        type.type = ado::Type::VarBinary;
        break;
    case ado::Type::Image:
        type.type = ado::Type::VarBinaryMax;
        break;
    // Types that vary already, such as nvarchar(20), and all others pass through as they are.
    default:
        break;
    }
    return type;
}

// May be longer than any argument.
SqlType longText(Types arguments) {
    // Both are gathered over all arguments, since one wide or unlimited argument anywhere decides
    // the result: REPLACE on a varchar(10) with an nvarchar(5) as the replacement gives
    // nvarchar(4000). The integer arguments of REPLICATE and STUFF set neither.
    bool wide = false, unlimited = false;
    for (const SqlType &type : arguments) {
        wide = wide || type.type == ado::Type::NChar || type.type == ado::Type::NVarChar ||
               type.type == ado::Type::NText || type.type == ado::Type::NVarCharMax;
        // NText and NVarCharMax count in both tests, so they lead to nvarchar(max) by themselves.
        // A text next to an nchar gets there too, each argument bringing one half.
        unlimited = unlimited || type.type == ado::Type::NText || type.type == ado::Type::NVarCharMax ||
                    type.type == ado::Type::Text || type.type == ado::Type::VarCharMax;
    }
    // Must be asked before the limited types below, or a max argument would have its result
    // declared as no longer than 8000.
    if (unlimited)
        return {.type = wide ? ado::Type::NVarCharMax : ado::Type::VarCharMax};
    // The greatest lengths the server allows without max. Both come to 8000 bytes, as a wide
    // character takes two.
    return {.type = wide ? ado::Type::NVarChar : ado::Type::VarChar, .size = wide ? 4000 : 8000};
}

// New function: a row here and its body in the file of its topic. Nothing else lists them.
const Function functions[] = {
    // Texts
    {u"ASCII", {Text}, integer, "ascii"},
    {u"CHAR", {Integer}, always<ado::Type::Char, 1>, "char_narrow"},
    {u"CHARINDEX", {Text, Text, Integer}, integer, "charindex", {.required = 2}},
    {u"CONCAT", {Text, Text}, longText, "concat_texts", {.repeats = true}},
    {u"DATALENGTH", {Any}, integer, "data_length", {.withType = true}},
    {u"LEFT", {Text, Integer}, firstVarying, "left_part"},
    {u"LEN", {Bytes}, integer, "length"},
    {u"LEN", {Text}, integer, "len"},
    {u"LOWER", {Text}, firstVarying, "lower_case"},
    {u"LTRIM", {Text}, firstVarying, "trim_left"},
    {u"NCHAR", {Integer}, always<ado::Type::NChar, 1>, "char_wide"},
    {u"PATINDEX", {Text, Text}, integer, "patindex"},
    {u"QUOTENAME", {Text, Text}, always<ado::Type::NVarChar, 258>, "quote_name", {.required = 1}},
    {u"REPLACE", {Text, Text, Text}, longText, "replace_text"},
    {u"REPLICATE", {Text, Integer}, longText, "replicate", {.withType = true}},
    {u"REVERSE", {Text}, firstVarying, "reverse"},
    {u"RIGHT", {Text, Integer}, firstVarying, "right_part"},
    {u"RTRIM", {Text}, firstVarying, "trim_right"},
    {u"SPACE", {Integer}, always<ado::Type::VarChar, 8000>, "space"},
    {u"STR", {Real, Integer, Integer}, always<ado::Type::VarChar, 8000>, "str", {.required = 1}},
    {u"STUFF", {Text, Integer, Integer, Text}, longText, "stuff"},
    {u"SUBSTRING", {Bytes, Integer, Integer}, firstVarying, "substring_bytes"},
    {u"SUBSTRING", {Text, Integer, Integer}, firstVarying, "substring"},
    {u"TRIM", {Text}, firstVarying, "trim_both"},
    {u"UNICODE", {Text}, integer, "unicode_of"},
    {u"UPPER", {Text}, firstVarying, "upper_case"},

    // Moments
    {u"CURRENT_TIMESTAMP", {}, moment, "getdate"},
    {u"DATEADD", {DatePart, BigInteger, Moment}, moment, "dateadd"},
    {u"DATEDIFF", {DatePart, Moment, Moment}, integer, "datediff"},
    {u"DATEFROMPARTS", {Integer, Integer, Integer}, date, "date_from_parts"},
    {u"DATENAME", {DatePart, Moment}, always<ado::Type::NVarChar, 30>, "datename"},
    {u"DATEPART", {DatePart, Moment}, integer, "datepart"},
    {u"DATETIMEFROMPARTS",
     {Integer, Integer, Integer, Integer, Integer, Integer, Integer},
     moment,
     "date_from_parts"},
    {u"DAY", {Moment}, integer, "day_of"},
    {u"EOMONTH", {Moment, Integer}, date, "eomonth", {.required = 1}},
    {u"GETDATE", {}, moment, "getdate"},
    {u"GETUTCDATE", {}, moment, "getutcdate"},
    {u"ISDATE", {Text}, flag, "isdate"},
    {u"MONTH", {Moment}, integer, "month_of"},
    {u"SYSDATETIME", {}, moment, "getdate"},
    {u"YEAR", {Moment}, integer, "year_of"},

    // Numbers
    {u"ABS", {Integer}, integer, "abs"},
    {u"ABS", {BigInteger}, bigInteger, "abs"},
    {u"ABS", {Money}, money, "abs"},
    {u"ABS", {Numeric}, first, "abs"},
    {u"ABS", {Real}, real, "abs"},
    {u"ACOS", {Real}, real, "arc_cosine"},
    {u"ASIN", {Real}, real, "arc_sine"},
    {u"ATAN", {Real}, real, "arc_tangent"},
    {u"ATN2", {Real, Real}, real, "arc_tangent"},
    {u"CEILING", {Integer}, integer, "whole"},
    {u"CEILING", {BigInteger}, bigInteger, "whole"},
    {u"CEILING", {Money}, money, "ceiling_money"},
    {u"CEILING", {Numeric}, wholeNumeric, "ceiling_numeric"},
    {u"CEILING", {Real}, real, "ceiling_real"},
    {u"COS", {Real}, real, "cosine"},
    {u"COT", {Real}, real, "cotangent"},
    {u"DEGREES", {Real}, real, "to_degrees"},
    {u"EXP", {Real}, real, "exponential"},
    {u"FLOOR", {Integer}, integer, "whole"},
    {u"FLOOR", {BigInteger}, bigInteger, "whole"},
    {u"FLOOR", {Money}, money, "floor_money"},
    {u"FLOOR", {Numeric}, wholeNumeric, "floor_numeric"},
    {u"FLOOR", {Real}, real, "floor_real"},
    {u"ISNUMERIC", {Text}, flag, "isnumeric"},
    {u"LOG", {Real, Real}, real, "logarithm", {.required = 1}},
    {u"LOG10", {Real}, real, "logarithm10"},
    {u"PI", {}, real, "pi_value"},
    {u"POWER", {Integer, Real}, integer, "power_whole"},
    {u"POWER", {BigInteger, Real}, bigInteger, "power_big"},
    {u"POWER", {Money, Real}, money, "power_money"},
    {u"POWER", {Numeric, Real}, first, "power_real"},
    {u"POWER", {Real, Real}, real, "power_real"},
    {u"RADIANS", {Real}, real, "to_radians"},
    {u"RAND", {Integer}, real, "rand", {.required = 0, .pure = false}},
    {u"ROUND", {Integer, Integer, Integer}, integer, "round_whole", {.required = 2}},
    {u"ROUND", {BigInteger, Integer, Integer}, bigInteger, "round_whole", {.required = 2}},
    {u"ROUND", {Money, Integer, Integer}, money, "round_money", {.required = 2}},
    {u"ROUND", {Numeric, Integer, Integer}, first, "round_numeric", {.required = 2}},
    {u"ROUND", {Real, Integer, Integer}, real, "round_real", {.required = 2}},
    {u"SIGN", {Integer}, integer, "sign_whole"},
    {u"SIGN", {BigInteger}, bigInteger, "sign_whole"},
    {u"SIGN", {Money}, money, "sign_money"},
    {u"SIGN", {Numeric}, first, "sign_real"},
    {u"SIGN", {Real}, real, "sign_real"},
    {u"SIN", {Real}, real, "sine"},
    {u"SQRT", {Real}, real, "square_root"},
    {u"SQUARE", {Real}, real, "square"},
    {u"TAN", {Real}, real, "tangent"},

    // The catalogue and the session
    {u"APP_NAME", {}, systemName, "app_name"},
    {u"COL_LENGTH", {Text, Text}, always<ado::Type::SmallInt>, "col_length", {.pure = false}},
    {u"COL_NAME", {Integer, Integer}, systemName, "col_name", {.pure = false}},
    {u"COLUMNPROPERTY", {Integer, Text, Text}, integer, "columnproperty", {.pure = false}},
    {u"CURRENT_USER", {}, systemName, "user_name"},
    {u"DATABASEPROPERTYEX", {Text, Text}, systemName, "databasepropertyex", {.pure = false}},
    {u"DB_ID", {Text}, always<ado::Type::SmallInt>, "db_id", {.required = 0, .pure = false}},
    {u"DB_NAME", {Integer}, systemName, "db_name", {.required = 0, .pure = false}},
    {u"HOST_NAME", {}, systemName, "host_name"},
    {u"IDENT_CURRENT", {Text}, bigInteger, "ident_current", {.pure = false}},
    {u"IS_MEMBER", {Text}, flag, "is_member"},
    {u"IS_SRVROLEMEMBER", {Text, Text}, flag, "is_srvrolemember", {.required = 1}},
    {u"OBJECT_ID", {Text, Text}, integer, "object_id", {.required = 1, .pure = false}},
    {u"OBJECT_NAME", {Integer, Integer}, systemName, "object_name", {.required = 1, .pure = false}},
    {u"OBJECTPROPERTY", {Integer, Text}, integer, "objectproperty", {.pure = false}},
    {u"SCHEMA_NAME", {Integer}, systemName, "schema_name", {.required = 0}},
    {u"SESSION_USER", {}, systemName, "user_name"},
    {u"SUSER_NAME", {}, systemName, "suser_name"},
    {u"SUSER_SNAME", {}, systemName, "suser_name"},
    {u"SYSTEM_USER", {}, systemName, "suser_name"},
    {u"TYPE_NAME", {Integer}, systemName, "type_name"},
    {u"USER", {}, systemName, "user_name"},
    {u"USER_NAME", {Integer}, systemName, "user_name", {.required = 0}},

    // Aggregates that SQLite lacks. COUNT, SUM, AVG, MIN and MAX are the binder's.
    {u"STDEV", {Real}, real, "stdev", {.aggregate = true}},
    {u"STDEVP", {Real}, real, "stdevp", {.aggregate = true}},
    {u"VAR", {Real}, real, "variance", {.aggregate = true}},
    {u"VARP", {Real}, real, "variancep", {.aggregate = true}},
};

} // namespace

// The rows hold vectors, so the table is filled when the program starts and not at compile time.
// Code that runs while other static objects are still being built can't count on it.
std::span<const Function> allFunctions() { return functions; }

// Gives the run of neighbouring rows with this name, in table order. "round" finds five rows, from
// Integer to Real; "len" finds two, Bytes before Text. That order matters to the caller, who takes
// the first fitting row and falls back on the last, so a new overload belongs inside its group at
// the right place.
std::span<const Function> findFunctions(QStringView name) {
    // A plain scan from the top; the table needs no sorting, only unbroken groups.
    const auto begin = std::ranges::find_if(
        functions, [&](const Function &row) { return name.compare(row.name, Qt::CaseInsensitive) == 0; });
    // Stops at the first row with another name. A row of the same name further down, apart from
    // its group, would never be found.
    const auto end = std::find_if(begin, std::end(functions), [&](const Function &row) {
        return name.compare(row.name, Qt::CaseInsensitive) != 0;
    });
    // For an unknown name begin is already the end of the table, the second search has nothing to
    // look at, and the span is empty.
    return {begin, end};
}

} // namespace sqlserver
