// Controls that users and other programs put on a window.

#include "forms/addons/control_values.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/spin_edit.h"
#include "forms/on_screen.h"
#include "forms/x_form.h"
#include "foundation/addons/addon_session.h"
#include "foundation/addons/control_table.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/system/shared_memory.h"
#include "platform/system/window_messages.h"

#include <QDir>
#include <QElapsedTimer>
#include <QLineEdit>
#include <QProcess>
#include <QScopedValueRollback>
#include <QScrollArea>
#include <QScrollBar>
#include <QTabWidget>

using namespace Qt::StringLiterals;

namespace {

// Numbers of the messages by which another program talks to a window. The control is named in
// MainVar::mainCName beforehand, the last argument of the message says which of its values is
// meant, and the values themselves travel through the shared ControlTable.
constexpr int readRequest = 1925, writeRequest = 1927, refreshRequest = 1932;

// The name given to the base class is the key by which rows of CONTROLS and entries of the shared
// table find this window, and edtRemarks does the same for its one designed control.
class WorkForm : public TXForm {
public:
    WorkForm() : TXForm(u"frmWork"_s) {
        resize(400, 300);
        remarks.setObjectName(u"edtRemarks"_s);
        remarks.setGeometry(10, 10, 200, 21);
    }
    // Being a member, it is destroyed before the base class and leaves its parent's list of
    // children in time, so Qt doesn't delete it a second time.
    QLineEdit remarks{this};
};

// Changes a window in the two ways open to outsiders: by rows in the database, which users write,
// and by entries in shared memory, which other programs write. Both have to be there before
// opened() if the window is to show them from the start.
class ChangedWindow : public Session {
protected:
    void SetUp() override {
        Session::SetUp();
        SharedMemory::removeAll(MainVar::mainAddonPrefix); // of the windows before
    }
    void TearDown() override {
        SharedMemory::removeAll(MainVar::mainAddonPrefix); // other tests have a window of that name too
        MainVar::mainAddon.clear();
        Session::TearDown();
    }

    // The values go into the statement as they are, so texts come with their quotes. New is 1 for
    // a control to be added and 0 for a change to one that the window has.
    static void putRow(const QString &columns, const QString &values) {
        ExecQuery(
            u"INSERT INTO CONTROLS (FormName, Enabled, %1) VALUES ('frmWork', 1, %2)"_s.arg(columns, values),
            true, 60);
    }
    // As another program does before the window is there.
    TControlInfo addEdit(const QString &name) {
        // The table is kept in the fixture because tests go on writing through the returned entry,
        // long after this method has ended.
        ofOthers = ControlTable::ofWindow(u"frmWork"_s);
        const TControlInfo entry = *ofOthers->findOrAdd(name);
        entry.set(TControlInfo::CType, u"edit"_s);
        entry.set(TControlInfo::W, 80);
        entry.set(TControlInfo::H, 21);
        for (const PackedByte flag : {TControlInfo::New, TControlInfo::Enabled, TControlInfo::Visible})
            entry.set(flag, 1);
        return entry;
    }
    std::optional<ControlTable> ofOthers;

    static std::unique_ptr<WorkForm> opened() {
        auto form = TXForm::Create<WorkForm>();
        form->show();
        // Qt gives the keyboard focus to widgets of the active window, and the test that types a
        // number depends on it.
        QApplication::setActiveWindow(form.get());
        return form;
    }
};

} // namespace

