#pragma once

#include <QString>

// Numbers that carry their own check digits. Callers word their own messages. An empty number is valid where
// the field may stay empty. People's numbers: foundation/pesel.h.

bool ValidateNIP(const QString &text); // tax number, 10 digits without dashes

// A Polish bank account number: 26 digits, blanks allowed, or the older 19 digits, which may also be written
// CCBBBBBBBB-AAAAAAAAA or CC-BBBBBBBB-AAAAAAAAA.
bool IBANFormat(const QString &account);

// What the text of CreateLk is: a basic number without check digits, or whatever a user typed.
enum clkOps { clkShort, clkLong };

// The two check digits of an account number; empty for fewer than 8 characters.
QString CreateLk(const QString &account, clkOps mode);

// Digits stay, letters become 10 to 35, all else goes: the form in which account numbers are checked.
QString IBANAlphaToDigit(const QString &text);
