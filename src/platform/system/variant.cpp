#include "platform/system/variant.h"

#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <cmath>
#include <limits>

namespace {

[[noreturn]] void cannotConvert(const char16_t *to) {
    throw Exception(QStringLiteral("Could not convert variant to type ") + QString::fromUtf16(to));
}

double textToDouble(const QString &text) {
    // readFloat has the first say. What it declines is tried with "." as decimal point, whatever
    // the machine's settings are.
    if (const auto value = readFloat(text))
        return *value;
    bool ok = false;
    const double value = text.trimmed().toDouble(&ok);
    if (!ok)
        cannotConvert(u"Double");
    return value;
}

Money textToMoney(const QString &text) {
    const auto amount = readCurrency(text);
    return amount ? *amount : Money::fromText(text);
}

} // namespace

bool Variant::toBool() const {
    if (holds<QString>()) {
        const QString &text = as<QString>();
        if (text.compare(u"True", Qt::CaseInsensitive) == 0)
            return true;
        if (text.isEmpty() || text.compare(u"False", Qt::CaseInsensitive) == 0)
            return false;
    }
    // Other texts must be numbers: "0" is false, "2" is true, and "yes" throws.
    return toDouble() != 0;
}

int Variant::toInt() const {
    const qint64 value = toInt64();
    // Checked on the 64-bit value, because the cast alone would cut off the upper bits unnoticed.
    if (value < std::numeric_limits<int>::min() || value > std::numeric_limits<int>::max())
        cannotConvert(u"Integer");
    return int(value);
}

qint64 Variant::toInt64() const {
    if (holds<qint64>())
        return as<qint64>();
    if (holds<QString>()) { // not by way of a double, which holds 15 digits only
        bool whole = false;
        if (const qint64 value = as<QString>().toLongLong(&whole); whole)
            return value;
    }
    // In the usual rounding mode a half goes to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
    const double value = std::nearbyint(toDouble());
    // Written as a negation so that NaN is refused too; casting it to an integer would be
    // undefined.
    if (!(std::abs(value) < 9.2e18))
        cannotConvert(u"Int64");
    return qint64(value);
}

double Variant::toDouble() const {
    if (isNull())
        return 0;
    if (holds<bool>())
        return as<bool>() ? 1 : 0;
    if (holds<qint64>())
        return double(as<qint64>());
    if (holds<double>())
        return as<double>();
    if (holds<Money>())
        return as<Money>().toDouble();
    if (holds<DateTimeValue>())
        return as<DateTimeValue>().moment;
    if (holds<QString>())
        return textToDouble(as<QString>());
    cannotConvert(u"Double");
}

Money Variant::toMoney() const {
    if (holds<Money>())
        return as<Money>();
    if (holds<qint64>())
        return Money::fromInteger(1) * as<qint64>(); // the product is checked for overflow
    if (holds<QString>())
        return textToMoney(as<QString>());
    return Money::fromDouble(toDouble());
}

TDateTime Variant::toDateTime() const {
    if (holds<QString>()) {
        if (const auto moment = readDateTime(as<QString>()))
            return *moment;
    }
    // Also reached by a text that readDateTime declines, which may still be a plain number of the
    // date scale. Null gives moment 0.
    return toDouble();
}

QString Variant::toString() const {
    if (isNull())
        return {};
    if (holds<QString>())
        return as<QString>();
    if (holds<bool>())
        return as<bool>() ? QStringLiteral("True") : QStringLiteral("False");
    if (holds<qint64>())
        return QString::number(as<qint64>());
    if (holds<double>())
        return floatToStr(as<double>());
    if (holds<Money>())
        return currToStr(as<Money>());
    if (holds<DateTimeValue>())
        return dateTimeToStr(as<DateTimeValue>().moment);
    // Left for bytes and arrays, which have no text form here.
    cannotConvert(u"String");
}

QByteArray Variant::toBytes() const {
    if (isNull())
        return {};
    // Text is not turned into bytes, since that would need a choice of encoding; it throws.
    if (holds<QByteArray>())
        return as<QByteArray>();
    cannotConvert(u"Bytes");
}

const Variant::Array &Variant::toArray() const {
    // The result refers to the array inside this variant and must not be used after the variant
    // has changed or gone.
    if (holds<Array>())
        return as<Array>();
    cannotConvert(u"Array");
}
