/*
 * Does the arithmetic of amounts on whole counts of ten-thousandths. Products and quotients are
 * formed in 128 bits, rounded there if need be, and only then brought back to 64 bits by narrowed,
 * which throws instead of wrapping round. Text is read digit by digit into the same kind of count,
 * so no amount read from text passes through a double.
 */
#include "platform/system/money.h"

#include "platform/system/exception.h"

#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

using Wide = __int128;

qint64 narrowed(Wide count) {
    if (count > std::numeric_limits<qint64>::max() || count < std::numeric_limits<qint64>::min())
        throw Exception(
            QStringLiteral("Arithmetic overflow error converting expression to data type money."));
    return qint64(count);
}

// Half away from zero.
Wide dividedRounded(Wide dividend, Wide divisor) {
    // Adding half a divisor before a division that cuts towards zero rounds the half outwards: 15
    // by 10 gives (30 + 10) / 20 = 2, and -15 by 10 gives (-30 - 10) / 20 = -2.
    const Wide twice = dividend * 2;
    const bool negative = (dividend < 0) != (divisor < 0);
    return (twice + (negative ? -divisor : divisor)) / (divisor * 2);
}

} // namespace

Money Money::fromDouble(double value) {
    const double count = std::round(value * scale);
    // The limit lies just below the largest qint64, about 9.223e18. The negated comparison also
    // turns NaN away, for which every comparison is false.
    if (!(std::abs(count) < 9.2e18))
        throw Exception(
            QStringLiteral("Arithmetic overflow error converting expression to data type money."));
    return Money(qint64(count));
}

Money Money::fromText(const QString &text) {
    const QString trimmed = text.trimmed();
    qsizetype at = 0;
    const bool negative = trimmed.startsWith(u'-');
    if (negative || trimmed.startsWith(u'+'))
        ++at;
    Wide count = 0;
    int decimals = -1; // -1 before the point
    bool anyDigit = false, roundUp = false;
    for (; at < trimmed.size(); ++at) {
        const QChar c = trimmed[at];
        if (c == u'.' && decimals < 0) {
            // The bound on count keeps the next step, times ten plus a digit, far inside 128 bits.
            decimals = 0;
        } else if (c >= u'0' && c <= u'9' && count < Wide(std::numeric_limits<qint64>::max())) {
            anyDigit = true;
            // Only the fifth decimal decides; later ones are checked as digits but change nothing.
            // "1.23456" gives 12345 and rounds up to 12346.
            if (decimals == 4)
                roundUp = c >= u'5';
            if (decimals < 4)
                count = count * 10 + (c.unicode() - u'0');
            if (decimals >= 0)
                ++decimals;
        } else {
            anyDigit = false;
            break;
        }
    }
    if (!anyDigit)
        throw Exception(u"'%1' is not a valid currency value"_s.arg(text));
    // Fills up to four decimals: "1.5" arrives as 15 with one decimal and becomes 15000.
    for (int i = std::max(decimals, 0); i < 4; ++i)
        count *= 10;
    count += roundUp;
    return Money(narrowed(negative ? -count : count));
}

QString Money::toText() const {
    // Negated as unsigned, because the smallest qint64 has no positive counterpart.
    const quint64 magnitude = count < 0 ? 0 - quint64(count) : quint64(count);
    QString text = QString::number(magnitude / scale);
    if (const quint64 fraction = magnitude % scale) {
        // The zeros in front count: 500 ten-thousandths are "0500", shortened to "05".
        QString digits = QString::number(fraction).rightJustified(4, u'0');
        while (digits.endsWith(u'0'))
            digits.chop(1);
        text += u'.' + digits;
    }
    return count < 0 ? u'-' + text : text;
}

Money &Money::operator+=(Money other) {
    count = narrowed(Wide(count) + other.count);
    return *this;
}

Money &Money::operator-=(Money other) {
    count = narrowed(Wide(count) - other.count);
    return *this;
}

Money operator*(Money a, qint64 factor) { return Money(narrowed(Wide(a.count) * factor)); }

Money operator*(Money a, Money b) {
    // The product carries the scale twice, so one is divided out: 1.5 * 2.5 is 15000 * 25000 /
    // 10000 = 37500, which is 3.75.
    return Money(narrowed(dividedRounded(Wide(a.count) * b.count, Money::scale)));
}

Money operator/(Money a, Money b) {
    if (b.count == 0)
        throw Exception(QStringLiteral("Division by zero"));
    return Money(narrowed(dividedRounded(Wide(a.count) * Money::scale, b.count)));
}
