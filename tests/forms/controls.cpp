// The product's controls, as people use them.

#include "forms/controls/button.h"
#include "forms/controls/file_name_edit.h"
#include "forms/controls/spin_edit.h"
#include "forms/on_screen.h"
#include "forms/x_form.h"
#include "foundation/main_var.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using Controls = OnScreen;

TEST_F(Controls, SpinEditTakesNumbersAndClampsThemWhenItIsLeft) {
    TRSpinEdit &edit = shown(std::make_unique<TRSpinEdit>());
    edit.MinValue = 1;
    edit.MaxValue = 100;
    // The letter is dropped while typing and the comma is kept as the decimal sign, so 2a5,5
    // becomes 25,5.
    QTest::keyClicks(&edit, u"2a5,5"_s);
    EXPECT_EQ(edit.text(), u"25,5");
    EXPECT_EQ(edit.AsInteger(), 26); // halves go to the even neighbour
    QTest::keyClick(&edit, Qt::Key_Up);
    EXPECT_EQ(edit.Value(), 26.5);
    edit.setText(u"250"_s);
    // Setting a text doesn't clamp it; the bound of 100 is applied when the focus leaves.
    EXPECT_EQ(edit.Value(), 250);
    edit.clearFocus();
    EXPECT_EQ(edit.text(), u"100");
    edit.setText(u"-"_s);
    // A lone minus is no number and reads as the lower bound.
    EXPECT_EQ(edit.Value(), 1);

    // Switching the editor off stops typing, here the 8 and the Backspace, but the arrows still
    // step from 7 to 6. Read-only stops the arrows as well.
    edit.EditorEnabled = false;
    edit.setText(u"7"_s);
    QTest::keyClicks(&edit, u"8\b"_s);
    QTest::keyClick(&edit, Qt::Key_Down);
    EXPECT_EQ(edit.text(), u"6");
    edit.setReadOnly(true);
    QTest::keyClick(&edit, Qt::Key_Down);
    EXPECT_EQ(edit.text(), u"6");
}

TEST_F(Controls, SpinEditLeavesKeysToWhomTheyAreFor) {
    TRSpinEdit &edit = shown(std::make_unique<TRSpinEdit>());
    edit.MinValue = 10;
    edit.MaxValue = 100;
    edit.setText(u"57"_s);
    edit.setCursorPosition(0);
    // The key carries a control character as its text. It must be treated as Delete and remove the
    // 5, not be turned away as a sign that is no digit.
    QKeyEvent remove(QEvent::KeyPress, Qt::Key_Delete, Qt::NoModifier, u"\x7F"_s); // as a display sends it
    QApplication::sendEvent(&edit, &remove);
    EXPECT_EQ(edit.text(), u"7");
    // The focus leaves because another window became active, so 7 is not yet raised to the minimum
    // of 10.
    QFocusEvent otherProgram(QEvent::FocusOut, Qt::ActiveWindowFocusReason);
    QApplication::sendEvent(&edit, &otherProgram);
    EXPECT_EQ(edit.text(), u"7"); // still being typed

    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, u"\r"_s);
    QApplication::sendEvent(&edit, &enter);
    EXPECT_FALSE(enter.isAccepted()); // the window's usual button gets it
    EXPECT_EQ(edit.text(), u"10");    // and finds a value within the bounds
    edit.setText(u"99999999999"_s);
    // The number is beyond the range of an int and is cut to the largest one instead of wrapping
    // round.
    EXPECT_EQ(edit.AsInteger(), std::numeric_limits<int>::max());
}

TEST_F(Controls, EnterPressesTheChosenButtonOnly) {
    struct KeysForm : TXForm {
        KeysForm() : TXForm(u"frmKeys"_s) {}
    };
    const auto form = TXForm::Create<KeysForm>();
    int clicks = 0;
    TRButton remove(form.get());
    QLineEdit edit(form.get());
    remove.OnClick = [&](QObject &) { ++clicks; };
    form->show();
    edit.setFocus();
    // The form's only button must not react to Enter pressed in a field; it has to have the focus
    // itself.
    QTest::keyClick(&edit, Qt::Key_Return);
    EXPECT_EQ(clicks, 0);
    remove.setFocus();
    QTest::keyClick(&remove, Qt::Key_Return);
    EXPECT_EQ(clicks, 1);
    // Escape must not close the form either.
    QTest::keyClick(&edit, Qt::Key_Escape);
    EXPECT_TRUE(form->isVisible());
}

TEST(FileNameEdits, OfferAllFilesUnderThatName) {
    // A semicolon between patterns becomes a space, and *.* becomes a bare star, which also
    // matches names without a dot.
    EXPECT_EQ(filterOfDialog(u"Teksty|*.txt;*.csv|Wszystkie|*.*"_s), u"Teksty (*.txt *.csv);;Wszystkie (*)");
}

TEST_F(Controls, ButtonTellsItsWindowBeforeItActs) {
    TRButton &button = shown(std::make_unique<TRButton>());
    button.setObjectName(u"btnLicz"_s);
    std::vector<QString> events;
    const int form = registerWindow([&](int message, qint64, qint64) {
        // The name is read at the moment the message comes, which shows that the button stored it
        // before telling the window.
        events.push_back(u"%1 %2"_s.arg(message).arg(MainVar::mainCName));
        return 0;
    });
    setHandle(window, form);
    MainVar::MainFormHandle = registerWindow([&](int message, qint64 sender, qint64) {
        events.push_back(u"%1 %2"_s.arg(message).arg(sender == asParameter(button)));
        return 0;
    });
    button.OnClick = [&](QObject &) {
        events.push_back(u"click"_s);
        throw Exception(u"nie wyszło"_s); // is shown, and leaves the program running
    };
    QTest::mouseClick(&button, Qt::LeftButton);
    // The main form is registered already but hears nothing, as the button has no SQL yet.
    EXPECT_THAT(events, ElementsAre(u"1926 btnLicz"_s, u"click"_s));
    EXPECT_EQ(MainVar::mainLastError, u"nie wyszło");

    button.SQL = u"update"_s;
    QTest::keyClick(&button, Qt::Key_Space);
    // With SQL set the main form is told last, and the 1 says that the message named this very
    // button.
    EXPECT_EQ(events.back(), u"9990 1");
    events.clear();
    // While it is being modified, a button neither sends messages nor calls its handler.
    setTag(button, beingModified);
    QTest::mouseClick(&button, Qt::LeftButton);
    EXPECT_THAT(events, testing::IsEmpty());
    unregisterWindow(form);
    // The exchange clears the shared handle while the window is unregistered, so no later test
    // sends to a handler whose locals are gone.
    unregisterWindow(std::exchange(MainVar::MainFormHandle, 0));
}
