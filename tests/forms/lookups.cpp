// The list behind a lookup field.

#include "forms/addons/control_values.h"
#include "forms/bank_lookup.h"
#include "forms/data/db_grid.h"
#include "forms/data/lookup_combo_box.h"
#include "forms/remote/remote_messages.h"
#include "forms/x_form.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QLineEdit>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Tests a combo box that shows a bank by name and stores its key in the field X_IBank of the
// current account. Typed letters narrow the list, and a choice puts the account into editing and
// writes the key; the tests then post or cancel, so that the next step starts from a known row. In
// order of their keys the banks are Żagiel, Łódzki, Zachodni, a second Żagiel and Zielony, while
// the list is sorted by name. The two with the same name show whether a choice is kept by key or
// merely by text. A registered window plays the main one and counts how often the list of banks is
// read.
class Lookups : public BankLookup<TRDBLookupComboBox> {
protected:
    void SetUp() override {
        BankLookup::SetUp();
        MainVar::MainFormHandle = host;
    }
    void TearDown() override {
        // The handle is cleared before the window goes, so that nothing is sent to one that no
        // longer exists.
        MainVar::MainFormHandle = 0;
        unregisterWindow(host);
        BankLookup::TearDown();
    }

    QStringList items() const {
        QStringList texts;
        for (int item = 0; item < combo.count(); ++item)
            texts += combo.itemText(item);
        return texts;
    }
    // Stands in for a person picking from a separate window: the handler answers at once with the
    // key. It stays attached afterwards, which is why it holds the key by value.
    void choose(int key) {
        combo.OnKartotekaClick = [=](QObject &, int, int &ChooseResult, int) { ChooseResult = key; };
        combo.ShowComboWindow();
    }

    // readings comes first in the declaration, so it is already 0 when the handler that counts in
    // it is registered. Other messages and other tables don't count.
    int readings = 0, host = registerWindow([this](int message, qint64 table, qint64) {
                          constexpr int listIsRead = 1097;
                          readings += message == listIsRead && table == qint64(quintptr(&*DM->LkBankT));
                          return 0;
                      });
};

} // namespace

TEST_F(Lookups, PeopleChooseByTyping) {
    QTest::keyClick(&combo, Qt::Key_Down);
    ASSERT_TRUE(combo.view()->isVisible());
    EXPECT_THAT(items(), ElementsAre(u"Łódzki"_s, u"Zachodni"_s, u"Zielony"_s, u"Żagiel"_s, u"Żagiel"_s));
    // Ż is a letter of its own, so Z leaves out both Żagiel.
    OnScreen::type(*combo.view(), u"Z");
    EXPECT_THAT(items(), ElementsAre(u"Zachodni"_s, u"Zielony"_s));
    // The keys follow the rows of the narrowed list, so a row number leads to the right bank.
    EXPECT_THAT(combo.Keys(), ElementsAre(banks[2], banks[4]));
    // Letters add up: the search is now for "Zi", which leaves Zielony alone.
    OnScreen::type(*combo.view(), u"i");
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_FALSE(combo.view()->isVisible());
    EXPECT_TRUE(accounts().Editing());
    EXPECT_EQ(bank(), banks[4]);
    EXPECT_EQ(accounts()[u"Bank"].AsString(), u"Zielony");
    EXPECT_EQ(combo.currentText(), u"Zielony");
    accounts().Post();

    OnScreen::type(combo, u"ż"); // opens the list
    ASSERT_TRUE(combo.view()->isVisible());
    // A small letter finds the capital as long as MatchCase is off.
    EXPECT_THAT(combo.Keys(), ElementsAre(banks[0], banks[3]));
    QTest::keyClick(combo.view(), Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Return);
    EXPECT_EQ(bank(), banks[3]);
    accounts().Post();
    // Leaving and coming back must not look the bank up by its name, which would find banks[0]
    // first.
    window.setFocus();
    combo.setFocus();
    EXPECT_EQ(bank(), banks[3]) << "another bank has the same name";

    QTest::keyClick(&combo, Qt::Key_Down);
    OnScreen::type(*combo.view(), u"x");
    EXPECT_THAT(items(), IsEmpty());
    QTest::keyClick(combo.view(), Qt::Key_Escape);
    EXPECT_EQ(combo.currentText(), u"Żagiel");
    // Escape after a search without result leaves the row untouched, not even in editing.
    EXPECT_FALSE(accounts().Editing());
    // Delete works on the closed field and empties it at once; cancelling the row brings the name
    // back.
    QTest::keyClick(&combo, Qt::Key_Delete);
    EXPECT_TRUE(accounts()[u"X_IBank"].IsNull());
    EXPECT_EQ(combo.currentText(), u"");
    accounts().Cancel();
    EXPECT_EQ(combo.currentText(), u"Żagiel");

    combo.MatchAnywhere = true;
    combo.FillList(u"Z"_s, true, false);
    // The third is Łódzki, which has a small z inside. With MatchCase it drops out again.
    EXPECT_EQ(combo.count(), 3);
    combo.MatchCase = true;
    combo.FillList(u"Z"_s, true, false);
    EXPECT_EQ(combo.count(), 2);
}

