// Windows of the earlier product line: their frame, colour and keys.

#include "forms/house_form.h"
#include "forms/modification/interface_modification.h"
#include "platform/system/window_messages.h"

#include <QClipboard>
#include <QCloseEvent>
#include <QLabel>
#include <QMenuBar>
#include <QScopedValueRollback>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

// Checks the windows of the house from the arithmetic of their caption up to whole windows driven
// by mouse and keyboard. The first test needs no window; the others call open(), after which form
// is the window under test, and send the mouse to frame() at the place of a caption button. A form
// is designed without regard to its frame, and several tests make sure that its controls, layout
// and focus survive being put inside one. Global switches in MainVar choose the look, the rights
// and the zoom, and are set before the step that depends on them.
TEST(HouseCaption, PlacesItsButtonsFromTheRight) {
    const TRamka Ramka{1, 18};
    CaptionPlaces places = standardCaption(Ramka, 200, true);
    EXPECT_EQ(places.caption.rect(), QRect(4, 4, 192, 18));
    // The caption ends before x = 196 and the button before 194, which leaves a gap of 2. There is
    // another gap of 2 before the maximise button, but none between that and the minimise button.
    EXPECT_EQ(places[closeButton].rect(), QRect(178, 6, 16, 14));
    EXPECT_EQ(places[maximiseButton].rect(), QRect(160, 6, 16, 14));
    EXPECT_EQ(places[minimiseButton].rect(), QRect(144, 6, 16, 14));
    // The close button covers x from 178 to 193 and y from 6 to 19, so this is its last pixel and
    // the next one to the right belongs to no button.
    EXPECT_EQ(places.at({193, 19}), closeButton);
    EXPECT_EQ(places.at({194, 19}), noButton);
    EXPECT_EQ(standardCaption(Ramka, 200, false).caption.rect(), QRect(5, 3, 192, 18));

    places = sapCaption(Ramka, 200); // the band is 19 high
    EXPECT_EQ(places[closeButton].rect(), QRect(159, 5, 12, 12));
    EXPECT_EQ(places[minimiseButton].rect(), QRect(127, 5, 12, 12));
}

namespace {

// A form with controls at fixed places, whose object names matter: the colour test expects panels
// named pnlHColor_ to keep their colour, and the copying test finds the field by its name. onOther
// sits on a panel that does change, to show that the name counts and not the parent.
class PersonForm : public TXForm {
public:
    PersonForm() : TXForm(u"frmPerson"_s) {
        resize(400, 100);
        setWindowTitle(u"Pracownik"_s);
        name.setObjectName(u"edtName"_s);
        name.setGeometry(10, 20, 100, 21);
        label.setObjectName(u"lblName"_s);
        label.setGeometry(120, 20, 60, 21);
        for (QWidget *panel : {&ownColour, &otherPanel}) {
            panel->setAutoFillBackground(true);
            panel->setGeometry(panel == &ownColour ? 10 : 40, 50, 20, 20);
        }
        ownColour.setObjectName(u"pnlHColor_1"_s);
        otherPanel.setObjectName(u"pnlOther"_s);
        onOther.setObjectName(u"pnlHColor_2"_s);
        city.setGeometry(200, 20, 100, 21);
    }
    // An ignored close event leaves the window open, which is how a form refuses.
    void closeEvent(QCloseEvent *event) override { mayClose ? TXForm::closeEvent(event) : event->ignore(); }

    // The controls are members, destroyed before the base class. They thus leave their parent
    // before it would delete its children.
    QLineEdit name{this}, city{this};
    QLabel label{u"Nazwisko"_s, this};
    QWidget ownColour{this}, otherPanel{this}, onOther{&otherPanel};
    bool mayClose = true;
};

class FormWithLayout : public TXForm {
public:
    FormWithLayout() : TXForm(u"frmLayout"_s) {
        auto *const rows = new QVBoxLayout(this);
        rows->setMenuBar(&menus);
        rows->addWidget(&first);
        rows->addWidget(&second);
        // Makes the layout dictate the size of the window; the frame has to be added on top of
        // that.
        rows->setSizeConstraint(QLayout::SetFixedSize);
        menus.addMenu(u"Plik"_s);
        // Set before the window is shown; the form must still remember it once it has its frame.
        second.setFocus();
    }

