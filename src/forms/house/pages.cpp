#include "forms/house/pages.h"

#include <QEvent>
#include <QSignalBlocker>
#include <QStyleOptionFocusRect>
#include <QTabBar>

namespace {

constexpr int besideImage = 5;

QRgb lighter(const QColor &colour, int by) {
    const auto shade = [by](int part) { return std::clamp(part + by, 0, 255); };
    return qRgb(shade(colour.red()), shade(colour.green()), shade(colour.blue()));
}

// Half of it, down to the lower number: a caption may be longer than its tab.
int halfOf(int room) { return room >> 1; }

} // namespace

class TNewPageControl::TabBar : public QTabBar {
public:
    explicit TabBar(TNewPageControl &pages) : QTabBar(&pages), pages(pages) {}

protected:
    bool event(QEvent *event) override {
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::KeyPress:
        case QEvent::Wheel:
        case QEvent::Shortcut: {
            bool isHandled = false;
            pages.letChoose([&] {
                const int before = currentIndex();
                isHandled = QTabBar::event(event);
                if (event->type() == QEvent::Shortcut && !isTabVisible(currentIndex()))
                    setCurrentIndex(before); // a hidden tab whose caption was changed has its letter again
            });
            return isHandled;
        }
        default:
            return QTabBar::event(event);
        }
    }

    void paintEvent(QPaintEvent *) override {
        QPainter Canvas(this);
        for (int tab = 0; tab < count(); ++tab)
            if (isTabVisible(tab) && tab != currentIndex())
                DrawTab(Canvas, tab, false);
        if (currentIndex() >= 0) // it lies over its neighbours
            DrawTab(Canvas, currentIndex(), true);
    }

private:
    void DrawTab(QPainter &Canvas, int tab, bool Active) {
        const Edges Rect = Edges::of(tabRect(tab));
        const QColor colour = clBtnFace(palette());
        if (!pages.FGradientFill) {
            fill(Canvas, Rect, colour);
        } else if (Active) {
            constexpr int light = 30;
            GradientFillRect(Canvas, {Rect.Left + 1, Rect.Top + 1, Rect.Right - 2, Rect.Bottom},
                             lighter(colour, light), colour.rgb());
        } else {
            constexpr int dark = -40;
            GradientFillRect(Canvas, {Rect.Left, Rect.Top + 4, Rect.Right, Rect.Bottom + 2}, colour.rgb(),
                             lighter(colour, dark));
        }
        if (Active && hasFocus()) {
            QStyleOptionFocusRect focus;
            focus.initFrom(this);
            focus.rect = Rect.grown(-3).rect();
            style()->drawPrimitive(QStyle::PE_FrameFocusRect, &focus, &Canvas, this);
        }
        Canvas.save();
        drawCaption(Canvas, tab, Rect, Active);
        Canvas.restore();
    }

    void drawCaption(QPainter &Canvas, int tab, Edges R, bool Active) {
        const auto *const page = dynamic_cast<const TNewTabSheet *>(pages.widget(tab));
        Canvas.setFont(pages.widget(tab)->font());
        Canvas.setPen(page ? page->TabFontColor : palette().color(QPalette::WindowText));
        const bool isLeft = pages.tabPosition() == QTabWidget::West,
                   isRight = pages.tabPosition() == QTabWidget::East;
        const QSize image = tabIcon(tab).isNull() ? QSize() : iconSize();
        if (image.isValid())
            isLeft    ? R.Bottom -= image.height() + besideImage
            : isRight ? R.Top += image.height() + besideImage
                      : R.Left += image.width() + besideImage;

        const QSize text = Canvas.fontMetrics().size(Qt::TextShowMnemonic, tabText(tab));
        const int c = text.width(), high = text.height();
        const QPixmap picture = tabIcon(tab).pixmap(iconSize());
        if (!isLeft && !isRight) {
            const int aside = Active ? 0 : pages.tabPosition() == QTabWidget::North ? 2 : -2;
            const int X = R.Left + halfOf(R.width() - c), Y = R.Top + halfOf(R.height() - high) + aside;
            Canvas.setClipRect(R.rect());
            Canvas.drawText(QRect(X, Y, c, high), Qt::TextShowMnemonic | Qt::TextSingleLine, tabText(tab));
            Canvas.setClipping(false);
            if (image.isValid())
                Canvas.drawPixmap(X - image.width() - besideImage, Y - 2, picture);
            return;
        }
        const int X = R.Left + halfOf(R.width() - high), Y = R.Top + halfOf(R.height() - c);
        const int aside = Active ? 0 : 2;
        if (image.isValid())
            isLeft ? Canvas.drawPixmap(X + aside, Y + c + besideImage, picture)
                   : Canvas.drawPixmap(X - aside, Y - image.height() - besideImage, picture);
        Canvas.translate(isLeft ? X : X + high, isLeft ? Y + c : Y);
        Canvas.rotate(isLeft ? -90 : 90);
        Canvas.drawText(QRect(0, 0, c, high), Qt::TextHideMnemonic | Qt::TextSingleLine, tabText(tab));
    }

    TNewPageControl &pages;
};

TNewPageControl::TNewPageControl(QWidget *parent) : QTabWidget(parent) { setTabBar(new TabBar(*this)); }

bool TNewPageControl::CanChangeToTab(int tab) {
    bool AllowChange = true;
    if (OnChangingToTab && !shielded([&] { OnChangingToTab(*this, tab, AllowChange); }))
        return false;
    return AllowChange;
}

// The toolkit changes the page in many ways. Each is let happen unheard and taken back, and then asked about.
void TNewPageControl::letChoose(const std::function<void()> &act) {
    const int before = currentIndex();
    QSignalBlocker unheard(tabBar());
    act();
    const int chosen = shownFrom(currentIndex(), before);
    tabBar()->setCurrentIndex(before);
    unheard.unblock();
    if (chosen == before || !CanChangeToTab(chosen))
        return;
    setCurrentIndex(chosen);
    OnChange.happen(*this);
}

// Keys stop at hidden tabs, which are passed here.
int TNewPageControl::shownFrom(int tab, int before) const {
    const int step = tab < before ? -1 : 1;
    while (tab >= 0 && tab < count() && !(isTabVisible(tab) && isTabEnabled(tab)))
        tab += step;
    return tab >= 0 && tab < count() ? tab : before;
}

void TNewPageControl::keyPressEvent(QKeyEvent *event) {
    letChoose([&] { QTabWidget::keyPressEvent(event); });
}

void TNewPageControl::SetTabFillGradient(bool isOn) {
    FGradientFill = isOn;
    tabBar()->update();
}

void TNewPageControl::paintEvent(QPaintEvent *event) {
    QPainter painter(this);
    Background.paint(painter, clBtnFace(palette()), Qt::red);
    painter.end();
    QTabWidget::paintEvent(event);
}

void TNewTabSheet::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    Background.paint(painter, palette().color(backgroundRole()), clBtnHighlight(palette()));
}
