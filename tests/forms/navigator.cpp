// The buttons over a table.

#include "forms/data/db_navigator.h"

#include "forms/data/db_grid.h"
#include "forms/on_screen.h"
#include "main/data.h"
#include "modules/session.h"
#include "platform/system/window_messages.h"

#include <QLineEdit>

using namespace Qt::StringLiterals;

namespace {

// Sets a navigator over the bank table with at least two rows, so there is always a row to go to
// and one to delete. The buttons are clicked as a user would, and the effect is read from the
// table or from the state of the other buttons.
class Navigator : public Session {
protected:
    void SetUp() override {
        Session::SetUp();
        DM->BankT->Reopen();
        source.SetDataSet(&*DM->BankT);
        navigator.SetDataSource(&source);
        for (const QString &number : {u"10500086"_s, u"11401010"_s}) {
            DM->BankT->Append();
            DM->BankT[u"Nazwa"].SetAsString(u"Bank "_s + number);
            DM->BankT[u"Nr_banku"].SetAsString(number);
            DM->BankT->Post();
        }
    }

    QToolButton &button(TRDBNavigator::Button number) {
        // The number serves as an index into the children, which Qt lists in the order they were
        // added. The navigator therefore has to create its buttons in the order of the
        // enumeration.
        return *navigator.findChildren<QToolButton *>()[number];
    }

    // Declared first and so destroyed last: the navigator is its child and has to be gone before
    // the window deletes its children.
    QWidget window;
    TDataSource source;
    TRDBNavigator navigator{&window};
};

} // namespace

TEST_F(Navigator, OffersWhatTheTableCanDo) {
    TDataSource other;
    TRDBNavigator late(&window);
    QToolButton &erase = *late.findChildren<QToolButton *>()[TRDBNavigator::erase];
    EXPECT_FALSE(erase.isEnabled());
    late.SetDataSource(&source); // nothing happens in the table
    EXPECT_TRUE(erase.isEnabled());
    // A source without a table must disable the buttons again, just like having no source.
    late.SetDataSource(&other);
    EXPECT_FALSE(erase.isEnabled());

    button(TRDBNavigator::first).click();
    EXPECT_FALSE(button(TRDBNavigator::prior).isEnabled());
    EXPECT_TRUE(button(TRDBNavigator::next).isEnabled());
    DM->BankT->Close();
    EXPECT_FALSE(button(TRDBNavigator::next).isEnabled());
    DM->BankT->Open();
    EXPECT_TRUE(button(TRDBNavigator::next).isEnabled());
}

TEST_F(Navigator, GoesThroughTheRowsAndAsksBeforeADelete) {
    const int rows = DM->BankT->RecordCount();
    button(TRDBNavigator::first).click();
    EXPECT_EQ(DM->BankT->RecNo(), 1);
    button(TRDBNavigator::next).click();
    EXPECT_EQ(DM->BankT->RecNo(), 2);
    EXPECT_FALSE(button(TRDBNavigator::post).isEnabled());
    button(TRDBNavigator::edit).click();
    EXPECT_TRUE(button(TRDBNavigator::post).isEnabled());
    button(TRDBNavigator::cancel).click();

    int clicks = 0;
    navigator.OnClick = [&](TRDBNavigator &, TRDBNavigator::Button) { ++clicks; };
    // Setting `StopAction` cancels the click before anything happens, so `OnClick` is not called
    // either.
    navigator.BeforeAction = [](TRDBNavigator &sender, TRDBNavigator::Button) { sender.StopAction = true; };
    button(TRDBNavigator::erase).click();
    EXPECT_EQ(clicks, 0);
    navigator.BeforeAction = {};
    button(TRDBNavigator::erase).click(); // nobody answers
    // `OnClick` is called even though the unanswered question left the row in place.
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(DM->BankT->RecordCount(), rows);
    // This window answers the question about the delete with yes. The navigator reaches it through
    // the handle given to `window` below.
    const int owner =
        registerWindow([](int message, qint64, qint64) { return message == confirmDeleteMessage; });
    setHandle(window, owner);
    button(TRDBNavigator::erase).click();
    EXPECT_EQ(DM->BankT->RecordCount(), rows - 1);
    unregisterWindow(owner);

    // A button left out of the set stays disabled even while a row is edited, when it would
    // otherwise be offered.
    navigator.SetEnabledButtons(TRDBNavigator::Buttons().set().reset(TRDBNavigator::post));
    button(TRDBNavigator::edit).click();
    EXPECT_FALSE(button(TRDBNavigator::post).isEnabled());
}

TEST_F(Navigator, ANewRowGetsTheKeyboardInItsGrid) {
    TDataSource others;
    // `elsewhere` is created first and shows another source, so the navigator has to look for the
    // grid of its own table and not take the first one.
    TRDBGrid elsewhere(&window), grid(&window);
    elsewhere.SetDataSource(&others);
    grid.SetDataSource(&source);
    QLineEdit search(&window);
    window.show();
    QApplication::setActiveWindow(&window);
    search.setFocus();
    // Moving between rows leaves the keyboard where it was; only a new row takes it to the grid.
    button(TRDBNavigator::next).click();
    EXPECT_TRUE(search.hasFocus());
    button(TRDBNavigator::insert).click();
    EXPECT_TRUE(grid.hasFocus());
    DM->BankT->Cancel();
}
