#include "platform/system/nearest_letters.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

TEST(NearestLetters, AreThoseThatCodePage1250Has) {
    const struct {
        QStringView text, nearest;
    } cases[] = {
        {u"Żółć, Ayşe", u"Żółć, Ayşe"},
        {u"Muñoz Erdoğan", u"Munoz Erdogan"},
        {u"120 m² ścian", u"120 m2 ścian"},
        {u"Nguyễn Ørsted", u"Nguyen Orsted"},
        {u"Вова 😀", u"???? ??"},
    };
    for (const auto &[text, nearest] : cases)
        EXPECT_EQ(nearestInCodePage1250(text.toString()), nearest);
}
