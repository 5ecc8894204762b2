// Lists that drop down.

#include "forms/controls/check_combo_edit.h"
#include "forms/controls/combo_box.h"
#include "forms/on_screen.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QLineEdit>
#include <QListWidget>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

using Choices = OnScreen;

TEST_F(Choices, AListOpenedWithShiftShowsWhatContainsTheTypedLetters) {
    TRComboBox &combo = shown(std::make_unique<TRComboBox>());
    const QStringList colours = {u"Żółty"_s, u"Złoty"_s, u"Biały"_s};
    combo.SetItems(colours, {u"1"_s, u"2"_s, u"3"_s});
    EXPECT_EQ(combo.GetIndexByValue(u"2"_s), 1);
    // An unknown value gives -1, not the first item.
    EXPECT_EQ(combo.GetIndexByValue(u"9"_s), -1);

    QTest::keyPress(&combo, Qt::Key_Shift, Qt::ShiftModifier);
    // Five pixels from the right edge the press lands on the arrow. Shift is given twice, as a key
    // press and as a modifier of the mouse event.
    QTest::mousePress(&combo, Qt::LeftButton, Qt::ShiftModifier, QPoint(combo.width() - 5, 5));
    ASSERT_TRUE(combo.DroppedDown);
    type(*combo.view(), u"żó");
    EXPECT_THAT(combo.ShownItems(), ElementsAre(u"Żółty"_s));
    EXPECT_EQ(combo.currentText().left(2), u"żó");
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    EXPECT_THAT(combo.ShownItems(), ElementsAre(u"Żółty"_s)); // by the text before the key
    // Two letters were typed, yet three Backspaces are needed in all: the filter runs one key
    // behind, so it is the third that finds an empty text and brings the whole list back.
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    QTest::keyClick(combo.view(), Qt::Key_Backspace);
    EXPECT_EQ(combo.ShownItems(), colours);

    type(*combo.view(), u"zł");
    ASSERT_THAT(combo.ShownItems(), ElementsAre(u"Złoty"_s));
    // Złoty is row 0 of the filtered list but item 1 of the full one. The choice must survive the
    // return of the hidden items, so the index is checked after the list is whole again.
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_FALSE(combo.DroppedDown);
    EXPECT_EQ(combo.ShownItems(), colours);
    EXPECT_EQ(combo.currentIndex(), 1);
    EXPECT_EQ(combo.currentText(), u"Złoty");

    // A control tagged as being modified keeps its list shut.
    setTag(combo, beingModified);
    combo.ShowDropDown();
    EXPECT_FALSE(combo.DroppedDown);
}

TEST_F(Choices, TabTakesTheMarkedItemAndGoesOn) {
    TRComboBox &combo = shown(std::make_unique<TRComboBox>());
    combo.SetItems({u"Biały"_s, u"Złoty"_s});
    int changes = 0;
    combo.OnChange = [&](QObject &) { ++changes; };
    // The window has just these two fields, so Tab and Backtab both lead from the combo to this
    // one.
    QLineEdit next(&window);
    next.show();
    for (const auto &[arrow, tab, colour] : {std::tuple(Qt::Key_Down, Qt::Key_Tab, u"Złoty"_s),
                                             std::tuple(Qt::Key_Up, Qt::Key_Backtab, u"Biały"_s)}) {
        combo.setFocus();
        combo.ShowDropDown();
        // The arrow only marks a row in the open list; the Tab that follows makes it the choice.
        // Down goes from Biały to Złoty and Up goes back, which makes one change for each round.
        QTest::keyClick(combo.view(), arrow);
        QTest::keyClick(combo.view(), tab);
        EXPECT_FALSE(combo.DroppedDown);
        EXPECT_EQ(combo.currentText(), colour);
        EXPECT_TRUE(next.hasFocus());
    }
    EXPECT_EQ(changes, 2);
}

TEST_F(Choices, AListCanBeFilledAndOpenedAgain) {
    TRComboBox &combo = shown(std::make_unique<TRComboBox>());
    int changes = 0, closings = 0;
    combo.OnChange = [&](QObject &) { ++changes; };
    // A closing is counted only if the new choice is already in place, so a handler called too
    // early leaves the count at 0.
    combo.OnCloseUp = [&](QObject &) { closings += combo.currentIndex() == 1; };
    combo.ShowDropDown(); // nothing to show yet
    EXPECT_FALSE(combo.DroppedDown);
    combo.SetItems({u"Jeden"_s, u"Dwa"_s});
    combo.setCurrentIndex(0);
    // Filling the list and setting the index from code are not reported as changes; those are kept
    // for what the user does.
    EXPECT_EQ(changes, 0);

    QTest::keyPress(&combo, Qt::Key_Shift, Qt::ShiftModifier);
    QTest::mousePress(&combo, Qt::LeftButton, Qt::ShiftModifier, QPoint(combo.width() - 5, 5));
    ASSERT_TRUE(combo.DroppedDown);
    type(*combo.view(), u"w"); // takes the place of "Jeden"
    ASSERT_THAT(combo.ShownItems(), ElementsAre(u"Dwa"_s));
    // Typing counts as a change of its own, and the Return below adds the second.
    EXPECT_EQ(changes, 1);
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_EQ(combo.currentText(), u"Dwa");
    EXPECT_EQ(changes, 2);
    // Pending events are handled first, so a closing told late is counted too, and so is one told
    // twice.
    QApplication::processEvents();
    EXPECT_EQ(closings, 1);                      // told once the choice is made
    QTest::mouseRelease(&combo, Qt::LeftButton); // the tests that follow share the mouse
    QTest::keyRelease(&combo, Qt::Key_Shift);

    combo.ShowDropDown();
    // The popup is hidden without going through the combo. DroppedDown must follow all the same,
    // and the list must open again afterwards.
    combo.view()->window()->hide(); // as a message does that comes meanwhile
    EXPECT_FALSE(combo.DroppedDown);
    combo.ShowDropDown();
    EXPECT_TRUE(combo.DroppedDown);
    combo.hidePopup();
}

