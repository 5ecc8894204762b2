/*
 * Turns a literal token into a constant whose type, with its length or its precision and scale, is
 * worked out from the text. literal() takes the token and picks a helper by its kind; the helpers
 * fail if the value does not fit. Signs are no part of this, as unary() reads them.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"
#include "platform/system/exception.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

namespace {

using ado::Type;
using Kind = Token::Kind;

constexpr int mostDigits = 38;
constexpr int longestValueInBytes = 8000; // beyond it a value is of a "max" type

// What does not fit an int becomes a Numeric: 2147483648 gets precision 10 and scale 0.
Literal numberOf(QStringView written) {
    bool isInt = false;
    const int number = written.toInt(&isInt);
    if (isInt)
        return {{Type::Int}, number};

    const qsizetype point = written.indexOf(u'.');
    QStringView whole = point < 0 ? written : written.first(point);
    const QStringView fraction = point < 0 ? QStringView() : written.sliced(point + 1);
    // Zeros in front do not count as digits: "007.50" becomes "7.50" with precision 3 and scale 2.
    while (whole.startsWith(u'0'))
        whole = whole.sliced(1);
    const int digits = int(whole.size() + fraction.size());
    if (digits > mostDigits)
        fail(Error::NumberTooBig, {written.toString()});

    QString value = whole.isEmpty() ? u"0"_s : whole.toString();
    if (!fraction.isEmpty())
        value += u'.' + fraction.toString();
    // "0." has no digits left by now, but a precision must be at least 1.
    return {{Type::Numeric, std::max(digits, 1), int(fraction.size())}, value};
}

Literal floatOf(QStringView written) {
    const double number = written.toDouble();
    if (std::isinf(number))
        fail(Error::FloatTooBig, {written.toString()});
    return {{Type::Float}, number};
}

Literal moneyOf(QStringView written) {
    try {
        // The first character is the currency sign.
        return {{Type::Money}, Money::fromText(written.sliced(1).toString())};
    } catch (const Exception &) {
        fail(Error::ArithmeticOverflow, {u"expression"_s, u"money"_s});
    }
}

// An empty value still gets length 1, since a type of length 0 does not exist.
SqlType sized(qsizetype size, int longest, Type limited, Type unlimited) {
    return size > longest ? SqlType{unlimited} : SqlType{limited, std::max(int(size), 1)};
}

Literal bytesOf(QStringView written) {
    const QByteArray bytes =
        QByteArray::fromHex(written.sliced(2).toLatin1()); // an odd count gets a 0 in front
    return {sized(bytes.size(), longestValueInBytes, Type::VarBinary, Type::VarBinaryMax), bytes};
}

Literal textOf(const Token &token) {
    const QString text = token.content();
    // Wide characters take two bytes each, so the limit is 4000 characters and 4001 make an
    // NVarCharMax.
    if (token.kind == Kind::WideText)
        return {sized(text.size(), longestValueInBytes / 2, Type::NVarChar, Type::NVarCharMax), text};
    return {sized(text.size(), longestValueInBytes, Type::VarChar, Type::VarCharMax), text};
}

} // namespace

bool Grammar::seesLiteral() const {
    return sees(Kind::Number) || seesText() || sees("NULL") || sees(Kind::Float) || sees(Kind::Money) ||
           sees(Kind::Bytes);
}

// Call only after seesLiteral(): the switch relies on it that the sole keyword is NULL, for which
// the Literal stays empty, and that the remaining kinds are text.
Literal Grammar::literal() {
    const Token &token = take();
    switch (token.kind) {
    case Kind::Number:
        return numberOf(token.written);
    case Kind::Float:
        return floatOf(token.written);
    case Kind::Money:
        return moneyOf(token.written);
    case Kind::Bytes:
        return bytesOf(token.written);
    case Kind::Keyword:
        return {};
    default:
        return textOf(token);
    }
}

} // namespace sqlserver::syntax
