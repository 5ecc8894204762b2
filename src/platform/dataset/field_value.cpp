/*
 * Brings values into the form that a column's type holds and turns held values back into text.
 * fieldValue() works by the column's type, while fieldText() and displayText() look first at what
 * the value holds. displayText() deals with formats and the forms meant for people, and leaves the
 * rest to fieldText(). Memo bytes are decoded by bytesText(), the counterpart of textBytes().
 */
#include "platform/dataset/field_value.h"

#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <limits>

using namespace Qt::StringLiterals;

namespace {

// Stored only sets the limits, the result stays a qint64: 40000 passes for quint16 but throws for
// qint16, which ends at 32767.
template <typename Stored>
Variant wholeNumber(const Variant &value) {
    const qint64 number = value.toInt64();
    using Limits = std::numeric_limits<Stored>;
    if (number < Limits::min() || number > Limits::max())
        throw DatabaseError(
            u"%1 is out of range: %2 to %3"_s.arg(number).arg(Limits::min()).arg(Limits::max()));
    return number;
}

} // namespace

QByteArray textBytes(TFieldType type, const QString &text) {
    // Two bytes for each code unit, in the machine's byte order and without a byte order mark.
    if (type == TFieldType::WideMemo)
        return QByteArray(reinterpret_cast<const char *>(text.utf16()), text.size() * 2);
    return toCodePage1250(text);
}

QString bytesText(TFieldType type, const QByteArray &bytes) {
    if (type != TFieldType::WideMemo)
        return fromCodePage1250(bytes);
    // An odd last byte is dropped: 5 bytes give 2 code units, and 4 bytes are copied.
    QString text(bytes.size() / 2, Qt::Uninitialized);
    std::copy_n(bytes.constData(), text.size() * 2, reinterpret_cast<char *>(text.data()));
    return text;
}

Variant fieldValue(TFieldType type, const Variant &value) {
    if (value.isNull())
        return {};
    const bool isText = isTextType(type) || isMemoType(type);
    // A string of blanks clears a number, date or boolean, and is null for Unknown, Bytes and
    // VarBytes too. Texts, memos and blobs keep it as content.
    if (!isText && !isBlobType(type) && value.holds<QString>() && value.as<QString>().trimmed().isEmpty())
        return {};
    switch (type) {
    case TFieldType::Unknown:
        return value;
    case TFieldType::SmallInt:
        return wholeNumber<qint16>(value);
    case TFieldType::Word:
        return wholeNumber<quint16>(value);
    case TFieldType::Integer:
    case TFieldType::AutoInc:
        return wholeNumber<qint32>(value);
    case TFieldType::LargeInt:
        return value.toInt64();
    case TFieldType::Boolean:
        return value.toBool();
    case TFieldType::Float:
    case TFieldType::BCD:
        return value.toDouble();
    case TFieldType::Currency:
        return value.toMoney();
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        // A mistyped date ("31.12") must not pass as a count of days.
        return DateTimeValue{value.holds<QString>() ? strToDateTime(value.as<QString>())
                                                    : value.toDateTime()};
    default:
        break;
    }
    // Left here are texts and memos, then Bytes, VarBytes, Blob and Graphic, which take a string
    // as its code page 1250 bytes.
    if (isText)
        return value.holds<QByteArray>() ? bytesText(type, value.as<QByteArray>()) : value.toString();
    return value.holds<QString>() ? toCodePage1250(value.as<QString>()) : value.toBytes();
}

QString fieldText(TFieldType type, const Variant &value) {
    if (value.holds<QByteArray>())
        return bytesText(type, value.as<QByteArray>());
    if (value.holds<DateTimeValue>() && type == TFieldType::Date)
        return dateToStr(value.toDateTime());
    if (value.holds<DateTimeValue>() && type == TFieldType::Time)
        return timeToStr(value.toDateTime());
    return value.toString();
}

QString displayText(TFieldType type, const Variant &value, const QString &format) {
    // Tested before any format, so a mask has no effect on a boolean.
    if (value.holds<bool>())
        return value.toBool() ? u"Tak"_s : u"Nie"_s;
    if (value.holds<DateTimeValue>() && !format.isEmpty())
        return formatDateTime(format, value.toDateTime());
    if (value.holds<Money>())
        return format.isEmpty() ? formatAmount(value.toMoney()) : formatFloat(format, value.toMoney());
    // Without a mask, plain numbers go on to fieldText(); only Money has a grouped form of its
    // own.
    if ((value.holds<double>() || value.holds<qint64>()) && !format.isEmpty())
        return formatFloat(format, value.toDouble());
    return fieldText(type, value);
}