// Who types a name and goes on has chosen, unless he gives it up.
TEST_F(Lookups, WhatWasTypedIsTakenHoweverTheListCloses) {
    QLineEdit next(&window);
    next.show();
    // The first letter goes to the field and opens the list, and the others go to the list, which
    // has the keyboard from then on. A name of one letter sends nothing more. The way of closing
    // is up to the caller.
    const auto typeAnd = [&](const QString &name, const std::function<void()> &close) {
        combo.setFocus();
        OnScreen::type(combo, name.first(1));
        OnScreen::type(*combo.view(), name.sliced(1));
        ASSERT_TRUE(combo.view()->isVisible());
        close();
        EXPECT_FALSE(combo.view()->isVisible());
    };
    typeAnd(u"Zachodni"_s, [&] {
        // A pointer over the list must not get in the way of the typed name.
        QTest::mouseMove(combo.view()->viewport(), QPoint(5, 5));
        combo.hidePopup();
    });
    EXPECT_EQ(bank(), banks[2]);
    EXPECT_EQ(combo.currentText(), u"Zachodni");
    // Tab takes the match and also moves on to the next field.
    typeAnd(u"Zi"_s, [&] { QTest::keyClick(combo.view(), Qt::Key_Tab); });
    EXPECT_EQ(bank(), banks[4]);
    EXPECT_TRUE(next.hasFocus());
    // Escape is the way to give up: Łódzki would match, yet the old bank stays.
    typeAnd(u"Ł"_s, [&] { QTest::keyClick(combo.view(), Qt::Key_Escape); });
    EXPECT_EQ(bank(), banks[4]);
    EXPECT_EQ(combo.currentText(), u"Zielony");
    typeAnd(u"Łx"_s, [&] { combo.hidePopup(); });
    EXPECT_EQ(bank(), banks[4]) << "no such bank";
    // With the last letter deleted the field is empty when the list closes, and that is taken as a
    // wish for no bank.
    typeAnd(u"Ł"_s, [&] {
        QTest::keyClick(combo.view(), Qt::Key_Backspace);
        combo.hidePopup();
    });
    EXPECT_TRUE(accounts()[u"X_IBank"].IsNull()) << "as he saw it";
    // The row changes under the open list. The typed letter belonged to the old row and must not
    // end up in the new one.
    typeAnd(u"Ł"_s, [&] { accounts().Append(); });
    EXPECT_TRUE(accounts()[u"X_IBank"].IsNull()) << "the new row is another one";
    accounts().Cancel();
}

TEST_F(Lookups, PeopleChooseInAGridToo) {
    TRDBGrid grid(&window);
    grid.Columns = {{.FieldName = u"Bank"_s}};
    grid.SetDataSource(&source);
    grid.setGeometry(0, 50, 300, 200);
    grid.show();
    grid.setFocus();
    OnScreen::type(grid, u"Z");
    // The first letter opened an editor in the cell, so the next keys go to whatever has the focus
    // now.
    OnScreen::type(*QApplication::focusWidget(), u"i");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    EXPECT_EQ(bank(), banks[4]);
    EXPECT_EQ(accounts()[u"Bank"].AsString(), u"Zielony") << "before the post, too";
    accounts().Post();
    EXPECT_EQ(accounts()[u"Bank"].AsString(), u"Zielony");
}

