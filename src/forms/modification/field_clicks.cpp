/*
 * Turns a click on a data-bound control into messages for the main window, chosen by the modifier
 * keys, the button and whether the field is read-only, with the form and the control as
 * parameters.
 */
#include "forms/modification/field_clicks.h"

#include "forms/data/db_memo.h"
#include "forms/house/combo_boxes.h"
#include "forms/house/data_edits.h"
#include "forms/house/db_lookup_combo_box.h"
#include "forms/x_form.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <QMouseEvent>

namespace {

// Whether people can't change the field; none for a control of another kind.
template <typename... Controls>
std::optional<bool> isReadOnly(const QWidget &control) {
    std::optional<bool> answer;
    const auto tryKind = [&](const auto *found) {
        if (found)
            answer = found->FDataLink.ReadOnly();
        return found != nullptr;
    };
    (tryKind(dynamic_cast<const Controls *>(&control)) || ...);
    return answer;
}

} // namespace

void tellHostOfClick(const TXForm &form, const QWidget &control, const QMouseEvent &event) {
    const bool isLookup = dynamic_cast<const RDBLookupComboBox *>(&control);
    const auto isFixed = isLookup ? false : isReadOnly<TDBMemo, RDBEdit, RDBDate, RDBComboBox>(control);
    // Tests whether there is an answer, not the answer itself: an editable field holds false and
    // goes on, a control of another kind holds nothing.
    if (!isFixed)
        return;
    const auto send = [&](ProgramMessage message) {
        sendWindowMessage(MainVar::MainFormHandle, message, asParameter(form), asParameter(control));
    };
    const auto keys = event.modifiers();
    const bool alt = keys & Qt::AltModifier, ctrl = keys & Qt::ControlModifier,
               shift = keys & Qt::ShiftModifier;
    if (ctrl && !shift)
        send(alt ? ctrlAltClickMessage : ctrlClickMessage);
    // The conditions aren't exclusive: a click with Ctrl on a read-only field sends both
    // ctrlClickMessage and this one.
    if (((alt || event.button() == Qt::RightButton) && !ctrl && !shift) || *isFixed)
        send(clickMenuMessage);
    if (alt && shift)
        send(altShiftClickMessage);
}
