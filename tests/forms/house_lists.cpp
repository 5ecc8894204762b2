// The lists of the earlier windows.

#include "forms/house/combo_boxes.h"
#include "forms/house/db_check_combo_edit.h"
#include "forms/house/house_style.h"
#include "forms/house/surface.h"
#include "forms/on_table.h"
#include "foundation/lib_screen.h"
#include "platform/system/exception.h"

#include <QAbstractItemView>
#include <QLineEdit>
#include <QListWidget>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// The field holds 20 characters at most, which one test overruns on purpose.
class HouseLists : public OnTable {
protected:
    HouseLists() {
        table.AddField(TFieldType::String, u"Kod"_s, 20);
        openWithRow();
    }
    // Without options a click mustn't open the list, so that is checked before they are set. The
    // four lists run in parallel: the last option is Wypadkowe, with code D, in group 1 and
    // switched off by its 0. Only Chorobowe is in group 2.
    TRDBCheckComboEdit &openChecks() {
        auto &edit = bound(new TRDBCheckComboEdit, u"Kod"_s);
        edit.VirtualClick(); // there are no options yet
        EXPECT_FALSE(edit.ListaOn());
        edit.ListaItems = {u"Emerytalne"_s, u"Rentowe"_s, u"Chorobowe"_s, u"Wypadkowe"_s};
        edit.ListaChars = {u"A"_s, u"B"_s, u"C"_s, u"D"_s};
        edit.ListaGroups = {u"1"_s, u"1"_s, u"2"_s, u"1"_s};
        edit.ListaEnabled = {u"1"_s, u"1"_s, u"1"_s, u"0"_s};
        edit.VirtualClick();
        return edit;
    }
    static void click(QListWidget &list, int row, Qt::KeyboardModifiers held = {}) {
        QTest::mouseClick(list.viewport(), Qt::LeftButton, held,
                          list.visualItemRect(list.item(row)).center());
    }
    template <typename Control>
    Control &styled(Control *control) {
        control->setStyle(&style);
        return shown(std::unique_ptr<Control>(control));
    }
    QString code() { return table[u"Kod"].AsString(); }

    HouseStyle style;
};

// The first point of the arrow, and its colour.
QString arrowOf(QWidget &combo) {
    // Rows are searched from the top and each from the left, so the first match is the arrow's
    // upper left point. The search keeps to the button at the right end, taken to be as wide as
    // the box is high, and skips its edges: for 120 by 24, x runs from 100 to 115. With no arrow
    // the text is empty.
    const QImage picture = combo.grab().toImage();
    for (int y = 3; y < combo.height(); ++y)
        for (int x = combo.width() - combo.height() + 4; x < combo.width() - 4; ++x)
            if (const QString colour = picture.pixelColor(x, y).name();
                colour == u"#000000" || colour == u"#808080")
                return u"%1,%2 %3"_s.arg(x).arg(y).arg(colour);
    return {};
}

} // namespace

TEST_F(HouseLists, TheDropDownButtonIsPainted) {
    auto &combo = styled(new RComboBox);
    combo.clearFocus();
    combo.resize(120, 24); // the button begins at 98, 2 and ends before 118, 22
    EXPECT_EQ(arrowOf(combo), u"105,10 #000000");
    EXPECT_EQ(combo.grab().toImage().pixelColor(110, 3), houseGrey(1));
    combo.setEnabled(false);
    EXPECT_EQ(arrowOf(combo), u"105,10 #808080");
    combo.setEnabled(true);
    combo.addItem(u"Jeden"_s);
    // The point lies within the button, and while it is held down the arrow moves one pixel right
    // and one down, from 105,10 to 106,11.
    QTest::mousePress(&combo, Qt::LeftButton, {}, {100, 12});
    EXPECT_TRUE(combo.view()->isVisible());
    EXPECT_EQ(arrowOf(combo), u"106,11 #000000");
    combo.hidePopup();
    QTest::mouseRelease(&combo, Qt::LeftButton);
    EXPECT_EQ(arrowOf(combo), u"105,10 #000000");
    combo.resize(120, 17); // 104, 1 to 119, 16
    EXPECT_EQ(arrowOf(combo), u"108,6 #000000");
}