TEST_F(Lookups, TheListIsReadAgainWhenItsTableHasChanged) {
    DM->LkBankT->Reopen();
    DM->LkBankT->SetFilter(u"[Nazwa]='Łódzki'"_s, {}); // a host looks at one bank
    // The same call throughout, so a new reading can come only from a change in the table or in
    // the filter.
    const auto fill = [&] { combo.FillList({}, false, true); };
    fill();
    fill();
    // The second call is served from what the first had read. All five banks are there although
    // the table itself shows one.
    EXPECT_EQ(readings, 1);
    EXPECT_EQ(combo.count(), 5);
    addBank(u"Nowy"_s);
    fill();
    EXPECT_EQ(readings, 2);
    EXPECT_EQ(combo.count(), 6);

    combo.ListFilter = u"[Nazwa] LIKE 'Z%'"_s;
    fill();
    fill();
    // A new ListFilter costs one reading, and repeating it none.
    EXPECT_EQ(readings, 3);
    EXPECT_THAT(items(), ElementsAre(u"Zachodni"_s, u"Zielony"_s));
    // Filling the list must leave the table as others see it, with its own filter and its current
    // row.
    EXPECT_EQ(DM->LkBankT->RecordCount(), 1);
    EXPECT_EQ(DM->LkBankT[u"Nazwa"].AsString(), u"Łódzki");
    DM->LkBankT->SetFilter({}, u"[Nazwa]='Łódzki'"_s); // he has read no other from the server
    combo.ListFilter = u"[Nazwa] LIKE 'Z%' AND @I>0"_s;
    fill();
    EXPECT_THAT(items(), ElementsAre(u"Zachodni"_s, u"Zielony"_s));
    EXPECT_EQ(DM->LkBankT->RecordCount(), 1);
    DM->LkBankT->RestoreFilter();
    combo.ListFilter = u"[NoSuch]=1"_s;
    // A filter that can't be used throws. The table must keep its filter even then, and the list
    // must work again once the filter is cleared.
    EXPECT_ANY_THROW(fill());
    EXPECT_EQ(DM->LkBankT->RecordCount(), 1);
    combo.ListFilter.clear();
    fill();
    EXPECT_EQ(combo.count(), 6);
}

TEST_F(Lookups, ADictionaryMayChoose) {
    choose(banks[1]);
    EXPECT_EQ(bank(), banks[1]);
    EXPECT_EQ(combo.currentText(), u"Łódzki");
    accounts().Post();
    choose(banks[1]);
    // Choosing the bank that is already there doesn't put the row into editing.
    EXPECT_FALSE(accounts().Editing());
    // A combo that is being modified takes no choice, so the posted bank stays.
    setTag(combo, beingModified);
    choose(banks[2]);
    EXPECT_EQ(bank(), banks[1]);
    setTag(combo, 0);
    // A key of 0 means no bank and is stored as null.
    choose(0);
    EXPECT_TRUE(accounts()[u"X_IBank"].IsNull());
    {
        // Without the fast lookup the key is still written, but the name doesn't appear in the
        // field.
        const QScopedValueRollback slow(MainVar::mainFastLookup, false);
        choose(banks[2]);
        EXPECT_EQ(bank(), banks[2]);
        EXPECT_EQ(combo.currentText(), u"");
    }
    accounts().Cancel();

    int asked = 0;
    // The handler gets the key that was pressed and the current bank. It leaves the result alone,
    // so nothing is chosen and the row isn't edited. The value -1 would betray a wrong bank.
    combo.OnKartotekaClick = [&](QObject &, int Key, int &, int I) { asked = I == banks[1] ? Key : -1; };
    QTest::keyClick(&combo, Qt::Key_Down);
    QTest::keyClick(combo.view(), Qt::Key_Insert);
    EXPECT_EQ(asked, 45);
    EXPECT_EQ(bank(), banks[1]);
    EXPECT_FALSE(accounts().Editing());
}

TEST_F(Lookups, AnAddOnChoosesByTheText) {
    const auto give = [this](const QString &text) {
        setTextOfControl(combo, text);
        enterIntoRow(combo);
        return bank();
    };
    EXPECT_EQ(give(u"Zielony"_s), banks[4]);
    // An unknown name changes nothing, and the field goes back to the name of the stored bank.
    EXPECT_EQ(give(u"Nieznany"_s), banks[4]);
    EXPECT_EQ(combo.currentText(), u"Zielony");
    choose(banks[3]);
    // The text fits two banks. The one already chosen wins, though banks[0] comes first in the
    // list.
    EXPECT_EQ(give(u"Żagiel"_s), banks[3]);
    // Empty text takes the bank away.
    EXPECT_EQ(give({}), 0);
}

TEST_F(Lookups, AnAddOnChoosesByThePlaceInAListThatNobodyHasOpened) {
    const auto give = [this](int place) {
        setIntegerOfControl(combo, place);
        enterIntoRow(combo);
        return bank();
    };
    // Places count from 0 in the full sorted list: 2 is Zielony, and 3 and 4 are the two called
    // Żagiel, which a text could not tell apart. A place beyond the end is ignored, while -1
    // clears the field.
    EXPECT_EQ(give(2), banks[4]);
    EXPECT_EQ(give(99), banks[4]) << "the list has no such place";
    EXPECT_EQ(give(-1), 0);
    EXPECT_EQ(give(3), banks[0]);
    EXPECT_EQ(give(4), banks[3]) << "which reads as the one before";
}

