// A user at work in a window of the earlier product line, with its controls over a table.

#include "forms/house/db_check_combo_edit.h"
#include "forms/house/db_lookup_combo_box.h"
#include "forms/house/navigator.h"
#include "forms/house/pages.h"
#include "forms/house_form.h"
#include "main/data.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QLabel>
#include <QListWidget>
#include <QToolButton>

using namespace Qt::StringLiterals;

namespace {

// A window joins a navigator, a lookup list and a list of options to the bank accounts, and the
// test works it by mouse and keyboard. Its changes go two ways: the choices are posted to the
// table, while the label's new text and the colour must be there when the window is opened a
// second time.
class AccountForm : public TXForm {
public:
    AccountForm() : TXForm(u"frmAccount"_s) {
        setWindowTitle(u"Rachunki bankowe"_s);
        resize(440, 220);
        source.SetDataSet(&*DM->BankAccT);
        navigator.SetDataSource(&source);
        navigator.setGeometry(10, 10, 350, 25);
        pages.setGeometry(10, 45, 420, 165);
        pages.addTab(first, u"&Rachunek"_s);
        pages.addTab(new TNewTabSheet, u"&Wydruki"_s);
        // Refuses each change of tab, so the window stays on its first page.
        pages.OnChangingToTab = [](QObject &, int, bool &AllowChange) { AllowChange = false; };

        label->setObjectName(u"lblBank"_s);
        label->setGeometry(10, 10, 90, 21);
        bank->SetDataSource(&source);
        bank->SetDataField(u"Bank"_s);
        bank->setGeometry(110, 10, 200, 21);
        // The three lists run in parallel: an item's letter is what the field stores for it.
        options->ListaItems = {u"Przelewy"_s, u"Wpłaty"_s, u"Zaliczki"_s, u"Potrącenia"_s};
        options->ListaChars = {u"A"_s, u"B"_s, u"C"_s, u"D"_s};
        options->ListaGroups = {u"1"_s, u"1"_s, u"1"_s, u"1"_s};
        options->setGeometry(110, 40, 200, 21);
        options->FDataLink.SetFieldName(u"Nr_klienta"_s);
        options->FDataLink.SetDataSource(&source);
    }

    TDataSource source;
    TDBXNavigator navigator{this};
    TNewPageControl pages{this};
    // Declared before the label and the two lists because they take it as their parent when they
    // are built.
    TNewTabSheet *const first = new TNewTabSheet;
    QLabel *const label = new QLabel(u"Bank"_s, first);
    RDBLookupComboBox *const bank = new RDBLookupComboBox(first);
    TRDBCheckComboEdit *const options = new TRDBCheckComboEdit(first);
};

} // namespace

TEST_F(HouseWindowsInSession, AnAccountIsChangedInAWindowThatKeepsItsColourAndLabels) {
    constexpr int red = 255;
    // The host answers message 1096 with a colour whose red part is the lowest byte, so 255 is
    // pure red.
    const int host = registerWindow([](int message, qint64, qint64) { return message == 1096 ? red : 0; });
    MainVar::MainFormHandle = host;
    DM->BankT->Reopen();
    DM->BankT->Append();
    DM->BankT[u"Nazwa"].SetAsString(u"Żagiel"_s);
    DM->BankT[u"Zagr"].SetAsBoolean(true);
    DM->BankT->Post();
    // The table gives the key, so it is kept here to compare with what the account stores.
    const int chosen = DM->BankT[u"X_I"].AsInteger();
    DM->BankAccT->Reopen();
    auto *window = &open<AccountForm>();

    constexpr auto ctrlAlt = Qt::ControlModifier | Qt::AltModifier;
    // With Ctrl and Alt held, a click puts a line edit in place of the label's text, and Return
    // accepts the new caption.
    QTest::mouseClick(window->label, Qt::LeftButton, ctrlAlt);
    auto *const caption = qobject_cast<QLineEdit *>(window->focusWidget());
    ASSERT_TRUE(caption && caption->text() == u"Bank");
    caption->setText(u"Bank firmy"_s);
    QTest::keyClick(caption, Qt::Key_Return);
    window->bank->setFocus();
    QTest::keyClick(window->bank, Qt::Key_K, ctrlAlt);

    window->bank->showPopup();
    QTest::keyClick(window->bank->view(), Qt::Key_Down);
    QTest::keyClick(window->bank->view(), Qt::Key_Return);
    window->options->setFocus();
    window->options->VirtualClick();
    QListWidget &list = window->options->CreateLista();
    // Items count from 0, so 1 and 3 are Wpłaty and Potrącenia, whose letters make "BD". The
    // second VirtualClick ends the choosing.
    for (const int option : {1, 3})
        QTest::mouseClick(list.viewport(), Qt::LeftButton, {},
                          list.visualItemRect(list.item(option)).center());
    window->options->VirtualClick();
    window->navigator.findChildren<QToolButton *>()[TDBXNavigator::nbxPost]->click();
    EXPECT_FALSE(DM->BankAccT->Editing());
    EXPECT_EQ(DM->BankAccT[u"X_IBank"].AsInteger(), chosen);
    EXPECT_EQ(DM->BankAccT[u"Nr_klienta"].AsString(), u"BD");

    QTabBar &tabs = *window->pages.tabBar();
    QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(1).center());
    EXPECT_EQ(window->pages.currentIndex(), 0);
    click(closeButton);
    EXPECT_FALSE(window->isVisible());

    // The constructor sets the label to "Bank", so "Bank firmy" can only have come from what was
    // kept.
    window = &open<AccountForm>();
    EXPECT_EQ(window->label->text(), u"Bank firmy");
    EXPECT_EQ(window->palette().color(QPalette::Window), Qt::red);
    EXPECT_EQ(window->label->palette().color(QPalette::Window), Qt::red);
    // The window goes while its host is still registered.
    form.reset();
    unregisterWindow(host);
}
