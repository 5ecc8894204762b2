#include "foundation/identifier_checks.h"

#include "foundation/my_lib_text.h"

#include <algorithm>
#include <span>

using namespace Qt::StringLiterals;

namespace {

bool isPlainDigit(QChar c) { return c >= u'0' && c <= u'9'; }

bool isNumberOf(const QString &text, qsizetype digits) {
    return text.size() == digits && std::ranges::all_of(text, isPlainDigit);
}

int weightedSum(const QString &digits, std::span<const int> weights) {
    int sum = 0;
    for (size_t i = 0; i < weights.size(); ++i)
        sum += weights[i] * (digits[qsizetype(i)].unicode() - u'0');
    return sum;
}

// As far as its separators tell: "61 1090...", "6110901014-...".
QString withoutCheckDigits(const QString &account) {
    const auto digitsThenOther = [&](qsizetype digits) {
        return account.size() > digits && std::all_of(account.begin(), account.begin() + digits, IsDigit) &&
               !IsDigit(account[digits]);
    };
    if (digitsThenOther(2))
        return account.sliced(3);
    if (digitsThenOther(10))
        return account.sliced(2);
    return account;
}

} // namespace

bool ValidateNIP(const QString &text) {
    static constexpr int weights[] = {6, 5, 7, 2, 3, 4, 5, 6, 7};
    return text.isEmpty() ||
           (isNumberOf(text, 10) && weightedSum(text, weights) % 11 == text.back().unicode() - u'0');
}

QString IBANAlphaToDigit(const QString &text) {
    QString digits;
    for (const QChar c : text.toLower())
        if (isPlainDigit(c))
            digits += c;
        else if (c >= u'a' && c <= u'z')
            digits += QString::number(c.unicode() - u'a' + 10);
    return digits;
}

QString CreateLk(const QString &account, clkOps mode) {
    if (account.size() < 8)
        return {};
    if (mode == clkLong && IBANFormat(account))
        return OnlyDigits(account).first(2);
    const QString basic = mode == clkLong ? withoutCheckDigits(account) : account;
    int remainder = 0;
    for (const QChar digit : IBANAlphaToDigit(basic + u"PL00"_s))
        remainder = (remainder * 10 + digit.digitValue()) % 97;
    return FillZero(QString::number(98 - remainder), 2);
}

bool IBANFormat(const QString &account) {
    const QString digits = OnlyDigits(account);
    if ((digits.size() != 26 && digits.size() != 19) ||
        digits.first(2) != CreateLk(digits.sliced(2), clkShort))
        return false;
    const qsizetype dash = account.indexOf(u'-');
    if (dash < 0)
        return true;
    return digits.size() == 19 && (dash == 10 || (dash == 2 && account.indexOf(u'-', 3) == 11));
}