    QMenuBar menus;
    QLineEdit first, second;
};

} // namespace

TEST_F(HouseWindows, TheCaptionsButtonsActOnRelease) {
    PersonForm &person = open<PersonForm>();
    EXPECT_EQ(person.name.pos(), QPoint(10, 20)); // where it was designed, beside the frame
    EXPECT_EQ(form->contentsRect().size(), QSize(400, 100));
    EXPECT_EQ(form->MyFindControl(u"edtName"_s), &person.name);

    person.name.setFocus();
    bool isLeft = false;
    // A line edit emits this when it loses the focus or Return is pressed. Closing the window has
    // to bring it about, or a form that stores on leaving a field would lose the last entry.
    QObject::connect(&person.name, &QLineEdit::editingFinished, [&] { isLeft = true; });
    click(maximiseButton);
    EXPECT_TRUE(form->isMaximized());
    click(maximiseButton);
    EXPECT_FALSE(form->isMaximized());
    // The field has to have the keyboard again after the change of size.
    QApplication::setActiveWindow(form.get());
    QTest::keyClicks(&person.name, u"Nowak"_s);
    QTest::mousePress(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    // The press alone neither closes the window nor ends the editing; both wait for the release.
    EXPECT_TRUE(form->isVisible());
    EXPECT_FALSE(isLeft);
    QTest::mouseRelease(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    EXPECT_FALSE(form->isVisible());
    EXPECT_TRUE(isLeft); // what was typed is kept
}

TEST_F(HouseWindows, AWindowThatMayNotCloseKeepsTheKeyboard) {
    PersonForm &person = open<PersonForm>();
    person.mayClose = false;
    person.city.setFocus();
    click(closeButton);
    EXPECT_TRUE(form->isVisible());
    // The attempt to close may take the focus out of the field, so after a refusal it must be back
    // there.
    EXPECT_EQ(QApplication::focusWidget(), &person.city);
}

TEST_F(HouseWindows, KeepTheirLayoutAndWhoHasTheKeyboard) {
    const FormWithLayout &window = open<FormWithLayout>();
    EXPECT_EQ(form->focusWidget(), &window.second);
    EXPECT_GE(window.first.y(), window.menus.height());
    EXPECT_GT(window.second.y(), window.first.geometry().bottom());
    EXPECT_EQ(window.menus.width(), form->contentsRect().width());
    EXPECT_EQ(form->maximumSize(), form->size()); // the layout wants it so
}

TEST_F(HouseWindowsInSession, AClickBesideTheControlsEndsTheSelection) {
    const QScopedValueRollback diagnostics(MainVar::mainDiagnostics, true);
    PersonForm &person = open<PersonForm>();
    constexpr int systemCommand = 274;
    // Switches the form into modification, where a click on a control selects it.
    sendWindowMessage(handleOf(person), systemCommand, modifyInterface);
    QTest::mouseClick(&person.name, Qt::LeftButton);
    EXPECT_TRUE(isBeingModified(person.name));
    // At {300, 80} there is no control, so the click reaches the surface that holds them.
    QTest::mouseClick(person.name.parentWidget(), Qt::LeftButton, {}, {300, 80});
    EXPECT_FALSE(isBeingModified(person.name));
}

TEST_F(HouseWindows, ADialogOnlyCloses) {
    open<PersonForm>(Qt::Dialog);
    const QPoint place = form->pos();
    click(maximiseButton);
    click(minimiseButton);
    EXPECT_FALSE(form->isMaximized() || form->isMinimized());
    // The places of the two missing buttons are clicked as well, and the window must not move
    // either.
    EXPECT_EQ(form->pos(), place);
    click(closeButton);
    EXPECT_FALSE(form->isVisible());
}

TEST_F(HouseWindows, InTheSapLookAPressIsEnough) {
    // Set before the form opens, so the window is built in this look.
    const QScopedValueRollback sap(MainVar::mainSAP, true);
    open<PersonForm>();
    QTest::mousePress(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    EXPECT_FALSE(form->isVisible());
}

TEST_F(HouseWindows, TheMainWindowTakesTheOthersAlong) {
    open<PersonForm>();
    MainVar::MainFormHandle = handleOf(*form);
    // A plain widget and no house form: the main window minimises and restores it all the same.
    QWidget other;
    other.show();
    click(minimiseButton);
    EXPECT_TRUE(form->isMinimized() && other.isMinimized());
    form->showNormal();
    EXPECT_FALSE(other.isMinimized());
}

TEST_F(HouseWindowsInSession, AnAdministratorChoosesTheColour) {
    // Colours are numbers with red in the lowest byte, so 255 is red and 0x00FF00 green.
    constexpr int red = 255, green = 0x00FF00;
    int chosen = red;
    // This window plays the main one, which is asked for a colour by message 1096. It reads chosen
    // at that moment, so the test can change the answer between key presses.
    const int host =
        registerWindow([&](int message, qint64, qint64) { return message == 1096 ? chosen : 0; });
    MainVar::MainFormHandle = host;
    // A pointer, because the form is opened several times; press reads it anew and so reaches the
    // latest one.
    PersonForm *person = nullptr;
    const auto seen = [&](const QWidget &control) { return control.palette().color(QPalette::Window); };
    const auto press = [&](Qt::Key key) {
        QTest::keyClick(&person->name, key, Qt::ControlModifier | Qt::AltModifier);
    };
    person = &open<PersonForm>();
    const QColor usual = seen(*form);
    person->name.setFocus();
    {
        // With rights of 2 the key does nothing. The old rights return at the end of the block,
        // and there the same key works.
        const QScopedValueRollback worker(MainVar::mainUserRights, 2);
        press(Qt::Key_K);
        EXPECT_EQ(seen(*form), usual);
    }
    press(Qt::Key_K);
    EXPECT_EQ(seen(*form), Qt::red);
    EXPECT_EQ(seen(person->otherPanel), Qt::red);
    EXPECT_EQ(seen(person->ownColour), usual);
    EXPECT_EQ(seen(person->onOther), usual);
    chosen = green;
    press(Qt::Key_K);
    // The colour was stored when it was chosen, so a new window of the same form comes up green
    // without being asked.
    person = &open<PersonForm>(); // another time
    EXPECT_EQ(seen(*form), Qt::green);
    EXPECT_EQ(seen(person->ownColour), usual);

    chosen = 0; // the default one: nothing is stored any more
    press(Qt::Key_K);
    person = &open<PersonForm>();
    EXPECT_EQ(seen(*form), usual);
    unregisterWindow(host);
}

TEST_F(HouseWindows, AnAdministratorCopiesWhatWasEntered) {
    PersonForm &person = open<PersonForm>();
    const auto copied = [&] {
        person.name.setText(u"Żuk"_s);
        // Cleared on every call, so that text from an earlier copy can't pass for a new one.
        QApplication::clipboard()->clear();
        QTest::keyClick(&person.name, Qt::Key_P, Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier);
        return QApplication::clipboard()->text();
    };
    EXPECT_EQ(copied(), u""); // nobody has logged in yet
    const QScopedValueRollback administrator(MainVar::mainUserIde, 1);
    EXPECT_EQ(copied(), u"edtName=Żuk;");
}

TEST_F(HouseWindows, GrowOnceMoreWhileTheyAreShown) {
    PersonForm &person = open<PersonForm>();
    const QSize size = form->size();
    const QScopedValueRollback zoom(MainVar::mainMagnifier, 1.5);
    form->Reshow(2);
    // The outer size follows mainMagnifier, with the width cut and the height rounded: a width of
    // 401 becomes 601, a height of 125 becomes 188.
    EXPECT_EQ(form->size(), QSize(int(size.width() * 1.5), int(std::nearbyint(size.height() * 1.5))));
    // The controls follow the argument of Reshow instead, here twice the designed {10, 20, 100,
    // 21}.
    EXPECT_EQ(person.name.geometry(), QRect(20, 40, 200, 42));
}
