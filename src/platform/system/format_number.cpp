#include "platform/system/format_number.h"

#include "platform/system/exception.h"

#include <QList>

#include <cmath>
#include <vector>

using namespace Qt::StringLiterals;

namespace {

QString withThousands(QString digits, QChar separator) {
    for (qsizetype at = digits.size() - 3; at > 0; at -= 3)
        digits.insert(at, separator);
    return digits;
}

// One section of a mask, taken apart.
struct Section {
    enum class Kind { Literal, Digit, Point, Decimal };
    struct Part {
        Kind kind;
        QChar letter;
    };
    std::vector<Part> parts;
    int digits = 0, shownDigits = 0; // places before the point; so many always show
    int decimals = 0, shownDecimals = 0;
    bool thousands = false;
};

void addPlace(Section &section, QChar letter, bool afterPoint) {
    section.parts.push_back({afterPoint ? Section::Kind::Decimal : Section::Kind::Digit, letter});
    int &places = afterPoint ? section.decimals : section.digits;
    ++places;
    if (afterPoint && letter == u'0')
        section.shownDecimals = places;
    if (!afterPoint && (letter == u'0' || section.shownDigits > 0))
        ++section.shownDigits;
}

std::vector<Section> parseMask(QStringView mask) {
    std::vector<Section> sections(1);
    bool afterPoint = false;
    QChar quote;
    for (QChar c : mask) {
        Section &section = sections.back();
        if (c == quote) {
            quote = QChar();
        } else if (!quote.isNull()) {
            section.parts.push_back({Section::Kind::Literal, c});
        } else if (c == u'\'' || c == u'"') {
            quote = c;
        } else if (c == u';') {
            sections.emplace_back();
            afterPoint = false;
        } else if (c == u'0' || c == u'#') {
            addPlace(section, c, afterPoint);
        } else if (c == u'.' && !afterPoint) {
            afterPoint = true;
            section.parts.push_back({Section::Kind::Point, c});
        } else if (c == u',') {
            section.thousands = true;
        } else {
            section.parts.push_back({Section::Kind::Literal, c});
        }
    }
    return sections;
}

QString writeSection(const Section &section, const DecimalDigits &value, const RegionalFormats &formats) {
    const QString whole = value.integerPart().rightJustified(section.shownDigits, u'0');
    const QString fraction = value.fraction(section.shownDecimals);
    qsizetype left = whole.size(); // digits of the whole part still to be written
    const auto writeDigitsDownTo = [&](qsizetype rest, QString &text) {
        for (; left > rest; --left) {
            text += whole[whole.size() - left];
            if (section.thousands && left > 1 && left % 3 == 1)
                text += formats.thousandSeparator;
        }
    };
    QString text;
    qsizetype digitsToCome = section.digits, decimal = 0;
    for (const Section::Part &part : section.parts) {
        switch (part.kind) {
        case Section::Kind::Literal:
            text += part.letter;
            break;
        case Section::Kind::Digit:
            writeDigitsDownTo(--digitsToCome, text); // the first place takes all digits that have none
            break;
        case Section::Kind::Point:
            writeDigitsDownTo(0, text);
            if (!fraction.isEmpty())
                text += formats.decimalSeparator;
            break;
        case Section::Kind::Decimal:
            if (decimal < fraction.size())
                text += fraction[decimal++];
            break;
        }
    }
    return text;
}

// The number as plain text with "." as decimal separator; empty when it uses another one.
QString plainNumber(QStringView text, const RegionalFormats &formats) {
    QString plain = text.trimmed().toString();
    if (formats.decimalSeparator != u'.' && plain.contains(u'.'))
        return {};
    return plain.replace(formats.decimalSeparator, u'.');
}

} // namespace

DecimalDigits::DecimalDigits(double value) : negative(value < 0) {
    if (!std::isfinite(value))
        throw Exception(u"Invalid floating point operation"_s);
    const QByteArray text = QByteArray::number(std::abs(value), 'e', 17); // d.ddd...e+dd
    const qsizetype exponent = text.indexOf('e');
    digits = text.first(exponent).replace(".", "");
    point = text.sliced(exponent + 1).toInt() + 1;
    *this = rounded(400);
}