TEST_F(Lookups, AnAddOnMayGiveBackThePlaceThatItHasRead) {
    // Writes the key straight into the row, past the combo, and then asks the combo for the place.
    const auto placeOf = [this](int key) {
        accounts().Edit();
        accounts()[u"X_IBank"].SetAsInteger(key);
        accounts().Post();
        return integerOfControl(combo);
    };
    const int inOrder[] = {1, 2, 4, 0, 3}; // Łódzki, Zachodni, Zielony and two Żagiel
    for (int place = 0; place < 5; ++place)
        EXPECT_EQ(placeOf(banks[size_t(inOrder[place])]), place);
    const auto giveBack = [this] {
        setIntegerOfControl(combo, integerOfControl(combo));
        enterIntoRow(combo);
        return bank();
    };
    EXPECT_EQ(giveBack(), banks[3]);
    combo.ListFilter = u"[Nazwa] LIKE 'Z%'"_s;
    // The stored bank isn't in the filtered list. Giving this -1 back must not clear the field,
    // unlike a -1 that comes without having been read.
    EXPECT_EQ(integerOfControl(combo), -1);
    EXPECT_EQ(giveBack(), banks[3]) << "which the list lacks now";
    EXPECT_FALSE(accounts().Editing());

    combo.ListFilter.clear();
    OnScreen::type(combo, u"Z"); // somebody is about to choose
    EXPECT_EQ(combo.count(), 2);
    // The place is that in the whole list, 4 for banks[3], even while two rows are on view. Asking
    // for it must not widen the open list.
    EXPECT_EQ(integerOfControl(combo), 4);
    EXPECT_EQ(combo.count(), 2);
}

TEST_F(Lookups, AHostThatShowsTheListElsewhereChoosesToo) {
    struct AccountForm : TXForm {
        AccountForm() : TXForm(u"frmAccount"_s) {}
    };
    const QScopedValueRollback remote(MainVar::mainRC, true);
    const auto form = TXForm::Create<AccountForm>();
    const auto tell = [&](int message, qint64 wParam = 0, qint64 lParam = 0) {
        sendWindowMessage(handleOf(*form), message, wParam, lParam);
    };
    // Messages go to the form, so the combo has to be on it to be reached.
    combo.setParent(form.get());
    form->show();
    combo.show();
    combo.setFocus();
    combo.showPopup();
    // Alior would come first and push the others down by one. Place 1 for Z and place 2 for
    // Zielony hold only if the open list stays as it was.
    addBank(u"Alior"_s); // the host's list doesn't know it
    tell(characterTyped, 'Z');
    QApplication::processEvents();
    EXPECT_EQ(combo.currentIndex(), 1);
    tell(itemChosen, 2);
    EXPECT_FALSE(combo.view()->isVisible());
    EXPECT_EQ(bank(), banks[4]);

    combo.OnKartotekaClick = [&](QObject &, int, int &ChooseResult, int) { ChooseResult = banks[0]; };
    tell(selectionWindowWanted);
    EXPECT_EQ(bank(), banks[0]);
    // Here the key itself is sent, together with the combo that it is for.
    tell(recordChosen, asParameter(combo), banks[3]);
    EXPECT_EQ(bank(), banks[3]);
    // The combo belongs to the fixture. It has to leave the form, which is destroyed at the end of
    // this test and would delete its children.
    combo.setParent(&window);
}

TEST_F(Lookups, AListClosesWhenItsRowIsLeft) {
    QTest::keyClick(&combo, Qt::Key_Down);
    ASSERT_TRUE(combo.view()->isVisible());
    accounts().Append();
    EXPECT_FALSE(combo.view()->isVisible());
    accounts().Cancel();
}

TEST_F(Lookups, EachFirmHasItsOwnList) {
    // Connects to the firm, adds one position there and fills the list anew. Had the list of the
    // first firm been kept, kucharz would turn up beside or instead of pilot.
    const auto positionsOf = [&](int firm, const QString &added) {
        EXPECT_TRUE(RApi::ConnectDaneX(firm)) << MainVar::mainLastError.toStdString();
        BDM->StanowiskaT->Reopen();
        BDM->StanowiskaT->Append();
        BDM->StanowiskaT[u"Nazwa"].SetAsString(added);
        BDM->StanowiskaT->Post();
        PDM->RekrutT->Reopen();
        combo.FillList({}, false, false);
        return items();
    };
    // The same combo is turned to another table and field, whose list holds positions instead of
    // banks.
    source.SetDataSet(&*PDM->RekrutT);
    combo.SetDataField(u"Stanowisko"_s);
    // The second firm has to exist before it can be connected to.
    DM->FirmT->Append();
    DM->FirmT[u"Nazwa"].SetAsString(u"Łoś"_s);
    DM->FirmT->Post();
    EXPECT_THAT(positionsOf(1, u"kucharz"_s), ElementsAre(u"kucharz"_s));
    EXPECT_THAT(positionsOf(2, u"pilot"_s), ElementsAre(u"pilot"_s));
}
