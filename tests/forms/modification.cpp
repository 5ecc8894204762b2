// A privileged user changes a window for everybody.

#include "forms/modification/control_properties.h"
#include "forms/modification/interface_modification.h"
#include "forms/modification/new_controls.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"

#include <QContextMenuEvent>
#include <QGroupBox>
#include <QLabel>
#include <QMenuBar>
#include <QScopedValueRollback>
#include <QTabBar>
#include <QTabWidget>
#include <QTimer>
#include <QToolButton>

using namespace Qt::StringLiterals;

// Checks how a privileged user changes windows while the program runs. The first two tests take
// the plain calculations of positions and names. The others open a `WorkForm`, switch the mode on
// by a window command, act with mouse, keys and dialogs, and then compare the controls with their
// rows in CONTROLS. Opening the form again shows whether those rows are applied to a new window.
TEST(PlacementOfControls, FollowsTheHandleFromWhereItWasGrabbed) {
    const QRect grabbed(10, 20, 100, 30);
    const QPoint mouse(25, 65);
    // The edges opposite the handle stay in place. The grabbed rectangle ends at x 110 and y 50,
    // so `leftTop` at (25, 65) gives a width of 110 - 25 = 85 and a height of 50 - 65 = -15. Sizes
    // below zero are returned as they are, so a caller has to limit them.
    const std::pair<Handle, QRect> cases[] = {
        {Handle::leftTop, {25, 65, 85, -15}},  {Handle::top, {10, 65, 100, -15}},
        {Handle::rightTop, {10, 65, 15, -15}}, {Handle::leftBottom, {25, 20, 85, 45}},
        {Handle::bottom, {10, 20, 100, 45}},   {Handle::rightBottom, {10, 20, 15, 45}},
        {Handle::left, {25, 20, 85, 30}},      {Handle::right, {10, 20, 15, 30}},
    };
    for (const auto &[handle, expected] : cases)
        EXPECT_EQ(sizedBy(handle, grabbed, mouse), expected) << int(handle);
    // Each coordinate goes to the nearest multiple of 5, up or down: 23 becomes 25 and 47 becomes
    // 45.
    EXPECT_EQ(SnapToGrid({23, 47}), QPoint(25, 45));
    // The line is one pixel wide and spans both controls. Their right edges meet at x 40, and they
    // reach from y 5 to y 50 + 20 = 70, so the line is 65 long.
    EXPECT_EQ(guideLine(Side::right, {10, 50, 30, 20}, {20, 5, 20, 20}), QRect(40, 5, 1, 65));
    EXPECT_EQ(guideLine(Side::top, {90, 5, 30, 20}, {20, 5, 20, 10}), QRect(20, 5, 100, 1));
}

// `copyOf` drops the prefix from the name and appends numbers from 2 up until the prefixed name is
// free. "Edit1" becomes "Edit12", since the number is appended and not added, while "Edit" has to
// skip the taken 2 and becomes "Edit3". The copy lies 8 further on, and a position that is no
// number, like "?", is kept as it is.
TEST(CopyOfAControl, LiesBesideItUnderANewName) {
    ControlProperties copied{.name = u"NewUsrCntrl_Edit1"_s};
    copied.application.left = u"10"_s;
    copied.application.top = u"?"_s;
    const auto isTaken = [](const QString &name) { return name == u"NewUsrCntrl_Edit2"; };
    const ControlProperties copy = copyOf(copied, isTaken);
    EXPECT_EQ(copy.name, u"Edit12");
    EXPECT_EQ(copy.application.left, u"18");
    EXPECT_EQ(copy.application.top, u"?");
    EXPECT_EQ(copyOf({.name = u"Edit"_s}, isTaken).name, u"Edit3");
}

