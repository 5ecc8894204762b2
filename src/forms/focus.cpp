/*
 * Finds the neighbour of a control in the tab order and types keys by sending Qt key events.
 * MyFindNextControl lists the controls under a parent, turns the list so that the search starts
 * beside the current one, and climbs to the next parent when it meets nothing but that control;
 * MySelectNext focuses the result. SimulateKeyPress only queues typeKey, which sends its events
 * one by one, and sendToFocus looks up the receiver anew for each of them.
 */
#include "forms/focus.h"

#include "forms/x_form.h"

#include <QApplication>
#include <QKeyEvent>

#include <algorithm>
#include <ranges>

namespace {

QList<QWidget *> inTabOrder(const QWidget &parent) {
    QList<QWidget *> controls;
    QWidget *const window = parent.window();
    // The focus chain is a ring, so starting behind the window and stopping at it passes each
    // control once, however deeply it is nested.
    for (QWidget *control = window->nextInFocusChain(); control != window;
         control = control->nextInFocusChain())
        if (parent.isAncestorOf(control) && isWindowed(*control))
            controls += control;
    return controls;
}

bool canReceiveFocus(const QWidget &control) {
    // With a focus proxy, setFocus would give the keyboard to another control than the one found.
    return control.isVisible() && control.isEnabled() && control.focusPolicy() != Qt::NoFocus &&
           !control.focusProxy();
}

bool isSame(const QWidget &control, const QWidget &other) {
    // Empty names don't count, or all unnamed controls would be taken for one.
    return &control == &other ||
           (!control.objectName().isEmpty() && control.objectName() == other.objectName());
}

void sendToFocus(QEvent::Type type, int key, Qt::KeyboardModifiers held, const QString &text = {}) {
    QWidget *const popup = QApplication::activePopupWidget();
    // An open popup comes first, because the application's focus widget can still be the control
    // beneath it.
    QWidget *const receiver = popup && popup->focusWidget() ? popup->focusWidget()
                              : popup                       ? popup
                                                            : QApplication::focusWidget();
    if (!receiver)
        return;
    QKeyEvent event(type, key, held, text);
    QApplication::sendEvent(receiver, &event);
}

QString typedText(Qt::Key key, Qt::KeyboardModifiers held) {
    // Up to the tilde, Qt's key codes equal the character codes: Key_A gives "a", and "A" with
    // Shift. With Ctrl or Alt a key types no text.
    if (key > Qt::Key_AsciiTilde || held & (Qt::ControlModifier | Qt::AltModifier))
        return {};
    const QChar letter(key);
    return held & Qt::ShiftModifier ? letter : letter.toLower();
}

bool isAlsoOnNumericPad(Qt::Key key) {
    // Qt numbers Home, End, the four arrows, PageUp and PageDown in one run.
    return (key >= Qt::Key_Home && key <= Qt::Key_PageDown) || key == Qt::Key_Insert || key == Qt::Key_Delete;
}

void typeKey(Qt::Key key, Qt::KeyboardModifiers shift, bool extended) {
    constexpr std::pair<Qt::KeyboardModifier, Qt::Key> modifiers[] = {
        {Qt::ControlModifier, Qt::Key_Control},
        {Qt::ShiftModifier, Qt::Key_Shift},
        {Qt::AltModifier, Qt::Key_Alt},
    };
    // Each event carries the modifiers down at that moment. Ctrl+Shift+S sends Ctrl down, Shift
    // down, S down and up, Shift up, Ctrl up.
    Qt::KeyboardModifiers held;
    for (const auto &[modifier, itsKey] : modifiers)
        if (shift & modifier)
            sendToFocus(QEvent::KeyPress, itsKey, held |= modifier);
    const Qt::KeyboardModifiers pad =
        !extended && isAlsoOnNumericPad(key) ? Qt::KeypadModifier : Qt::NoModifier;
    const QString text = typedText(key, held);
    sendToFocus(QEvent::KeyPress, key, held | pad, text);
    sendToFocus(QEvent::KeyRelease, key, held | pad, text);
    for (const auto &[modifier, itsKey] : modifiers | std::views::reverse)
        if (shift & modifier)
            sendToFocus(QEvent::KeyRelease, itsKey, held &= ~Qt::KeyboardModifiers(modifier));
}

} // namespace

QWidget *MyFindNextControl(QWidget *ParentControl, QWidget *CurControl, bool GoForward, bool CheckTabStop,
                           bool CheckParent) {
    if (!ParentControl || !CurControl)
        return nullptr;
    QList<QWidget *> controls = inTabOrder(*ParentControl);
    if (!GoForward)
        std::ranges::reverse(controls);
    // Round the whole list from the one that follows, so that CurControl comes last.
    std::ranges::rotate(controls, controls.begin() + controls.indexOf(CurControl) + 1);
    bool isOnlyOne = false;
    for (QWidget *control : controls) {
        if (!canReceiveFocus(*control) || (CheckTabStop && !(control->focusPolicy() & Qt::TabFocus)) ||
            (CheckParent && control->parentWidget() != ParentControl))
            continue;
        if (!isSame(*control, *CurControl))
            return control;
        isOnlyOne = true;
    }
    // Climbs only if CurControl, or one of its name, could itself take the focus and nothing else
    // could. The window ends the climb, and then there is no result.
    return isOnlyOne && !ParentControl->isWindow()
               ? MyFindNextControl(ParentControl->parentWidget(), CurControl, GoForward, CheckTabStop,
                                   CheckParent)
               : nullptr;
}

void MySelectNext(QWidget *CurControl, bool GoForward, bool CheckTabStop, bool CheckParent) {
    // Without a CurControl the parent is null too, the search returns null and the focus stays
    // where it is.
    QWidget *const parent = CurControl ? CurControl->parentWidget() : nullptr;
    if (QWidget *next = MyFindNextControl(parent, CurControl, GoForward, CheckTabStop, CheckParent))
        next->setFocus(GoForward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
}

void SimulateKeyPress(Qt::Key Key, Qt::KeyboardModifiers Shift, bool Extended) {
    // The arguments are copied, since this call returns before they are used.
    QMetaObject::invokeMethod(
        qApp, [=] { typeKey(Key, Shift, Extended); }, Qt::QueuedConnection);
}
