#pragma once

#include <QString>

// What the text of a bank account number tells by itself.

enum AccountKind {
    accountWithoutCheckDigits = 0, // "1090 1522 0000 0000 5225 5177"
    groupedAccount = 1,            // "94 1090 1522 0000 0000 5225 5177"
    uncheckedAccount = 2,          // the old form "10901522-1699986-128", or that of a foreign bank
    accountWithBankApart = 3,      // "94 10901522 00000000 52255177"
    accountInParts = 4,            // "10901522 0000 0000 5225 5177", "0000 0000 5225 5177"
    invalidAccount = 5,
    plainAccount = 6,           // "94109015220000000052255177", with the right check digits
    accountWithCountryCode = 7, // "DE89 3704 ..."
};
AccountKind accountKindOf(const QString &account);

// Whether the text begins so: "9" in the form stands for a digit, "A" for a letter, " " for anything but a
// digit.
bool beginsLike(const QString &text, QStringView form);

QString bankNumberOf(const QString &account); // eight digits, fewer while the number is incomplete

// Why the number is not the account at ZUS of the payer with this tax number; empty when it is, and for no
// number.
QString VerifyKontoZus(const QString &_KontoZus, const QString &_Nip);
