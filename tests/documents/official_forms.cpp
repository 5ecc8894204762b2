// The forms of offices: numbers in boxes, certificates for work abroad, applications for health cards.

#include "documents/engine/boxes.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

TEST(Boxes, HoldACharacterEach) {
    const auto cells = [](const TagText &row) {
        QStringList texts = row.text.split(u"</TD>"_s);
        texts.removeLast();
        for (QString &text : texts)
            text.remove(0, text.lastIndexOf(u'>') + 1);
        return texts.join(u'|').toStdString();
    };
    const BoxStyle style{.width = 20, .height = 20, .letter = u"%1"};
    EXPECT_EQ(cells(boxes(u"52 <\t"_s, style)), "5|2|&nbsp;|&lt;|&nbsp;");
    EXPECT_EQ(cells(boxes(u"12345"_s, 3, style)), "1|2|3");
    EXPECT_EQ(cells(boxes(u"1"_s, 3, style)), "1|&nbsp;|&nbsp;");
}

} // namespace
