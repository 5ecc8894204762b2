// The navigator of the earlier windows, over a table in memory.

#include "forms/house/navigator.h"
#include "forms/on_screen.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

using Nav = TDBXNavigator;

// The rows are numbered 1 to 60 in order, so RecNo() tells at once how far a button has moved.
// Each test starts on the first row.
class HouseNavigator : public OnScreen {
protected:
    HouseNavigator() {
        table.AddField(TFieldType::Integer, u"Nr"_s);
        table.Open();
        for (int number = 1; number <= 60; ++number) {
            table.Append();
            table[u"Nr"].SetAsInteger(number);
            table.Post();
        }
        table.First();
        source.SetDataSet(&table);
        navigator.SetDataSource(&source);
        window.show();
    }
    // Buttons are found by their place among the navigator's children, so they must be created in
    // the order of TNavigateBtnX. enabled() depends on the same order.
    QToolButton &button(Nav::TNavigateBtnX number) {
        return *navigator.findChildren<QToolButton *>()[number];
    }
    int press(Nav::TNavigateBtnX number) {
        button(number).click();
        return table.RecNo();
    }
    QString enabled() {
        QString letters;
        for (const QToolButton *button : navigator.findChildren<QToolButton *>())
            letters += button->isEnabled() ? u'x' : u'-';
        return letters;
    }

    TADOQuery table;
    TDataSource source;
    TDBXNavigator &navigator = shown(std::make_unique<TDBXNavigator>());
};

} // namespace

TEST_F(HouseNavigator, JumpsAndReturnsToTheMark) {
    // Until SetJump() gives a distance, this button stays on row 1. With 25 it goes from 1 to 26
    // and 51, and its counterpart back to 26.
    EXPECT_EQ(press(Nav::nbxFF), 1);
    navigator.SetJump(25);
    EXPECT_EQ(button(Nav::nbxRW).toolTip(), u"25 pozycji do tyłu");
    EXPECT_EQ(button(Nav::nbxRefresh).toolTip(), u"Odswież");
    EXPECT_EQ(press(Nav::nbxFF), 26);
    // One letter for each of the 14 buttons. The last, nbxGoto, is off until a row is marked;
    // while a row is edited it goes off again in spite of the mark.
    EXPECT_EQ(enabled(), u"xxxxxxxxx--xx-");
    press(Nav::nbxMark);
    EXPECT_EQ(press(Nav::nbxFF), 51);
    EXPECT_EQ(enabled(), u"xxxxxxxxx--xxx");
    EXPECT_EQ(press(Nav::nbxRW), 26);
    EXPECT_EQ(press(Nav::nbxFirst), 1);
    EXPECT_EQ(press(Nav::nbxGoto), 26);
    press(Nav::nbxEdit);
    EXPECT_EQ(enabled(), u"xxxxxxxx-xxx--");
    press(Nav::nbxCancel);
    table.Close();
    EXPECT_EQ(enabled(), u"--------------");

    // A hint left empty gets a text of the navigator's own, so one button can be renamed without
    // the others.
    navigator.SetHints({u"Początek"_s, {}});
    EXPECT_EQ(button(Nav::nbxFirst).toolTip(), u"Początek");
    EXPECT_EQ(button(Nav::nbxRW).toolTip(), u"50 pozycji do tyłu");
}

TEST_F(HouseNavigator, AsksTheMainWindowBeforeADelete) {
    // Nobody answers the question yet, and no answer counts as a refusal, so all 60 rows stay.
    press(Nav::nbxDelete);
    EXPECT_EQ(table.RecordCount(), 60);
    // The handler agrees only if the message carries a pointer to this very navigator. The
    // rollback puts the former handle back at the end, even if the test stops early.
    const QScopedValueRollback host(MainWindowHandle, registerWindow([&](int message, qint64 asking, qint64) {
                                        return message == confirmDeleteMessage &&
                                               *reinterpret_cast<TDBXNavigator **>(asking) == &navigator;
                                    }));
    press(Nav::nbxDelete);
    EXPECT_EQ(table.RecordCount(), 59);
    unregisterWindow(MainWindowHandle);
    navigator.ConfirmDelete = false;
    press(Nav::nbxDelete);
    EXPECT_EQ(table.RecordCount(), 58);

    int clicks = 0;
    // OnClick is called for a stopped action too: the held Delete and the two calls of BtnClick()
    // make 3.
    navigator.OnClick = [&](TDBXNavigator &, Nav::TNavigateBtnX) { ++clicks; };
    navigator.BeforeAction = [](TDBXNavigator &, Nav::TNavigateBtnX, bool &StopAction, bool &HoldButton) {
        StopAction = HoldButton = true;
    };
    press(Nav::nbxDelete);
    EXPECT_EQ(table.RecordCount(), 58);
    EXPECT_TRUE(button(Nav::nbxDelete).isChecked());
    // The source is taken away in the middle of a click, and the second call starts without one.
    // Both have to get through with no table to move.
    navigator.BeforeAction = [](TDBXNavigator &Sender, Nav::TNavigateBtnX, bool &, bool &) {
        Sender.SetDataSource(nullptr);
    };
    navigator.BtnClick(Nav::nbxFirst);
    navigator.BtnClick(Nav::nbxFirst);
    EXPECT_EQ(clicks, 3);
}

