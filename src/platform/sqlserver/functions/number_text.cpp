/*
 * Converts between texts and numbers for the server's float, numeric and money types, by way of
 * std::from_chars and std::to_chars, which know no locale. The readers first trim and filter the
 * characters and then demand that the whole text is used up; a text that fails gives an empty
 * optional, not an error. The writers choose digits and notation by the style number of CONVERT.
 */
#include "platform/sqlserver/functions/number_text.h"

#include "platform/system/exception.h"
#include "platform/system/format_number.h"

#include <algorithm>
#include <charconv>

namespace sqlserver {

namespace {

bool isSign(char c) { return c == '+' || c == '-'; }

QByteArrayView withoutSign(QByteArrayView text) {
    return !text.isEmpty() && isSign(text.front()) ? text.sliced(1) : text;
}

// True for an empty text, so callers that mind must test for that themselves.
bool consistsOf(QByteArrayView text, QByteArrayView characters) {
    return std::ranges::all_of(text, [&](char c) { return characters.contains(c); });
}

// A number with its sign, and nothing behind it.
template <typename Number>
std::optional<Number> readAll(QByteArrayView text) {
    Number number = 0;
    // from_chars takes a "-" but no "+", so a leading "+" is stepped over. That alone would let
    // "+-5" through as -5, hence the last test below.
    const auto [end, error] = std::from_chars(text.begin() + text.startsWith('+'), text.end(), number);
    if (error != std::errc() || end != text.end() || text.startsWith("+-"))
        return {};
    return number;
}

QByteArray written(double number, std::chars_format format, int precision) {
    char buffer[32];
    QByteArray text(buffer, std::to_chars(buffer, std::end(buffer), number, format, precision).ptr - buffer);
    // to_chars writes at least two digits: "e+06" is four characters long and becomes "e+006",
    // while "e+100" is left alone.
    if (const qsizetype exponent = text.indexOf('e'); exponent >= 0 && text.size() - exponent == 4)
        text.insert(exponent + 2, '0'); // the server's exponents have three digits
    return text;
}

QByteArray fixedText(const DecimalDigits &number, int decimals) {
    const DecimalDigits rounded = number.rounded(decimals, 38);
    QByteArray text = rounded.integerPart().rightJustified(1, u'0').toLatin1();
    if (decimals > 0)
        text += '.' + rounded.fraction(decimals).toLatin1();
    // The sign is decided after rounding, so -0.001 with two decimals is "0.00" and not "-0.00".
    return rounded.isNegative() && !rounded.isZero() ? '-' + text : text;
}

} // namespace

// An empty text or a lone sign passes too, in keeping with readWhole, which reads both as 0.
bool isWholeText(QByteArrayView text) { return consistsOf(withoutSign(text.trimmed()), "0123456789"); }

std::optional<qint64> readWhole(QByteArrayView text) {
    return withoutSign(text.trimmed()).isEmpty() ? 0 : readAll<qint64>(text.trimmed());
}

std::optional<double> readReal(QByteArrayView text) {
    // A "d" may mark the exponent as well: "1D3" is 1000.
    const QByteArray number = text.trimmed().toByteArray().toLower().replace('d', 'e');
    if (number.isEmpty())
        return 0;
    // The filter keeps out "inf" and "nan", which from_chars would accept.
    return consistsOf(number, "0123456789.e+-") ? readAll<double>(number) : std::nullopt;
}

std::optional<double> readNumeric(QByteArrayView text) {
    const QByteArrayView number = text.trimmed();
    return !number.isEmpty() && consistsOf(withoutSign(number), "0123456789.") ? readAll<double>(number)
                                                                               : std::nullopt;
}

std::optional<qint64> readMoney(QByteArrayView text) {
    // Commas go wherever they stand, without a look at the grouping: "$1,234.5" gives 12345000,
    // and "1,2" is read as 12.
    const QByteArray number = text.toByteArray().replace('$', "").replace(',', "").trimmed();
    if (withoutSign(number).isEmpty() || number == ".")
        return 0;
    try {
        // Money reports a bad text by throwing; isNumeric, which tries any text here, needs an
        // answer instead.
        return Money::fromText(QString::fromUtf8(number)).tenThousandths();
    } catch (const Exception &) {
        return {};
    }
}

QByteArray realText(double number, int style) {
    if (number == 0)
        number = 0; // never "-0"
    switch (style) {
    case 1:
        return written(number, std::chars_format::scientific, 7);
    case 2:
    case 126:
        return written(number, std::chars_format::scientific, 15);
    case 3:
        return written(number, std::chars_format::scientific, 16);
    default:
        return written(number, std::chars_format::general, 6);
    }
}

QByteArray numericText(double number, int scale) { return fixedText(number, scale); }

QByteArray moneyText(qint64 tenThousandths, int style) {
    QByteArray text =
        fixedText(Money::fromTenThousandths(tenThousandths), style == 2 || style == 126 ? 4 : 2);
    // Goes from the point to the left, so an insertion doesn't shift the places still to come. The
    // bound leaves out the place right behind a minus: "-123456.00" becomes "-123,456.00".
    if (style == 1)
        for (qsizetype at = text.indexOf('.') - 3; at > qsizetype(text.startsWith('-')); at -= 3)
            text.insert(at, ',');
    return text;
}

} // namespace sqlserver
