/*
 * Checks the scrambling of texts by coding and decoding them again, and the fixed codes that
 * letters get in mail headers. The padded variant is also held to limits on its length. Sums and
 * random texts are compared with a known total and with the characters they may consist of.
 */
#include "foundation/lib_codes.h"

#include "platform/system/code_page_1250.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

using namespace Qt::StringLiterals;

TEST(Scrambler, GivesEveryTextBack) {
    EXPECT_EQ(CodeString(u"abc"_s), u"cdc"_s);
    EXPECT_EQ(CodeString(u"ż"_s), u"ż"_s);
    // Every byte value goes through, the zero byte included, so no character of the code page may
    // be lost or end the text early.
    QByteArray allBytes;
    for (int byte = 0; byte < 256; ++byte)
        allBytes += char(byte);
    const QString text = fromCodePage1250(allBytes);
    EXPECT_NE(CodeString(text), text);
    EXPECT_EQ(DecodeString(CodeString(text)), text);
    EXPECT_EQ(DecodeAnsiString(toCodePage1250(CodeString(text))), text);
}

TEST(Scrambler, HidesTheLength) {
    EXPECT_EQ(CodeStringEx({}, 50), QString());
    EXPECT_EQ(DecodeStringEx({}), QString());
    // For 300 characters both limits below are 302, whatever length was asked for; for "7" and
    // length 12 the result may have 3 to 12 characters.
    for (const QString &text : {u"7"_s, u"hasło"_s, u"vokmetraul"_s, QString(300, u'x')})
        for (const int length : {0, 12, 50}) {
            const QString coded = CodeStringEx(text, length);
            EXPECT_EQ(DecodeStringEx(coded), text) << length;
            // Without room between the characters the two outer ones still come.
            EXPECT_GE(coded.size(), text.size() + 2);
            EXPECT_LE(coded.size(), std::max<qsizetype>(length, text.size() + 2));
        }
    EXPECT_EQ(CodeStringEx(u"7"_s, 50).size(), 50);
}

TEST(LibCodes, MailHeaders) {
    EXPECT_EQ(WindowsTo8859_2Str(u"Śa"_s), u"=?ISO-8859-2?Q?=A6?=a"_s);
    EXPECT_EQ(WindowsTo1250_2Str(u"źü"_s), u"=?WINDOWS-1250?Q?=9F?=ü"_s);
    // The ZVQ codes are decimal: the line feed is 10 and ł is 322, its Unicode number, while the
    // two other functions write hexadecimal bytes.
    EXPECT_EQ(WindowsToZVQStr(u"a\nł~"_s), u"a=?ZVQ?Q?=10?==?ZVQ?Q?=322?=~"_s);
    // Each letter's code is its byte in code page 1250.
    for (const QChar letter : u"ÓóĄąĆćĘęŁłŃńŚśŹźŻż"_s) {
        // toHex gives small letters, but the headers carry capitals.
        const QString code = QString::fromLatin1(toCodePage1250(QString(letter)).toHex()).toUpper();
        EXPECT_EQ(WindowsTo1250_2Str(letter), u"=?WINDOWS-1250?Q?=%1?="_s.arg(code));
    }
}

TEST(LibCodes, SumsAndRandomTexts) {
    // The byte FF adds 1 to the sum, not 255.
    EXPECT_EQ(GetCrc("A\x01\xFF~"), 65 + 1 + 1 + 126);
    EXPECT_TRUE(QRegularExpression(u"^[A-Y]{8}$"_s).match(RandomString()).hasMatch());
    EXPECT_TRUE(QRegularExpression(u"^[0-9]{8}$"_s).match(RandomStringDec()).hasMatch());
    EXPECT_NE(RandomString(), RandomString());
}
