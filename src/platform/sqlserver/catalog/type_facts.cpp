/*
 * Turns written type names into SqlType values and back, and answers questions about their length,
 * precision and scale. One constant table, indexed by ado::Type, feeds both directions. A
 * declaration goes through typeNamed, which knows the synonyms, and then declaredType applies the
 * size rules; sizes out of range and unknown names throw.
 */
#include "platform/sqlserver/catalog/type_facts.h"

#include "platform/sqlserver/errors.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

using enum ado::Type;

// In the order of ado::Type.
constexpr TypeFacts types[] = {
    {Unknown, u"NULL", 0, 0, 0, 0},
    {Bit, u"bit", 104, 104, 1, 13},
    {TinyInt, u"tinyint", 48, 48, 1, 14},
    {SmallInt, u"smallint", 52, 52, 2, 15},
    {Int, u"int", 56, 56, 4, 16},
    {BigInt, u"bigint", 127, 127, 8, 17},
    {Real, u"real", 59, 59, 4, 21},
    {Float, u"float", 62, 62, 8, 22},
    {Numeric, u"numeric", 108, 108, 0, 20},
    {SmallMoney, u"smallmoney", 122, 122, 4, 18},
    {Money, u"money", 60, 60, 8, 19},
    {SmallDateTime, u"smalldatetime", 58, 58, 4, 23},
    {DateTime, u"datetime", 61, 61, 8, 24},
    {Char, u"char", 175, 175, 0, 4},
    {VarChar, u"varchar", 167, 167, 0, 5},
    {NChar, u"nchar", 239, 239, 0, 7},
    {NVarChar, u"nvarchar", 231, 231, 0, 8},
    {Text, u"text", 35, 35, 16, 11},
    {NText, u"ntext", 99, 99, 16, 12},
    {NVarCharMax, u"nvarchar", 231, 231, -1, 9},
    {VarCharMax, u"varchar", 167, 167, -1, 6},
    {Binary, u"binary", 173, 173, 0, 1},
    {VarBinary, u"varbinary", 165, 165, 0, 2},
    {VarBinaryMax, u"varbinary", 165, 165, -1, 3},
    {Image, u"image", 34, 34, 16, 10},
};
// factsOf uses the enum value as the index, so the build stops when rows are out of order or their
// number is not Image + 1.
static_assert(std::ranges::is_sorted(types, {}, &TypeFacts::type) && std::size(types) == size_t(Image) + 1);

struct Synonym {
    const char16_t *name;
    SqlType type;
};
// A synonym may bring its size with it: sysname is nvarchar(128), and declaredType then ignores a
// written size.
constexpr Synonym synonyms[] = {
    {u"character", {Char}}, {u"date", dateType},           {u"datetime2", {DateTime}},
    {u"dec", {Numeric}},    {u"decimal", {Numeric}},       {u"double precision", {Float}},
    {u"integer", {Int}},    {u"sysname", {NVarChar, 128}},
};

constexpr int largestRowValue = 8000; // bytes; beyond that a type must be "max"
constexpr int largestPrecision = 38, usualPrecision = 18;
constexpr int bitsOfReal = 24; // float(24) and less is a real

SqlType typeNamed(const QString &name) {
    const auto isMeant = [&](const auto &row) { return name.compare(row.name, Qt::CaseInsensitive) == 0; };
    if (const auto *synonym = std::ranges::find_if(synonyms, isMeant); synonym != std::end(synonyms))
        return synonym->type;
    // varchar, nvarchar and varbinary have two rows each under one name. The search takes the
    // first, the limited one, so that row must stay before its max row; unlimited makes the
    // exchange.
    const auto facts = std::ranges::find_if(allTypes(), isMeant);
    if (facts == allTypes().end())
        fail(Error::NoSuchType, {u"#1"_s, name});
    return {.type = facts->type};
}

