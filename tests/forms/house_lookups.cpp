// The lookup list of the earlier windows.

#include "forms/house/db_lookup_combo_box.h"
#include "forms/house/dozir_button.h"
#include "forms/house/house_style.h"
#include "forms/on_screen.h"
#include "main/data.h"
#include "modules/session.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QLineEdit>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// The bank of the firm's account.
class HouseLookups : public Session {
protected:
    static void SetUpTestSuite() { OnScreen::startApplication(); }
    void SetUp() override {
        Session::SetUp();
        DM->BankT->Reopen();
        for (const QString &name : {u"Alior"_s, u"Bank Polski"_s, u"Citi"_s}) {
            DM->BankT->Append();
            DM->BankT[u"Nazwa"].SetAsString(name);
            DM->BankT[u"Zagr"].SetAsBoolean(true);
            DM->BankT->Post();
            banks.push_back(DM->BankT[u"X_I"].AsInteger());
        }
        DM->BankAccT->Reopen();
        source.SetDataSet(&*DM->BankAccT);
        combo.Sorted = true;
        combo.setStyle(&style);
        combo.SetDataSource(&source);
        combo.SetDataField(u"Bank"_s);
        combo.setGeometry(10, 10, 120, 24);
        window.resize(300, 300);
        window.show();
        QApplication::setActiveWindow(&window);
        combo.setFocus();
    }
    void TearDown() override {
        combo.SetDataSource(nullptr);
        Session::TearDown();
    }

    static TField &bank() { return DM->BankAccT[u"X_IBank"]; }
    TDozirButton *dictionary() { return window.findChild<TDozirButton *>(); }

    std::vector<int> banks;
    HouseStyle style;
    QWidget window;
    TDataSource source;
    RDBLookupComboBox combo{&window};
};

} // namespace

TEST_F(HouseLookups, TheMarkedItemIsTakenHoweverTheListCloses) {
    ASSERT_TRUE(bank().IsNull());
    combo.showPopup();
    QApplication::processEvents();
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_FALSE(DM->BankAccT->Editing()) << "none was marked";

    OnScreen::type(combo, u"c");
    ASSERT_TRUE(combo.view()->isVisible());
    EXPECT_FALSE(DM->BankAccT->Editing());
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_EQ(bank().AsInteger(), banks[2]);
    EXPECT_EQ(combo.currentText(), u"Citi");
    DM->BankAccT->Post();

    QTest::mouseClick(combo.lineEdit(), Qt::LeftButton);
    ASSERT_TRUE(combo.view()->isVisible());
    QTest::mouseMove(combo.view()->viewport(), combo.view()->visualRect(combo.model()->index(0, 0)).center());
    combo.hidePopup();
    EXPECT_FALSE(DM->BankAccT->Editing()) << "the mouse only passed by";

    QTest::keyClick(&combo, Qt::Key_Delete);
    EXPECT_TRUE(bank().IsNull());
    EXPECT_EQ(combo.currentText(), u"");
    combo.showPopup();
    combo.hidePopup();
    EXPECT_FALSE(bank().IsNull());
    EXPECT_EQ(bank().AsInteger(), 0);
    DM->BankAccT->Cancel();
}

TEST_F(HouseLookups, ADictionaryStandsBelowTheList) {
    int answer = banks[1], asked = -1;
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
    EXPECT_EQ(bank().AsInteger(), banks[1]);

    answer = 0;
    combo.showPopup();
    QTest::keyClick(combo.view(), Qt::Key_F6);
    EXPECT_EQ(asked, 117);
    EXPECT_TRUE(bank().IsNull());
    DM->BankAccT->Cancel();

    combo.move(10, 270);
    combo.showPopup();
    EXPECT_LT(dictionary()->geometry().bottom(), combo.y());
    combo.hidePopup();
}

TEST_F(HouseLookups, TheHostHearsOfTheList) {
    QList<int> heard;
    MainVar::MainFormHandle = registerWindow([&](int message, qint64 table, qint64) {
        constexpr int painted = 1099;
        if (message != painted && table == qint64(quintptr(&*DM->LkBankT)))
            heard += message;
        return 0;
    });
    combo.showPopup();
    combo.hidePopup();
    unregisterWindow(std::exchange(MainVar::MainFormHandle, 0));
    EXPECT_THAT(heard, ElementsAre(1097, 1098));

    QTest::mouseClick(&combo, Qt::LeftButton, Qt::AltModifier, {110, 12});
    combo.showPopup();
    EXPECT_FALSE(combo.view()->isVisible());
    QTest::mouseClick(&combo, Qt::LeftButton, {}, {110, 12});
    EXPECT_TRUE(combo.view()->isVisible());
    combo.hidePopup();
}
