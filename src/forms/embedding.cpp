/*
 * Keeps forms within the part of the screen that the host leaves to them. WorkingArea turns the
 * host's thirteen numbers into rectangles and limits, and Embedding applies them to its form when
 * that is shown, moved, resized or maximised. Nothing is adjusted unless mainMDIMode is on.
 */
#include "forms/embedding.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <QApplication>
#include <QEvent>
#include <QScreen>

// A magnifier of 1.5 gives 0.5 * 18 = 9 pixels.
WorkingArea::WorkingArea(const std::array<int, 13> &values, double magnifier)
    : values(values), zoomed(nearestInt((magnifier - 1) * 18)) {}

// With value(1) = 0, value(2) = 1000, value(3) = 800 and 4 for both value(12) and value(13), the
// area runs from 204 to 996. The zoom moves top and bottom alike, so the height stays value(6) -
// value(7) - 2, or 0 where that is negative.
QRect WorkingArea::area() const {
    const int left = value(2) + value(1) + value(12) - value(3);
    const int top = value(5) + value(4) + value(7) + value(9) - value(6) - zoomed + 1;
    const int right = value(2) + value(1) - value(13), bottom = value(4) + value(5) + value(9) - zoomed - 1;
    return QRect(left, top, std::max(0, right - left), std::max(0, bottom - top));
}

QPoint WorkingArea::lowest() const {
    return {value(2) + value(1) + value(12) - value(3) - value(10),
            value(5) + value(4) + value(7) - value(6) - value(11) - value(8)};
}

QSize WorkingArea::size() const { return {value(3) - value(12) - value(13) + 1, value(6) - value(7)}; }

QPoint WorkingArea::corrected(QPoint corner) const {
    constexpr int leastSeen = 25;
    const QPoint highest(value(1) + value(2) - value(10) - value(13) - leastSeen,
                         value(4) + value(5) - value(11) - value(8) - leastSeen);
    // The upper limit is applied last and so wins if the two ever cross. With limits of 200 and
    // 967, an x of 50 becomes 200 and one of 990 becomes 967.
    return {std::min(std::max(corner.x(), lowest().x()), highest.x()),
            std::min(std::max(corner.y(), lowest().y()), highest.y())};
}

QRect WorkingArea::maximised(const QRect &monitor, const QRect &monitorOfHost, int monitors) const {
    if (monitors <= 1)
        return {lowest() - monitor.topLeft(), size()};
    // The host is on a monitor further left, so the form begins at its own monitor's left edge and
    // gets what reaches over. If the host's monitor is 1920 wide and begins at 0, a reach of 2500
    // leaves 580. If it begins below 0, nothing is taken off.
    if (monitorOfHost.left() < monitor.left()) {
        const int reach = value(2) + value(1) - value(13) - value(10) + 1;
        return {QPoint(0, lowest().y()),
                QSize(reach - (monitorOfHost.left() < 0 ? 0 : monitorOfHost.width()), size().height())};
    }
    const QPoint corner = lowest() - monitor.topLeft();
    return {corner, QSize(std::min(monitorOfHost.width() - corner.x(), size().width()), size().height())};
}

// The window system doesn't tell when people let a window go.
Embedding::Embedding(TXForm &form) : FormTopic(form) {
    constexpr int restsAfter = 200; // milliseconds
    // Each start of a running timer begins the wait anew, so a drag sends one message, after its
    // last move.
    settling.setSingleShot(true);
    settling.setInterval(restsAfter);
    settling.callOnTimeout([] { sendWindowMessage(MainVar::MainFormHandle, windowMovedMessage); });
}

void Embedding::showing() {
    if (!mainMDIMode)
        return;
    CorrectMDIPosition();
    if (!form.MDIForm && form.isModal())
        centreOnHost();
}

void Embedding::centreOnHost() {
    // The host's window is found only among this application's own widgets; without a visible one
    // the form stays where it is.
    for (const QWidget *window : QApplication::topLevelWidgets())
        if (window != &form && window->isVisible() && handleOf(*window) == MainVar::MainFormHandle)
            form.move(window->frameGeometry().center() - form.rect().center());
}

void Embedding::CorrectMDIPosition() {
    if (form.MDIForm && form.objectName() == u"PMainF")
        form.move(WorkingArea(mainMDIValue, MainVar::mainMagnifier).corrected(form.pos()));
}

void Embedding::AdjustMDI() {
    if (form.DisableMDIAdjusting)
        return;
    const QRect area = WorkingArea(mainMDIValue, MainVar::mainMagnifier).area();
    // A mask counts from the form's own corner: an area beginning at x 200 is cut from x 50 on in
    // a form that stands at 150.
    const QRect seen = area.translated(-form.geometry().topLeft()).intersected(form.rect());
    const QRect outside(-1, -1, 1, 1); // an empty mask would show all of the form
    form.setMask(seen.isEmpty() ? outside : seen);
}

void Embedding::placeMaximised() {
    const auto monitorOf = [](const QPoint &place) {
        // No screen is found for a point that lies between or beyond the monitors, hence the
        // primary one.
        const QScreen *const screen = QGuiApplication::screenAt(place);
        return (screen ? screen : QGuiApplication::primaryScreen())->availableGeometry();
    };
    const WorkingArea working(mainMDIValue, MainVar::mainMagnifier);
    const QRect monitor = monitorOf(form.geometry().center());
    const QRect placed = working.maximised(monitor, monitorOf(working.area().center()),
                                           int(QGuiApplication::screens().size()));
    form.setGeometry(placed.translated(monitor.topLeft()));
}

bool Embedding::watch(QWidget &control, QEvent &event) {
    const bool isMoved = event.type() == QEvent::Move,
               isResized = event.type() == QEvent::Resize || event.type() == QEvent::WindowStateChange;
    // The exchange stands last, so that events which are passed over don't raise the flag. Moving
    // or resizing the form below brings new events here, and the raised flag ends them at once.
    if (&control != &form || !mainMDIMode || (!isMoved && !isResized) || std::exchange(isAdjusting, true))
        return false;
    if (!form.MDIForm) {
        if (isResized && form.objectName() != u"PMainF" && !form.DisableMDIAdjusting)
            form.clearMask();
    } else {
        if (isResized) {
            // This asks for the state before the event, so a form that has just been restored is
            // corrected too.
            if (std::exchange(wasMaximised, form.isMaximized()))
                CorrectMDIPosition();
            if (form.isMaximized())
                placeMaximised();
        }
        AdjustMDI(); // what is seen follows from the place
    }
    isAdjusting = false;
    if (isMoved && form.objectName() != u"PMainF")
        settling.start();
    return false;
}
