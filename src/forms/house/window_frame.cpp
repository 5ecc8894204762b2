/*
 * Replaces the system's frame of a window with one painted here. putAround() moves the form's
 * controls into a ClientArea, enlarges the form by the frame's margins and lays a WindowFrame
 * beneath that area, which follows the form through an event filter. The mouse handlers note the
 * button under the mouse and whether it is down, and painting reads this. Presses elsewhere size
 * or move the window, and act() carries out what a button stands for.
 */
#include "forms/house/window_frame.h"

#include "foundation/main_var.h"

#include <QApplication>
#include <QMouseEvent>
#include <QStyleOptionFrame>
#include <QVBoxLayout>
#include <QWindow>

namespace {

bool isMainForm(const QWidget &form) { return handleOf(form) == MainVar::MainFormHandle; }

// Tool windows keep the system's frame, and whoever looks at a window elsewhere gives it one.
bool hasHouseFrame(const QWidget &form) {
    const Qt::WindowType type = form.windowType();
    return (type == Qt::Window || type == Qt::Dialog) && !(form.windowFlags() & Qt::FramelessWindowHint) &&
           !MainVar::mainRC;
}

void moveControlsInto(ClientArea &room, QWidget &form) {
    if (QLayout *const layout = form.layout()) // first, as it gives up a control that leaves it
        room.setLayout(layout);
    // A copy, because setParent() changes the form's own list while the loop runs. Windows that
    // belong to the form stay its children.
    const QObjectList parts = form.children();
    for (QObject *part : parts)
        if (auto *const control = qobject_cast<QWidget *>(part);
            control && control != &room && !control->isWindow()) {
            // setParent() puts a control at 0, 0 of its new parent, so the place is kept and set
            // again.
            const QPoint place = control->pos();
            control->setParent(&room);
            control->move(place);
        }
}

// The maximum grows first, as the grown minimum of a form of fixed size would exceed the old one.
// With margins of 1, 24, 1 and 1 a fixed 300 by 200 becomes 302 by 225; the limits stay equal,
// which isSizeable() depends on. A missing limit stays missing, and the new size is set last,
// within the new limits.
void growBy(QWidget &form, const QMargins &frame) {
    const QSize size = form.size().grownBy(frame), least = form.minimumSize(), largest = form.maximumSize();
    const auto grown = [](int limit, int by) { return limit == QWIDGETSIZE_MAX ? limit : limit + by; };
    form.setMaximumSize(grown(largest.width(), frame.left() + frame.right()),
                        grown(largest.height(), frame.top() + frame.bottom()));
    if (!least.isNull())
        form.setMinimumSize(least.grownBy(frame));
    form.resize(size);
}

} // namespace

void KillFocus(const QWidget &Control) {
    if (QWidget *const focused = Control.window()->focusWidget(); focused && Control.isAncestorOf(focused))
        focused->clearFocus();
}

void WindowFrame::putAround(TXForm &form) {
    if (!hasHouseFrame(form))
        return;
    auto *const room = new ClientArea(&form);
    const QPointer<QWidget> focused = form.focusWidget(); // a control that gets another parent loses it
    // This must happen before the WindowFrame exists, or the frame would be moved into the room
    // with the controls. It also takes the designed layout off the form, which can have only one
    // and gets another below.
    moveControlsInto(*room, form);
    form.setWindowFlag(Qt::FramelessWindowHint);
    auto *const frame = new WindowFrame(form);
    const int side = frame->Ramka().frame();
    const QMargins margins(side, frame->Ramka().top(), side, side);
    form.setContentsMargins(margins);
    growBy(form, margins);
    auto *const all = new QVBoxLayout(&form);
    all->setContentsMargins({});
    all->addWidget(room);
    if (const QLayout *const designed = room->layout())
        all->setSizeConstraint(designed->sizeConstraint()); // it was meant for the window
    all->activate();
    form.watchControls(*room); // what happens beside the controls happens here, no longer on the form
    if (focused)
        focused->setFocus();
}