DecimalDigits::DecimalDigits(Money value) : negative(value < Money()) {
    const qint64 count = value.tenThousandths();
    digits = QByteArray::number(negative ? 0 - quint64(count) : quint64(count));
    point = int(digits.size()) - 4;
    *this = rounded(4, 19);
}

DecimalDigits DecimalDigits::rounded(int decimals, int significant) const {
    DecimalDigits result = *this;
    const int keep = std::min(point + decimals, significant);
    if (keep < digits.size()) {
        const bool up = keep >= 0 && digits[keep] >= '5';
        result.digits.truncate(std::max(keep, 0));
        if (up) {
            while (result.digits.endsWith('9'))
                result.digits.chop(1);
            if (result.digits.isEmpty()) {
                result.digits = "1";
                ++result.point;
            } else {
                ++result.digits.back();
            }
        }
    }
    while (result.digits.endsWith('0'))
        result.digits.chop(1);
    if (result.digits.isEmpty()) {
        result.point = 0;
        result.negative = false;
    }
    return result;
}

DecimalDigits DecimalDigits::scaled(int places) const {
    DecimalDigits result = *this;
    result.point += isZero() ? 0 : places;
    return result;
}

QString DecimalDigits::integerPart() const {
    return point > 0 ? QString::fromLatin1(digits.first(std::min<qsizetype>(point, digits.size())))
                           .leftJustified(point, u'0')
                     : QString();
}

QString DecimalDigits::fraction(int minimum) const {
    const QString text = QString(std::max(-point, 0), u'0') +
                         QString::fromLatin1(digits.mid(std::clamp<qsizetype>(point, 0, digits.size())));
    return text.leftJustified(minimum, u'0');
}

QString floatToStr(const DecimalDigits &value, int significant, const RegionalFormats &formats) {
    const DecimalDigits number = value.rounded(400, significant);
    const int exponent = number.magnitude() - 1;
    if (!number.isZero() && (exponent >= significant || exponent < -4))
        return floatToStr(number.scaled(-exponent), significant, formats) + u'E' + QString::number(exponent);
    const QString whole = number.integerPart(), fraction = number.fraction();
    return (number.isNegative() ? u"-"_s : QString()) + (whole.isEmpty() ? u"0"_s : whole) +
           (fraction.isEmpty() ? QString() : formats.decimalSeparator + fraction);
}

QString formatAmount(const DecimalDigits &value, int decimals, const RegionalFormats &formats) {
    const DecimalDigits number = value.rounded(decimals, 19);
    const QString whole = number.integerPart(), fraction = number.fraction(decimals);
    return (number.isNegative() ? u"-"_s : QString()) +
           (whole.isEmpty() ? u"0"_s : withThousands(whole, formats.thousandSeparator)) +
           (fraction.isEmpty() ? QString() : formats.decimalSeparator + fraction);
}

QString formatFloat(QStringView mask, const DecimalDigits &value, const RegionalFormats &formats) {
    const std::vector<Section> sections = parseMask(mask);
    const auto has = [&](size_t index) { return index < sections.size() && !sections[index].parts.empty(); };
    if (!has(0))
        return floatToStr(value, 15, formats);
    const bool ownNegative = value.isNegative() && has(1);
    const Section &section = sections[ownNegative ? 1 : 0];
    const DecimalDigits number = value.rounded(section.decimals);
    if (number.isZero())
        return writeSection(sections[has(2) ? 2 : 0], number, formats);
    return (value.isNegative() && !ownNegative ? u"-"_s : QString()) + writeSection(section, number, formats);
}

std::optional<double> readFloat(QStringView text, const RegionalFormats &formats) {
    bool valid = false;
    const double value = plainNumber(text, formats).toDouble(&valid);
    return valid && std::isfinite(value) ? std::optional(value) : std::nullopt;
}

double strToFloat(QStringView text, const RegionalFormats &formats) {
    const auto value = readFloat(text, formats);
    if (!value)
        throw Exception(u"'%1' is not a valid floating point value"_s.arg(text));
    return *value;
}

std::optional<Money> readCurrency(QStringView text, const RegionalFormats &formats) {
    try {
        return Money::fromText(plainNumber(text, formats));
    } catch (const Exception &) {
        return {};
    }
}

Money strToCurr(QStringView text, const RegionalFormats &formats) {
    const auto value = readCurrency(text, formats);
    if (!value)
        throw Exception(u"'%1' is not a valid currency value"_s.arg(text));
    return *value;
}
