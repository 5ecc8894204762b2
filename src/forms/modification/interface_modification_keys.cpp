// The commands' shortcuts, and changing the selected control by arrow keys.

#include "forms/modification/interface_modification.h"
#include "foundation/main_var.h"

#include <QKeyEvent>

namespace {

constexpr struct {
    int key, command;
} shortcuts[] = {
    {Qt::Key_N, newControl},  {Qt::Key_M, modifyInterface}, {Qt::Key_V, pasteControl},
    {Qt::Key_C, listChanges}, {Qt::Key_L, defineLanguage},
};

QPoint stepOf(int arrow) {
    switch (arrow) {
    case Qt::Key_Left:
        return {-1, 0};
    case Qt::Key_Up:
        return {0, -1};
    case Qt::Key_Right:
        return {1, 0};
    case Qt::Key_Down:
        return {0, 1};
    default:
        return {};
    }
}

bool isModifier(int key) { return key == Qt::Key_Control || key == Qt::Key_Shift; }

} // namespace

bool InterfaceModification::watchKeys(const QWidget &part, const QKeyEvent &event) {
    // What a control leaves is offered to those below it too.
    const QWidget *const focused = form.focusWidget();
    // Taken a second time from a parent, Caps Lock would flip back and an arrow would move the
    // control two pixels instead of one.
    if (!MainVar::mainDiagnostics || &part != (focused ? focused : &form) || labelEditor.isOpen())
        return false;
    noteCapsLock(event);
    if (event.type() == QEvent::KeyPress)
        return FormKeyDown(event);
    // Arrow steps aren't stored one by one: letting go of Ctrl or Shift stores the place reached
    // by all of them.
    if (MainVar::mainDefInterface && isModifier(event.key()))
        endChange();
    return CheckDefInterface();
}

// Nobody tells the state of this key, but the letters show it.
void InterfaceModification::noteCapsLock(const QKeyEvent &event) {
    if (event.type() != QEvent::KeyPress)
        return;
    const QString typed = event.text();
    // Shift turns the case round: "a" with Shift gives false != true, so Caps Lock is on; "A" with
    // Shift gives true != true, so it is off. A letter thus corrects a state that the toggling got
    // wrong.
    if (event.key() == Qt::Key_CapsLock)
        isCapsLockOn = !isCapsLockOn;
    else if (!typed.isEmpty() && typed.front().isLetter())
        isCapsLockOn = typed.front().isUpper() != bool(event.modifiers() & Qt::ShiftModifier);
}

bool InterfaceModification::FormKeyDown(const QKeyEvent &event) {
    const bool isModified = CheckDefInterface();
    if (isModified)
        form.setFocus(); // from the controls, so that all keys come here
    constexpr auto keys = Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;
    // The mask drops other modifiers, such as the keypad's. Shortcuts are looked up with the mode
    // off too, or none could switch it on.
    if ((event.modifiers() & keys) == keys)
        for (const auto &[key, command] : shortcuts)
            if (key == event.key()) {
                run(command);
                return true;
            }
    if (isModified && MovedControl)
        changeByArrow(event);
    return isModified;
}

void InterfaceModification::changeByArrow(const QKeyEvent &event) {
    const bool moves = event.modifiers() & Qt::ControlModifier, sizes = event.modifiers() & Qt::ShiftModifier;
    if (!moves && !sizes)
        return;
    const QPoint step = stepOf(event.key());
    // Other keys give a null step and don't mark the control as moved, though an earlier mark
    // stays until it is stored.
    isMovedByKeys = isMovedByKeys || !step.isNull();
    if (moves)
        MovedControl->move(MovedControl->pos() + step);
    if (sizes) {
        constexpr int least = 6;
        // Shrinking stops at 6: 7 becomes 6, 6 stays, and a length already below that can only
        // grow.
        const auto sized = [](int length, int by) {
            return by < 0 && length <= least ? length : length + by;
        };
        MovedControl->resize(sized(MovedControl->width(), step.x()), sized(MovedControl->height(), step.y()));
    }
    handles.ShowResizePane(*MovedControl, true);
}
