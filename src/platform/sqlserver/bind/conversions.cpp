/*
 * Decides how a value of one SQL type becomes another, and which type several values share. cast()
 * tries the cheapest way first: only a new label when the value fits as it is, then arithmetic in
 * SQLite or, for a constant, the result worked out now, and last a call at run time. converted()
 * adds the refusals of implicit conversion, and fitted() is the variant for a column of limited
 * size. comparable() builds on commonType() and converted() to give operands that SQLite can
 * compare directly.
 */
#include "platform/sqlserver/bind/conversions.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/functions/convert.h"
#include "platform/system/exception.h"
#include "platform/system/money.h"
#include "platform/system/nearest_letters.h"

#include <algorithm>

namespace sqlserver {

using namespace bound;
using ado::Type;

namespace {

bool isFixed(Type type) { return type == Type::Char || type == Type::NChar || type == Type::Binary; }
bool isSized(Type type) { return isText(type) || isBinary(type); }
int precedence(Type type) { return factsOf(type).precedence; }

// Whether every value of the one type lies in the other just as it is.
bool staysAsItIs(const SqlType &from, const SqlType &to) {
    if (from.type == Type::Unknown || (from == to && !(isFixed(to.type) && isUnlimited(to))))
        return true;
    if (isSized(to.type)) {
        if (ado::storageOf(from.type) != ado::storageOf(to.type) ||
            (isWideText(from.type) && !isWideText(to.type)))
            return false;
        // Shorter values need filling up: CHAR(5) to CHAR(10) is a conversion, and so is
        // VARCHAR(10) to CHAR(10).
        if (isFixed(to.type))
            return isFixed(from.type) && from.size == to.size;
        return isUnlimited(to) || (!isUnlimited(from) && from.size <= to.size);
    }
    // Digits before and after the point must both fit: NUMERIC(10, 2) lies in NUMERIC(12, 4), with
    // 8 whole digits on either side, but not in NUMERIC(11, 4), which has 7.
    if (from.type == Type::Numeric && to.type == Type::Numeric)
        return from.scale <= to.scale && from.size - from.scale <= to.size - to.scale;
    // Within a family a type lies in those of higher precedence, such as INT in BIGINT. A date is
    // no target here, since the time of day would have to go.
    const bool oneFamily = (isWhole(from.type) && isWhole(to.type)) ||
                           (isMoney(from.type) && isMoney(to.type)) ||
                           (isMoment(from.type) && isMoment(to.type) && to != dateType) ||
                           (ado::storageOf(from.type) == ado::Storage::Real && to.type == Type::Float);
    return oneFamily && precedence(from.type) <= precedence(to.type);
}

// converted() and fitted() ask this; cast() by itself doesn't, so an explicit CAST may do what is
// refused here.
void refuseImplicit(const SqlType &from, const SqlType &to) {
    const bool momentToNumber = isMoment(from.type) && !isMoment(to.type) && !isText(to.type);
    const bool textToBytes = isText(from.type) && isBinary(to.type) && to.type != Type::Image;
    if (momentToNumber || textToBytes)
        fail(Error::ImplicitConversion, {nameOf(from), nameOf(to)});
}

bool isWholeLiteral(const Expression &value) {
    return value.kind == Kind::Constant && value.type.type == Type::Numeric && value.type.scale == 0 &&
           !value.word.isEmpty();
}

// Null when the conversion fails: that is an error only if a row ever needs the value.
ExpressionPtr folded(const Expression &value, const SqlType &to, int style, const Settings &settings) {
    if (value.constant.isNull())
        return constant({}, to);
    // A double would lose the last digits of a long literal.
    const bool byDigits = value.type.type == Type::Numeric && !value.word.isEmpty() &&
                          (isMoney(to.type) || (to.type == Type::BigInt && value.type.scale == 0));
    try {
        return constant(byDigits ? convert(Value::ofText(value.word), {Type::VarChar}, to, style, settings)
                                 : convert(value.constant, value.type, to, style, settings),
                        to);
    } catch (const DatabaseError &) {
        return nullptr;
    }
}

// What SQLite computes by itself, without a call; null for the rest.
ExpressionPtr convertedNatively(const ExpressionPtr &value, const SqlType &to) {
    const Type from = value->type.type;
    // Money is kept as a whole number of units, Money::scale to one. BIGINT is left to the call,
    // as the product could exceed 64 bits.
    if (isWhole(from) && from != Type::BigInt && to.type == Type::Money)
        return infix("*", to, {value, integer(Money::scale)});
    // INT counts as NUMERIC(10): it goes into NUMERIC(12, 2) directly, but NUMERIC(10, 2) has room
    // for 8 whole digits and needs the call. Types that are no numbers count as NUMERIC(1) and may
    // pass here; they end in the null at the bottom.
    const bool fitsNumeric = to.type == Type::Numeric && staysAsItIs(asNumeric(*value), to);
    if (to.type != Type::Float && !fitsNumeric)
        return nullptr;
    if (isWhole(from))
        return make({.kind = Kind::Cast, .type = to, .word = "REAL", .operands = {value}});
    // The divisor is a real, because SQLite drops the fraction when it divides two integers.
    if (isMoney(from))
        return infix("/", to, {value, constant(Value::ofReal(Money::scale), to)});
    return nullptr;
}

ExpressionPtr conversionCall(const char *function, const ExpressionPtr &value, const SqlType &to,
                             const ExpressionPtr &style) {
    Expressions arguments{value, integer(typeNumber(value->type)), integer(int(to.type)), integer(to.size),
                          integer(to.scale)};
    if (style)
        arguments.push_back(style);
    return make({.kind = Kind::Call,
                 .type = to,
                 .word = function,
                 .operands = std::move(arguments),
                 .nullable = value->nullable});
}

bool isNarrowText(const SqlType &type) { return isText(type.type) && !isWideText(type.type); }

// A literal in other letters; anything else stays.
ExpressionPtr spelledBy(QString (*spell)(const QString &), const ExpressionPtr &value) {
    if (value->kind != Kind::Constant || value->constant.kind != Value::Kind::Text)
        return value;
    return constant(Value::ofText(spell(QString::fromUtf8(value->constant.bytes)).toUtf8()), value->type);
}

} // namespace

QString nameOf(const SqlType &type) { return QString::fromUtf16(factsOf(definite(type).type).name); }

SqlType definite(const SqlType &type) { return type.type == Type::Unknown ? SqlType{Type::Int} : type; }

SqlType asNumeric(const Expression &value) {
    switch (value.type.type) {
    case Type::Numeric:
        return value.type;
    case Type::Bit:
        return {Type::Numeric, 1};
    case Type::TinyInt:
        return {Type::Numeric, 3};
    case Type::SmallInt:
        return {Type::Numeric, 5};
    case Type::Int:
        // A literal takes as many digits as it has: 42 is NUMERIC(2), and -7 is NUMERIC(1) since
        // the sign isn't counted.
        if (value.kind == Kind::Constant)
            return {Type::Numeric, int(QByteArray::number(std::abs(value.constant.integer)).size())};
        return {Type::Numeric, 10};
    case Type::BigInt:
        return {Type::Numeric, 19};
    case Type::SmallMoney:
        return {Type::Numeric, 10, 4};
    case Type::Money:
        return {Type::Numeric, 19, 4};
    default:
        // A bare NULL lands here; the narrowest type keeps it from widening what commonType()
        // finds.
        return {Type::Numeric, 1};
    }
}

SqlType varying(Type like, int size) {
    if (isBinary(like))
        return {size > 0 ? Type::VarBinary : Type::VarBinaryMax, size};
    if (isWideText(like))
        return {size > 0 ? Type::NVarChar : Type::NVarCharMax, size};
    return {size > 0 ? Type::VarChar : Type::VarCharMax, size};
}

SqlType commonType(const Expressions &values) {
    SqlType common;
    for (const ExpressionPtr &value : values)
        if (precedence(value->type.type) > precedence(common.type) ||
            (common == dateType && isMoment(value->type.type)))
            common = value->type;
    if (common.type != Type::Numeric && !isSized(common.type))
        return common;

    const SqlType winner = common;
    bool fixed = true, wide = false;
    for (const ExpressionPtr &value : values) {
        const SqlType type = winner.type == Type::Numeric ? asNumeric(*value) : value->type;
        if (winner.type == Type::Numeric) {
            // Whole digits come before decimals: NUMERIC(10, 2) with NUMERIC(8, 5) needs 8 and 5,
            // so NUMERIC(13, 5). If both don't fit into mostDigits, the scale is cut.
            const int whole = std::max(common.size - common.scale, type.size - type.scale);
            common.scale = std::min(std::max(common.scale, type.scale), mostDigits - whole);
            common.size = whole + common.scale;
        } else if (type.type != Type::Unknown) {
            common.size = isUnlimited(common) || isUnlimited(type) ? 0 : std::max(common.size, type.size);
            fixed = fixed && isFixed(type.type);
            wide = wide || isWideText(type.type);
        }
    }
    const bool largeObject =
        winner.type == Type::Text || winner.type == Type::NText || winner.type == Type::Image;
    // CHAR(3) with CHAR(5) stays CHAR(5); with VARCHAR(5) it becomes VARCHAR(5), as one varying
    // type is enough to clear `fixed`.
    if (winner.type == Type::Numeric || fixed || (largeObject && wide == isWideText(winner.type)))
        return common;
    return varying(wide ? Type::NVarChar : winner.type, common.size);
}

ExpressionPtr cast(const ExpressionPtr &value, const SqlType &to, const ExpressionPtr &style,
                   const Settings &settings) {
    if (staysAsItIs(value->type, to))
        return retyped(value, to);
    ExpressionPtr result;
    // A constant is worked out here unless its style is known only at run time. When neither way
    // gives a result, the call does the work.
    if (value->kind != Kind::Constant)
        result = convertedNatively(value, to);
    else if (!style || style->kind == Kind::Constant)
        result = folded(*value, to, style ? int(style->constant.integer) : 0, settings);
    return result ? result : conversionCall("convert", value, to, style);
}

ExpressionPtr converted(const ExpressionPtr &value, const SqlType &to, const Settings &settings) {
    refuseImplicit(value->type, to);
    return cast(value, to, nullptr, settings);
}

ExpressionPtr fitted(const ExpressionPtr &given, const SqlType &to, const Settings &settings) {
    const ExpressionPtr value = isNarrowText(to) ? spelledBy(nearestInCodePage1250, given) : given;
    const SqlType &from = value->type;
    // The bytes are UTF-8, at least as many as the letters, so the test errs towards the call: two
    // letters of two bytes each fail it for VARCHAR(3) although they fit.
    const bool surelyFits = !isSized(to.type) || isUnlimited(to) || from.type == Type::Unknown ||
                            (ado::storageOf(from.type) == ado::storageOf(to.type) &&
                             value->kind == Kind::Constant && value->constant.bytes.size() <= to.size);
    // The size of a computed text is only what the server would announce; that of a column is certain.
    if (surelyFits || (value->stored && staysAsItIs(from, to)))
        return converted(value, to, settings);
    // conversionCall() bypasses converted(), so the refusal has to be asked for here.
    refuseImplicit(from, to);
    // As it was given: what is too long only by its spelling is cut.
    return conversionCall("convert_column", given, to, nullptr);
}

// Weaker than staysAsItIs(): the length and width of text don't matter, so VARCHAR(5) and
// NVARCHAR(20) compare without a conversion. Money beside a FLOAT does need one, as it is kept in
// units.
bool comparesAs(const SqlType &type, const SqlType &common) {
    if (isSized(common.type))
        return ado::storageOf(type.type) == ado::storageOf(common.type);
    if (common.type == Type::Float || common.type == Type::Numeric)
        return isWhole(type.type) || ado::storageOf(type.type) == ado::Storage::Real;
    return staysAsItIs(type, common);
}

// Literals change only beside a column or computed value of narrow text; literals among themselves
// are compared as written.
void spellAsStored(Expressions &values) {
    const bool isNarrow = std::ranges::any_of(
        values, [](auto &value) { return value->kind != Kind::Constant && isNarrowText(value->type); });
    if (isNarrow)
        for (ExpressionPtr &value : values)
            value = spelledBy(nearestLetters, value);
}

Expressions comparable(Expressions values, const Settings &settings) {
    const SqlType common = commonType(values);
    const SqlType filledUp{Type::Binary, common.size}; // zero bytes at the end don't count
    const bool fillsUp = std::ranges::any_of(values, [&](auto &value) { return value->type == filledUp; });
    for (ExpressionPtr &value : values) {
        // Other sized types are converted without a length, so nothing is cut before it is
        // compared. A whole literal typed NUMERIC becomes a BIGINT if it fits, which keeps digits
        // that a double would lose.
        if (fillsUp && isBinary(common.type))
            value = converted(value, filledUp, settings);
        else if (!comparesAs(value->type, common))
            value = converted(value, isSized(common.type) ? varying(common.type, 0) : common, settings);
        else if (isWholeLiteral(*value))
            if (ExpressionPtr whole = folded(*value, {Type::BigInt}, 0, settings))
                value = std::move(whole);
    }
    spellAsStored(values);
    const bool chosen =
        std::ranges::any_of(values, [](auto &value) { return value->kind == Kind::Collated; });
    // In SQLite an explicit COLLATE on either operand counts, the left one first. So the default
    // goes on the first value alone, and not at all where a collation was chosen, which it could
    // override. `values` must not be empty.
    if (!chosen)
        values.front() = collated(values.front());
    return values;
}

ExpressionPtr collated(const ExpressionPtr &value) {
    if (!isText(value->type.type) || value->stored || value->kind == Kind::Collated)
        return value;
    return make({.kind = Kind::Collated,
                 .type = value->type,
                 .word = "PL",
                 .operands = {value},
                 .nullable = value->nullable});
}

} // namespace sqlserver
