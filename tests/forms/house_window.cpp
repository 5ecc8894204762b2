// Windows of the earlier product line: their frame, colour and keys.

#include "forms/house/house_window.h"
#include "forms/house/caption.h"
#include "forms/house/form_colour.h"
#include "forms/house/house_style.h"
#include "forms/on_screen.h"
#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"

#include <QClipboard>
#include <QLabel>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

TEST(HouseCaption, PlacesItsButtonsFromTheRight) {
    const TRamka Ramka{1, 18};
    CaptionPlaces places = standardCaption(Ramka, 200, true);
    EXPECT_EQ(places.caption.rect(), QRect(4, 4, 192, 18));
    EXPECT_EQ(places[closeButton].rect(), QRect(178, 6, 16, 14));
    EXPECT_EQ(places[maximiseButton].rect(), QRect(160, 6, 16, 14));
    EXPECT_EQ(places[minimiseButton].rect(), QRect(144, 6, 16, 14));
    EXPECT_EQ(places.at({193, 19}), closeButton);
    EXPECT_EQ(places.at({194, 19}), noButton);
    EXPECT_EQ(standardCaption(Ramka, 200, false).caption.rect(), QRect(5, 3, 192, 18));

    places = sapCaption(Ramka, 200); // the band is 19 high
    EXPECT_EQ(places[closeButton].rect(), QRect(159, 5, 12, 12));
    EXPECT_EQ(places[minimiseButton].rect(), QRect(127, 5, 12, 12));
}

namespace {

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
    }

    QLineEdit name{this};
    QLabel label{u"Nazwisko"_s, this};
    QWidget ownColour{this}, otherPanel{this};
};

// The windows are the earlier ones for the test.
class EarlierWindows {
protected:
    ~EarlierWindows() {
        MainVar::MainFormHandle = 0;
        setEdition(former);
    }

    PersonForm &open(Qt::WindowType type = Qt::Window) {
        setEdition(withHouseWindows(edition())); // a login has set it anew
        form = TXForm::Create<PersonForm>();
        form->setWindowFlags(type);
        form->show();
        QApplication::setActiveWindow(form.get());
        return *form;
    }
    // The frame lies around the controls, so a click beside them is one on it.
    QWidget &frame() { return *form->childAt(form->width() / 2, 1); }
    QPoint placeOf(CaptionButton button) {
        const TRamka Ramka{1, form->style()->pixelMetric(QStyle::PM_TitleBarHeight)};
        const bool isSizeable = form->windowType() == Qt::Window;
        CaptionPlaces places = MainVar::mainSAP ? sapCaption(Ramka, form->width())
                                                : standardCaption(Ramka, form->width(), isSizeable);
        return places[button].rect().center();
    }
    void click(CaptionButton button) { QTest::mouseClick(&frame(), Qt::LeftButton, {}, placeOf(button)); }

    std::unique_ptr<PersonForm> form;

private:
    const Edition former = edition();
};

class HouseWindows : public OnScreen, protected EarlierWindows {};
class HouseWindowsInSession : public Session, protected EarlierWindows {
protected:
    static void SetUpTestSuite() { OnScreen::startApplication(); }
};

} // namespace

TEST_F(HouseWindows, TheCaptionsButtonsActOnRelease) {
    open();
    EXPECT_EQ(form->name.pos(), QPoint(10, 20)); // where it was designed, beside the frame
    EXPECT_EQ(form->contentsRect().size(), QSize(400, 100));
    EXPECT_EQ(form->MyFindControl(u"edtName"_s), &form->name);

    form->name.setFocus();
    bool isLeft = false;
    QObject::connect(&form->name, &QLineEdit::editingFinished, [&] { isLeft = true; });
    click(maximiseButton);
    EXPECT_TRUE(form->isMaximized());
    click(maximiseButton);
    EXPECT_FALSE(form->isMaximized());
    QApplication::setActiveWindow(form.get());
    QTest::keyClicks(&form->name, u"Nowak"_s);
    QTest::mousePress(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    EXPECT_TRUE(form->isVisible());
    EXPECT_FALSE(isLeft);
    QTest::mouseRelease(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    EXPECT_FALSE(form->isVisible());
    EXPECT_TRUE(isLeft); // what was typed is kept
}

TEST_F(HouseWindows, ADialogOnlyCloses) {
    open(Qt::Dialog);
    const QPoint place = form->pos();
    click(maximiseButton);
    click(minimiseButton);
    EXPECT_FALSE(form->isMaximized() || form->isMinimized());
    EXPECT_EQ(form->pos(), place);
    click(closeButton);
    EXPECT_FALSE(form->isVisible());
}

TEST_F(HouseWindows, InTheSapLookAPressIsEnough) {
    const QScopedValueRollback sap(MainVar::mainSAP, true);
    open();
    QTest::mousePress(&frame(), Qt::LeftButton, {}, placeOf(closeButton));
    EXPECT_FALSE(form->isVisible());
}

TEST_F(HouseWindows, TheMainWindowTakesTheOthersAlong) {
    open();
    MainVar::MainFormHandle = handleOf(*form);
    QWidget other;
    other.show();
    click(minimiseButton);
    EXPECT_TRUE(form->isMinimized() && other.isMinimized());
    form->showNormal();
    EXPECT_FALSE(other.isMinimized());
}

TEST_F(HouseWindowsInSession, AnAdministratorChoosesTheColour) {
    constexpr int red = 255, green = 0x00FF00;
    int chosen = red;
    const int host =
        registerWindow([&](int message, qint64, qint64) { return message == 1096 ? chosen : 0; });
    MainVar::MainFormHandle = host;
    const auto seen = [&](const QWidget &control) { return control.palette().color(QPalette::Window); };
    const auto press = [&](Qt::Key key) {
        QTest::keyClick(&form->name, key, Qt::ControlModifier | Qt::AltModifier);
    };
    open();
    const QColor usual = seen(*form);
    form->name.setFocus();
    {
        const QScopedValueRollback worker(MainVar::mainUserRights, 2);
        press(Qt::Key_K);
        EXPECT_EQ(seen(*form), usual);
    }
    press(Qt::Key_K);
    EXPECT_EQ(seen(*form), Qt::red);
    EXPECT_EQ(seen(form->otherPanel), Qt::red);
    EXPECT_EQ(seen(form->ownColour), usual);
    chosen = green;
    press(Qt::Key_K);
    open(); // another time
    EXPECT_EQ(seen(*form), Qt::green);
    EXPECT_EQ(seen(form->ownColour), usual);

    chosen = 0; // the default one: nothing is stored any more
    press(Qt::Key_K);
    open();
    EXPECT_EQ(seen(*form), usual);
    unregisterWindow(host);
}

TEST_F(HouseWindows, AnAdministratorCopiesWhatWasEntered) {
    open();
    form->name.setText(u"Żuk"_s);
    QTest::keyClick(&form->name, Qt::Key_P, Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier);
    EXPECT_EQ(QApplication::clipboard()->text(), u"edtName=Żuk;");
}

TEST_F(HouseWindows, GrowOnceMoreWhileTheyAreShown) {
    open();
    const QSize size = form->size();
    const QScopedValueRollback zoom(MainVar::mainMagnifier, 1.5);
    form->Reshow(2);
    EXPECT_EQ(form->size(), QSize(int(size.width() * 1.5), int(std::nearbyint(size.height() * 1.5))));
    EXPECT_EQ(form->name.geometry(), QRect(20, 40, 200, 42));
}
