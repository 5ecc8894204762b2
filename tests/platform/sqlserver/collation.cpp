/*
 * Checks the order of texts that comparisons and unique keys depend on. compareTexts is held
 * against a list written in ascending order and against pairs that must or must not be equal, and
 * weightOf is checked letter by letter.
 */
#include "platform/sqlserver/functions/collation.h"

#include <QString>

#include <gtest/gtest.h>

using sqlserver::compareTexts;

TEST(Collation, OrdersSignsDigitsAndThePolishAlphabet) {
    // Texts go sign by sign, not by value, so "10" comes before "9". Case doesn't count but the
    // Polish letters are letters of their own: "az" < "ą" < "B", and "Lz" < "łA".
    const QByteArray ascending[] = {"",    QByteArray(1, '\0'),
                                    " a",  "-",
                                    "_",   "~",
                                    "0",   "10",
                                    "9",   "a",
                                    "a b", "Ab",
                                    "az",  "ą",
                                    "B",   "cz",
                                    "Ć",   "Lz",
                                    "łA",  "m",
                                    "oz",  "Ó",
                                    "sz",  "ś",
                                    "zz",  "Ź",
                                    "ż",   "Я",
                                    "€",   "😀"};
    // Compares each pair both ways and each text with itself. For a = 2 and b = 5 the expected
    // result is 0 - 1 = -1, so exactly -1, 0 or 1 is asked for and not just the sign.
    for (size_t a = 0; a < std::size(ascending); ++a)
        for (size_t b = 0; b < std::size(ascending); ++b)
            EXPECT_EQ(compareTexts(ascending[a], ascending[b]), (a > b) - (a < b)) << a << " and " << b;
}

TEST(Collation, IgnoresCaseAndTrailingBlanksOnly) {
    EXPECT_EQ(compareTexts("ZAŻÓŁĆ GĘŚLĄ JAŹŃ  ", "zażółć gęślą jaźń"), 0);
    EXPECT_EQ(compareTexts("", "   "), 0);
    EXPECT_NE(compareTexts("żółć", "zolc"), 0);
    EXPECT_NE(compareTexts("a\t", "a"), 0);
    EXPECT_NE(compareTexts("\xC5", "\xC5\xBC"), 0); // broken UTF-8 is not read beyond its end
}

TEST(Collation, OnlyTheCasesOfOneLetterWeighTheSame) {
    // The range takes in Latin, Greek and Cyrillic letters. Only pairs of equal weight are judged.
    for (char32_t a = 0; a < 0x500; ++a)
        for (char32_t b = 0; b < a; ++b)
            if (sqlserver::weightOf(a) == sqlserver::weightOf(b)) {
                EXPECT_EQ(QChar::toLower(a), QChar::toLower(b)) << int(a) << " and " << int(b);
            }
}
