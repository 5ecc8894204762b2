#include "foundation/lib_codes.h"

#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"

#include <QRandomGenerator>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Stored passwords depend on this: the shift of a byte follows from its place and the length alone.
QByteArray shifted(QByteArrayView bytes, int direction) {
    QByteArray result = bytes.toByteArray();
    const qsizetype length = result.size();
    for (qsizetype place = 1; place <= length; ++place)
        result[place - 1] = char(result[place - 1] + direction * int((length - place) % 10 * (place % 5)));
    return result;
}

QString randomText(int length, char16_t first, int kinds) {
    QString text(length, Qt::Uninitialized);
    std::ranges::generate(text, [=] { return QChar(first + QRandomGenerator::global()->bounded(kinds)); });
    return text;
}

QString filler(int length) { return randomText(length, 40, 87); } // characters 40 to 126

struct PolishLetter {
    char16_t letter;
    char16_t iso[3], windows[3]; // hexadecimal codes
};

constexpr PolishLetter polishLetters[] = {
    {u'Ó', u"D3", u"D3"}, {u'ó', u"F3", u"F3"}, {u'Ą', u"A1", u"A5"}, {u'ą', u"B1", u"B9"},
    {u'Ć', u"C6", u"C6"}, {u'ć', u"E6", u"E6"}, {u'Ę', u"CA", u"CA"}, {u'ę', u"EA", u"EA"},
    {u'Ł', u"A3", u"A3"}, {u'ł', u"B3", u"B3"}, {u'Ń', u"D1", u"D1"}, {u'ń', u"F1", u"F1"},
    {u'Ś', u"A6", u"8C"}, {u'ś', u"B6", u"9C"}, {u'Ź', u"AC", u"8F"}, {u'ź', u"BC", u"9F"},
    {u'Ż', u"AF", u"AF"}, {u'ż', u"BF", u"BF"},
};

QString encodedLetters(const QString &text, QStringView characterSet,
                       const char16_t (PolishLetter::*code)[3]) {
    QString result;
    for (const QChar c : text) {
        const auto *found = std::ranges::find(polishLetters, c.unicode(), &PolishLetter::letter);
        if (found == std::end(polishLetters))
            result += c;
        else
            result += u"=?%1?Q?=%2?="_s.arg(characterSet, QStringView(found->*code, 2));
    }
    return result;
}

bool printable(int code) { return code >= 32 && code <= 126; }

} // namespace

QString CodeString(const QString &text) { return fromCodePage1250(shifted(toCodePage1250(text), 1)); }

QString DecodeString(const QString &scrambled) { return DecodeAnsiString(toCodePage1250(scrambled)); }

QString DecodeAnsiString(QByteArrayView scrambled) { return fromCodePage1250(shifted(scrambled, -1)); }

void checkPasswordLetters(const QString &password) {
    if (!fitsCodePage1250(password))
        throw Exception(u"Hasło zawiera niedozwolone znaki"_s);
}

QString CodeStringEx(const QString &text, int length) {
    if (text.isEmpty())
        return {};
    const int spare = length - int(text.size()) - 2;
    const int gap = spare >= 0 ? spare / int(text.size()) : 0;
    QString result = filler(1);
    for (const QChar c : CodeString(text))
        result += c + filler(gap);
    return result + QChar(char16_t(gap + result.size()));
}

QString DecodeStringEx(const QString &scrambled) {
    if (scrambled.size() < 3)
        return {};
    // The last character tells the gap by a sum that may have been cut to a byte.
    const int gap = quint8(scrambled.back().unicode() - scrambled.size() + 1);
    QString kept;
    for (qsizetype place = 1; place < scrambled.size() - 1; place += gap + 1)
        kept += scrambled[place];
    return DecodeString(kept);
}

int GetCrc(QByteArrayView bytes) {
    int sum = 0;
    for (const char byte : bytes)
        sum += printable(quint8(byte)) ? byte : 1;
    return sum;
}

QString WindowsTo8859_2Str(const QString &text) {
    return encodedLetters(text, u"ISO-8859-2", &PolishLetter::iso);
}

QString WindowsTo1250_2Str(const QString &text) {
    return encodedLetters(text, u"WINDOWS-1250", &PolishLetter::windows);
}

QString WindowsToZVQStr(const QString &text) {
    QString result;
    for (const QChar c : text)
        result += printable(c.unicode()) ? QString(c) : u"=?ZVQ?Q?=%1?="_s.arg(c.unicode());
    return result;
}

QString RandomString() { return randomText(8, u'A', 25); }
QString RandomStringDec() { return randomText(8, u'0', 10); }
