/*
 * Converts values to texts and to bytes. Both ways have two steps: the source is spelled out in
 * full, by a method for its kind, and the outcome is then cut or filled up to the target's size.
 * Texts are kept as UTF-8, but their bytes are those of code page 1250 for narrow types and
 * little-endian UTF-16 for wide ones. The style chooses hexadecimal digits between texts and
 * bytes, and the spelling of moments and numbers elsewhere. For a column, losing anything but
 * filling is an error.
 */
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/conversion.h"
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/sqlserver/functions/number_text.h"
#include "platform/sqlserver/functions/ticks.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/nearest_letters.h"

#include <QtEndian>

#include <algorithm>
#include <bit>

namespace sqlserver {

using ado::Type;
using Kind = Value::Kind;

namespace {

constexpr int hexWithPrefix = 1, hexWithoutPrefix = 2; // styles between bytes and texts
constexpr int usualDateStyle = 23;

bool isAscii(QByteArrayView text) {
    return std::ranges::all_of(text, [](char c) { return quint8(c) < 0x80; });
}

// Cuts a text or bytes to the size, or fills them up to it. To lose nothing but filling is no loss.
template <typename Text, typename Character>
void fit(Text &text, const SqlType &type, Character filling, bool refuseLoss) {
    // No size means no limit, and a type with a fixed number of bytes has no length of its own to
    // fit.
    if (type.size <= 0 || factsOf(type.type).bytes != 0)
        return;
    const bool fixed = type.type == Type::Char || type.type == Type::NChar || type.type == Type::Binary;
    if (text.size() <= type.size) {
        if (fixed)
            text = text.leftJustified(type.size, filling);
        return;
    }
    // Counts the filling in the part to be cut. "ab" with three blanks fits size 2, as all three
    // lost characters are blanks; "ab c" is refused.
    if (refuseLoss && text.sliced(type.size).count(filling) != text.size() - type.size)
        fail(Error::Truncated);
    text.truncate(type.size);
}

} // namespace

QByteArray Conversion::toText() const {
    if (value.kind == Kind::Text)
        return fittedText(value.bytes);
    if (value.kind == Kind::Bytes)
        return fittedText(textOfBytes());
    if (isMoment(from.type))
        return fittedText(momentText(value.integer, from == dateType && style == 0 ? usualDateStyle : style));

    // A number is never cut short.
    const QByteArray text = textOfNumber();
    if (to.size <= 0 || text.size() <= to.size)
        return fittedText(text);
    // 12345 becomes "*" in a varchar(3), but is an error in an nvarchar(3). Bigints and numbers
    // with decimals are errors in both.
    if (!isWhole(from.type) || from.type == Type::BigInt || isWideText(to.type))
        failOverflow(to.type);
    return fittedText("*");
}

QByteArray Conversion::fittedText(QByteArray text) const {
    // In ASCII one byte is one character, so the size can be applied without decoding. Other texts
    // must be measured in UTF-16 units, or a letter of two bytes would count twice or be cut in
    // half.
    if (isAscii(text)) {
        fit(text, to, ' ', intoColumn);
        return text;
    }
    QString characters = QString::fromUtf8(text);
    // Measured before letters are replaced: a text that outgrows the size only through replacement
    // is cut without an error. With size 0 this is true as well, but fit() returns before looking
    // at it.
    const bool isTooLong = characters.size() > to.size; // not only by its spelling
    if (!isWideText(to.type))
        characters = nearestInCodePage1250(characters);
    fit(characters, to, u' ', intoColumn && isTooLong);
    return characters.toUtf8();
}

QByteArray Conversion::textOfNumber() const {
    if (from.type == Type::Numeric && from.size > 0)
        return numericText(number(), from.scale);
    // Fifteen digits hide the noise of the double: 0.1 + 0.2 is written as 0.3.
    if (from.type == Type::Numeric) // of unknown scale
        return QByteArray::number(number(), 'g', 15);
    // The source type is asked too, because a float can arrive as an integer and must still be
    // spelled as a real.
    if (value.kind == Kind::Real || from.type == Type::Float || from.type == Type::Real)
        return realText(number(), style);
    return isMoney(from.type) ? moneyText(value.integer, style) : QByteArray::number(value.integer);
}

QByteArray Conversion::textOfBytes() const {
    // The bytes DE AD give "0xDEAD" with the prefix and "DEAD" without. Only the digits are put in
    // capitals; the x stays small.
    if (style == hexWithPrefix || style == hexWithoutPrefix)
        return (style == hexWithPrefix ? "0x" : "") + value.bytes.toHex().toUpper();
    if (!isWideText(to.type))
        return fromCodePage1250(value.bytes).toUtf8();
    // An odd last byte gets a zero as its upper half instead of being lost: 41 00 42 is read as
    // "AB".
    const QByteArray even = value.bytes.leftJustified((value.bytes.size() + 1) / 2 * 2, '\0');
    QString text(even.size() / 2, Qt::Uninitialized);
    qFromLittleEndian<quint16>(even.constData(), text.size(), text.data());
    return text.toUtf8();
}

QByteArray Conversion::toBytes() const {
    QByteArray bytes = value.kind == Kind::Bytes  ? value.bytes
                       : value.kind == Kind::Text ? bytesOfText()
                                                  : bytesOfNumber();
    // A number comes already fitted on its left side, so this changes only what was made from
    // texts and bytes.
    fit(bytes, to, '\0', intoColumn);
    return bytes;
}

QByteArray Conversion::bytesOfText() const {
    if (style == hexWithPrefix || style == hexWithoutPrefix) {
        const QByteArray prefix = style == hexWithPrefix ? "0x" : "", text = value.bytes.toLower();
        const QByteArray bytes = QByteArray::fromHex(text.mid(prefix.size()));
        // fromHex() skips what is not a digit, so the bytes are spelled out again and compared.
        // This refuses foreign characters, a missing prefix and an odd number of digits: "0x1"
        // would come back as "0x01".
        if (prefix + bytes.toHex() != text)
            failWithTypes(Error::CannotConvertType);
        return bytes;
    }
    const QString text = QString::fromUtf8(value.bytes);
    if (!isWideText(from.type))
        return toCodePage1250(text);
    QByteArray bytes(text.size() * 2, Qt::Uninitialized);
    qToLittleEndian<quint16>(text.constData(), text.size(), bytes.data());
    return bytes;
}

// The highest byte first; unlike a text, a number is cut and filled up on the left.
QByteArray Conversion::bytesOfNumber() const {
    // Whole numbers and money keep their stored integer. Moments are packed in the layout that
    // storedOfBytes() unpacks: for a smalldatetime, day 1 at 00:02 is 0x00010002.
    quint64 bits = value.integer;
    if (from.type == Type::Numeric)
        failWithTypes(Error::ConversionNotAllowed);
    else if (from.type == Type::Float)
        bits = std::bit_cast<quint64>(number());
    else if (from.type == Type::Real)
        bits = std::bit_cast<quint32>(float(number()));
    else if (from.type == Type::DateTime)
        bits = daysOfTicks(value.integer) << 32 | ticksSinceMidnight(value.integer);
    else if (from.type == Type::SmallDateTime)
        bits = daysOfTicks(value.integer) << 16 | ticksSinceMidnight(value.integer) / ticksPerMinute;

    QByteArray bytes(sizeof bits, Qt::Uninitialized);
    qToBigEndian(bits, bytes.data());
    // Eight bytes were written; only as many of the last ones stay as the source type has, so an
    // int of -1 gives FF FF FF FF.
    bytes = bytes.right(factsOf(from.type).bytes);
    if (to.size <= 0)
        return bytes;
    // An int of 258 is 00 00 01 02. As binary(2) it is 01 02, as binary(6) it gets two more zeros
    // in front, and as varbinary(6) it stays at four bytes.
    return (to.type == Type::Binary ? bytes.rightJustified(to.size, '\0') : bytes).right(to.size);
}

} // namespace sqlserver
