// Going from control to control, and copies of a window.

#include "forms/focus.h"
#include "forms/on_screen.h"
#include "forms/pictures.h"

#include <QDialog>
#include <QGroupBox>
#include <QLineEdit>
#include <QPainter>
#include <QPushButton>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// A small window holds controls that differ in how they take the focus, and the tests walk the
// focus round them, send simulated keys and copy the window into an image. The controls share one
// geometry, so position can't explain the order expected: it follows the order in which the
// members are built.
class Focus : public OnScreen {
protected:
    void SetUp() override {
        inner.setFocusPolicy(Qt::StrongFocus);
        aside.setFocusPolicy(Qt::ClickFocus);
        off.setEnabled(false);
        for (QWidget *const control : std::initializer_list<QWidget *>{&first, &inner, &off, &aside, &last})
            control->setGeometry(0, 0, 20, 20);
        window.resize(200, 100);
        window.show();
        // hasFocus() is true only in the active window, so the tests depend on this line.
        QApplication::setActiveWindow(&window);
    }

    QLineEdit first{&window};
    QGroupBox group{&window};
    QLineEdit inner{&group};
    QLineEdit off{&window}, aside{&window};
    QPushButton last{&window};
};

} // namespace

TEST_F(Focus, GoesRoundTheControlsThatTakeIt) {
    // With tabStop the round is first, inner, last, since off is disabled and aside takes a click
    // only. Without it aside joins in after inner. With direct, inner is passed over because its
    // parent is the group.
    const struct {
        QWidget *parent, *current;
        bool forward, tabStop, direct;
        QWidget *next;
    } cases[] = {
        {&window, &first, true, true, false, &inner},
        {&window, &first, true, true, true, &last},
        {&window, &inner, true, true, false, &last},
        {&window, &inner, true, false, false, &aside},
        {&window, &last, true, true, false, &first},
        {&window, &first, false, true, false, &last},
        {&window, &group, false, true, true, &first},
        {&group, &inner, true, true, false, &last}, // the only one there
        {&group, &last, true, true, false, &inner}, // from outside to the first
        {nullptr, &first, true, true, false, nullptr},
        {&window, nullptr, true, true, false, nullptr},
    };
    for (int number = 0; const auto &[parent, current, forward, tabStop, direct, next] : cases)
        EXPECT_EQ(MyFindNextControl(parent, current, forward, tabStop, direct), next) << "case " << number++;

    // Controls with one object name count as one, so the step from first skips inner and reaches
    // last.
    first.setObjectName(u"edtName"_s); // two parts of one control
    inner.setObjectName(u"edtName"_s);
    first.setFocus();
    MySelectNext(&first, true, true, false);
    EXPECT_TRUE(last.hasFocus());
    last.hide();
    first.setFocus();
    MySelectNext(&first, true, true, false); // there is no other
    EXPECT_TRUE(first.hasFocus());

    QDialog question(&window); // its controls are a round of their own
    QLineEdit answer(&question);
    question.show();
    EXPECT_EQ(MyFindNextControl(&question, &answer, true, true, false), nullptr);
}

TEST_F(Focus, ASimulatedKeyGoesWhereTheKeyboardIs) {
    first.setFocus();
    SimulateKeyPress(Qt::Key_A, Qt::ShiftModifier, false);
    SimulateKeyPress(Qt::Key_B, {}, false);
    // Simulated keys wait in the event queue, so the text is still empty here. Once they run,
    // Shift gives "A" and its absence "b".
    EXPECT_EQ(first.text(), u"");
    QApplication::processEvents();
    EXPECT_EQ(first.text(), u"Ab");
    last.setFocus();
    SimulateKeyPress(Qt::Key_Backtab, Qt::ShiftModifier, false);
    QApplication::processEvents();
    EXPECT_TRUE(inner.hasFocus());
}

TEST_F(Focus, AVisibleWindowIsCopied) {
    last.setStyleSheet(u"background: #FF0000; border: none"_s);
    window.setMask(QRect(0, 0, 30, 30)); // the main window ends there
    QImage copy(window.size(), QImage::Format_RGB32);
    // Black shows up whatever the copying leaves out, such as the point at 150, 50 beyond the
    // mask.
    copy.fill(Qt::black);
    QPainter canvas(&copy);
    EXPECT_TRUE(PaintFormToDC(&window, canvas));
    EXPECT_EQ(copy.pixel(150, 50), window.palette().color(QPalette::Window).rgb());
    // last is the topmost of the overlapping controls, so its red is what the copy shows.
    EXPECT_EQ(copy.pixel(10, 10), 0xFFFF0000);
    EXPECT_FALSE(PaintFormToDC(nullptr, canvas));
    window.hide();
    EXPECT_FALSE(PaintFormToDC(&window, canvas));
}
