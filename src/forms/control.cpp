/*
 * Small services that the controls share. Tags and window handles are kept as dynamic properties,
 * so plain Qt widgets can carry them without a class of their own. Keys and modifiers are
 * translated into numbers and sent as messages to the handle of the control's window, at once or
 * through the event loop. Work that may throw runs inside shielded, which shows the failure and
 * reports it as false.
 */
#include "forms/control.h"

#include "foundation/lib_screen.h"
#include "foundation/messages.h"
#include "platform/system/exception.h"
#include "platform/system/window_messages.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QVariant>

#include <cmath>

namespace {

constexpr const char *tagProperty = "Tag", *handleProperty = "Handle";

} // namespace

// An object that was never given a tag reads as 0.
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
        // False covers an abort as well as a failure, but only the failure brings up a message.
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
    // Focus that goes to a popup, a menu bar or another window is expected back, unlike focus that
    // moves to another control.
    return event.reason() == Qt::PopupFocusReason || event.reason() == Qt::MenuBarFocusReason ||
           event.reason() == Qt::ActiveWindowFocusReason;
}

int nearestInt(double value) {
    using Limits = std::numeric_limits<int>;
    // Converting a double that no int can hold is undefined, so NaN becomes 0 and the rest is
    // clamped before the conversion. Halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4.
    return std::isnan(value) ? 0
                             : int(std::clamp<double>(std::nearbyint(value), Limits::min(), Limits::max()));
}

// The handle sits on the top-level window, so all controls inside it answer with the same one, and
// 0 if none was set.
int handleOf(const QWidget &control) { return control.window()->property(handleProperty).toInt(); }
void setHandle(QWidget &window, int handle) { window.setProperty(handleProperty, handle); }

qint64 sendToOwner(const QWidget &control, int message, qint64 wParam, qint64 lParam) {
    return sendWindowMessage(handleOf(control), message, wParam, lParam);
}

int keyNumber(int key) {
    constexpr std::pair<Qt::Key, int> numbers[] = {
        {Qt::Key_Backspace, 8}, {Qt::Key_Tab, 9},     {Qt::Key_Backtab, 9},   {Qt::Key_Return, 13},
        {Qt::Key_Enter, 13},    {Qt::Key_Shift, 16},  {Qt::Key_Control, 17},  {Qt::Key_Alt, 18},
        {Qt::Key_Escape, 27},   {Qt::Key_PageUp, 33}, {Qt::Key_PageDown, 34}, {Qt::Key_End, 35},
        {Qt::Key_Home, 36},     {Qt::Key_Left, 37},   {Qt::Key_Up, 38},       {Qt::Key_Right, 39},
        {Qt::Key_Down, 40},     {Qt::Key_Insert, 45}, {Qt::Key_Delete, 46},
    };
    constexpr int F1 = 112;
    // Qt numbers the function keys in sequence, so F5 gives 112 + 4 = 116.
    if (key >= Qt::Key_F1 && key <= Qt::Key_F24)
        return F1 + key - Qt::Key_F1;
    if (key == Qt::Key_Space || (key >= Qt::Key_0 && key <= Qt::Key_9) ||
        (key >= Qt::Key_A && key <= Qt::Key_Z))
        return key; // the same everywhere
    const auto known = std::ranges::find(numbers, key, [](const auto &row) { return int(row.first); });
    // 0 stands for a key without a number here; passOn sends it all the same.
    return known == std::end(numbers) ? 0 : known->second;
}

// Keys such as Enter or Escape may bring a text too, but a control character, which isn't
// printable. The test for empty has to come before front().
bool typesCharacter(const QKeyEvent &key) { return !key.text().isEmpty() && key.text().front().isPrint(); }

int heldKeys(Qt::KeyboardModifiers modifiers) {
    return Lib::ShiftStateToInteger((modifiers & Qt::ShiftModifier ? ssShift : 0) |
                                    (modifiers & Qt::ControlModifier ? ssCtrl : 0) |
                                    (modifiers & Qt::AltModifier ? ssAlt : 0));
}

void passOn(const QWidget &control, const QKeyEvent &key) {
    sendToOwner(control, keyMessage, keyNumber(key.key()), heldKeys(key.modifiers()));
}

void postWindowMessage(int handle, int message, qint64 wParam, qint64 lParam) {
    // Queued, so the caller finishes before the message is handled. The arguments are captured by
    // value because its stack frame is gone by then, and the call is shielded because an exception
    // must not leave through Qt's event loop.
    QMetaObject::invokeMethod(
        qApp, [=] { shielded([=] { sendWindowMessage(handle, message, wParam, lParam); }); },
        Qt::QueuedConnection);
}
