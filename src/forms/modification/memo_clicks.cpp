/*
 * Turns a click on a memo into requests to the host's main window, chosen by the modifier keys,
 * the mouse button and whether the memo is read-only. One click can send more than one.
 */
#include "forms/modification/memo_clicks.h"

#include "forms/x_form.h"
#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <QMouseEvent>

void tellHostOfClick(const TXForm &form, const TDBMemo &memo, const QMouseEvent &event) {
    enum Request { ctrlAltClick = 1074, ctrlClick = 1075, showMenu = 1102, altShiftClick = 1141 };
    const auto send = [&](Request request) {
        sendWindowMessage(MainVar::MainFormHandle, request, asParameter(form), asParameter(memo));
    };
    const auto keys = event.modifiers();
    const bool alt = keys & Qt::AltModifier, ctrl = keys & Qt::ControlModifier,
               shift = keys & Qt::ShiftModifier;
    if (ctrl && !shift)
        send(alt ? ctrlAltClick : ctrlClick);
    // A read-only memo asks for the menu whatever the keys: Ctrl+Alt on it sends 1074 and then
    // 1102.
    if (((alt || event.button() == Qt::RightButton) && !ctrl && !shift) || memo.FDataLink.ReadOnly())
        send(showMenu);
    if (alt && shift)
        send(altShiftClick);
}