namespace {

// A form with one control of each sort that the tests change. `picture` covers the whole of
// `amount`, so the mouse can reach the panel only through the picture. The names of these two
// differ in their prefix alone, and their place is stored under the common part, "Amount".
class WorkForm : public TXForm {
public:
    WorkForm() : TXForm(u"frmWork"_s) {
        resize(400, 300);
        caption.setObjectName(u"lblRemarks"_s);
        caption.setGeometry(10, 100, 100, 21);
        remarks.setObjectName(u"edtRemarks"_s);
        remarks.setGeometry(10, 130, 200, 21);
        amount.setObjectName(u"pni_Amount"_s);
        amount.setGeometry(220, 130, 100, 50);
        picture.setObjectName(u"img_Amount"_s);
        picture.setGeometry(0, 0, 100, 50);
        consent.setObjectName(u"chkConsent"_s);
        consent.setGeometry(10, 190, 380, 21);
        group.setObjectName(u"grpData"_s);
        group.setGeometry(220, 10, 150, 100);
    }
    QLabel caption{u"Uwagi"_s, this};
    QLineEdit remarks{this};
    QWidget amount{this};
    QLabel picture{&amount};
    // Members are initialised in the order of their declaration, so this text has to stand above
    // `consent`, which is built from it.
    const QString longText = u"Zgadzam się na przetwarzanie moich danych osobowych przez pracodawcę i "
                             "przez zakład ubezpieczeń"_s;
    QCheckBox consent{longText, this};
    // Being the last member it is destroyed first, and a QWidget deletes its children. A control
    // that is itself a member, such as `remarks`, must therefore have left the group by then, or
    // it would be destroyed twice.
    QGroupBox group{this};
};

// Holds the current form and offers the steps of a user. A command or click that opens a dialog
// may not return until the dialog is closed, so `inDialog` has to be called before it. `stored`
// reads the database directly, so a test can tell what was saved from what is merely shown.
class ModifiedWindow : public Session {
protected:
    void open() {
        // When a form is already open, the new one is built before the assignment destroys the old
        // one. It can thus show only what was stored up to that moment.
        form = TXForm::Create<WorkForm>();
        form->show();
        QApplication::setActiveWindow(form.get());
    }
    void command(int number) { // of the window's own menu
        constexpr int systemCommand = 274;
        sendWindowMessage(handleOf(*form), systemCommand, number);
    }
    static void drag(QWidget &control, QPoint by, Qt::KeyboardModifiers keys = {}) {
        constexpr QPoint inside(3, 3);
        QTest::mousePress(&control, Qt::LeftButton, keys, inside);
        // The target is fixed in screen coordinates before the event is sent, because the control
        // moves under the mouse while it is dragged.
        const QPoint target = control.mapToGlobal(inside) + by;
        // The event is built by hand because QTest::mouseMove takes no modifier keys, and the move
        // has to carry both them and the held button.
        QMouseEvent moved(QEvent::MouseMove, control.mapFromGlobal(target), target, Qt::NoButton,
                          Qt::LeftButton, keys);
        QApplication::sendEvent(&control, &moved);
        QTest::mouseRelease(&control, Qt::LeftButton, keys, inside);
    }
    QWidget *focused() const { return form->focusWidget() ? form->focusWidget() : form.get(); }
    // What the user does in the dialog that opens next.
    static void inDialog(const std::function<void(TfrmXConf &)> &work) {
        QTimer::singleShot(0, qApp, [work] {
            TfrmXConf *const dialog = TfrmXConf::current;
            // The dialog may not be there yet at the first turn of the event loop, so the step
            // queues itself again until one is visible. The work then runs once, inside the loop
            // of that dialog.
            dialog && dialog->isVisible() ? work(*dialog) : inDialog(work);
        });
    }
    static void showPropertiesOf(QWidget &control) {
        QTest::mouseClick(&control, Qt::RightButton);
        // Lets whatever the click has queued run to its end before the test looks at the results.
        QApplication::processEvents();
    }
    static void press(TfrmXConf &dialog, const QString &button) {
        QTest::mouseClick(dialog.findChild<QPushButton *>(button), Qt::LeftButton);
    }
    static QString stored(const QString &column, const QString &control) {
        const auto row = ParseSQL(
            u"SELECT [%1] FROM CONTROLS WHERE FormName='frmWork' AND Name='%2'"_s.arg(column, control), true,
            60);
        // A dash means that there is no row at all, which the tests need to tell from a row with
        // an empty column.
        return row->Eof() ? u"-"_s : row->Fields().front()->AsString();
    }

