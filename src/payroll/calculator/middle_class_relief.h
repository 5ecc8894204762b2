#pragma once

#include "platform/system/money.h"

#include <QStringView>

// In 2022 a part of middling incomes from work was not taxed. It depends on the gross pay of the month.

struct MiddleClassRange {
    double from, until, rate, addition; // (gross * rate + addition) / 0.17
    QStringView formula;                // as explanations show it after the gross pay
};
inline constexpr double highestMiddleClassPay = 11'141;

const MiddleClassRange *middleClassRange(double gross); // none for lower and higher pay
Money middleClassRelief(double gross);                  // what lowers the tax base
