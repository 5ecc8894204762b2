#pragma once

#include "foundation/lib_text.h"

#include <QString>

// Further routines for texts. Positions count from 1, and 0 means "not found". A digit is any character that
// counts as alphanumeric and is no letter.

bool IsDigit(QChar c);
bool IsNumberChar(QChar c); // a digit, "-" or the regional decimal separator
bool HasLetters(const QString &text);
bool HasSpecialChars(const QString &text); // a comma

QString OnlyDigits(const QString &text);
QString OnlyNumber(const QString &text); // digits, "-" and the decimal separator; "0" for none of them
QString RemoveNonAlphaNumeric(const QString &text); // keeps letters and digits
QString AlphaNumericOnly(const QString &text);      // and "_"

QChar WindowsToNoPolish(QChar c); // ą becomes a
QString WindowsToNoPolishStr(const QString &text);

QString FillZero(const QString &text, int length); // cut, or zeros in front
QString NbspString(int count);
QString DeleteLeftZeroes(const QString &text);
QString StrLeft(const QString &text, int count); // nothing for a negative count
QString WithoutChar(const QString &text, QChar c);
QString RemoveChar(QString &text, QChar c); // changes the text itself, and gives it
QString NoSpace(const QString &text);
int PosFrom(int from, const QString &part, const QString &text);

// Line breaks are CR LF pairs.
QString ReplaceCrLf(const QString &text, const QString &replacement);
QString RestoreCrLf(const QString &text, const QString &replacement);
QString CrLfToSpace(const QString &text);
QString CrLfToBr(const QString &text);

QString NrDomuLokalu(const QString &house, const QString &flat); // "12/3", "12"

inline QString IfThenStr(bool condition, const QString &yes, const QString &no) {
    return condition ? yes : no;
}

namespace MyLib {
using ::FillSpace;
using Lib::ChangeStr;
using Lib::PLUpperCase;
using Lib::StrExchange;
QString BoolToStr(bool value); // "Tak", "Nie"
} // namespace MyLib
bool StrToBool(const QString &text); // "tak", "t", "true", "yes", "y" in any case, or "1"

// The value of a key in a list "key=value|key=value|". What follows the last "|" is no item.
QString GetListValue(const QString &list, const QString &key);

// Polish endings after a number, for a word in its basic form: "godzina" becomes "godzinę", "godziny" or
// "godzin"; "minuta" "minuta", "minuty" or "minut". Only the last digit counts here, so 13 gives "godziny".
QString SetKoncowka_a(const QString &word, int count);
QString SetKoncowka_ta(const QString &word, int count);
// "dokument", "dokumenty" or "dokumentów"; 10 to 20 take the last.
QString SetKoncowka_ow(const QString &word, int count);
