// The pages of the earlier windows.

#include "forms/house/pages.h"
#include "forms/on_screen.h"

#include <QTabBar>

using namespace Qt::StringLiterals;

namespace {

// Builds a page control with three pages, the middle one hidden, inside a shown and active window,
// and judges it from outside by events sent to it and by grabbed pixels. The constructor makes the
// window active and lets pending events run before a test starts, because shortcuts and focus
// depend on an active window. The tests then hang handlers, pictures or bevels on the control or
// on its first page and look at the current index or at colours in chosen places.
class HousePages : public OnScreen {
protected:
    HousePages() {
        for (const QString &caption : {u"&Dane"_s, u"Ukryta"_s, u"&Umowy"_s}) {
            auto *const page = new TNewTabSheet;
            pages.addTab(page, caption);
        }
        // A hidden tab keeps its index, so the third page stays number 2 in all the tests.
        pages.setTabVisible(1, false);
        pages.setGeometry(0, 0, 380, 200);
        window.resize(400, 220);
        window.show();
        QApplication::setActiveWindow(&window);
        QApplication::processEvents();
    }
    void click(int tab) {
        QTest::mouseClick(pages.tabBar(), Qt::LeftButton, {}, pages.tabBar()->tabRect(tab).center());
    }

    TNewPageControl pages{&window};
};

} // namespace

TEST_F(HousePages, AHandlerMayRefuseAPageHoweverItIsChosen) {
    QList<int> asked;
    int changes = 0;
    bool isAllowed = false;
    // The answer is read from isAllowed at the time of the call, so the same handler first refuses
    // and later allows.
    pages.OnChangingToTab = [&](QObject &, int tab, bool &AllowChange) {
        asked += tab;
        AllowChange = isAllowed;
    };
    pages.OnChange = [&](QObject &) { ++changes; };
    // A click, an arrow, a mnemonic and Ctrl+Tab follow. After each refusal the control is still
    // on page 0, so the next way starts there too, steps over hidden page 1 and asks for 2 again.
    click(2);
    pages.tabBar()->setFocus();
    QTest::keyClick(pages.tabBar(), Qt::Key_Right);
    QTest::keyClick(&window, Qt::Key_U, Qt::AltModifier);
    QTest::keyClick(pages.tabBar(), Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_EQ(asked, QList({2, 2, 2, 2}));
    EXPECT_EQ(pages.currentIndex(), 0);
    EXPECT_EQ(changes, 0);

    isAllowed = true;
    // A new caption brings a new mnemonic, which must not make the hidden page reachable: Alt+H
    // does nothing, and neither does U without Alt.
    pages.setTabText(1, u"&Historia"_s); // of the hidden one, as a translation does
    QTest::keyClick(&window, Qt::Key_H, Qt::AltModifier);
    QTest::keyClick(&window, Qt::Key_U);
    EXPECT_EQ(pages.currentIndex(), 0);
    QTest::keyClick(&window, Qt::Key_U, Qt::AltModifier);
    EXPECT_EQ(pages.currentIndex(), 2);
    EXPECT_TRUE(pages.widget(2)->isVisible());
    EXPECT_EQ(changes, 1);
}

TEST_F(HousePages, TabsFadeFromLightToDark) {
    // A negative y stands for the last row of the tab, since its height is not known here.
    const auto grey = [&](int tab, int y) {
        const QRect place = pages.tabBar()->tabRect(tab);
        return pages.tabBar()
            ->grab()
            .toImage()
            .pixelColor(place.left() + 3, y < 0 ? place.bottom() : place.top() + y)
            .red();
    };
    const int face = clBtnFace(pages.palette()).red();
    EXPECT_GT(grey(0, 2), face);
    // Tab 0 is the current one and fades into the face of the page below it. Tab 2 lies behind and
    // ends more than 20 darker.
    EXPECT_LE(std::abs(grey(0, -1) - face), 2);
    EXPECT_LT(grey(2, -1), face - 20);
    pages.SetTabFillGradient(false);
    EXPECT_EQ(grey(2, -1), face);
}

TEST_F(HousePages, APageShowsItsOwnPictureElseTheSharedOne) {
    const auto filled = [](Qt::GlobalColor colour) {
        QPixmap picture(8, 8);
        picture.fill(colour);
        return picture;
    };
    auto &page = dynamic_cast<TNewTabSheet &>(*pages.widget(0));
    const auto shown = [&](int x) { return page.grab().toImage().pixelColor(x, 50); };
    {
        TBitmapHolder holder;
        page.Background.SetBitmapHolder(&holder);
        holder.SetBitmap(filled(Qt::green));
        EXPECT_EQ(shown(20), Qt::green);
        page.Background.SetBitmap(filled(Qt::blue));
        EXPECT_EQ(shown(20), Qt::blue);
        // An empty picture of its own uncovers the shared one again.
        page.Background.SetBitmap({});
        EXPECT_EQ(shown(20), Qt::green);
    }
    // The holder is gone by now while the page lives on, so the page must have let go of it and
    // show its plain background.
    EXPECT_EQ(shown(20).rgb(), page.palette().color(page.backgroundRole()).rgb());
    page.Background.SetBevels(Bevel::none, Bevel::lowered, 2);
    EXPECT_EQ(shown(page.width() - 1).rgb(), clBtnHighlight(page.palette()).rgb());
    // Column 1 is the second from the left, so this also proves that the bevel is two pixels wide.
    EXPECT_EQ(shown(1).rgb(), clBtnShadow(page.palette()).rgb());
    pages.Background.SetBevels(Bevel::none, Bevel::lowered);
    EXPECT_EQ(pages.grab().toImage().pixelColor(pages.width() - 1, 3), Qt::red);
}
