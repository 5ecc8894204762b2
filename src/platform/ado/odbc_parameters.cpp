/*
 * Brings parameter values into the form ODBC binds and takes output values back, in one of two
 * ways. For Utf8 each output marker is replaced by a declared variable that an added last SELECT
 * returns; for Utf16 outputs are bound to buffers the driver fills. The constructor settles the
 * text and the order of the values, bind must follow before the batch runs, and takeOutputs comes
 * after the results are read. The caller's parameters are held by pointer and have to live until
 * then.
 */
#include "platform/ado/odbc_parameters.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/functions/ticks.h"
#include "platform/sqlserver/syntax/lexer.h"

using namespace Qt::StringLiterals;

namespace ado {

namespace {

using namespace sqlserver;

const QString outputName = u"dadeve_output"_s;

// Without a size: the server says when a value is too long for its place.
SqlType typeOf(const Parameter &parameter) {
    // A type that isn't given is taken from the value. When that is Unknown as well, an output
    // becomes Int and an input VarCharMax.
    const Type type = parameter.type == Type::Unknown ? typeOfVariant(parameter.value).type : parameter.type;
    if (storageOf(type) == Storage::Text)
        return {isWideText(type) ? Type::NVarCharMax : Type::VarCharMax};
    if (storageOf(type) == Storage::Bytes)
        return {Type::VarBinaryMax};
    if (type == Type::Unknown)
        return {parameter.output ? Type::Int : Type::VarCharMax};
    // Numeric is sent as a double, so no precision or scale has to be declared.
    return {type == Type::Numeric ? Type::Float : type};
}

template <typename T>
QByteArray bytesOf(const T &value) {
    return {reinterpret_cast<const char *>(&value), sizeof value};
}

// The fraction counts nanoseconds: 250 ms become 250'000'000.
SQL_TIMESTAMP_STRUCT timestampOf(qint64 ticks) {
    const QDate date = dateOfTicks(ticks);
    const QTime time = timeOfTicks(ticks);
    return {SQLSMALLINT(date.year()),
            SQLUSMALLINT(date.month()),
            SQLUSMALLINT(date.day()),
            SQLUSMALLINT(time.hour()),
            SQLUSMALLINT(time.minute()),
            SQLUSMALLINT(time.second()),
            SQLUINTEGER(time.msec()) * 1'000'000};
}

struct Bound {
    QByteArray bytes;
    SQLSMALLINT clientType, serverType;
    SQLULEN size = 0;
    SQLSMALLINT scale = 0;
};

// Texts and bytes get one of two sizes, not their own: the server keeps a plan for each declaration.
Bound bound(const Value &value, Type type) {
    // A VarCharMax of 10 bytes is declared as VARCHAR with 8000, one of 9000 bytes as LONGVARCHAR
    // with 9000.
    const auto sized = [&](SQLSMALLINT clientType, SQLULEN longest, SQLSMALLINT limited,
                           SQLSMALLINT unlimited) {
        const auto length = SQLULEN(value.bytes.size());
        return Bound{value.bytes, clientType, length > longest ? unlimited : limited,
                     std::max(length, longest)};
    };
    if (type == Type::NVarCharMax)
        return sized(SQL_C_CHAR, 4000, SQL_WVARCHAR, SQL_WLONGVARCHAR);
    if (type == Type::VarCharMax)
        return sized(SQL_C_CHAR, 8000, SQL_VARCHAR, SQL_LONGVARCHAR);
    if (type == Type::VarBinaryMax)
        return sized(SQL_C_BINARY, 8000, SQL_VARBINARY, SQL_LONGVARBINARY);
    if (isMoment(type))
        return {bytesOf(timestampOf(value.integer)), SQL_C_TYPE_TIMESTAMP, SQL_TYPE_TIMESTAMP, 23, 3};
    // Money goes as decimal text so that no binary fraction rounds it: 12345 stands for 1.2345.
    if (isMoney(type))
        return {Money::fromTenThousandths(value.integer).toText().toLatin1(), SQL_C_CHAR, SQL_DECIMAL, 19, 4};
    if (storageOf(type) == Storage::Real)
        return {bytesOf(value.real), SQL_C_DOUBLE, SQL_DOUBLE};
    if (type == Type::Bit)
        return {bytesOf(SQLCHAR(value.integer)), SQL_C_BIT, SQL_BIT};
    // The buffer takes the whole stored integer whatever the type; only the declared server type
    // differs.
    return {bytesOf(value.integer), SQL_C_SBIGINT,
            SQLSMALLINT(type == Type::BigInt ? SQL_BIGINT : SQL_INTEGER)};
}

constexpr qsizetype roomForOutput = 8000;

// Oracle compares no text that is declared with more than 4000 bytes, and counts three for a letter.
Bound wide(const Bound &text) {
    // Gives 1333, and three bytes for each letter make 3999, just below the limit. Longer texts
    // are declared with their own length.
    constexpr SQLULEN longestCompared = 4000 / 3;
    const QString letters = QString::fromUtf8(text.bytes);
    const bool isLong = text.serverType == SQL_LONGVARCHAR || text.serverType == SQL_WLONGVARCHAR;
    return {{reinterpret_cast<const char *>(letters.utf16()), letters.size() * 2},
            SQL_C_WCHAR,
            SQLSMALLINT(isLong ? SQL_LONGVARCHAR : SQL_VARCHAR),
            std::max(SQLULEN(letters.size()), longestCompared)};
}

Value valueAt(const RowStore &rows, int column, Type type) {
    if (rows.isNull(0, column))
        return Value::null();
    switch (storageOf(type)) {
    case Storage::Integer:
        return Value::ofInteger(rows.integer(0, column));
    case Storage::Real:
        return Value::ofReal(rows.real(0, column));
    case Storage::Text:
        return Value::ofText(rows.bytes(0, column).toByteArray());
    default:
        return Value::ofBytes(rows.bytes(0, column).toByteArray());
    }
}

} // namespace

OdbcParameters::OdbcParameters(const QString &batch, std::span<Parameter> parameters, OdbcText form)
    : form(form), text(batch) {
    if (form == OdbcText::Utf8 && std::ranges::count(parameters, true, &Parameter::output))
        declareOutputs(parameters);
    // The outputs' markers now stand in the DECLARE at the front, so their values go first.
    // Without a rewritten text this list is empty and the given order stays.
    sent = outputs;
    for (Parameter &parameter : parameters)
        if (std::ranges::find(outputs, &parameter) == outputs.end())
            sent.push_back(&parameter);
}

void OdbcParameters::declareOutputs(std::span<Parameter> parameters) {
    QString body;
    QStringList declarations, selected;
    size_t marker = 0;
    qsizetype copied = 0;
    // The marker counts inputs too, because it is the index into parameters.
    for (const syntax::Token &token : syntax::tokenize(text)) {
        if (!token.is("?") || marker++ >= parameters.size() || !parameters[marker - 1].output)
            continue;
        // For "EXEC P ?, ? OUTPUT" with the second as output, the DECLARE sets @dadeve_output0
        // from a "?" of its own, the call reads "EXEC P ?, @dadeve_output0 OUTPUT", and a SELECT
        // of the variable ends the batch.
        const QString name = outputName + QString::number(outputs.size());
        outputs.push_back(&parameters[marker - 1]);
        declarations += u"@%1 %2 = ?"_s.arg(name, declarationOf(typeOf(*outputs.back())));
        selected += u"@%1 AS %1"_s.arg(name);
        body += text.sliced(copied, token.begin - copied) + u" @"_s + name + u' ';
        copied = token.end();
    }
    if (!outputs.empty())
        text = u"DECLARE "_s + declarations.join(u", "_s) + u"; "_s + body + text.sliced(copied) +
               u"\n;SELECT "_s + selected.join(u", "_s);
}

void OdbcParameters::bind(const OdbcHandle &statement) {
    SQLUSMALLINT number = 0;
    for (const Parameter *parameter : sent) {
        const SqlType type = typeOf(*parameter);
        const Value value = fromVariant(parameter->value, type, {});
        Bound as = bound(value, type.type);
        // Money is bound as characters as well, but it has to stay a DECIMAL, which wide would
        // declare as VARCHAR.
        if (form == OdbcText::Utf16 && as.clientType == SQL_C_CHAR && !isMoney(type.type))
            as = wide(as);
        const bool isPicture = parameter->type == Type::Image || parameter->type == Type::VarBinaryMax;
        if (form == OdbcText::Utf16 && isPicture) // DB2 takes none as plain bytes, however short
            as.serverType = SQL_LONGVARBINARY;
        // In the Utf8 form an output's value only initializes its variable, so it is bound as an
        // input.
        const bool isOutput = form == OdbcText::Utf16 && parameter->output;
        if (isOutput) {
            // The driver writes into this buffer, so it needs room for an answer longer than the
            // value sent.
            as.bytes.resize(std::max<qsizetype>(as.bytes.size(), roomForOutput));
            as.size = std::max(as.size, SQLULEN(as.bytes.size()));
        }
        // ODBC keeps the addresses of bytes and length until the batch runs, so neither may move
        // once bound.
        Buffer &buffer = buffers.emplace_back(
            Buffer{as.bytes, value.isNull() ? SQL_NULL_DATA : SQLLEN(as.bytes.size()), as.clientType});
        statement.check(SQLBindParameter(statement, ++number, isOutput ? SQL_PARAM_OUTPUT : SQL_PARAM_INPUT,
                                         as.clientType, as.serverType, as.size, as.scale, buffer.bytes.data(),
                                         buffer.bytes.size(), &buffer.length));
    }
}

void OdbcParameters::takeBoundOutputs() const {
    for (size_t place = 0; place < sent.size(); ++place) {
        Parameter &parameter = *sent[place];
        // For an output the driver has replaced length by that of the answer. A text cut short can
        // report more than the buffer holds, hence the smaller of both below, halved to get UTF-16
        // units.
        const auto &[bytes, length, clientType] = buffers[place];
        if (!parameter.output)
            continue;
        if (length == SQL_NULL_DATA)
            parameter.value = {};
        else if (clientType == SQL_C_WCHAR)
            parameter.value = QString::fromUtf16(reinterpret_cast<const char16_t *>(bytes.constData()),
                                                 std::min<qsizetype>(length, bytes.size()) / 2);
        else if (clientType == SQL_C_SBIGINT)
            parameter.value = *reinterpret_cast<const qint64 *>(bytes.constData());
        else if (clientType == SQL_C_DOUBLE)
            parameter.value = *reinterpret_cast<const double *>(bytes.constData());
        else
            throw DatabaseError(u"A procedure gives back numbers and texts only"_s);
    }
}

// A batch that leaves by RETURN never comes to its last SELECT.
void OdbcParameters::takeOutputs(std::vector<Result> &results) const {
    if (form == OdbcText::Utf16)
        return takeBoundOutputs();
    // Number and name of the columns tell the added SELECT from rows of the batch's own.
    if (outputs.empty() || results.empty() || results.back().columns.size() != std::ssize(outputs) ||
        !results.back().columns.front().name.startsWith(outputName))
        return;
    const Result &last = results.back();
    for (size_t column = 0; column < outputs.size(); ++column) {
        const Type type = last.columns[column].type;
        outputs[column]->value = toVariant(valueAt(*last.rows, int(column), type), {type});
    }
    // Left in place, it would pass for a row set of the batch.
    results.pop_back();
}

} // namespace ado
