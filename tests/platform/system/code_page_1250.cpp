/*
 * Checks the conversion between bytes and text in both directions, including the bytes that stand
 * for no printable letter.
 */
#include "platform/system/code_page_1250.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(CodePage1250, KeepsEveryByteBothWays) {
    QByteArray all;
    for (int byte = 0; byte < 256; ++byte)
        all += char(byte);
    const QString text = fromCodePage1250(all);
    EXPECT_EQ(text.size(), 256);
    EXPECT_TRUE(fitsCodePage1250(text));
    EXPECT_EQ(toCodePage1250(text), all);
}

TEST(CodePage1250, WritesPolishLettersAndMarksForeignOnes) {
    EXPECT_EQ(toCodePage1250(u"ĄąĆćĘęŁłŃńÓóŚśŹźŻż€"_s),
              QByteArray::fromHex("a5b9c6e6caeaa3b3d1f1d3f38c9c8f9fafbf80"));
    // In this code page byte 80 is the euro sign, so U+0080 has no byte and becomes a question
    // mark too.
    EXPECT_EQ(toCodePage1250(u"ñ\u0080Я"_s), "???");
    EXPECT_FALSE(fitsCodePage1250(u"Я"_s));
}