    std::unique_ptr<WorkForm> form;
    QScopedValueRollback<bool> diagnostics{MainVar::mainDiagnostics, true};
};

} // namespace

TEST_F(ModifiedWindow, KeepsWhereControlsWereDragged) {
    ExecQuery(u"INSERT INTO CONTROLS (FormName, Enabled, [New], Name, CType, L, T, W, H, Tag) "
              "VALUES ('frmWork', 1, 1, 'ile', 'spinedit', 10, 40, 90, 21, 6553601)"_s,
              true, 60);
    open();
    QWidget *number = form->MyFindControl(u"ile"_s);
    drag(*number, {13, 7});
    EXPECT_EQ(number->pos(), QPoint(10, 40)); // only in the mode

    command(modifyInterface);
    drag(*number, {13, 7}, Qt::ShiftModifier);
    // The drag leads to (10 + 13, 40 + 7) = (23, 47), and Shift takes that to the grid at (25,
    // 45).
    EXPECT_EQ(number->pos(), QPoint(25, 45));
    drag(form->picture, {5, 0}); // stands for its panel
    EXPECT_EQ(form->amount.pos(), QPoint(225, 130));
    EXPECT_EQ(stored(u"L"_s, u"Amount"_s), u"225");
    QTest::mouseClick(&form->remarks, Qt::LeftButton);
    EXPECT_EQ(stored(u"L"_s, u"edtRemarks"_s), u"-"); // it was only selected

    // The first window is closed while still in the mode. The new one must find the stored place
    // and must not inherit the mode.
    open();
    number = form->MyFindControl(u"ile"_s);
    EXPECT_EQ(number->geometry(), QRect(25, 45, 90, 21));
    EXPECT_FALSE(MainVar::mainDefInterface);
    command(modifyInterface);
    // Hiding the window has to end the mode as well, since the flag is shared by the whole
    // program.
    form->hide();
    EXPECT_FALSE(MainVar::mainDefInterface);
}

TEST_F(ModifiedWindow, DragsABevelByWhatItFrames) {
    ExecQuery(u"INSERT INTO CONTROLS (FormName, Enabled, [New], Name, Parent, CType, L, T, W, H) "
              "VALUES ('frmWork', 1, 1, 'rama', 'grpData', 'bevel', 0, 0, 90, 60)"_s,
              true, 60);
    open();
    command(modifyInterface);
    // The mouse events go to the group, but their point (3, 3) lies within the 90 by 60 bevel in
    // its corner. So the bevel moves from (0, 0) to (13, 7), and the new place is stored under its
    // name.
    drag(form->group, {13, 7});
    EXPECT_EQ(form->_MyFindControl(u"rama"_s)->geometry(), QRect(13, 7, 90, 60));
    EXPECT_EQ(stored(u"L"_s, u"rama"_s), u"13");
}

TEST_F(ModifiedWindow, ItsControlsOutliveWhatUsersPutThemInto) {
    ExecQuery(u"INSERT INTO CONTROLS (FormName, Enabled, [New], Name, CType, L, T, W, H) "
              "VALUES ('frmWork', 1, 1, 'nowa', 'groupbox', 0, 0, 90, 60)"_s,
              true, 60);
    // Each text fills two columns, the name of a control and its new parent. One parent belongs to
    // the form's class and the other exists only through the row inserted above.
    for (const QString &place : {u"'edtRemarks', 'grpData'"_s, u"'lblRemarks', 'nowa'"_s})
        ExecQuery(
            u"INSERT INTO CONTROLS (FormName, Enabled, Name, Parent) VALUES ('frmWork', 1, %1)"_s.arg(place),
            true, 60);
    open();
    EXPECT_EQ(form->remarks.parentWidget(), &form->group); // the form deletes the group first
    EXPECT_EQ(form->caption.parentWidget(), form->MyFindControl(u"nowa"_s));
    // Deleting the group must hand the label back to the form, still visible, instead of deleting
    // a member of the form along with it.
    delete form->MyFindControl(u"nowa"_s);
    EXPECT_EQ(form->caption.parentWidget(), form.get());
    EXPECT_TRUE(form->caption.isVisible());
}