TEST_F(HouseLists, AListIsAsLongAsTheWindowHasRoom) {
    auto &combo = styled(new RComboBox);
    combo.SetItems({u"Krótki"_s, u"Zakład Ubezpieczeń Społecznych w Warszawie"_s});
    int openings = 0;
    combo.OnBeforeDropDown = [&](QObject &) { ++openings; };
    const auto open = [&](int height) {
        window.resize(400, height);
        combo.showPopup();
        EXPECT_TRUE(combo.view()->isVisible());
        combo.hidePopup();
        return combo.maxVisibleItems();
    };
    const int top = combo.y(), row = Lib::Spp(17);
    // With this tag the box leaves its list alone: the length stays at the toolkit's 10, no width
    // is set and OnBeforeDropDown isn't called. Clearing the tag brings all three back.
    setTag(combo, beingModified);
    EXPECT_EQ(open(top + 20 * row), 10); // as the toolkit has it
    EXPECT_EQ(combo.view()->minimumWidth(), 0);
    EXPECT_EQ(openings, 0);
    setTag(combo, 0);
    // Room for 20 rows gives 20, but room for 3 still gives 8, the least a list shrinks to here.
    // The width follows the longer item, which is wider than the box.
    EXPECT_EQ(open(top + 20 * row), 20);
    EXPECT_EQ(open(top + 3 * row), 8);
    EXPECT_GT(combo.view()->minimumWidth(), combo.width());
    EXPECT_EQ(openings, 2);
}

TEST_F(HouseLists, AComboBoxFillsItsField) {
    auto &combo = bound(new RDBComboBox, u"Kod"_s);
    combo.SetItems({u"Jeden"_s, u"Dwa"_s});
    // The field is empty, so Down takes the first item and begins an edit. Page Down and Ctrl+A,
    // after the post, mustn't begin another.
    QTest::keyClick(&combo, Qt::Key_Down);
    EXPECT_TRUE(table.Editing());
    table.Post();
    EXPECT_EQ(code(), u"Jeden");
    QTest::keyClick(&combo, Qt::Key_PageDown);
    QTest::keyClick(&combo, Qt::Key_A, Qt::ControlModifier);
    EXPECT_FALSE(table.Editing());
    type(combo, u"x"); // such a text is no item
    EXPECT_TRUE(table.Editing());
    // Opening and closing the list without a choice has to leave the typed text as it is. Only the
    // cancel brings the stored one back.
    combo.showPopup();
    combo.hidePopup();
    EXPECT_EQ(combo.currentText(), u"Jedenx");
    table.Cancel();
    EXPECT_EQ(combo.currentText(), u"Jeden");
    EXPECT_THAT(handedOn, ElementsAre(40, 17, 0));

    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    table.Post();
    EXPECT_EQ(code(), u"Dwa");
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    // Down and Return pressed in the open list have reached the window as 40 and 13; the Escape
    // that shut it has not.
    EXPECT_THAT(handedOn, ElementsAre(40, 17, 0, 40, 13));

    combo.showPopup();
    table.Append(); // what is chosen now would go there
    EXPECT_FALSE(combo.view()->isVisible());
}

TEST_F(HouseLists, WhatWasTypedStaysWhilePeopleLookAtTheList) {
    auto &combo = bound(new RDBComboBox, u"Kod"_s);
    combo.SetItems({u"Jeden"_s, u"Dwa"_s});
    type(*combo.lineEdit(), u"x"_s);
    combo.showPopup();
    // Losing the keyboard to its own list mustn't count as leaving the box. Otherwise the x would
    // go into the field before anything is chosen.
    QFocusEvent taken(QEvent::FocusOut, Qt::OtherFocusReason); // as on a display
    QApplication::sendEvent(&combo, &taken);
    EXPECT_EQ(code(), u"");
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    table.Post();
    EXPECT_FALSE(code().isEmpty() || code() == u"x");
}