TEST_F(ChangedWindow, UsersAddControlsAndHideThem) {
    // The tag is 100 * 65536 + 1, and the 100 in its upper half is the limit that the typed 250 is
    // cut to.
    putRow(u"[New], [Order], Name, CType, L, T, W, H, Tag"_s,
           u"1, 1, 'ile', 'spinedit', 10, 40, 90, 21, 6553601"_s);
    putRow(u"[New], [Order], Name, CType, L, T, W, H, _Visible"_s,
           u"0, 2, 'edtRemarks', 'edit', 0, 5, 0, 0, 1"_s);
    auto form = opened();
    auto *const number = dynamic_cast<TRSpinEdit *>(form->MyFindControl(u"ile"_s));
    ASSERT_TRUE(number);
    EXPECT_EQ(number->geometry(), QRect(10, 40, 90, 21));
    EXPECT_EQ(number->font().pointSize(), form->remarks.font().pointSize());
    EXPECT_EQ(form->remarks.geometry(),
              QRect(0, 5, 200, 21)); // a size of 0 is the designed one, a place isn't
    number->setFocus();
    number->selectAll();
    QTest::keyClicks(number, u"250"_s);
    // The limit is checked after the focus has moved on, since a number may pass through other
    // values while it is typed. The key below is sent to the control directly and needs no focus.
    form->remarks.setFocus();
    EXPECT_EQ(number->text(), u"100");
    QTest::keyClick(number, Qt::Key_Down);
    EXPECT_EQ(number->text(), u"99");

    ExecQuery(u"INSERT INTO V_CONTROLS (FormName, Name, FName, X_IUserGroup, Visible) "
              "VALUES ('frmWork', 'ile', '', %1, 0)"_s.arg(MainVar::mainUserRights),
              true, 60);
    // The row that hides the control for the user's group was added after the first window had
    // opened, so it takes a new one to show its effect.
    form = opened();
    // Of any add-on: who tabs through the window must not get there.
    sendWindowMessage(handleOf(*form), refreshRequest);
    // MyFindControl still finds a hidden control. Besides being hidden it has to lie far outside
    // the window, which is 400 wide, and the refresh must leave it there.
    EXPECT_TRUE(form->MyFindControl(u"ile"_s)->isHidden());
    EXPECT_EQ(form->MyFindControl(u"ile"_s)->x(), 10'000);
}

TEST_F(ChangedWindow, PagesHaveTabsOfTheirOwn) {
    constexpr QStringView columns = u"[New], [Order], Name, CType, Parent, Caption, _Visible, W, H, Ext";
    // Parents stand before their children. The page 'before' is added after the others but goes to
    // the front by its PageIndex of 0, 'secret' exists without a visible tab, and 'lost' names a
    // parent that isn't there and so is never made.
    for (const QStringView row : {u"1, 1, 'pages', 'pagecontrol', '', '', 1, 200, 100, ''",
                                  u"1, 2, 'first', 'tabsheet', 'pages', 'Dane', 1, 0, 0, ''",
                                  u"1, 3, 'secret', 'tabsheet', 'pages', 'Tajne', 0, 0, 0, ''",
                                  u"1, 4, 'before', 'tabsheet', 'pages', 'Wstęp', 1, 0, 0, 'PageIndex=0'",
                                  u"1, 5, 'lost', 'tabsheet', 'nowhere', '', 1, 0, 0, ''",
                                  u"1, 6, 'inside', 'edit', 'first', '', 1, 50, 21, ''"})
        putRow(columns.toString(), row.toString());
    const auto form = opened();
    auto *const pages = form->findChild<QTabWidget *>(u"pages"_s);
    ASSERT_TRUE(pages);
    // Asks for the visibility of the tab and not of the page, because a tab widget hides the pages
    // that aren't in front.
    const auto tabs = [&] {
        QStringList shown;
        for (int page = 0; page < pages->count(); ++page)
            if (pages->isTabVisible(page))
                shown += pages->tabText(page);
        return shown;
    };
    EXPECT_THAT(tabs(), testing::ElementsAre(u"Wstęp"_s, u"Dane"_s));
    EXPECT_FALSE(form->MyFindControl(u"lost"_s));
    EXPECT_EQ(parentControl(*form->MyFindControl(u"inside"_s))->objectName(), u"first");

    // Reading stores the state of the page in the shared table. A page that is merely behind
    // another counts as hidden for Qt, and the refresh that follows mustn't take that for a wish
    // to remove its tab.
    MainVar::mainCName = u"first"_s;
    sendWindowMessage(handleOf(*form), readRequest, 0, textValue);
    const auto table = ControlTable::ofWindow(u"frmWork"_s);
    const auto entry = *table->find(u"first"_s);
    EXPECT_EQ(entry[TControlInfo::Parent], u"pages");
    EXPECT_EQ(entry[TControlInfo::Text], u"Dane");
    sendWindowMessage(handleOf(*form), refreshRequest);
    EXPECT_THAT(tabs(), testing::ElementsAre(u"Wstęp"_s, u"Dane"_s)); // also the one that is behind
}

TEST_F(ChangedWindow, ItemsOfTheMainMenuAreRenamedAndHidden) {
    struct MainForm : TXForm {
        MainForm() : TXForm(u"PMainF"_s) {}
    };
    for (const QStringView row : {u"'miPrint', 'Drukuj wszystko', 1", u"'miPay', 'Płace', 0"})
        ExecQuery(u"INSERT INTO CONTROLS (FormName, CType, [New], Name, Caption, _Visible) "
                  "VALUES ('PMainF', 'menu', 0, %1)"_s.arg(row),
                  true, 60);
    const auto form = TXForm::Create<MainForm>();
    // The items are made after the window, so it can't have met them while opening. The message
    // below makes it look for them by name among its children and apply the rows of type 'menu'.
    QAction print(form.get()), pay(form.get());
    print.setObjectName(u"miPrint"_s);
    pay.setObjectName(u"miPay"_s);
    constexpr int refreshMenus = 1140;
    sendWindowMessage(handleOf(*form), refreshMenus);
    EXPECT_EQ(print.text(), u"Drukuj wszystko");
    EXPECT_TRUE(print.isVisible());
    EXPECT_FALSE(pay.isVisible());
}

TEST_F(ChangedWindow, ControlsBeyondTheEdgeOfABoxCanBeReached) {
    putRow(u"[New], [Order], Name, CType, _Visible, W, H"_s, u"1, 1, 'box', 'scrollbox', 1, 100, 80"_s);
    putRow(u"[New], [Order], Name, CType, Parent, _Visible, T, W, H"_s,
           u"1, 2, 'low', 'edit', 'box', 1, 300, 50, 21"_s);
    putRow(u"[New], [Order], Name, CType, _Visible, Caption, W, H"_s,
           u"1, 3, 'lbl', 'label', 1, 'Nazwisko i imię pracownika', 20, 0"_s);
    const auto form = opened();
    // The scroll area works out its range when pending layout events are handled, so they have to
    // run before the range is read.
    QApplication::processEvents();
    auto *const box = form->findChild<QScrollArea *>(u"box"_s);
    ASSERT_TRUE(box);
    // The lower control ends at 300 + 21 = 321 and the box shows at most 80 of that, so at least
    // 241 must be left to scroll.
    EXPECT_GE(box->verticalScrollBar()->maximum(), 321 - 80);
    const QWidget &label = *form->_MyFindControl(u"lbl"_s);
    EXPECT_GE(label.width(), label.sizeHint().width()); // nothing is cut off
}

// Reading leaves an entry for the control in the shared table, with the state it had then. The
// next window has to go by the rows in the database and not by that entry.
TEST_F(ChangedWindow, RowsCountAnewAfterAnotherProgramHasReadTheirControls) {
    putRow(u"[New], [Order], Name, CType, _Visible, W, H"_s, u"1, 1, 'premia', 'edit', 1, 80, 21"_s);
    const auto openAndRead = [] {
        auto form = opened();
        MainVar::mainCName = u"premia"_s;
        sendWindowMessage(handleOf(*form), readRequest, 0, textValue);
        return form;
    };
    // The window is a temporary that lives to the end of the statement, so the control is still
    // there when it is asked.
    EXPECT_TRUE(openAndRead()->MyFindControl(u"premia"_s)->isVisible());
    ExecQuery(u"INSERT INTO V_CONTROLS (FormName, Name, FName, X_IUserGroup, Visible) "
              "VALUES ('frmWork', 'premia', '', %1, 0)"_s.arg(MainVar::mainUserRights),
              true, 60);
    // The entry left by the first reading still tells of a visible control, but the new row for
    // the user's group hides it.
    EXPECT_FALSE(openAndRead()->MyFindControl(u"premia"_s)->isVisible());
    ExecQuery(u"DELETE FROM CONTROLS"_s, true, 60);
    // Without its row the control isn't made again, although the shared table has had an entry for
    // it.
    EXPECT_FALSE(opened()->MyFindControl(u"premia"_s));
}

// Entries hold sizes before the zoom, and the window multiplies them by 1.25: 40 becomes 50, 80
// becomes 100, and 21 becomes 26.25, cut to 26. If reading stored the zoomed place, the second
// showing would start from 50 and end up beyond 60.
TEST_F(ChangedWindow, AControlOfAnotherProgramIsZoomedOnceEachTime) {
    const QScopedValueRollback zoom(MainVar::mainMagnifier, 1.25);
    const TControlInfo entry = addEdit(u"imie"_s);
    entry.set(TControlInfo::L, 40);
    MainVar::mainCName = u"imie"_s;
    std::unique_ptr<WorkForm> form;
    for (int showing = 0; showing < 2; ++showing) {
        // The new window is already open when the assignment destroys the former one, so for a
        // moment two windows of the same name share the table.
        form = opened();
        sendWindowMessage(handleOf(*form), readRequest, 0, textValue);
        EXPECT_EQ(form->MyFindControl(u"imie"_s)->geometry(), QRect(50, 0, 100, 26)); // of 40, 0, 80, 21
    }
    // A place written later is zoomed as well: 80 becomes 100.
    entry.set(TControlInfo::L, 80);
    sendWindowMessage(handleOf(*form), writeRequest, 0, positionValue);
    EXPECT_EQ(form->MyFindControl(u"imie"_s)->x(), 100);
}

TEST_F(ChangedWindow, AnotherProgramReadsAndWritesAControl) {
    addEdit(u"imie"_s).set(TControlInfo::Text, u"Zażółć"_s);
    const auto form = opened();
    QWidget *const edit = form->MyFindControl(u"imie"_s);
    ASSERT_TRUE(edit);
    MainVar::mainCName = u"imie"_s;
    constexpr int asText = 1, asNumber = 4;
    // Writing carries the text from the shared table into the control. Reading goes the other way,
    // and as a number it turns "12,5", with its decimal comma, into 12.5 and sets Result to say
    // that the answer is there.
    sendWindowMessage(handleOf(*form), writeRequest, 0, asText);
    EXPECT_EQ(textOfControl(*edit), u"Zażółć");
    setTextOfControl(*edit, u"12,5"_s);
    sendWindowMessage(handleOf(*form), readRequest, 0, asNumber);
    const auto table = ControlTable::ofWindow(u"frmWork"_s);
    EXPECT_EQ((*table->find(u"imie"_s))[TControlInfo::FloatVal], 12.5);
    EXPECT_TRUE((*table->find(u"imie"_s))[TControlInfo::Result]);

    // An add-on listed here is told what happens in windows, through a queue that carries its
    // name. The queue is opened before the click so that the notice has somewhere to go.
    MainVar::mainAddon = {{.Exe = u"Demo"_s}};
    const auto queue = MessageQueue::openOrCreate(MainVar::mainAddonPrefix + u"DemoControlMessage"_s);
    QTest::mouseClick(edit, Qt::LeftButton);
    const auto notice = queue->take();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->Msg, 1);
    // Joins the names of the window and the control to check both at once.
    EXPECT_EQ(notice->Form + notice->Name, u"frmWorkimie");
    form->reject();
    EXPECT_EQ(queue->take()->Msg, 2); // released
    // Notices come out in the order they went in, so the two of the click have to be taken before
    // the one about the closed window, which carries the window's name in place of a control's.
    const auto last = queue->take();
    ASSERT_TRUE(last);
    EXPECT_EQ(last->Msg, 22);
    EXPECT_EQ(last->Name, u"frmWork");
}