TEST_F(ModifiedWindow, SizesTheSelectedControlByHandleAndKeys) {
    open();
    command(modifyInterface);
    QTest::mouseClick(&form->remarks, Qt::LeftButton);
    QWidget *const handle = form->findChild<QWidget *>(u"pnlRB"_s);
    ASSERT_TRUE(handle);
    // The handle's corner lies 3 up and left of the edit's lower right corner: 10 + 200 - 3 = 207
    // and 130 + 21 - 3 = 148.
    EXPECT_EQ(handle->pos(), QPoint(207, 148));
    // The size follows the drag: 200 - 192 = 8 wide and 21 + 9 = 30 high, while the upper left
    // corner stays.
    drag(*handle, {-192, 9});
    EXPECT_EQ(form->remarks.geometry(), QRect(10, 130, 8, 30));
    EXPECT_EQ(stored(u"H"_s, u"edtRemarks"_s), u"30");

    // Shift with an arrow changes the size by one. The width goes from 8 to 7 to 6, and the third
    // press changes nothing.
    for (int time = 0; time < 3; ++time) // 6 is the least
        QTest::keyPress(focused(), Qt::Key_Left, Qt::ShiftModifier);
    QTest::keyPress(focused(), Qt::Key_Down, Qt::ControlModifier);
    EXPECT_EQ(form->remarks.geometry(), QRect(10, 131, 6, 30));
    // The steps made with the keys are checked in the database only after Ctrl is released; the
    // move with Ctrl and Down took the top from 130 to 131.
    QTest::keyRelease(focused(), Qt::Key_Control);
    EXPECT_EQ(stored(u"W"_s, u"edtRemarks"_s), u"6");
    EXPECT_EQ(stored(u"T"_s, u"edtRemarks"_s), u"131");

    QTest::keyPress(focused(), Qt::Key_Down, Qt::ControlModifier); // and stays held
    // Choosing another control must also save the pending step of the first, as no release of Ctrl
    // has come to do it.
    QTest::mouseClick(&form->caption, Qt::LeftButton, Qt::ControlModifier);
    EXPECT_EQ(stored(u"T"_s, u"edtRemarks"_s), u"132");
}

TEST_F(ModifiedWindow, AsksForThePropertiesOfAControl) {
    // This older caption competes with the one typed in the dialog below. After the form is opened
    // again the caption from CONTROLS has to win.
    ExecQuery(u"INSERT INTO LABELINIT (SECTION, [KEY], [VALUE]) VALUES ('frmWork', 'lblRemarks', 'Uwagi')"_s,
              true, 60); // once typed over the label
    open();
    command(modifyInterface);
    inDialog([](TfrmXConf &dialog) {
        EXPECT_EQ(dialog.windowTitle(), u"Właściwości \"lblRemarks\"");
        EXPECT_EQ(dialog.properties().kind, u"label");
        EXPECT_EQ(dialog.properties().caption, u"Uwagi");
        // The quotes check that the text is escaped on its way into the SQL statement and comes
        // back unchanged.
        dialog.findChild<QLineEdit *>(u"_Caption"_s)->setText(u"Czyje 'uwagi'"_s);
        dialog.findChild<QLineEdit *>(u"_Left"_s)->setText(u"30"_s);
        dialog.findChild<QPlainTextEdit *>(u"_Ext"_s)->setPlainText(
            u"[[Font begin]]\nBold=1\n[[Font end]]"_s);
        press(dialog, u"OK"_s);
    });
    showPropertiesOf(form->caption);
    EXPECT_EQ(form->caption.geometry(), QRect(30, 100, 100, 21));
    EXPECT_EQ(form->caption.text(), u"Czyje 'uwagi'");
    EXPECT_TRUE(form->caption.font().bold());
    EXPECT_EQ(stored(u"Caption"_s, u"lblRemarks"_s), u"Czyje 'uwagi'");
    EXPECT_TRUE(MainVar::mainDefInterface);
    inDialog([](TfrmXConf &dialog) { press(dialog, u"OK"_s); });
    showPropertiesOf(form->consent);
    // Confirming the dialog without a change still stores the control's row, here with its present
    // width.
    EXPECT_EQ(stored(u"W"_s, u"chkConsent"_s), u"380");
    {
        const QScopedValueRollback<quint8> english(MainVar::mainLanguageIde, 1);
        // Confirming unchanged properties must not turn a label with markup into one of another
        // text format.
        form->caption.setTextFormat(Qt::RichText);
        form->caption.setText(u"<i>Notes</i>"_s);
        inDialog([](TfrmXConf &dialog) { press(dialog, u"OK"_s); });
        showPropertiesOf(form->caption);
        EXPECT_EQ(form->caption.textFormat(), Qt::RichText);
    }
    open();
    EXPECT_EQ(form->caption.text(), u"Czyje 'uwagi'");
    EXPECT_EQ(form->consent.text(), form->longText); // longer than databases keep it
}

