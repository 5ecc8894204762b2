/*
 * Builds tokens with LinkToken and reads them back with readLink, checking that the items survive,
 * that a checksum closes them, and that a value cannot pass for further items.
 */
#include "tables/user_defined/link_token.h"

#include "foundation/lib_codes.h"
#include "foundation/stored_constants.h"
#include "platform/system/code_page_1250.h"
#include "support/link_reader.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(LinkTokens, ReachTheReaderWholeAndChecked) {
    LinkToken token;
    token.addScrambled(u"Aut"_s, u"KADRYX"_s);
    token.add(u"Val1"_s, u"Ciąg < 5"_s);
    const QString encoded = token.encoded();
    EXPECT_FALSE(encoded.contains(QRegularExpression(u"[^A-Za-z0-9]"_s)));

    // The checksum covers the code page 1250 bytes of the items before it, with the scrambled
    // value in its coded form, and is itself scrambled.
    const QString items = u"Aut[[[%1]]]Val1[[[Ciąg < 5]]]"_s.arg(CodeString(u"KADRYX"_s));
    const int checksum = GetCrc(toCodePage1250(items)) % linkCheckModulus;
    EXPECT_EQ(readLink(encoded), items + u"Cc3[[[%1]]]"_s.arg(CodeString(QString::number(checksum))));
}

TEST(LinkTokens, TakeNoItemsFromAValue) {
    // Triple brackets go even when a removal creates them: taking "[[[" out of "]][[[]" leaves
    // "]]]", which must go too. Double brackets stay.
    for (const auto &[value, kept] : {
             std::pair(u"1]]]Pol2[[[Kwota"_s, u"1Pol2Kwota"_s),
             std::pair(u"1]]]]]]"_s, u"1"_s),
             std::pair(u"1]][[[]Pol2[[]]][Kwota"_s, u"1Pol2Kwota"_s),
             std::pair(u"1=?ZVQ?Q?=93?="_s, u"1=?ZVQ93?="_s),
             std::pair(u"[a] [[b]]"_s, u"[a] [[b]]"_s),
         }) {
        LinkToken token;
        token.add(u"Val1"_s, value);
        EXPECT_TRUE(readLink(token.encoded()).startsWith(u"Val1[[[%1]]]Cc3[[["_s.arg(kept)))
            << value.toStdString();
    }
}
