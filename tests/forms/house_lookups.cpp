// The lookup list of the earlier windows.

#include "forms/bank_lookup.h"
#include "forms/house/db_lookup_combo_box.h"
#include "forms/house/dozir_button.h"
#include "forms/house/house_style.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QLineEdit>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class HouseLookups : public BankLookup<RDBLookupComboBox> {
protected:
    HouseLookups() { combo.setStyle(&style); }
    static TField &key() { return accounts()[u"X_IBank"]; }
    // Looked up anew at each call, and null while the window has no such button.
    TDozirButton *dictionary() { return window.findChild<TDozirButton *>(); }

    HouseStyle style;
};

} // namespace

// Closing the list takes the item marked by keys or typing, even with Escape or hidePopup(). An
// item that the mouse merely passes over isn't marked, and with none marked the row isn't even put
// into edit.
TEST_F(HouseLookups, TheMarkedItemIsTakenHoweverTheListCloses) {
    ASSERT_TRUE(key().IsNull());
    combo.showPopup();
    QApplication::processEvents();
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_FALSE(accounts().Editing()) << "none was marked";
    QTest::keyClick(&combo, Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_EQ(bank(), banks[1]);
    accounts().Cancel();

    // One letter opens the list and marks the bank that begins with it, but the row is left alone
    // until the list closes.
    OnScreen::type(combo, u"ż");
    ASSERT_TRUE(combo.view()->isVisible());
    EXPECT_FALSE(accounts().Editing());
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_EQ(bank(), banks[0]);
    EXPECT_EQ(combo.currentText(), u"Żagiel");
    accounts().Post();

    QTest::mouseClick(combo.lineEdit(), Qt::LeftButton);
    ASSERT_TRUE(combo.view()->isVisible());
    QTest::mouseMove(combo.view()->viewport(), combo.view()->visualRect(combo.model()->index(0, 0)).center());
    combo.hidePopup();
    EXPECT_FALSE(accounts().Editing()) << "the mouse only passed by";

    QTest::keyClick(&combo, Qt::Key_Delete);
    EXPECT_TRUE(key().IsNull());
    EXPECT_EQ(combo.currentText(), u"");
    // After Delete the key is null, and a list opened and shut again turns that into a key of 0,
    // which isn't the same as null.
    combo.showPopup();
    combo.hidePopup();
    EXPECT_FALSE(key().IsNull());
    EXPECT_EQ(bank(), 0);
    accounts().Cancel();
}

// An item is marked when the row changes, so the list has to shut without taking it; otherwise the
// new row would get the old row's choice.
TEST_F(HouseLookups, ANewRowGetsNothingFromTheOpenList) {
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_Down);
    accounts().Append();
    EXPECT_FALSE(combo.view()->isVisible());
    EXPECT_TRUE(key().IsNull());
}

TEST_F(HouseLookups, TheWindowHearsOfKeysThatTheListDoesntUse) {
    QList<int> handedOn;
    setHandle(window, registerWindow([&](int message, qint64 key, qint64) {
                  if (message == keyMessage)
                      handedOn += int(key);
                  return 0;
              }));
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_THAT(handedOn, ElementsAre());
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_Return);
    QTest::keyClick(&combo, Qt::Key_Escape);
    // With the list kept shut the box has no use for Down, so it goes on to the window as 40,
    // after 13 for Return and 27 for Escape.
    setTag(combo, beingModified); // the list stays shut
    QTest::keyClick(&combo, Qt::Key_Down);
    EXPECT_THAT(handedOn, ElementsAre(13, 27, 40));
    // The handler writes to a list local to this test, so it has to go before the test ends.
    unregisterWindow(handleOf(window));
}

TEST_F(HouseLookups, ADictionaryStandsBelowTheList) {
    int answer = banks[1], asked = -1;
    // Key is the number of the key that asked: 0 for the mouse, 117 for F6. The answer goes back
    // through ChooseResult, which starts at 0; a bank's key is stored in the row, while 0 leaves
    // the field null.
    combo.OnKartotekaClick = [&](QObject &, int Key, int &ChooseResult, int) {
        asked = Key;
        EXPECT_EQ(ChooseResult, 0);
        ChooseResult = answer;
    };
    combo.showPopup();
    ASSERT_TRUE(dictionary() && dictionary()->isVisible());
    EXPECT_EQ(dictionary()->text(), u"Biblioteka");
    const QWidget &list = *combo.view()->window();
    EXPECT_EQ(dictionary()->mapToGlobal(QPoint()), list.frameGeometry().bottomLeft() + QPoint(0, 1));
    // The open list has the mouse.
    const QPoint place = list.mapFromGlobal(dictionary()->mapToGlobal(QPoint(5, 5)));
    QTest::mouseClick(combo.view()->window(), Qt::LeftButton, {}, place);
    EXPECT_FALSE(dictionary()->isVisible());
    EXPECT_EQ(asked, 0);
    EXPECT_EQ(bank(), banks[1]);

    answer = 0;
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_F6);
    EXPECT_EQ(asked, 117);
    EXPECT_TRUE(key().IsNull());
    accounts().Cancel();

    // Near the lower edge there is no room below, so the button has to end above the box.
    combo.move(10, 270);
    combo.showPopup();
    EXPECT_LT(dictionary()->geometry().bottom(), combo.y());
    combo.hidePopup();
}

TEST_F(HouseLookups, TheHostHearsOfTheList) {
    QList<int> heard;
    MainVar::MainFormHandle = registerWindow([&](int message, qint64 table, qint64) {
        // Painting may send this any number of times, so it is left out and the check sees just
        // one message for the opening and one for the closing.
        constexpr int painted = 1099;
        if (message != painted && table == qint64(quintptr(&*DM->LkBankT)))
            heard += message;
        return 0;
    });
    combo.showPopup();
    combo.hidePopup();
    unregisterWindow(std::exchange(MainVar::MainFormHandle, 0));
    EXPECT_THAT(heard, ElementsAre(1097, 1098));

    // A click with Alt turns the list off, so even showPopup() does nothing. A plain click on the
    // same spot turns it on again and opens it.
    QTest::mouseClick(&combo, Qt::LeftButton, Qt::AltModifier, {110, 12});
    combo.showPopup();
    EXPECT_FALSE(combo.view()->isVisible());
    QTest::mouseClick(&combo, Qt::LeftButton, {}, {110, 12});
    EXPECT_TRUE(combo.view()->isVisible());
    combo.hidePopup();
}
