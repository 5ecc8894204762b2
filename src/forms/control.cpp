#include "forms/control.h"

#include "foundation/lib_screen.h"
#include "foundation/messages.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"

#include <QCoreApplication>
#include <QFocusEvent>
#include <QVariant>

#include <cmath>

namespace {

constexpr const char *tagProperty = "Tag", *handleProperty = "Handle";

} // namespace

int tagOf(const QObject &control) { return control.property(tagProperty).toInt(); }
void setTag(QObject &control, int tag) { control.setProperty(tagProperty, tag); }

namespace {

// A window that can't be shown must not end the program. MainVar::mainLastError holds the message anyway.
void tell(const QString &failure) {
    try {
        ErrorMsg(failure);
    } catch (const std::exception &) {
    }
}

} // namespace

bool shielded(const std::function<void()> &work) {
    try {
        work();
        return true;
    } catch (const AbortException &) { // whoever aborted has already said why
    } catch (const Exception &failure) {
        tell(failure.message());
    } catch (const std::exception &failure) {
        tell(QString::fromUtf8(failure.what()));
    }
    return false;
}

bool isFocusLent(const QFocusEvent &event) {
    return event.reason() == Qt::PopupFocusReason || event.reason() == Qt::MenuBarFocusReason ||
           event.reason() == Qt::ActiveWindowFocusReason;
}

int nearestInt(double value) {
    using Limits = std::numeric_limits<int>;
    return std::isnan(value) ? 0
                             : int(std::clamp<double>(std::nearbyint(value), Limits::min(), Limits::max()));
}

int handleOf(const QWidget &control) { return control.window()->property(handleProperty).toInt(); }
void setHandle(QWidget &window, int handle) { window.setProperty(handleProperty, handle); }

qint64 sendToOwner(const QWidget &control, int message, qint64 wParam, qint64 lParam) {
    return sendWindowMessage(handleOf(control), message, wParam, lParam);
}

int heldKeys(Qt::KeyboardModifiers modifiers) {
    return Lib::ShiftStateToInteger((modifiers & Qt::ShiftModifier ? ssShift : 0) |
                                    (modifiers & Qt::ControlModifier ? ssCtrl : 0) |
                                    (modifiers & Qt::AltModifier ? ssAlt : 0));
}

void postWindowMessage(int handle, int message, qint64 wParam, qint64 lParam) {
    QMetaObject::invokeMethod(
        qApp, [=] { shielded([=] { sendWindowMessage(handle, message, wParam, lParam); }); },
        Qt::QueuedConnection);
}