SqlType unlimited(ado::Type type, const QString &name) {
    switch (type) {
    case VarChar:
        return {.type = VarCharMax};
    case NVarChar:
        return {.type = NVarCharMax};
    case VarBinary:
        return {.type = VarBinaryMax};
    default:
        fail(Error::NoSuchType, {u"#1"_s, name + u"(max)"_s});
    }
}

} // namespace

// Leaves out the row of Unknown, so "NULL" cannot be declared as a type.
std::span<const TypeFacts> allTypes() { return std::span(types).subspan(1); }
const TypeFacts &factsOf(ado::Type type) { return types[size_t(type)]; }

// The order of the tests matters: float(24) must become a real before the next test returns every
// type of fixed length without its size, as it does float(53).
SqlType declaredType(const QString &name, int size, int scale, int defaultSize) {
    const SqlType named = typeNamed(name);
    if (size < 0)
        return unlimited(named.type, name);
    if (named.type == Float && size > 0 && size <= bitsOfReal)
        return {.type = Real};
    if (factsOf(named.type).bytes != 0 || named.size != 0)
        return named;

    const bool numeric = named.type == Numeric;
    // 38 digits for numeric, 8000 characters for varchar, 4000 for nvarchar at two bytes each.
    const int largest = numeric ? largestPrecision : largestRowValue / (isWideText(named.type) ? 2 : 1);
    if (size > largest)
        fail(Error::TypeTooLarge, {QString::number(size), name, QString::number(largest)});
    if (!numeric)
        return {.type = named.type, .size = size > 0 ? size : defaultSize};
    // Without a size, decimal passes with scale 0 and becomes numeric(18,0); decimal(5,6) fails.
    if (scale > size)
        fail(Error::ScaleAbovePrecision);
    return {.type = Numeric, .size = size > 0 ? size : usualPrecision, .scale = scale};
}

// dateType is asked for first, because its ado::Type alone would give "datetime".
QString declarationOf(const SqlType &type) {
    if (type == dateType)
        return u"date"_s;
    const TypeFacts &facts = factsOf(type.type);
    const QString name = QString::fromUtf16(facts.name);
    if (type.type == Numeric)
        return u"%1(%2,%3)"_s.arg(name).arg(type.size).arg(type.scale);
    if (facts.bytes < 0)
        return name + u"(max)"_s;
    return facts.bytes == 0 && type.size > 0 ? u"%1(%2)"_s.arg(name).arg(type.size) : name;
}

bool isWideText(ado::Type type) {
    return type == NChar || type == NVarChar || type == NText || type == NVarCharMax;
}
// Relies on bit, tinyint, smallint, int and bigint being neighbours in ado::Type.
bool isWhole(ado::Type type) { return type >= Bit && type <= BigInt; }

// numeric grows in steps with its precision: numeric(18,2) takes 9 bytes, numeric(20,2) takes 13.
// nvarchar(30) gives 60.
int byteLength(const SqlType &type) {
    if (type.type == Numeric)
        return type.size <= 9 ? 5 : type.size <= 19 ? 9 : type.size <= 28 ? 13 : 17;
    const int bytes = factsOf(type.type).bytes;
    return bytes != 0 ? bytes : type.size * (isWideText(type.type) ? 2 : 1);
}

// A date has the type DateTime and so reports 23; a numeric reports its own size.
int precisionOf(const SqlType &type) {
    constexpr std::pair<ado::Type, int> precisions[] = {
        {Bit, 1},    {TinyInt, 3},     {SmallInt, 5}, {Int, 10},           {BigInt, 19},  {Real, 24},
        {Float, 53}, {SmallMoney, 10}, {Money, 19},   {SmallDateTime, 16}, {DateTime, 23}};
    for (const auto &[one, precision] : precisions)
        if (one == type.type)
            return precision;
    return type.type == Numeric ? type.size : 0;
}

// Money and datetime carry no scale in SqlType, so theirs are fixed here.
int scaleOf(const SqlType &type) {
    return isMoney(type.type) ? 4 : type.type == ado::Type::DateTime ? 3 : type.scale;
}

} // namespace sqlserver
