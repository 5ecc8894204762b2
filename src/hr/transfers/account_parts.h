#pragma once

#include "main/firms/account_numbers.h"

// A transfer keeps an account number in parts.
struct AccountParts {
    QString checkDigits; // only where they are written in front
    QString bankNumber;
    QString number;   // what follows the bank's
    QString withBank; // both, as written
};
AccountParts accountParts(const QString &account);

// "94 1090 1522 0000 0000 5225 5177", or "61 10901014 000000000" for an older one of 19 digits. Empty when
// the check digits are wrong.
QString accountInGroups(const QString &account);

// The account without the separator within the bank's number: "1090 1522 0000..." has one.
QString withJoinedBankNumber(const QString &account);

// The forms in which the library of accounts may hold an account whose check digits have been cut off.
struct WrittenForms {
    AccountKind kind = invalidAccount; // then there are none
    QString plain, withCheckDigits;
};
WrittenForms writtenForms(const QString &withBank);
