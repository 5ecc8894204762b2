/*
 * Carries values from one server type to another and between the client's variants and the stored
 * form. A NULL is passed through first, and result() then picks the family of conversion by how
 * the target type is stored. A client value is put into stored form together with the type that
 * describes it exactly, and from there takes the same way as a server value. toVariant() goes back
 * and needs the type, because money, moments, bits and whole numbers all lie as plain integers.
 */
#include "platform/sqlserver/functions/convert.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/conversion.h"
#include "platform/system/variant.h"

#include <utility>

namespace sqlserver {

namespace {

using ado::Type;

QString nameOf(const SqlType &type) { return QString::fromUtf16(factsOf(type.type).name); }

// Must stay in step with typeOfVariant(): the conversion reads the integer by that type. Money of
// 1.5 is stored as 15000 and would be taken for the number 15000 if the type said Int.
Value storedForm(const Variant &value) {
    if (value.holds<bool>() || value.holds<qint64>())
        return Value::ofInteger(value.toInt64());
    if (value.holds<double>())
        return Value::ofReal(value.as<double>());
    if (value.holds<Money>())
        return Value::ofInteger(value.as<Money>().tenThousandths());
    if (value.holds<DateTimeValue>())
        return Value::ofInteger(toServerTicks(value.toDateTime()));
    if (value.holds<QString>())
        return Value::ofText(value.as<QString>().toUtf8());
    return Value::ofBytes(value.toBytes());
}

} // namespace

Value Conversion::result() const {
    if (to.type == Type::Unknown)
        return value;
    switch (ado::storageOf(to.type)) {
    case ado::Storage::Text:
        return Value::ofText(toText());
    case ado::Storage::Bytes:
        return Value::ofBytes(toBytes());
    case ado::Storage::Real:
        // Numeric shares the storage of the floating types but has its own precision and scale to
        // be rounded to and checked against.
        return Value::ofReal(to.type == Type::Numeric ? toNumeric() : toReal());
    case ado::Storage::Integer:
        break;
    }
    if (isMoney(to.type))
        return Value::ofInteger(toMoney());
    if (isMoment(to.type))
        return Value::ofInteger(toMoment());
    return Value::ofInteger(to.type == Type::Bit ? toBit() : toWhole());
}

void Conversion::failWithTypes(Error error) const { fail(error, {nameOf(from), nameOf(to)}); }

void Conversion::failWithText(Error error) const {
    fail(error, {nameOf(from), QString::fromUtf8(value.bytes), nameOf(to)});
}

Value convert(const Value &value, const SqlType &from, const SqlType &to, int style,
              const Settings &settings) {
    // The members of Conversion take it for granted that the value is not NULL, so the test has to
    // come before one is built.
    return value.isNull() ? value : Conversion{value, from, to, style, settings}.result();
}

Value convertForColumn(const Value &value, const SqlType &from, const SqlType &to, const Settings &settings) {
    return value.isNull() ? value : Conversion{value, from, to, 0, settings, true}.result();
}

SqlType typeOfVariant(const Variant &value) {
    if (value.isNull())
        return {};
    if (value.holds<bool>())
        return {.type = Type::Bit};
    // 2147483647 is still an Int, 2147483648 a BigInt. The choice also decides how many bytes the
    // number yields when it is converted to binary.
    if (value.holds<qint64>())
        return {.type = std::in_range<qint32>(value.as<qint64>()) ? Type::Int : Type::BigInt};
    if (value.holds<double>())
        return {.type = Type::Float};
    if (value.holds<Money>())
        return {.type = Type::Money};
    if (value.holds<DateTimeValue>())
        return {.type = Type::DateTime};
    return {.type = value.holds<QString>() ? Type::NVarCharMax : Type::VarBinaryMax};
}

// A plain number meant for a moment is wrapped as a client date and sent through once more; the
// second time it is no longer a number, so the recursion ends there.
Value fromVariant(const Variant &value, const SqlType &type, const Settings &settings) {
    if (value.isNull())
        return {};
    // The client counts days from another zero than the server.
    if (isMoment(type.type) && (value.holds<double>() || value.holds<qint64>()))
        return fromVariant(Variant::dateTime(value.toDouble()), type, settings);
    return convert(storedForm(value), typeOfVariant(value), type, 0, settings);
}

Variant toVariant(const Value &value, const SqlType &type) {
    switch (value.kind) {
    case Value::Kind::Null:
        return {};
    case Value::Kind::Real:
        return value.real;
    case Value::Kind::Text:
        return QString::fromUtf8(value.bytes);
    case Value::Kind::Bytes:
        return value.bytes;
    case Value::Kind::Integer:
        break;
    }
    if (isMoney(type.type))
        return Money::fromTenThousandths(value.integer);
    if (isMoment(type.type))
        return Variant::dateTime(fromServerTicks(value.integer));
    // A real column can hand back an integer, such as 2 for 2.0; the client still gets a double.
    if (ado::storageOf(type.type) == ado::Storage::Real)
        return double(value.integer);
    return type.type == Type::Bit ? Variant(value.integer != 0) : Variant(value.integer);
}

} // namespace sqlserver