// Reading a control records whether it is visible and enabled at that moment. That record is an
// answer and not a wish, so neither a refresh nor the next window may apply it. What the other
// program writes itself, as a state, does last.
TEST_F(ChangedWindow, AControlThatAnotherProgramTouchesStaysAsItWas) {
    ofOthers = ControlTable::ofWindow(u"frmWork"_s);
    const TControlInfo entry = *ofOthers->findOrAdd(u"edtRemarks"_s);
    entry.set(TControlInfo::Text, u"uwaga"_s);
    MainVar::mainCName = u"edtRemarks"_s;
    auto form = opened();
    const QRect designed(10, 10, 200, 21);
    // Writes the text, then reads it back, which also leaves the present state of the control in
    // its entry.
    const auto touch = [&] {
        sendWindowMessage(handleOf(*form), writeRequest, 0, textValue);
        sendWindowMessage(handleOf(*form), readRequest, 0, textValue);
    };
    form->remarks.setEnabled(false);
    form->remarks.hide();
    touch();
    form->remarks.setEnabled(true); // by the window itself
    form->remarks.show();
    sendWindowMessage(handleOf(*form), refreshRequest);
    EXPECT_TRUE(form->remarks.isVisible() && form->remarks.isEnabled());
    EXPECT_EQ(form->remarks.text(), u"uwaga");

    // Touched while hidden, the control must still appear in a new window as it was designed.
    form->remarks.hide();
    touch();
    form = opened();
    EXPECT_TRUE(form->remarks.isVisible() && form->remarks.isEnabled());
    EXPECT_EQ(form->remarks.geometry(), designed);

    touch();
    entry.set(TControlInfo::Enabled, false); // is what it wants
    // Sent as a state, Enabled becomes a wish that the next window follows. The place wasn't asked
    // for and stays the designed one.
    sendWindowMessage(handleOf(*form), writeRequest, 0, stateValue);
    form = opened();
    EXPECT_FALSE(form->remarks.isEnabled());
    EXPECT_EQ(form->remarks.geometry(), designed);
}

