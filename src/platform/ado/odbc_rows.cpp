/*
 * Turns the answers of a running ODBC statement into Result objects, one for each row set or known
 * row count. readResults steps through the answers and holds back the first error; readResult
 * describes the columns of an answer and then fetches its rows. The Type that describe settles on
 * decides in readValue which C type the driver is asked for and how the value goes into the
 * RowStore. Text ends up there as UTF-8, whichever OdbcText the connection uses.
 */
#include "platform/ado/odbc_rows.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/ticks.h"

namespace ado {

namespace {

using namespace sqlserver;

constexpr int longestLimited = 8000; // a longer text is "max", whatever size the driver makes up for it

// ODBC's own codes tell neither money from numeric nor text from varchar(max): the name comes first.
Type typeOf(const QString &name, SQLSMALLINT code) {
    const auto named = std::ranges::find_if(allTypes(), [&](const TypeFacts &facts) {
        return name.compare(facts.name, Qt::CaseInsensitive) == 0;
    });
    if (named != allTypes().end())
        return named->type;
    constexpr std::pair<SQLSMALLINT, Type> byCode[] = {
        {SQL_BIT, Type::Bit},         {SQL_TINYINT, Type::TinyInt},     {SQL_SMALLINT, Type::SmallInt},
        {SQL_INTEGER, Type::Int},     {SQL_BIGINT, Type::BigInt},       {SQL_REAL, Type::Real},
        {SQL_FLOAT, Type::Float},     {SQL_DOUBLE, Type::Float},        {SQL_DECIMAL, Type::Numeric},
        {SQL_NUMERIC, Type::Numeric}, {SQL_TYPE_DATE, Type::DateTime},  {SQL_TYPE_TIMESTAMP, Type::DateTime},
        {SQL_BINARY, Type::Binary},   {SQL_VARBINARY, Type::VarBinary}, {SQL_LONGVARBINARY, Type::Image},
        {SQL_VARCHAR, Type::VarChar},
    };
    // A code that is not listed, such as SQL_WVARCHAR, is read as NVarChar.
    const auto *coded = std::ranges::find(byCode, code, &std::pair<SQLSMALLINT, Type>::first);
    return coded == std::end(byCode) ? Type::NVarChar : coded->second;
}

// Of a server whose names mean something else. Amounts and whole numbers come as decimal numbers there.
Type otherServersType(SQLSMALLINT code, SQLULEN digits, SQLSMALLINT scale) {
    constexpr SQLSMALLINT db2Blob = -98;
    constexpr SQLULEN digitsOfInt = 9, unlimited = 38;
    if (code == db2Blob)
        return Type::Image;
    // Scales other than 0 and 4 go by the code alone, so DECIMAL(10,2) stays Numeric.
    if ((code != SQL_DECIMAL && code != SQL_NUMERIC) || (scale != 0 && scale != 4))
        return typeOf({}, code);
    if (scale == 4)
        return Type::Money;
    // Nine digits fit into 32 bits, ten may not: DECIMAL(9,0) becomes Int, DECIMAL(10,0) BigInt,
    // and a precision of 38 Int again.
    return digits <= digitsOfInt || digits == unlimited ? Type::Int : Type::BigInt;
}

Column describe(const OdbcHandle &statement, SQLUSMALLINT number, OdbcText text) {
    SQLWCHAR name[256] = {}, typeName[256] = {};
    SQLSMALLINT length = 0, code = 0, scale = 0, nullable = 0;
    SQLULEN size = 0;
    SQLLEN identity = 0;
    statement.check(
        SQLDescribeColW(statement, number, name, std::size(name), &length, &code, &size, &scale, &nullable));
    // These two calls go unchecked: where one fails, the zeros set above stand, so the ODBC code
    // decides the type, or the column counts as no identity. The buffer size is in bytes here, but
    // in characters for SQLDescribeColW.
    SQLColAttributeW(statement, number, SQL_DESC_TYPE_NAME, typeName, sizeof typeName, &length, nullptr);
    SQLColAttributeW(statement, number, SQL_DESC_AUTO_UNIQUE_VALUE, nullptr, 0, nullptr, &identity);

    // The type name loses what follows a bracket or a space: "int identity" is looked up as "int".
    Column column{.name = fromOdbcText(name),
                  .type = text == OdbcText::Utf16
                              ? otherServersType(code, size, scale)
                              : typeOf(fromOdbcText(typeName).section(u'(', 0, 0).section(u' ', 0, 0), code),
                  .nullable = nullable != SQL_NO_NULLS,
                  .identity = identity == SQL_TRUE};
    if (storageOf(column.type) < Storage::Text || factsOf(column.type).bytes != 0)
        return column;
    // varchar(50) keeps its 50; a size of 0 or above 8000 turns the type into its max form and
    // leaves column.size alone.
    if (size > 0 && size <= longestLimited)
        column.size = int(size);
    else if (storageOf(column.type) == Storage::Bytes)
        column.type = Type::VarBinaryMax;
    else
        column.type = isWideText(column.type) ? Type::NVarCharMax : Type::VarCharMax;
    return column;
}

// The driver converts to the C type that "as" names, which must match T, since the buffer is a T.
// Null comes back as nullopt, not as the zero that value starts with.
template <typename T>
std::optional<T> fixedValue(const OdbcHandle &statement, SQLUSMALLINT number, SQLSMALLINT as) {
    T value{};
    SQLLEN length = 0;
    statement.check(SQLGetData(statement, number, as, &value, sizeof value, &length));
    return length == SQL_NULL_DATA ? std::nullopt : std::optional(value);
}

// In pieces. A piece of text ends with a zero, and in UTF-8 early where the next character would not fit
// whole.
std::optional<QByteArray> longValue(const OdbcHandle &statement, SQLUSMALLINT number, SQLSMALLINT as) {
    QByteArray value;
    char piece[8192];
    // Space for data without the closing zero: 8191 bytes for SQL_C_CHAR, 8190 for SQL_C_WCHAR,
    // the full 8192 for binary.
    const SQLLEN room = SQLLEN(sizeof piece) - (as == SQL_C_CHAR ? 1 : as == SQL_C_WCHAR ? 2 : 0);
    for (;;) {
        SQLLEN left = 0;
        // Each call goes on where the last one stopped, and left tells what remained before it. So
        // 20,000 binary bytes arrive as 8192, 8192 and 3616, with left at 20,000, 11,808 and 3616.
        const SQLRETURN answer = SQLGetData(statement, number, as, piece, sizeof piece, &left);
        if (answer == SQL_NO_DATA)
            return value;
        statement.check(answer);
        // Null gives nullopt, while an empty value has left at 0 and returns an empty array below.
        if (left == SQL_NULL_DATA)
            return {};
        if (left != SQL_NO_TOTAL && left <= room) {
            value.append(piece, left);
            if (answer == SQL_SUCCESS || left == 0)
                return value;
        } else {
            // More is to come, so left is not the length of this piece. UTF-8 is measured up to
            // its zero, as the piece may end early; taking all of room would add that zero and
            // stale bytes.
            value.append(piece, as == SQL_C_CHAR ? qsizetype(qstrnlen(piece, size_t(room))) : room);
        }
    }
}

// The fraction is in nanoseconds and is rounded to the nearest millisecond: 6,666,667 gives 7.
// From 999,500,000 on it gives 1000, which the sum carries into the next second.
qint64 ticksOf(const SQL_TIMESTAMP_STRUCT &moment) {
    const qint64 seconds = (moment.hour * 60 + moment.minute) * 60 + moment.second;
    return ticksOfDate(QDate(moment.year, moment.month, moment.day)) +
           ticksOfMilliseconds(seconds * 1000 + (moment.fraction + 500'000) / 1'000'000);
}

std::optional<QByteArray> textValue(const OdbcHandle &statement, SQLUSMALLINT number, OdbcText text) {
    if (text == OdbcText::Utf8)
        return longValue(statement, number, SQL_C_CHAR);
    const auto wide = longValue(statement, number, SQL_C_WCHAR);
    return wide ? std::optional(
                      QStringView(reinterpret_cast<const char16_t *>(wide->constData()), wide->size() / 2)
                          .toUtf8())
                : std::nullopt;
}

// Moments and money are tested before the storage, because they too are put in as integers but
// need a conversion first. A branch that reads null does not return and so reaches putNull at the
// end, which keeps one entry per column in the row.
void readValue(const OdbcHandle &statement, SQLUSMALLINT number, Type type, OdbcText text, RowStore &rows) {
    const Storage storage = storageOf(type);
    if (isMoment(type)) {
        if (const auto moment = fixedValue<SQL_TIMESTAMP_STRUCT>(statement, number, SQL_C_TYPE_TIMESTAMP))
            return rows.putInteger(ticksOf(*moment));
    } else if (isMoney(type)) { // as text: a double would lose the last digits of a large amount
        if (const auto amount = longValue(statement, number, SQL_C_CHAR))
            return rows.putInteger(Money::fromText(QString::fromLatin1(*amount)).tenThousandths());
    } else if (storage == Storage::Integer) {
        if (const auto whole = fixedValue<SQLBIGINT>(statement, number, SQL_C_SBIGINT))
            return rows.putInteger(*whole);
    } else if (storage == Storage::Real) {
        if (const auto real = fixedValue<double>(statement, number, SQL_C_DOUBLE))
            return rows.putReal(*real);
    } else if (const auto bytes = storage == Storage::Text ? textValue(statement, number, text)
                                                           : longValue(statement, number, SQL_C_BINARY)) {
        return rows.putBytes(*bytes);
    }
    rows.putNull();
}

void readResult(const OdbcHandle &statement, OdbcText text, std::vector<Result> &results) {
    SQLSMALLINT count = 0;
    SQLNumResultCols(statement, &count);
    if (count == 0) {
        // A count of -1 means that the driver knows none, and then nothing is added; a count of 0
        // does make a result.
        if (SQLLEN changed = -1; SQL_SUCCEEDED(SQLRowCount(statement, &changed)) && changed >= 0)
            results.push_back({.rowsAffected = changed});
        return;
    }
    Result result{.rows = std::make_shared<RowStore>(count)};
    for (SQLUSMALLINT number = 1; number <= count; ++number)
        result.columns.push_back(describe(statement, number, text));
    for (SQLRETURN answer; (answer = SQLFetch(statement)) != SQL_NO_DATA;) {
        statement.check(answer);
        result.rows->beginRow();
        // Columns are read from left to right and once each, the order that many drivers demand of
        // SQLGetData.
        SQLUSMALLINT number = 0;
        for (const Column &column : result.columns)
            readValue(statement, ++number, column.type, text, *result.rows);
        result.rows->endRow();
    }
    result.rowsAffected = result.rows->rowCount();
    // Added only now, so an error in the middle of the rows leaves no half-read result in the
    // list.
    results.push_back(std::move(result));
}

} // namespace

std::vector<Result> readResults(const OdbcHandle &statement, SQLRETURN answer, OdbcText text) {
    std::vector<Result> results;
    std::optional<DatabaseError> firstError;
    do { // the first answer is "no data" when a statement changed no row
        try {
            statement.check(answer);
            readResult(statement, text, results);
        } catch (const DatabaseError &error) {
            if (!firstError)
                firstError = error;
            if (error.nativeCode <= 0) // not the server's: a time-out, a broken line
                break;
        }
    } while ((answer = SQLMoreResults(statement)) != SQL_NO_DATA);
    // The results read before and after the error are dropped with it.
    if (firstError)
        throw *firstError;
    return results;
}

} // namespace ado