// The frame spans the whole form, outside its layout. Created after the client area, it would
// cover the controls and take their mouse if it weren't lowered. Tracking lets the buttons react
// while no mouse button is held.
WindowFrame::WindowFrame(TXForm &form) : QWidget(&form), form(form) {
    setMouseTracking(true);
    resize(form.size());
    lower();
    form.installEventFilter(this);
}

bool WindowFrame::eventFilter(QObject *watched, QEvent *event) {
    if (watched != &form)
        return false;
    switch (event->type()) {
    case QEvent::Resize:
        resize(form.size());
        break;
    case QEvent::WindowActivate:
    case QEvent::WindowDeactivate:
    case QEvent::WindowTitleChange:
        // Activity and title show in the caption, so it has to be painted anew.
        forget();
        break;
    case QEvent::WindowStateChange:
        if (!form.isMinimized())
            restoreOthers();
        break;
    default:
        break;
    }
    return false;
}

// --- Places and painting

TRamka WindowFrame::Ramka() const { return {1, style()->pixelMetric(QStyle::PM_TitleBarHeight)}; }

bool WindowFrame::isSizeable() const { return form.minimumSize() != form.maximumSize(); }
bool WindowFrame::isDialog() const { return !(form.windowFlags() & Qt::WindowMinMaxButtonsHint); }

CaptionPlaces WindowFrame::places() const {
    return MainVar::mainSAP ? sapCaption(Ramka(), width())
                            : standardCaption(Ramka(), width(), isSizeable() && !isDialog());
}

CaptionState WindowFrame::state() const {
    // A form of fixed size can't be maximised, and the SAP look allows closing even without the
    // hint. The main form counts as active even while another window has the keyboard.
    const Qt::WindowFlags icons = form.windowFlags();
    return {.enabled = {icons.testFlag(Qt::WindowMinimizeButtonHint),
                        icons.testFlag(Qt::WindowMaximizeButtonHint) && isSizeable(),
                        icons.testFlag(Qt::WindowCloseButtonHint) || MainVar::mainSAP},
            .hot = hot,
            .isDown = isDown,
            .isDialog = isDialog(),
            .isActive = form.isActiveWindow() || isMainForm(form)};
}

void WindowFrame::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    QStyleOptionFrame border;
    border.initFrom(this);
    border.lineWidth = Ramka().frame();
    style()->drawPrimitive(QStyle::PE_FrameWindow, &border, &painter, this);
    if (MainVar::mainSAP)
        return paintSapCaption(painter, places(), state(), form.windowTitle());

    const Edges caption = places().caption;
    QStyleOptionTitleBar title;
    title.initFrom(this);
    title.rect = {Ramka().frame(), caption.Top, width() - 2 * Ramka().frame(), caption.height()};
    title.text = form.windowTitle();
    title.icon = form.windowIcon();
    title.titleBarFlags = Qt::Window | Qt::WindowTitleHint | Qt::WindowSystemMenuHint |
                          Qt::WindowMinMaxButtonsHint; // their room stays free
    title.titleBarState = form.isActiveWindow() ? int(QStyle::State_Active) : 0;
    // The style paints only the bar with its text. The buttons go on top and so must come after
    // it.
    title.subControls = QStyle::SC_TitleBarLabel;
    style()->drawComplexControl(QStyle::CC_TitleBar, &title, &painter, this);
    paintStandardButtons(painter, places(), state(), palette());
}

// --- The mouse

Qt::Edges WindowFrame::edgesAt(QPoint mouse) const {
    // Near a corner two edges count. On a window of 400 by 300 with a border of 1, the mouse at
    // 10, 0 gives left and top, but at 100, 0 the top alone.
    constexpr int corner = 16;
    const int border = Ramka().frame();
    if (!isSizeable() || form.isMaximized() ||
        rect().adjusted(border, border, -border, -border).contains(mouse))
        return {};
    Qt::Edges edges;
    edges.setFlag(Qt::LeftEdge, mouse.x() < corner);
    edges.setFlag(Qt::TopEdge, mouse.y() < corner);
    edges.setFlag(Qt::RightEdge, mouse.x() >= width() - corner);
    edges.setFlag(Qt::BottomEdge, mouse.y() >= height() - corner);
    return edges;
}

