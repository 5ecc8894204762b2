#include "worktime/cards/card_month.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

CardMonth CardMonth::checked(int year, int month) {
    const CardMonth asked = {year, month};
    if (!asked.exists())
        throw Exception(u"Nieprawidłowy miesiąc: %1-%2"_s.arg(year).arg(month));
    return asked;
}

void CardMonth::checkDay(int number) const {
    if (number < 1 || number > checked(year, month).days())
        throw Exception(u"Nieprawidłowy dzień: %1"_s.arg(number));
}

CardMonth CardMonth::plus(int months) const {
    const qint64 target = qint64(serial()) + months;
    const qint64 inYear = (target % 12 + 12) % 12;
    return {int((target - inYear) / 12), int(inYear) + 1};
}