TEST_F(HouseLists, CheckedOptionsBelongToOneGroup) {
    TRDBCheckComboEdit &edit = openChecks();
    type(edit, u"A");
    EXPECT_EQ(edit.text(), u"");
    QListWidget &list = edit.CreateLista();
    EXPECT_EQ(list.geometry().topLeft(), edit.geometry().bottomLeft() + QPoint(0, 1));
    // B is checked before A, yet the text is AB, in the order of the options, and the click on the
    // disabled row 3 adds nothing. The field stays empty until the keyboard leaves the list.
    click(list, 1);
    click(list, 0);
    click(list, 3);
    EXPECT_EQ(code(), u"");
    edit.setFocus(); // the list stays
    EXPECT_TRUE(edit.ListaOn());
    EXPECT_TRUE(table.Editing());
    EXPECT_EQ(edit.text(), u"AB");
    table.Post();
    EXPECT_EQ(code(), u"AB");

    table.Edit();
    list.setFocus();
    QTest::keyClick(&list, Qt::Key_Down);
    // Chorobowe is in the other group, so checking it clears A and B, and the field gets C alone.
    click(list, 2);
    table.Post(); // the list still has the keyboard
    EXPECT_EQ(code(), u"C");
    QTest::keyClick(&list, Qt::Key_Escape);
    EXPECT_FALSE(edit.ListaOn());
    EXPECT_FALSE(table.Editing());

    edit.move(20, 260); // at the lower edge
    edit.VirtualClick();
    EXPECT_EQ(list.geometry().bottom() + 1, edit.y());
}

TEST_F(HouseLists, WhatIsCheckedBelongsToItsRow) {
    TRDBCheckComboEdit &edit = openChecks();
    QListWidget &list = edit.CreateLista();
    click(list, 0);
    // Going into edit on the same row mustn't reset the list, or the A checked above would be lost
    // and only B remain.
    table.Edit(); // by the program, for the same row
    click(list, 1, Qt::ShiftModifier);
    QTest::keyClick(&list, Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_FALSE(edit.ListaOn());
    EXPECT_TRUE(edit.hasFocus());
    EXPECT_EQ(edit.text(), u"AB");
    table.Cancel();

    edit.VirtualClick();
    // This check belongs to the row being left, so the new row mustn't get it when the keyboard
    // goes back to the edit.
    click(list, 0);
    table.Append();
    edit.setFocus();
    EXPECT_EQ(edit.text(), u"");
}

TEST_F(HouseLists, PeopleSeeWhatTheFieldCantHold) {
    auto &combo = bound(new RDBComboBox, u"Kod"_s);
    // Of the 23 characters typed the last 3 are dropped at once, so nobody first learns of the cut
    // after a post.
    type(combo, u"12345678901234567890123");
    EXPECT_EQ(combo.currentText(), u"12345678901234567890");
}

TEST_F(HouseLists, AComboBoxShowsCodesAsWords) {
    TField &field = table[u"Kod"];
    // Whatever isn't 1 reads as Dwa, the empty field too. That is why the new row shows Dwa and
    // one Up reaches Jeden.
    field.OnGetText = [](TField &code, QString &text, bool) {
        text = code.AsString() == u"1" ? u"Jeden"_s : u"Dwa"_s;
    };
    field.OnSetText = [](TField &code, const QString &text) {
        if (text != u"Jeden" && text != u"Dwa")
            throw Exception(u"Nieznany kod"_s);
        code.SetAsString(text == u"Jeden" ? u"1"_s : u"2"_s);
    };
    auto &combo = bound(new RDBComboBox, u"Kod"_s);
    combo.SetItems({u"Jeden"_s, u"Dwa"_s});
    EXPECT_EQ(combo.currentText(), u"Dwa");
    QTest::keyClick(&combo, Qt::Key_Up);
    table.Post();
    EXPECT_EQ(code(), u"1");
    EXPECT_EQ(combo.currentText(), u"Jeden");

    // The text is now neither word, so OnSetText throws and the post fails. Escape has to restore
    // the stored word, or the row could never be posted.
    type(combo, u"x");
    EXPECT_THROW(table.Post(), Exception);
    QTest::keyClick(&combo, Qt::Key_Escape); // the way out
    EXPECT_EQ(combo.currentText(), u"Jeden");
    table.Post();
    EXPECT_EQ(code(), u"1");
}
