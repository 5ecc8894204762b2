#pragma once

#include "platform/system/money.h"

#include <QString>

// How CurrToWords writes an amount; the usual ones are 3, 2 and 0.
enum AmountWords : quint8 {
    amountWithCurrency = 1, // "jeden złoty pięć groszy" instead of "jeden 05/100"
    amountInFull = 2,       // without it, digit by digit for transfer forms: "*jed*5/100"
};

// An amount of money in Polish words. Throws from 10^12 on: there are no words for it.
QString CurrToWords(quint8 mode, Money amount);
