/*
 * Compares two ways of replacing letters that code page 1250 lacks. They agree wherever a near
 * letter exists and differ only for the rest, as the second test shows.
 */
#include "platform/system/nearest_letters.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(NearestLetters, AreThoseThatCodePage1250Has) {
    // A letter and a mark behind it count as one: Z with U+0307 comes out as Ż, which the code
    // page has, while n with a tilde becomes n.
    const struct {
        QStringView text, nearest;
    } cases[] = {
        {u"Żółć, Ayşe", u"Żółć, Ayşe"},
        {u"Muñoz Erdoğan", u"Munoz Erdogan"},
        {u"Mun\u0303oz Z\u0307ak\u200E", u"Munoz Żak"}, // pasted: the marks stand behind their letters
        {u"120 m² ścian, ½ etatu, 2¾ dnia", u"120 m2 ścian, 1/2 etatu, 2 3/4 dnia"},
        {u"Nguyễn Ørsted Æsir", u"Nguyen Orsted Aesir"},
        {u"Юлія Шевченко, ШЕВЧЕНКО Щ.", u"Iuliia Shevchenko, SHEVCHENKO Shch."},
        {u"Παπαδόπουλος", u"Papadopoulos"},
    };
    for (const auto &[text, nearest] : cases) {
        EXPECT_EQ(nearestInCodePage1250(text.toString()), nearest);
        EXPECT_EQ(nearestLetters(text.toString()), nearest);
    }
}

TEST(NearestLetters, OthersAreStoredAsQuestionMarksThatNoSearchMeans) {
    // Two letters without a near one give two question marks; é stays, since the code page has it.
    EXPECT_EQ(nearestInCodePage1250(u"王伟 José ñ"_s), u"?? José n");
    EXPECT_EQ(nearestLetters(u"王伟 José ñ"_s), u"王伟 José n");
}
