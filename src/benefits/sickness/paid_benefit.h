#pragma once

#include <QString>

// The benefit as which a list has paid a card. X_WYPLACONE_RIP keeps it while the card has another one. A
// correction that pays what the card has now turns it below 0, and its deletion turns it back.
inline QString benefitPaidOn(QStringView card) {
    return QStringLiteral(
               "CASE WHEN %1[X_WYPLACONE_RIP]>=0 THEN %1[X_WYPLACONE_RIP] ELSE %1[RIP_ZASILKU] END")
        .arg(card);
}
inline const QString turnPaidBenefit = QStringLiteral("[X_WYPLACONE_RIP]=-1-[X_WYPLACONE_RIP]");
