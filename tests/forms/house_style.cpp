// Controls in the look of the earlier product line.

#include "forms/house/house_style.h"
#include "forms/house/dozir_button.h"
#include "forms/house/surface.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <QProgressBar>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Gives the house style to real controls, shows them and compares grabbed pixels with exact
// colours, or listens to what a press sends out. A control passes through styled(), which sets the
// style before the control is first shown. Global switches of the program are changed through
// rollbacks, so a test leaves them as it found them.
class HouseLook : public OnScreen {
protected:
    template <typename Control>
    Control &styled(std::unique_ptr<Control> control) {
        control->setStyle(&style);
        return shown(std::move(control));
    }
    // QWidget::setStyle takes no ownership, so the fixture keeps the style itself.
    HouseStyle style;
};

} // namespace

TEST_F(HouseLook, APushButtonHasTheHouseFace) {
    auto &button = styled(std::make_unique<TDozirButton>());
    // The first picture is to be of a button without the focus.
    button.clearFocus();
    button.resize(75, 23);
    QImage picture = button.grab().toImage();
    // The button is 23 high and its outermost rows, 0 and 22, belong to the edge. Rows 1 and 21
    // are thus the first and last of the face, and the scale runs from 1 to 10 between them.
    EXPECT_EQ(picture.pixelColor(40, 1), houseGrey(1));
    EXPECT_EQ(picture.pixelColor(40, 21), houseGrey(10));
    EXPECT_EQ(picture.pixel(0, 0), clBtnHighlight(button.palette()).rgb());
    EXPECT_EQ(picture.pixel(74, 22), clBtnShadow(button.palette()).rgb());

    const QScopedValueRollback sap(MainVar::mainSAP, true);
    button.setDown(true);
    picture = button.grab().toImage();
    // When pressed in this look, the face starts one row lower, at the dark end of the scale,
    // under a dark line in row 1.
    EXPECT_EQ(picture.pixelColor(40, 2), houseGrey(10));
    EXPECT_EQ(picture.pixelColor(40, 1), QColor(141, 141, 128));
}

TEST_F(HouseLook, ADisabledButtonShowsOnlyAGlyphOfItsOwn) {
    auto &button = styled(std::make_unique<TDozirButton>());
    button.resize(60, 30);
    button.setEnabled(false);
    QPixmap images(20, 10);
    images.fill(Qt::red);
    const auto middle = [&] { return button.grab().toImage().pixelColor(30, 15); };
    // The second argument tells how many glyphs lie side by side in the picture. With one, the
    // disabled button shows it altered; with two, each is 10 wide and the disabled state has its
    // own, drawn in its true red.
    button.SetGlyph(images, 1);
    EXPECT_NE(middle(), Qt::red);
    button.SetGlyph(images, 2);
    EXPECT_EQ(middle(), Qt::red);
}

TEST_F(HouseLook, TheWindowHearsOfEachPressOnce) {
    auto &button = styled(std::make_unique<TDozirButton>());
    button.setObjectName(u"zapisz"_s);
    QStringList heard;
    const int handle = registerWindow([&](int message, qint64, qint64) {
        if (message == buttonClickedMessage)
            heard += u"pressed "_s + MainVar::mainCName;
        return qint64(0);
    });
    setHandle(window, handle);
    button.OnClick = [&](QObject &) { heard += u"clicked"_s; };
    QTest::mousePress(&button, Qt::LeftButton);
    // Painting a button that is held down must not announce the press again.
    button.grab();
    button.grab();
    QTest::mouseRelease(&button, Qt::LeftButton);
    // While its tag says that it is being modified, the button still reports the press, but
    // OnClick stays silent. Hence three entries and not four.
    setTag(button, beingModified);
    QTest::mouseClick(&button, Qt::LeftButton);
    unregisterWindow(handle);
    EXPECT_EQ(heard, QStringList({u"pressed zapisz"_s, u"clicked"_s, u"pressed zapisz"_s}));
}

TEST_F(HouseLook, TheBarOfProgressIsBrightestInItsMiddle) {
    auto &bar = styled(std::make_unique<QProgressBar>());
    bar.resize(100, 18);
    bar.setValue(30);
    const QImage picture = bar.grab().toImage();
    QList<int> greens;
    // Nine rows are sampled, 0 to 16. Green climbs by 18 a step from 155 to 227 in row 8 and falls
    // back the same way.
    for (int y = 0; y < 18; y += 2)
        greens += picture.pixelColor(29, y).green();
    EXPECT_EQ(greens, QList({155, 173, 191, 209, 227, 209, 191, 173, 155}));
    // At 30 of 100 the bar fills columns 0 to 29, so column 30 is the first bare one.
    EXPECT_EQ(picture.pixel(30, 8), clBtnFace(bar.palette()).rgb());
}