TEST_F(ModifiedWindow, ShowsTabsThatAreOutOfView) {
    // `open` is not used here, because the tabs have to exist before the form is shown. `pages` is
    // a local, so it is destroyed before the form that is its parent.
    form = TXForm::Create<WorkForm>();
    QTabWidget pages(form.get());
    pages.setObjectName(u"pages"_s);
    // A width of 100 is too little for the three titles, so the tab bar shows its scroll buttons.
    pages.setGeometry(0, 0, 100, 60);
    for (const QString &title : {u"Zatrudnienie"_s, u"Wynagrodzenia"_s, u"Urlopy"_s})
        pages.addTab(new QWidget, title);
    form->show();
    command(modifyInterface);
    const int place = pages.tabBar()->tabRect(0).x();
    // In the mode a click normally selects what it hits, but this button has to keep working, or
    // the hidden tabs could not be reached. The first tab moving left proves that the bar has
    // scrolled.
    QTest::mouseClick(pages.findChild<QToolButton *>(u"ScrollRightButton"_s), Qt::LeftButton);
    EXPECT_LT(pages.tabBar()->tabRect(0).x(), place);
}

TEST_F(ModifiedWindow, MovesNothingUnseen) {
    ExecQuery(u"INSERT INTO CONTROLS (FormName, Enabled, Name, L, T, _Visible) "
              "VALUES ('frmWork', 1, 'edtRemarks', 50, 10, 0)"_s,
              true, 60);
    open();
    command(modifyInterface);
    // The stored row hides the edit, so no click can reach it. The message below opens its dialog
    // instead, which has to show the stored position.
    inDialog([](TfrmXConf &dialog) {
        EXPECT_EQ(dialog.properties().application.left, u"50");
        press(dialog, u"OK"_s);
    });
    constexpr int editMessage = 10'001;
    sendWindowMessage(handleOf(*form), editMessage, asParameter(form->remarks));
    form->setFocus();
    // This would move a selected control by one. The hidden edit must not follow keys whose effect
    // nobody sees, so its stored 50 stays.
    QTest::keyPress(form.get(), Qt::Key_Right, Qt::ControlModifier);
    QTest::keyRelease(form.get(), Qt::Key_Control);
    EXPECT_EQ(stored(u"L"_s, u"edtRemarks"_s), u"50");
}