TEST_F(HouseNavigator, ItsButtonsAreEquallyWide) {
    EXPECT_EQ(TDBXNavigator().size(), QSize(280, 25));
    // The width is cut to a whole number of equal buttons: 300 / 14 gives 21, and 14 * 21 is 294.
    // With three buttons visible each gets 294 / 3 = 98, so the second begins at 98.
    navigator.resize(300, 25); // 14 buttons of 21
    EXPECT_EQ(navigator.width(), 294);
    navigator.SetVisibleButtons(Nav::TButtonSet().set(Nav::nbxPrior).set(Nav::nbxNext).set(Nav::nbxInsert));
    EXPECT_EQ(navigator.width(), 294);
    EXPECT_EQ(button(Nav::nbxNext).geometry(), QRect(98, 0, 98, 25));

    navigator.setFocusPolicy(Qt::StrongFocus);
    navigator.clearFocus();
    table.Next();
    // The click goes from row 2 to row 1 and gives this button the keyboard. Left finds no
    // neighbour, Right reaches nbxNext, and Space presses it, back to row 2.
    QTest::mouseClick(&button(Nav::nbxPrior), Qt::LeftButton);
    ASSERT_TRUE(navigator.hasFocus());
    QTest::keyClick(&navigator, Qt::Key_Left); // there is none
    QTest::keyClick(&navigator, Qt::Key_Right);
    QTest::keyClick(&navigator, Qt::Key_Space);
    EXPECT_EQ(table.RecNo(), 2);
    navigator.SetVisibleButtons(Nav::TButtonSet().set(Nav::nbxPrior));
    QTest::keyClick(&navigator, Qt::Key_Space); // the next row's button has the keyboard still
    EXPECT_EQ(table.RecNo(), 2);
}

TEST_F(HouseNavigator, AHeldButtonRepeats) {
    table.Last();
    QTest::mousePress(&button(Nav::nbxPrior), Qt::LeftButton);
    // A single click would stop at row 59, so 58 is reached only if the held button repeats.
    EXPECT_TRUE(QTest::qWaitFor([&] { return table.RecNo() <= 58; }));
    QTest::mouseRelease(&button(Nav::nbxPrior), Qt::LeftButton);
}

namespace {

using HouseNavigatorInFirms = Session;

} // namespace

TEST_F(HouseNavigatorInFirms, AMarkBelongsToItsFirm) {
    RADOTable &positions = *BDM->StanowiskaT;
    DM->FirmT->Append();
    DM->FirmT[u"Nazwa"].SetAsString(u"Łoś"_s);
    DM->FirmT->Post();
    TDataSource source;
    source.SetDataSet(&positions);
    TDBXNavigator navigator;
    navigator.SetDataSource(&source);
    const QToolButton &toMark = *navigator.findChildren<QToolButton *>()[Nav::nbxGoto];
    // Connects to a firm, opens its positions again and adds a row, so that there is something to
    // mark in either firm.
    const auto open = [&](int firm) {
        EXPECT_TRUE(RApi::ConnectDaneX(firm)) << MainVar::mainLastError.toStdString();
        positions.Reopen();
        positions.Append();
        positions[u"Nazwa"].SetAsString(u"kucharz"_s);
        positions.Post();
    };
    open(1);
    navigator.BtnClick(Nav::nbxMark);
    // Reopening within the same firm keeps the mark; only the change of firm below may drop it.
    positions.Reopen();
    EXPECT_TRUE(toMark.isEnabled());
    open(2); // the same keys are other rows there
    EXPECT_FALSE(toMark.isEnabled());
}