TEST_F(Choices, TheWheelChangesOnlyWhatHasTheKeyboard) {
    TRComboBox &combo = shown(std::make_unique<TRComboBox>());
    combo.SetItems({u"Jeden"_s, u"Dwa"_s, u"Trzy"_s});
    combo.setCurrentIndex(0);
    const auto turn = [&] {
        const QPointF at = combo.rect().center();
        // One notch of the wheel towards the user is -120. The event goes straight to the combo,
        // so it is the combo itself that has to refuse it while it lacks the focus.
        QWheelEvent down(at, combo.mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::NoModifier,
                         Qt::NoScrollPhase, false);
        QApplication::sendEvent(&combo, &down);
    };
    combo.clearFocus();
    turn();
    EXPECT_EQ(combo.currentIndex(), 0);
    combo.setFocus();
    turn();
    EXPECT_EQ(combo.currentIndex(), 1);
}

TEST_F(Choices, OptionsAreCheckedInTheListAndByTheirCodes) {
    TRCheckComboEdit &edit = shown(std::make_unique<TRCheckComboEdit>());
    // The four lists run side by side: row 1 is Rentowe, typed as B, known to the host as 20 and
    // enabled by "1".
    edit.ListaItems = {u"Emerytalne"_s, u"Rentowe"_s, u"Chorobowe"_s};
    edit.ListaChars = {u"A"_s, u"B"_s, u"C"_s};
    edit.ListaIdents = {u"10"_s, u"20"_s, u"30"_s};
    edit.ListaEnabled = {u"1"_s, u"1"_s, u"1"_s};
    // Letters act as switches, and the text follows the order of the list, not of typing: c, a, b
    // gives ABC, and a second b takes B out again.
    QTest::keyClicks(&edit, u"cab"_s);
    EXPECT_EQ(edit.text(), u"ABC");
    QTest::keyClicks(&edit, u"b"_s);
    EXPECT_EQ(edit.text(), u"AC");
    EXPECT_EQ(edit.GetIdentsString(), u"10,30");

    // The same call opens the list and, when it is open, closes it.
    edit.VirtualClick();
    ASSERT_TRUE(edit.ListaOn());
    QListWidget &list = edit.CreateLista();
    const auto rowAt = [&](int row) { return list.visualItemRect(list.item(row)).center(); };
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, rowAt(0));
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, rowAt(0));
    QTest::mouseDClick(list.viewport(), Qt::LeftButton, {}, rowAt(0)); // two more clicks, the last one quick
    list.setCurrentRow(1);
    // The text was AC. The clicks on row 0 end with A off, Space switches B on, and Tab closes the
    // list, which leaves BC.
    QTest::keyClick(&list, Qt::Key_Space);
    QTest::keyClick(&list, Qt::Key_Tab);
    EXPECT_FALSE(edit.ListaOn());
    EXPECT_EQ(edit.text(), u"BC");

    // At the bottom edge there is no room below the field, and the list still has to lie wholly
    // inside the window.
    edit.move(edit.x(), window.height() - edit.height());
    edit.VirtualClick();
    EXPECT_TRUE(window.rect().contains(list.geometry()));
    edit.VirtualClick();

    // A disabled option keeps the state it has: neither the click on its row nor its letter takes
    // C away. The click with Shift and Ctrl clears B and doesn't set A, so BC becomes C.
    edit.ListaEnabled[2] = u"0"_s;
    edit.VirtualClick();
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, rowAt(2));
    QTest::mouseClick(list.viewport(), Qt::LeftButton, Qt::ShiftModifier | Qt::ControlModifier, rowAt(0));
    edit.VirtualClick();
    EXPECT_EQ(edit.text(), u"C");
    QTest::keyClicks(&edit, u"c"_s);
    EXPECT_EQ(edit.text(), u"C");
    edit.setText(u"ca"_s); // as a host may have stored it
    // Stored text is put in the order of the list, and the disabled C stays in it.
    edit.VirtualChange();
    EXPECT_EQ(edit.text(), u"AC");
    std::vector<qint64> passedOn;
    const int owner = registerWindow([&](int message, qint64 key, qint64 held) {
        passedOn = {message, key, held};
        return 0;
    });
    // With a handle set on the window, Ctrl+F7 pressed in the field is passed on to the owner as a
    // message with the key and the modifier held.
    setHandle(window, owner);
    QTest::keyClick(&edit, Qt::Key_F7, Qt::ControlModifier);
    EXPECT_THAT(passedOn, ElementsAre(1025, 118, 4)); // as hosts number them
    // The handler refers to a local of this test, so it must be gone before the test ends.
    unregisterWindow(owner);

    // With asterisks the place counts instead of the letter: a star in places 1 and 3 means
    // options 10 and 30, and the dash leaves out 20.
    edit.Asterisks = true;
    edit.setText(u"*-*"_s);
    EXPECT_EQ(edit.GetIdentsString(), u"10,30");
}
