// Choosing, moving and sizing controls by mouse.

#include "forms/addons/addon_controls.h"
#include "forms/controls/combo_box.h"
#include "forms/modification/composites.h"
#include "forms/modification/field_clicks.h"
#include "forms/modification/interface_modification.h"
#include "forms/modification/stored_controls.h"
#include "foundation/main_var.h"

#include <QMouseEvent>
#include <QScrollBar>
#include <QTabBar>

using namespace Qt::StringLiterals;

namespace {

// "frmWork.grpData.edtName; X=10; Y=20; W=100; H=21"
QString describe(const QWidget &control, const QString &form = {}) {
    return u"%1%2.%3; X=%4; Y=%5; W=%6; H=%7"_s
        .arg(form, parentControl(control)->objectName(), control.objectName())
        .arg(control.x())
        .arg(control.y())
        .arg(control.width())
        .arg(control.height());
}

bool asksForCaption(const QMouseEvent &event) {
    constexpr auto keys = Qt::ControlModifier | Qt::AltModifier;
    // Shift is in the mask but not in the wanted value, so Ctrl+Alt passes and Ctrl+Alt+Shift
    // doesn't.
    return (event.modifiers() & (keys | Qt::ShiftModifier)) == keys;
}

// By these people reach what is out of view, also to modify it.
bool scrolls(const QWidget &part) {
    return qobject_cast<const QScrollBar *>(&part) || qobject_cast<const QTabBar *>(part.parentWidget());
}

QPoint mouseOn(const QWidget &parent, const QMouseEvent &event) {
    return parent.mapFromGlobal(event.globalPosition().toPoint());
}

} // namespace

// A press is remembered in pressed and pressedControl until its release, and a double click counts
// as another press. The result tells whether the event is kept from the widget.
bool InterfaceModification::watchMouse(QWidget &part, const QMouseEvent &event) {
    if (event.type() == QEvent::MouseMove) {
        // Only the pressed part drags; moves over other parts are swallowed until the drag ends.
        if (isMoving && pressed == &part)
            move(event);
        return isMoving;
    }
    if (event.type() == QEvent::MouseButtonRelease) {
        // Any release forgets the press, even one on another part, which then does nothing more.
        if (std::exchange(pressed, nullptr) != &part)
            return false;
        // No control means that the press was on the bare form, or that the control has been
        // deleted since; in the mode the selection is then taken away.
        return pressedControl ? ControlMouseUp(panelOf(*pressedControl)) : (FormMouseUp(), false);
    }
    // What a control leaves is offered to those below it too.
    if (part.childAt(event.position().toPoint()) || scrolls(part))
        return false;
    QWidget *const control = controlAt(part, event.position().toPoint());
    pressed = &part;
    pressedControl = control;
    if (!control)
        return false;
    const bool isTaken = ControlMouseDown(panelOf(*control), event);
    if (auto *const label = qobject_cast<QLabel *>(control); label && isPrivileged() && asksForCaption(event))
        labelEditor.open(*label); // last, as it lies over the label
    tellHostOfClick(form, *control, event);
    return isTaken && !qobject_cast<QTabBar *>(&part); // other pages hold controls too
}

bool InterfaceModification::ControlMouseDown(QWidget &control, const QMouseEvent &event) {
    const bool isModified = CheckDefInterface(&control);
    if (isModified) {
        select(&control);
        // Returns before a drag is set up and before add-ons are told; the dialog opens once this
        // click is over.
        if (event.button() == Qt::RightButton) {
            handles.ShowResizePane(control, false);
            editSoon(control);
            return true;
        }
        if (auto *const combo = dynamic_cast<TRComboBox *>(&control))
            combo->DroppedDown = false;
        isMoving = event.button() == Qt::LeftButton && !pagesOf(control);
        // For a control at 100, 50 pressed at 110, 55 of its parent this is 10, 5; move()
        // subtracts it, so with the mouse at 130, 65 the control goes to 120, 60.
        grabbedAt = mouseOn(*control.parentWidget(), event) - control.pos();
        grabbedBounds = control.geometry();
        if (isMoving)
            hint.ShowCtrlHint(describe(control), true);
        handles.ShowResizePane(control, isMoving);
    }
    addonControls.SendControlMessage(control.objectName(), AddonControls::pressed);
    return isModified;
}

bool InterfaceModification::ControlMouseUp(const QWidget &control) {
    endMove();
    addonControls.SendControlMessage(control.objectName(), AddonControls::released);
    return CheckDefInterface(&control);
}

void InterfaceModification::FormMouseUp() {
    if (form.DefInterface)
        selectNone();
}

void InterfaceModification::move(const QMouseEvent &event) {
    if (!MovedControl)
        return;
    // The grid applies to the control's corner here, but to the mouse in size(), where the bounds
    // follow the grabbed handle.
    const QPoint place = mouseOn(*MovedControl->parentWidget(), event) - grabbedAt;
    MovedControl->move(snaps(event) ? SnapToGrid(place) : place);
    hint.ShowCtrlHint(describe(*MovedControl), true);
    handles.ShowResizePane(*MovedControl, true);
}

// Also called when no drag is going on: isMoving is cleared by the first call, and a click that
// left the control in place writes nothing.
void InterfaceModification::endMove() {
    hint.HideCtrlHint();
    handles.hideLines();
    if (std::exchange(isMoving, false) && MovedControl && MovedControl->pos() != grabbedBounds.topLeft())
        WriteCtrlPosAndSize();
}

void InterfaceModification::grabHandle(Handle handle) {
    if (!MovedControl) // they are around the form
        return;
    grabbedHandle = handle;
    grabbedBounds = MovedControl->geometry();
    hint.ShowCtrlHint(describe(*MovedControl, form.objectName() + u'.'));
}

void InterfaceModification::size(const QMouseEvent &event) {
    if (!MovedControl)
        return;
    const QPoint mouse = mouseOn(*MovedControl->parentWidget(), event);
    // Reckoned from the bounds at the grab, not the current ones, so that the steps of one drag
    // don't add up.
    MovedControl->setGeometry(
        sizedBy(grabbedHandle, grabbedBounds, snaps(event) ? SnapToGrid(mouse) : mouse));
    hint.ShowCtrlHint(describe(*MovedControl, form.objectName() + u'.'));
    handles.ShowResizePane(*MovedControl, true);
}

bool InterfaceModification::snaps(const QMouseEvent &event) const {
    return event.modifiers() & Qt::ShiftModifier || isCapsLockOn;
}

void InterfaceModification::storeMovesByKeys() {
    if (isMovedByKeys)
        shielded([this] { WriteCtrlPosAndSize(); });
}

// Serves handles and keys alike and needs no isMoving, since WriteCtrlPosAndSize() compares the
// bounds itself.
void InterfaceModification::endChange() {
    hint.HideCtrlHint();
    handles.hideLines();
    WriteCtrlPosAndSize();
}

void InterfaceModification::WriteCtrlPosAndSize() {
    // Cleared before storing, so if that throws, the next selection doesn't try the same write
    // again.
    isMovedByKeys = false;
    if (!MainVar::mainDiagnostics || !MovedControl || MovedControl->geometry() == storedBounds)
        return;
    const QRect bounds = MovedControl->geometry();
    storeBounds(form.objectName(), MovedControl->objectName(), bounds);
    // Set only after storeBounds() has returned, so if it throws, the bounds still count as
    // changed.
    storedBounds = bounds;
}
