/*
 * Runs the text helpers over short literals and compares their exact output: filters that keep
 * some characters, cutting and padding, line breaks, answers and key lists, and Polish plural
 * endings.
 */
#include "foundation/my_lib_text.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(MyLibText, KeepsWhatIsAskedFor) {
    EXPECT_EQ(OnlyDigits(u"(22) 123-45"_s), u"2212345"_s);
    EXPECT_EQ(OnlyNumber(u"-1 234,50 zł"_s), u"-1234,50"_s);
    // With no digit left the result is "0", not an empty text.
    EXPECT_EQ(OnlyNumber(u"zł."_s), u"0"_s);
    // The two filters differ in the underscore: the first drops it, the second keeps it.
    EXPECT_EQ(RemoveNonAlphaNumeric(u"a--ż_1"_s), u"aż1"_s);
    EXPECT_EQ(AlphaNumericOnly(u"a--ż_1"_s), u"aż_1"_s);
    EXPECT_EQ(WindowsToNoPolishStr(u"Zażółć GĘŚLĄ JAŹŃ ü"_s), u"Zazolc GESLA JAZN ü"_s);
    EXPECT_TRUE(HasLetters(u"12 ł"_s));
    EXPECT_FALSE(HasLetters(u"1 2.,"_s));
    QString text = u"a-b-c"_s;
    // RemoveChar changes its argument in place and returns the result too, hence the named
    // variable.
    EXPECT_EQ(RemoveChar(text, u'-'), u"abc"_s);
    EXPECT_EQ(text, u"abc"_s);
}

TEST(MyLibText, CutsAndFills) {
    // The width is exact, so a longer text loses its right end.
    EXPECT_EQ(FillZero(u"12345"_s, 3), u"123"_s);
    EXPECT_EQ(FillZero(u"7"_s, 3), u"007"_s);
    EXPECT_EQ(DeleteLeftZeroes(u"0070"_s), u"70"_s);
    EXPECT_EQ(DeleteLeftZeroes(u"00"_s), QString());
    EXPECT_EQ(StrLeft(u"abc"_s, -1), QString());
    // Positions count from 1, the search includes the starting position, and 0 means not found.
    EXPECT_EQ(PosFrom(3, u"ab"_s, u"abab"_s), 3);
    EXPECT_EQ(PosFrom(4, u"ab"_s, u"abab"_s), 0);
    EXPECT_EQ(NrDomuLokalu(u"12"_s, u"3"_s), u"12/3"_s);
    EXPECT_EQ(NrDomuLokalu(u"12"_s, QString()), u"12"_s);
}

TEST(MyLibText, TurnsLineBreaks) {
    // Only the pair \r\n is a line break here; a lone \n stays.
    EXPECT_EQ(CrLfToBr(u"a\r\nb\r\n\nc"_s), u"a<br>b<br>\nc"_s);
    EXPECT_EQ(CrLfToSpace(u"a\r\nb"_s), u"a b"_s);
    EXPECT_EQ(ReplaceCrLf(u"a\r\nb"_s, u"[\r\n]"_s), u"a[\r\n]b"_s);
    EXPECT_EQ(RestoreCrLf(u"a|b"_s, u"|"_s), u"a\r\nb"_s);
    // An empty mark has to be caught, because QString::replace finds an empty text between all
    // characters.
    EXPECT_EQ(RestoreCrLf(u"ab"_s, QString()), u"ab"_s);
}

TEST(MyLibText, ReadsAnswersAndLists) {
    for (const QString &yes : {u"TAK"_s, u"True"_s, u"t"_s, u"yes"_s, u"Y"_s, u"1"_s})
        EXPECT_TRUE(StrToBool(yes)) << yes.toStdString();
    // "11" shows that the whole text must match, not just its first character.
    for (const QString &no : {u"0"_s, u"nie"_s, QString(), u"11"_s})
        EXPECT_FALSE(StrToBool(no)) << no.toStdString();
    // The value runs up to the next "|" and may hold "=" itself; of two equal keys the first wins.
    EXPECT_EQ(GetListValue(u"a=1|b=2=3|b=4|"_s, u"b"_s), u"2=3"_s);
    EXPECT_EQ(GetListValue(u"a=1|b=2"_s, u"b"_s), QString()); // never closed
    // "b" without "=" is no entry and "B" is another key, so the third piece answers.
    EXPECT_EQ(GetListValue(u"b|B=1|b=2|"_s, u"b"_s), u"2"_s);
}

TEST(MyLibText, PutsPolishEndings) {
    const struct {
        int count;
        // The last digit matters beyond the teens: 22 takes the form of 3, and 25 that of 5. For
        // 1, SetKoncowka_a changes the ending to "godzinę", while SetKoncowka_ta leaves the word
        // alone.
        const char16_t *godzina, *minuta, *dokument;
    } cases[] = {
        {1, u"godzinę", u"minuta", u"dokument"},   {3, u"godziny", u"minuty", u"dokumenty"},
        {5, u"godzin", u"minut", u"dokumentów"},   {12, u"godziny", u"minuty", u"dokumentów"},
        {22, u"godziny", u"minuty", u"dokumenty"}, {25, u"godzin", u"minut", u"dokumentów"},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(SetKoncowka_a(u"godzina"_s, c.count), QString::fromUtf16(c.godzina)) << c.count;
        EXPECT_EQ(SetKoncowka_ta(u"minuta"_s, c.count), QString::fromUtf16(c.minuta)) << c.count;
        EXPECT_EQ(SetKoncowka_ow(u"dokument"_s, c.count), QString::fromUtf16(c.dokument)) << c.count;
    }
}