// A label has no text to read and 'nowhere' doesn't exist, but the program that asked is waiting
// for Result. The window has to answer all the same and clear the text, or the one of an earlier
// question would pass for the answer.
TEST_F(ChangedWindow, AQuestionAboutWhatCannotBeAskedGetsAnEmptyAnswer) {
    putRow(u"[New], [Order], Name, CType, _Visible, Caption, W, H"_s,
           u"1, 1, 'lbl', 'label', 1, 'Nazwisko', 80, 20"_s);
    // The second round turns off the added controls, and the answer must come even then.
    for (const bool hasOwnEntries : {true, false}) {
        const QScopedValueRollback off(MainVar::NoAdvancedFields, !hasOwnEntries);
        const auto form = opened();
        const auto table = ControlTable::ofWindow(u"frmWork"_s);
        for (const QString &name : {u"lbl"_s, u"nowhere"_s}) {
            const TControlInfo entry = *table->findOrAdd(name);
            entry.set(TControlInfo::Text, u"of an earlier question"_s);
            entry.announce(TControlInfo::Result, false);
            MainVar::mainCName = name;
            sendWindowMessage(handleOf(*form), readRequest, 0, textValue);
            EXPECT_TRUE(entry.awaited(TControlInfo::Result));
            EXPECT_EQ(entry[TControlInfo::Text], u"");
        }
    }
}