TEST_F(ModifiedWindow, EditsTheItemsOfItsMenusInsteadOfRunningThem) {
    form = TXForm::Create<WorkForm>();
    QMenu users(form.get());
    QAction *const print = users.addAction(u"Drukuj"_s);
    print->setObjectName(u"miPrint"_s);
    int runs = 0;
    QObject::connect(print, &QAction::triggered, form.get(), [&] { ++runs; });
    form->show();
    command(modifyInterface);
    // Unlike `exec`, `popup` returns at once, so the test can go on and click an item of the open
    // menu.
    users.popup({});
    inDialog([](TfrmXConf &dialog) {
        EXPECT_EQ(dialog.properties().kind, u"menu");
        dialog.findChild<QLineEdit *>(u"_Caption"_s)->setText(u"Wydrukuj"_s);
        press(dialog, u"OK"_s);
    });
    // In the mode the click opens the properties of the item and must not trigger it, as the
    // counter `runs` confirms.
    QTest::mouseClick(&users, Qt::LeftButton, {}, users.actionGeometry(print).center());
    QApplication::processEvents();
    EXPECT_EQ(print->text(), u"Wydrukuj");
    EXPECT_EQ(runs, 0);
    EXPECT_EQ(stored(u"Caption"_s, u"miPrint"_s), u"Wydrukuj");

    QMenuBar bar(form.get());
    bar.setObjectName(u"MainMenu"_s);
    bar.addMenu(&users);
    bar.show();
    // The bar was made after the form had been shown and put into the mode, so it is handed over
    // here explicitly.
    form->watchControls(bar);
    // The title of a menu has to open it even in the mode, or its items could not be reached for
    // editing.
    QTest::mousePress(&bar, Qt::LeftButton, {}, bar.actionGeometry(users.menuAction()).center());
    EXPECT_TRUE(users.isVisible());
    users.setActiveAction(print);
    inDialog([](TfrmXConf &dialog) { press(dialog, u"Anuluj"_s); });
    // Return on the active item has to lead to the dialog just as the mouse does, without running
    // the item.
    QTest::keyClick(&users, Qt::Key_Return);
    QApplication::processEvents();
    EXPECT_EQ(runs, 0);
}

TEST_F(ModifiedWindow, GetsNewControlsAndCopiesOfThem) {
    open();
    inDialog([](TfrmXConf &dialog) {
        dialog.findChild<QLineEdit *>(u"_Name"_s)->setText(u"Edit1"_s);
        dialog.findChild<QComboBox *>(u"CType"_s)->setCurrentText(u"edit"_s);
        press(dialog, u"OK"_s);
    });
    command(newControl);
    // The typed name "Edit1" is stored with the prefix that marks controls added by users.
    auto *const added = dynamic_cast<QLineEdit *>(form->MyFindControl(u"NewUsrCntrl_Edit1"_s));
    ASSERT_TRUE(added);
    EXPECT_EQ(added->geometry(), QRect(0, 0, 100, 21));

    // Copying closes one dialog and pasting opens another, so each is prepared right before the
    // step that opens it.
    inDialog([](TfrmXConf &dialog) { press(dialog, u"Copy"_s); });
    showPropertiesOf(*added);
    inDialog([](TfrmXConf &dialog) { press(dialog, u"OK"_s); });
    constexpr auto keys = Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;
    form->setFocus(); // where the first of these keys takes it
    QTest::keyPress(form.get(), Qt::Key_V, keys);
    QWidget *const copy = form->MyFindControl(u"NewUsrCntrl_Edit12"_s);
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->pos(), QPoint(8, 8));

    open(); // another window gets one too
    inDialog([](TfrmXConf &dialog) { press(dialog, u"OK"_s); });
    command(pasteControl);
    // The copied control outlives the window it came from. The new window already has "Edit12"
    // from its stored row, so the next free name ends in 13.
    EXPECT_TRUE(form->MyFindControl(u"NewUsrCntrl_Edit13"_s));
    inDialog([](TfrmXConf &dialog) {
        dialog.findChild<QLineEdit *>(u"_Name"_s)->setText(u"Edit1"_s);
        press(dialog, u"OK"_s);
    });
    // A name that is already in use is refused with an error, and the row of the existing control
    // keeps its kind.
    command(newControl);
    EXPECT_EQ(MainVar::mainLastError, u"Okno ma już kontrolkę \"NewUsrCntrl_Edit1\".");
    EXPECT_EQ(stored(u"CType"_s, u"NewUsrCntrl_Edit1"_s), u"edit");
}

