/*
 * Checks the text helpers against fixed results: letter case, exchanges, padding and cutting,
 * Polish endings and searches. Lib::StrExchange and MyStrExchange run over the same table, since
 * they differ in how many places they change and how they treat case.
 */
#include "foundation/lib_text.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(LibText, UpperCaseKnowsOnlyPolishLetters) {
    EXPECT_EQ(Lib::PLUpperCase(u"zażółć gęślą jaźń ńś 1a"_s), u"ZAŻÓŁĆ GĘŚLĄ JAŹŃ ŃŚ 1A"_s);
    EXPECT_EQ(Lib::PLUpperCase(u"üßé"_s), u"üßé"_s);
}

TEST(LibText, Exchanges) {
    // The first function changes the first match in any case. The second changes matches in any
    // case too, but stops after the last exact one: in "Ala ala ALA" the last word stays, and
    // "ALA" alone is not touched. Polish letters match in their own case only, and an empty old
    // text changes nothing.
    struct Case {
        QString text, old, replacement, first, all;
    };
    for (const Case &c : std::initializer_list<Case>{
             {u"Ala ala ALA"_s, u"ala"_s, u"x"_s, u"x ala ALA"_s, u"x x ALA"_s}, // up to the last exact one
             {u"ALA"_s, u"ala"_s, u"x"_s, u"x"_s, u"ALA"_s},
             {u"aXa"_s, u"X"_s, u"XX"_s, u"aXXa"_s, u"aXXa"_s}, // the new text may hold the old one
             {u"<a>?"_s, u"?"_s, u"<?>"_s, u"<a><?>"_s, u"<a><?>"_s},
             {u"a<?>b-"_s, u"-"_s, u"+"_s, u"a<?>b+"_s, u"a<?>b+"_s},
             {u"Żó"_s, u"żó"_s, u"x"_s, u"Żó"_s, u"Żó"_s},
             {u"abc"_s, u""_s, u"x"_s, u"abc"_s, u"abc"_s},
         }) {
        EXPECT_EQ(Lib::StrExchange(c.text, c.old, c.replacement), c.first) << c.text.toStdString();
        EXPECT_EQ(MyStrExchange(c.text, c.old, c.replacement), c.all) << c.text.toStdString();
    }
    EXPECT_EQ(Lib::ChangeStr(u"a.b.c"_s, u'.', u','), u"a,b,c"_s);
}

TEST(LibText, FillsAndCuts) {
    // A length below that of the text cuts its end off; the left variant does the same and also
    // keeps the beginning.
    EXPECT_EQ(FillSpace(u"abc"_s, 2), u"ab"_s);
    EXPECT_EQ(FillSpace(u"abc"_s, 5), u"abc  "_s);
    EXPECT_EQ(FillLeftSpace(u"abc"_s, 2), u"ab"_s);
    EXPECT_EQ(FillLeftSpace(u"abc"_s, 5), u"  abc"_s);
    EXPECT_EQ(FillStrWithChar(u"abc"_s, u'*'), u"***"_s);
    EXPECT_EQ(DeleteLeftSpaces(u"  a b "_s), u"a b "_s);
    // Backslashes at the end all go, not just one.
    EXPECT_EQ(DeleteLastBackslash(u"c:\\a\\\\"_s), u"c:\\a"_s);
    // The line break at the very end is dropped and leaves no <br> behind.
    EXPECT_EQ(MemoTextToStr(u"a\r\nb\n"_s, true, u"<br>"_s), u"a<br>b"_s);
    EXPECT_EQ(MemoTextToStr(u"a\r\nb"_s, false, u"<br>"_s), u"a\r\nb"_s);
}

TEST(LibText, PolishEndingsFollowTheLastDigit) {
    EXPECT_EQ(SetKoncowka_az(u"raz"_s, 1), u"raz"_s);
    EXPECT_EQ(SetKoncowka_az(u"raz"_s, 5), u"razy"_s);
    // Exactly 1 has its own form; otherwise the last digit decides, so 12 goes with 2, and 21 gets
    // the same ending as 5.
    const std::pair<int, QString> cases[] = {
        {1, u"pozycję"_s}, {2, u"pozycje"_s}, {5, u"pozycji"_s}, {12, u"pozycje"_s}, {21, u"pozycji"_s}};
    for (const auto &[count, expected] : cases)
        EXPECT_EQ(SetKoncowka_e(u"pozycja"_s, count), expected) << count;
}

TEST(LibText, Positions) {
    // Positions count from 1, and 0 means not found. The first argument is where the search
    // starts, yet the result counts from the beginning of the text.
    EXPECT_EQ(MyPos(1, u"ab"_s, u"xabab"_s, false), 2);
    EXPECT_EQ(MyPos(3, u"ab"_s, u"xabab"_s, false), 4);
    EXPECT_EQ(MyPos(5, u"ab"_s, u"xabab"_s, false), 0);
    EXPECT_EQ(MyPos(1, u"a b"_s, u"xa&nbsp;b"_s, false), 0);
    // With the switch on, &nbsp; in the text matches a space in the sought one.
    EXPECT_EQ(MyPos(1, u"a b"_s, u"xa&nbsp;b"_s, true), 2);
    // Matches may overlap: "aa" stands in "aaa" at 1 and at 2.
    EXPECT_EQ(LastPos(u"aa"_s, u"aaa"_s), 2);
    EXPECT_EQ(LastPos(u"b"_s, u"aaa"_s), 0);
    EXPECT_EQ(LastPos(u"b"_s, u'b' + QString(9000, u'a') + u'b'), 1);
}
