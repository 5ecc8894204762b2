// Lists that drop down.

#include "forms/combo_box.h"
#include "forms/on_screen.h"

#include <QAbstractItemView>
#include <QLineEdit>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using Choices = OnScreen;

TEST_F(Choices, AListOpenedWithShiftShowsWhatContainsTheTypedLetters) {
    TRComboBox &combo = shown(std::make_unique<TRComboBox>());
    const QStringList colours = {u"Żółty"_s, u"Złoty"_s, u"Biały"_s};
    combo.SetItems(colours, {u"1"_s, u"2"_s, u"3"_s});
    EXPECT_EQ(combo.GetIndexByValue(u"2"_s), 1);
    EXPECT_EQ(combo.GetIndexByValue(u"9"_s), -1);

    QTest::keyPress(&combo, Qt::Key_Shift, Qt::ShiftModifier);
    QTest::mousePress(&combo, Qt::LeftButton, Qt::ShiftModifier, QPoint(combo.width() - 5, 5));
    ASSERT_TRUE(combo.DroppedDown);
    type(*combo.view(), u"żó");
    EXPECT_THAT(combo.ShownItems(), ElementsAre(u"Żółty"_s));
    EXPECT_EQ(combo.currentText().left(2), u"żó");
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    EXPECT_THAT(combo.ShownItems(), ElementsAre(u"Żółty"_s)); // by the text before the key
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    EXPECT_EQ(combo.ShownItems(), colours);

    type(*combo.view(), u"zł");
    ASSERT_THAT(combo.ShownItems(), ElementsAre(u"Złoty"_s));
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_FALSE(combo.DroppedDown);
    EXPECT_EQ(combo.ShownItems(), colours);
    EXPECT_EQ(combo.currentIndex(), 1);
    EXPECT_EQ(combo.currentText(), u"Złoty");

    setTag(combo, beingModified);
    combo.ShowDropDown();
    EXPECT_FALSE(combo.DroppedDown);
}
