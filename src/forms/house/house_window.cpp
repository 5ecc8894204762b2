#include "forms/house/house_window.h"

#include "forms/addons/control_parameters.h"
#include "forms/house/dozir_button.h"
#include "forms/house/form_colour.h"
#include "forms/house/window_frame.h"
#include "forms/label_captions.h"
#include "foundation/addons/control_table.h"
#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "platform/system/window_messages.h"

#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

namespace {

const QString colourKey = u"FormColor"_s; // in the section of the form

QWidget *createHouseControl(const TControlInfo &entry, const QString &, QWidget &parent) {
    return entry[TControlInfo::CType].compare(u"button"_s, Qt::CaseInsensitive) == 0
               ? new TDozirButton(&parent)
               : nullptr;
}

} // namespace

Edition withHouseWindows(Edition edition) {
    edition.createControl = createHouseControl;
    edition.createCaption = [](TXForm &form) -> std::unique_ptr<FormTopic> {
        return std::make_unique<HouseWindow>(form);
    };
    return edition;
}

void HouseWindow::showing() {
    if (!std::exchange(hasFrame, true))
        WindowFrame::putAround(form);
    reshown();
}

void HouseWindow::reshown() {
    SetFormColor();
    applyColour();
}

// --- The colour

void HouseWindow::SetFormColor() {
    FormColor = MainVar::mainFormColor;
    if (!DM || !canReadCommonDatabase())
        return;
    try {
        FormColor = DM->ReadProgramIniInt(form.objectName(), colourKey, FormColor);
    } catch (const DatabaseError &) { // the window is of use in any colour
    }
}

// The controls first: one that keeps its colour must not take the form's new one before.
void HouseWindow::applyColour() {
    const QColor colour = colourOfForm(FormColor);
    SetFormColors(form, colour);
    setBackground(form, colour);
}

void HouseWindow::chooseColour() {
    FormColor = int(sendWindowMessage(MainVar::MainFormHandle, colourWantedMessage));
    if (FormColor == MainVar::mainFormColor)
        return forgetColour(); // else an earlier choice would come back
    applyColour();
    if (DM)
        DM->WriteProgramIniInt(form.objectName(), colourKey, FormColor);
}

void HouseWindow::forgetColour() {
    FormColor = MainVar::mainFormColor;
    applyColour();
    if (DM)
        DM->DeleteProgramIniKey(form.objectName(), colourKey);
}

// --- The keys

bool HouseWindow::watch(QWidget &control, QEvent &event) {
    // What a control leaves is offered to those below it too.
    const QWidget *const focused = form.focusWidget();
    return event.type() == QEvent::KeyPress && &control == (focused ? focused : &form) &&
           FormKeyDown(static_cast<const QKeyEvent &>(event));
}

bool HouseWindow::FormKeyDown(const QKeyEvent &event) {
    constexpr auto ctrlAlt = Qt::ControlModifier | Qt::AltModifier;
    const struct {
        int key;
        Qt::KeyboardModifiers held;
        void (HouseWindow::*work)();
    } commands[] = {{Qt::Key_K, ctrlAlt, &HouseWindow::chooseColour},
                    {Qt::Key_D, ctrlAlt, &HouseWindow::forgetColour},
                    {Qt::Key_P, ctrlAlt | Qt::ShiftModifier, &HouseWindow::copyParameters}};
    if (!isPrivileged())
        return false;
    for (const auto &[key, held, work] : commands)
        if (event.key() == key && (event.modifiers() & (ctrlAlt | Qt::ShiftModifier)) == held) {
            (this->*work)();
            return true;
        }
    return false;
}

void HouseWindow::copyParameters() { QApplication::clipboard()->setText(GetControlParams(form)); }
