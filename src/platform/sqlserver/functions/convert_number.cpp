/*
 * Converts values to the types that are numbers inside: bit, whole numbers, money, moments,
 * floating numbers and numeric. The methods branch on the kind of the value: texts are parsed,
 * bytes put together, and numbers rescaled from the source type's unit to the target's. Money and
 * moments are integers counted in small units, so number() brings them to a common double where a
 * direct integer way is missing. Ranges are checked after rounding, since rounding can carry a
 * value over the limit, and what does not fit leaves by an error.
 */
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/conversion.h"
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/sqlserver/functions/number_text.h"
#include "platform/sqlserver/functions/ticks.h"
#include "platform/system/money.h"

#include <cmath>
#include <limits>

namespace sqlserver {

using ado::Type;
using Kind = Value::Kind;

// Callers must deal with texts first, because a text would fall through to the integer field.
// Money stored as 15000 gives 1.5.
double Conversion::number() const {
    if (value.kind == Kind::Bytes)
        failWithTypes(Error::ConversionNotAllowed);
    if (value.kind == Kind::Real)
        return value.real;
    return double(value.integer) / double(isMoney(from.type)    ? Money::scale
                                          : isMoment(from.type) ? serverTicksPerDay
                                                                : 1);
}

// The last bytes count, the highest first.
qint64 Conversion::storedOfBytes() const {
    // Fewer bytes than the type has count as if zeros stood before them: 01 02 gives 258 as an
    // int. The casts below bring back the sign, so FF FF is -1 as a smallint.
    quint64 bits = 0;
    for (const char byte : value.bytes.right(factsOf(to.type).bytes))
        bits = bits << 8 | quint8(byte);
    switch (to.type) {
    case Type::SmallInt:
        return qint16(bits);
    case Type::Int:
    case Type::SmallMoney:
        return qint32(bits);
    case Type::DateTime:
        // Days in the upper half, ticks since midnight in the lower. The days are signed, for
        // dates before day 0.
        return qint32(bits >> 32) * serverTicksPerDay + quint32(bits);
    case Type::SmallDateTime:
        // Here the upper 16 bits are days without a sign and the lower 16 are minutes, not ticks.
        return qint64(bits >> 16) * serverTicksPerDay + quint16(bits) * ticksPerMinute;
    default:
        return qint64(bits);
    }
}

qint64 Conversion::toBit() const {
    if (value.kind == Kind::Bytes)
        return storedOfBytes() != 0;
    if (value.kind != Kind::Text)
        return number() != 0;
    const QByteArrayView text = QByteArrayView(value.bytes).trimmed();
    if (text.compare("true", Qt::CaseInsensitive) == 0)
        return 1;
    if (text.compare("false", Qt::CaseInsensitive) == 0)
        return 0;
    if (!isWholeText(text))
        failWithText(Error::ConversionFailed);
    // An optional without a value differs from 0 as well, so digits for which readWhole() gives
    // nothing still make the bit 1.
    return readWhole(text) != 0;
}

qint64 Conversion::wholeOfText() const {
    const std::optional<qint64> whole = readWhole(value.bytes);
    if (whole && fitsType(*whole, to.type))
        return *whole;
    if (to.type == Type::BigInt)
        failWithTypes(Error::CannotConvertType);
    // For a tinyint, "300" is a number out of range and "abc" is no number; the two get different
    // errors.
    failWithText(isWholeText(value.bytes) ? Error::TextOverflowsInt : Error::ConversionFailed);
}

// Money and moments are rounded, other fractions are cut off.
qint64 Conversion::toWhole() const {
    if (value.kind == Kind::Text)
        return wholeOfText();
    if (value.kind == Kind::Bytes)
        return storedOfBytes();
    // A numeric meant as 57 may lie as 56.99999999999999, and cutting that would give 56. A float
    // is cut just as it is.
    if (value.kind == Kind::Real)
        return storedAs(std::trunc(from.type == Type::Numeric ? meantNumber(value.real) : value.real),
                        to.type);

    // Money of 2.5 lies as 25000 and becomes 3. A moment gets half a day added before the days are
    // counted, so from noon on it belongs to the next day.
    const qint64 whole = isMoney(from.type)    ? dividedRounded(value.integer, Money::scale)
                         : isMoment(from.type) ? daysOfTicks(value.integer + serverTicksPerDay / 2)
                                               : value.integer;
    if (fitsType(whole, to.type))
        return whole;
    if (to.type == Type::Int)
        failOverflow(to.type);
    fail(Error::ConversionOverflow, {declarationOf(to), QString::number(whole)});
}

// Between the two money types the stored count stays the same and only the range check at the end
// matters.
qint64 Conversion::toMoney() const {
    qint64 count = value.integer;
    if (value.kind == Kind::Text) {
        const std::optional<qint64> read = readMoney(value.bytes);
        if (!read)
            fail(Error::MoneyConversion);
        count = *read;
    } else if (value.kind == Kind::Bytes) {
        count = storedOfBytes();
    } else if (value.kind == Kind::Real || isMoment(from.type)) {
        // The noise is taken out after scaling, so that half a unit is rounded away from zero even
        // if the product came out a hair too small.
        count = storedAs(std::round(meantNumber(number() * Money::scale)), to.type);
    } else if (!isMoney(from.type) && __builtin_mul_overflow(value.integer, Money::scale, &count)) {
        // The product can exceed 64 bits, which has to be noticed before the count is used. An int
        // of 300000 passes here as 3000000000, but is refused below for smallmoney, which has 32
        // bits.
        failOverflow(to.type);
    }
    if (!fitsType(count, to.type))
        failOverflow(to.type);
    return count;
}

qint64 Conversion::momentOfText() const {
    // Unlike a datetime, a date that begins with its year goes on with the month under every order.
    const bool yearFirst = to == dateType && value.bytes.trimmed().indexOf('-') == 4;
    const ReadMoment read = readMoment(value.bytes, yearFirst ? Settings::DateOrder::ymd
                                                              : dateOrderOfStyle(style, settings.dateOrder));
    if (read.outcome == ReadMoment::Outcome::NoMoment)
        fail(Error::DateConversion);
    if (read.outcome == ReadMoment::Outcome::OutOfRange)
        failWithTypes(Error::DateOutOfRange);
    return read.ticks;
}

qint64 Conversion::toMoment() const {
    qint64 ticks = value.integer;
    if (value.kind == Kind::Text)
        ticks = momentOfText();
    else if (value.kind == Kind::Bytes)
        ticks = storedOfBytes();
    else if (!isMoment(from.type))
        ticks = storedAs(std::round(number() * serverTicksPerDay), to.type);

    if (to == dateType)
        ticks -= ticksSinceMidnight(ticks);
    // Rounds to the nearest minute: 13:45:30 becomes 13:46. This can move the moment to the next
    // day, even past the last one allowed, so the range is checked only afterwards.
    if (to.type == Type::SmallDateTime)
        ticks = dividedDown(ticks + ticksPerMinute / 2, ticksPerMinute) * ticksPerMinute;
    if (!fitsType(ticks, to.type))
        failWithTypes(Error::DateOutOfRange);
    return ticks;
}

double Conversion::toReal() const {
    const std::optional<double> real = value.kind == Kind::Text ? readReal(value.bytes) : number();
    if (!real)
        failWithTypes(Error::CannotConvertType);
    const bool single = to.type == Type::Real;
    // Written as a negated comparison so that NaN, for which each comparison is false, is refused
    // along with the infinities.
    if (!(std::abs(*real) <=
          (single ? std::numeric_limits<float>::max() : std::numeric_limits<double>::max())))
        failOverflow(to.type);
    return single ? float(*real) : *real;
}

double Conversion::toNumeric() const {
    const std::optional<double> exact = value.kind == Kind::Text ? readNumeric(value.bytes) : number();
    if (!exact)
        failWithTypes(Error::CannotConvertType);
    // Without a declared precision there is nothing to round to and no limit to check.
    if (to.size == 0)
        return *exact;
    const bool approximate = from.type == Type::Float || from.type == Type::Real;
    const double rounded = approximate ? roundReal(*exact, to.scale) : roundNumeric(*exact, to.scale);
    // A numeric(5, 2) has three digits before the point. 999.995 is rounded to 1000 first and then
    // refused.
    if (!(std::abs(rounded) < std::pow(10.0, to.size - to.scale)))
        failWithTypes(Error::ArithmeticOverflow);
    return rounded;
}

} // namespace sqlserver
