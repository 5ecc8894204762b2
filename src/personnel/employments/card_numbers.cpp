#include "personnel/employments/card_numbers.h"

#include <algorithm>

QString storedCardNumber(const QString &typed) {
    if (!typed.startsWith(u'$'))
        return typed;
    QString digits;
    for (qsizetype place = 1; place < typed.size(); place += 2)
        digits.prepend(typed.mid(place, 2));
    const auto isHexDigit = [](QChar c) { return QStringView(u"0123456789abcdefABCDEF").contains(c); };
    bool fits = false;
    const quint32 number = digits.toUInt(&fits, 16);
    return fits && std::ranges::all_of(digits, isHexDigit) ? QString::number(qint32(number)) : QString();
}
