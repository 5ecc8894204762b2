#pragma once

#include "platform/system/date_time.h"

#include <QString>

// To which accounts contributions and taxes go by law.

bool hasOwnZusAccount(TDateTime day); // since 2018 a payer sends all contributions to one account of his own
bool hasOwnTaxAccount(TDateTime day); // since 2020 all taxes to another one

// Until then each fund of the insurer had an account, which a transfer keeps as a code of two characters.

struct FundCodes {
    QStringView before, since; // 1 April 2004
};
inline constexpr FundCodes socialInsurance{u"51", u"US"}, healthInsurance{u"52", u"UZ"},
    labourFunds{u"53", u"FP"}, bridgingPensions{u"FE", u"FE"};

QString fundCode(const FundCodes &fund, TDateTime day);
QString fundName(const QString &code);    // of a code that it doesn't know: the code itself
QString fundOfName(const QString &name);  // and back
QString fundAccount(const QString &code); // empty for an unknown one

// The month to which contributions belong, as the insurer wants it on that day.
QString declarationPeriod(const QString &year, const QString &month, TDateTime day);
