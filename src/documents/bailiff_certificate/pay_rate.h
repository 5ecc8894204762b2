#pragma once

#include "platform/system/money.h"

#include <QString>

#include <span>

// What a contract pays for one of its components, by the kind of component (Kod_RSK).
struct RatedPay {
    int kind = 0;
    Money amount;
};

// "zasadniczej 5 000,00 miesięcznie ": of basic, hourly and piecework pay the first that the contract has. Of
// several of the same kind the last one counts.
QString payRate(std::span<const RatedPay> pay);
