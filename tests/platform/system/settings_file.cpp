/*
 * Checks reading and changing of INI files at the level of bytes: which lines count, which
 * encoding is used and what stays untouched. The fixture gives each test an empty folder and a
 * path in it. Tests write raw bytes there, go through SettingsFile, and compare the bytes or read
 * them back with a new object.
 */
#include "platform/system/settings_file.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

class SettingsFiles : public testing::Test {
protected:
    QTemporaryDir folder;
    // Uses folder, so it must be declared after it.
    QString path = folder.filePath(u"Settings.ini"_s);

    // The file closes when the helper returns, so its bytes are on disk before SettingsFile reads
    // them. A failed ASSERT leaves just this helper, not the test.
    void put(const QByteArray &bytes) {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(bytes);
    }
    QByteArray bytes() {
        QFile file(path);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
};

} // namespace

TEST_F(SettingsFiles, ReadsNamesInAnyCaseAndFallsBack) {
    // Mixes line ends, blanks around names, a key before any section and a last line without an
    // end. A value starts after the first equals sign, so "a=b ;c" stays whole, and quotes keep
    // the blanks inside them.
    put("x=0\n; SQL\n[sql]\r\n Serwer = a=b ;c \nQuoted=\" x "
        "\"\nPort=12\nFlag=-1\nFlag=0\nBad=1x\n[Other]\nLast=1");
    const SettingsFile file(path);
    EXPECT_EQ(file.readString(u"SQL", u"SERWER"), u"a=b ;c"_s);
    EXPECT_EQ(file.readString(u"SQL", u"Quoted"), u" x "_s);
    EXPECT_EQ(file.readInteger(u"SQL", u"Port"), 12);
    EXPECT_TRUE(file.readBool(u"SQL", u"Flag")); // the first line of two counts
    EXPECT_EQ(file.readInteger(u"SQL", u"Bad", 7), 7);
    // The key exists, but in another section.
    EXPECT_EQ(file.readString(u"SQL", u"Last", u"none"_s), u"none"_s);
    EXPECT_FALSE(SettingsFile(path + u'x').exists());
}

TEST_F(SettingsFiles, KeepsTheEncodingItFinds) {
    const QString text = u"[SQL]\r\nUżytkownik=Łoś\r\n"_s, longer = text + u"Hasło=ż\r\n"_s;
    // The mark FF FE announces the low byte first, which is how a little-endian machine stores the
    // units copied here.
    const auto utf16 = [](const QString &s) {
        return QByteArray("\xFF\xFE") + QByteArray(reinterpret_cast<const char *>(s.utf16()), s.size() * 2);
    };
    const std::pair<QByteArray, QByteArray> cases[] = {
        {toCodePage1250(text), toCodePage1250(longer)},
        {text.toUtf8(), longer.toUtf8()},
        {"\xEF\xBB\xBF" + text.toUtf8(), "\xEF\xBB\xBF" + longer.toUtf8()},
        {utf16(text), utf16(longer)},
    };
    for (const auto &[before, after] : cases) {
        put(before);
        SettingsFile file(path);
        EXPECT_EQ(file.readString(u"SQL", u"UŻYTKOWNIK"), u"Łoś"_s);
        file.writeString(u"SQL"_s, u"Hasło"_s, u"ż"_s);
        // The new line takes over the encoding and the CRLF ends of the file, and the old bytes
        // stay as they were.
        EXPECT_EQ(bytes(), after);
    }
    put("[A]\n");
    // The file is plain ASCII until now, so the encoding is chosen when Я arrives, and the letter
    // must survive.
    SettingsFile(path).writeString(u"A"_s, u"Key"_s, u"ł Я"_s); // does not fit the code page
    EXPECT_EQ(SettingsFile(path).readString(u"A", u"Key"), u"ł Я"_s);
}

TEST_F(SettingsFiles, ChangesOnlyItsOwnLine) {
    // Two objects share one file, one of them reaching it through a backslash.
    SettingsFile first(folder.path() + u"\\Settings.ini"_s), second(path);
    first.writeInteger(u"A"_s, u"One"_s, 1);
    second.writeBool(u"B"_s, u"Two"_s, true); // must not undo what the other one wrote
    first.writeString(u"a"_s, u"Three"_s, u"\"3\""_s);
    first.writeString(u"A"_s, u"one"_s, u" "_s);
    // Writing "one" replaced the line of "One" in its place. A blank value gets quotes, and a
    // value that already has quotes gets another pair, so that reading takes off just the added
    // one.
    EXPECT_EQ(bytes(), "[A]\none=\" \"\nThree=\"\"3\"\"\n[B]\nTwo=1\n");
    EXPECT_EQ(SettingsFile(path).readString(u"A", u"Three"), u"\"3\""_s);

    // A line break in a value would start a second setting.
    EXPECT_THROW(first.writeString(u"A"_s, u"One"_s, u"1\nTwo=2"_s), Exception);
    EXPECT_THROW(SettingsFile(u"/nowhere/at/all.ini"_s).writeInteger(u"A"_s, u"One"_s, 1), Exception);
}

TEST_F(SettingsFiles, KeepsScrambledTexts) {
    QByteArray all;
    for (int byte = 0; byte < 256; ++byte)
        if (byte != '\r' && byte != '\n')
            all += char(byte);
    // Ends in a no-break space, which trimming could take away. CR and LF are left out because a
    // value cannot hold them.
    const QString text = fromCodePage1250(all + '\xA0');
    SettingsFile(path).writeString(u"SQL"_s, u"Password"_s, text);
    EXPECT_EQ(SettingsFile(path).readString(u"SQL", u"Password"), text);
}