TEST_F(ChangedWindow, ATextChoosesTheItemOrTheDay) {
    QWidget window;
    TRComboBox colours(&window);
    colours.SetItems({u"żółty"_s, u"zielony"_s, u"zielony"_s});
    // Two items share this text. The first of them, 1, is chosen unless the current item has the
    // text already, as item 2 does below. A text that no item has gives -1 but stays readable as
    // text.
    setTextOfControl(colours, u"zielony"_s);
    EXPECT_EQ(integerOfControl(colours), 1);
    colours.setCurrentIndex(2);
    setTextOfControl(colours, u"zielony"_s);
    EXPECT_EQ(integerOfControl(colours), 2); // has that text already
    setTextOfControl(colours, u"siwy"_s);
    EXPECT_EQ(integerOfControl(colours), -1);
    EXPECT_EQ(textOfControl(colours), u"siwy");

    TRDateTimePicker day(&window);
    // The text is read as day, month and year, and the number of the control is that of the day.
    // An empty text gives 0.
    setTextOfControl(day, u"15-03-2024"_s);
    EXPECT_EQ(integerOfControl(day), int(encodeDate(2024, 3, 15)));
    setTextOfControl(day, {});
    EXPECT_EQ(integerOfControl(day), 0);
}

// The program that shows the window passes on what the add-on asks for.
TEST_F(ChangedWindow, AProgramOfItsOwnWorksOnAWindow) {
    const QDir built(QCoreApplication::applicationDirPath());
    const QString addOn = u"visiting_addon"_s;
    admitAddon(addOn);
    MainVar::mainAddon = {{.Exe = addOn}};
    // Opened before the process starts, so that its first request finds the queue.
    const auto requests = MessageQueue::openOrCreate(MainVar::mainAddonPrefix + u"OutControlMessage"_s);
    QProcess program;
    // The add-on gets the path of the library as its argument; both are expected in the directory
    // of the test program.
    program.start(built.filePath(addOn), {built.filePath(u"libDADEve10.so"_s)});

    constexpr int showForm = 1, readIt = 11, writeIt = 12, closeForm = 2;
    std::unique_ptr<WorkForm> form;
    QElapsedTimer watch;
    watch.start();
    // Each round waits up to 5 ms for the process to end and then takes at most one request. After
    // 60 seconds the loop gives up, and the check of the state below fails.
    while (!program.waitForFinished(5) && watch.elapsed() < 60'000) {
        const auto request = requests->take();
        if (!request)
            continue;
        // Has to be set before the message is sent, as the window learns from it which control is
        // meant. The first request must be to show the window, since the others use it.
        MainVar::mainCName = request->Name;
        if (request->Msg == showForm)
            form = opened();
        else if (request->Msg == readIt || request->Msg == writeIt)
            sendWindowMessage(handleOf(*form), request->Msg == readIt ? readRequest : writeRequest, 0,
                              request->WParam);
        else if (request->Msg == closeForm)
            QTest::mouseClick(form->MyFindControl(u"zapisz"_s), Qt::LeftButton);
    }
    EXPECT_EQ(program.state(), QProcess::NotRunning);
    EXPECT_EQ(program.exitCode(), 0);
}