TEST_F(ModifiedWindow, ListsWhatWasChangedAndDeletesIt) {
    ExecQuery(u"INSERT INTO CONTROLS (FormName, Enabled, [New], Name, CType, L, T, W, H) "
              "VALUES ('frmWork', 1, 1, 'nowa', 'edit', 50, 10, 90, 21)"_s,
              true, 60);
    open();
    // Runs inside the modal list that the command below opens. The local `press` hides the one of
    // the fixture, hence the qualified call for the dialog.
    QTimer::singleShot(0, qApp, [this] {
        const auto press = [list = QApplication::activeModalWidget()](const QString &button) {
            list->findChild<TRButton *>(button)->click();
        };
        inDialog([](TfrmXConf &dialog) { ModifiedWindow::press(dialog, u"OK"_s); });
        press(u"EditBtn"_s);
        // Editing from the list also selects the control: the handle stands 3 up and left of its
        // corner at (50, 10).
        EXPECT_EQ(form->findChild<QWidget *>(u"pnlLT"_s)->pos(), QPoint(47, 7));
        press(u"DelBtn"_s);
        press(u"CloseBtn"_s);
    });
    command(listChanges);
    EXPECT_FALSE(form->MyFindControl(u"nowa"_s));
    // The handles must not stay around the deleted control, so the selection passes to the form
    // itself.
    EXPECT_EQ(form->findChild<QWidget *>(u"pnlLT"_s)->pos(), QPoint(-2, -2)); // around the form
}

TEST_F(ModifiedWindow, IsChangedByPrivilegedUsersAlone) {
    constexpr auto keys = Qt::ControlModifier | Qt::AltModifier;
    const auto typeCaption = [&](const QString &caption) {
        QTest::mouseClick(&form->caption, Qt::LeftButton, keys);
        QWidget *const editor = QApplication::focusWidget();
        // When the click opens no editor, the focus may be elsewhere, even in `remarks`. The check
        // keeps the text from being typed there, and the caption then simply stays the same.
        if (dynamic_cast<QLineEdit *>(editor) && editor != &form->remarks) {
            QTest::keyClicks(editor, caption);
            QTest::keyClick(editor, Qt::Key_Return);
        }
    };
    open();
    command(modifyInterface);
    QTest::mouseClick(&form->caption, Qt::LeftButton, keys);
    // The editor lies exactly over the label and has the keyboard, in the mode too.
    EXPECT_EQ(form->childAt(form->caption.geometry().center()), QApplication::focusWidget());
    command(modifyInterface);
    // The text is added to the present "Uwagi", and the label then has to grow beyond its width of
    // 100 to show it all.
    typeCaption(u", o wiele dalej idace"_s);
    EXPECT_EQ(form->caption.text(), u"Uwagi, o wiele dalej idace");
    EXPECT_GE(form->caption.width(), form->caption.sizeHint().width());
    {
        const QScopedValueRollback nobody(MainVar::mainUserIde, 0), noRights(MainVar::mainUserRights, 0);
        open();
        command(modifyInterface); // at the login window
        EXPECT_FALSE(form->DefInterface);
    }
    // The point lies below all the controls, so the form itself gets the event. The user's rights
    // are back by now, though this form was opened without them.
    QContextMenuEvent wantsMenu(QContextMenuEvent::Mouse, {200, 250}, form->mapToGlobal(QPoint(200, 250)));
    QApplication::sendEvent(form.get(), &wantsMenu);
    ASSERT_TRUE(QApplication::activePopupWidget());
    EXPECT_EQ(QApplication::activePopupWidget()->actions().size(), 4);
    QApplication::activePopupWidget()->close();
    // With these rights neither the typed caption nor the command has an effect, but changes made
    // earlier by others are still shown.
    const QScopedValueRollback rights(MainVar::mainUserRights, 2);
    open();
    typeCaption(u"Inne"_s);
    EXPECT_EQ(form->caption.text(), u"Uwagi, o wiele dalej idace"); // kept from before
    command(modifyInterface);
    EXPECT_FALSE(form->DefInterface);
}