void WindowFrame::point(QPoint mouse, bool isPressed) {
    // A button wins over an edge, so hot must be settled before the edges are asked for.
    hot = places().at(mouse);
    isDown = isPressed && hot != noButton;
    const Qt::Edges edges = hot == noButton ? edgesAt(mouse) : Qt::Edges();
    const bool isAcross = edges & (Qt::LeftEdge | Qt::RightEdge),
               isUp = edges & (Qt::TopEdge | Qt::BottomEdge);
    const bool falls = edges == (Qt::LeftEdge | Qt::TopEdge) || edges == (Qt::RightEdge | Qt::BottomEdge);
    setCursor(isAcross && isUp ? falls ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor
              : isAcross       ? Qt::SizeHorCursor
              : isUp           ? Qt::SizeVerCursor
                               : Qt::ArrowCursor);
    update();
}

void WindowFrame::forget() {
    hot = noButton;
    isDown = false;
    update();
}

void WindowFrame::mousePressEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return QWidget::mousePressEvent(event);
    const QPoint mouse = event->position().toPoint();
    point(mouse, true);
    if (hot != noButton) {
        // The SAP look acts on the press, the standard look on the release.
        if (MainVar::mainSAP)
            act(hot);
        return;
    }
    QWindow *const window = form.windowHandle();
    if (const Qt::Edges edges = edgesAt(mouse)) {
        window->startSystemResize(edges);
        return;
    }
    // Where the system can't move the window, mouseMoveEvent() does. The frame starts at the
    // form's corner, so grabbedAt is also the distance from that corner.
    if (!form.isMaximized() && !window->startSystemMove())
        grabbedAt = mouse;
}

void WindowFrame::mouseMoveEvent(QMouseEvent *event) {
    // Grabbed at 50, 10 and with the mouse now at 350, 210 on the screen, the form goes to 300,
    // 200.
    if (grabbedAt)
        return form.move(event->globalPosition().toPoint() - *grabbedAt);
    point(event->position().toPoint(), false);
}

void WindowFrame::mouseReleaseEvent(QMouseEvent *event) {
    // A release ends the move whichever mouse button it was, and one that ends a move doesn't set
    // off a caption button.
    const bool wasMoved = std::exchange(grabbedAt, std::nullopt).has_value();
    const CaptionButton button = places().at(event->position().toPoint());
    forget();
    if (event->button() == Qt::LeftButton && !wasMoved && !MainVar::mainSAP)
        act(button);
}

void WindowFrame::leaveEvent(QEvent *) { forget(); }

// --- What the buttons do

void WindowFrame::act(CaptionButton button) {
    if (button == noButton || !state().isOn(button))
        return;
    shielded([&] {
        if (button == minimiseButton)
            return minimise();
        if (button == maximiseButton)
            return form.isMaximized() ? form.showNormal() : form.showMaximized();
        const QPointer<QWidget> focused = form.focusWidget();
        // The focus goes before the form is asked to close, so that what was typed is handed in by
        // then. It comes back only if the form stays open, the control still exists and no other
        // has taken the focus.
        KillFocus(form);
        if (!form.close() && focused && !form.focusWidget())
            focused->setFocus(); // who may not leave goes on typing
    });
}

// The main window takes all others along.
void WindowFrame::minimise() {
    if (isMainForm(form))
        for (QWidget *const window : QApplication::topLevelWidgets())
            if (window != &form && window->isVisible() && !window->isMinimized()) {
                // Windows that were already minimised aren't noted, so they stay that way when the
                // main form returns.
                minimisedToo += window;
                window->showMinimized();
            }
    form.showMinimized();
}

void WindowFrame::restoreOthers() {
    // The list is emptied first, so a later change of state finds nothing to restore. Clearing the
    // one flag brings a maximised window back maximised, and windows destroyed meanwhile are
    // skipped.
    for (const QPointer<QWidget> &window : std::exchange(minimisedToo, {}))
        if (window)
            window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
}
