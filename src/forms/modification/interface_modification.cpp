/*
 * Runs a window's modification mode and sorts the window's events among those who deal with them.
 * The right-click menu, the shortcuts and systemCommand messages all end in run(), which checks
 * the user's rights and then switches the mode, opens a dialog or starts a translation. While the
 * mode is on, one control at a time may be selected in MovedControl, with storedBounds to tell
 * whether its place has changed. watch() passes an event to the label editor, the menus, the mouse
 * or the keys, and true means that the event ends there.
 */
#include "forms/modification/interface_modification.h"

#include "forms/addons/addon_controls.h"
#include "forms/modification/control_properties.h"
#include "forms/modification/new_controls.h"
#include "forms/translations.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <QContextMenuEvent>
#include <QKeyEvent>
#include <QMenuBar>

namespace {

enum Message {
    systemCommand = 274,
    isBeingModifiedMessage = 9994,
    editMessage = 10'001,
};

constexpr struct {
    int command;
    QStringView text;
} itemsOfMenu[] = {
    {modifyInterface, u"Modyfikuj interfejs"}, {newControl, u"Nowa kontrolka"},
    {pasteControl, u"Wstaw kontrolkę"},        {listChanges, u"Lista modyfikacji interfejsu"},
    {defineLanguage, u"Definiuj język"},
};

// Tells which item a menu event would trigger: the one under the mouse on release, the highlighted
// one on Enter or Space. Null for other events, which editMenuItem() answers with false.
QAction *chosenItem(const QMenu &menu, const QEvent &event) {
    if (event.type() == QEvent::MouseButtonRelease)
        return menu.actionAt(static_cast<const QMouseEvent &>(event).position().toPoint());
    if (event.type() != QEvent::KeyPress)
        return nullptr;
    const int key = static_cast<const QKeyEvent &>(event).key();
    return key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_Space ? menu.activeAction()
                                                                                 : nullptr;
}

} // namespace

InterfaceModification::InterfaceModification(TXForm &form, AddonControls &addonControls)
    : FormTopic(form), addonControls(addonControls), handles(form), labelEditor(form) {
    handles.grabbed = [this](Handle handle) { grabHandle(handle); };
    handles.dragged = [this](const QMouseEvent &event) { size(event); };
    handles.released = [this] { endChange(); };

    form.answer(systemCommand, [this](qint64 command, qint64) {
        run(int(command));
        return 0;
    });
    form.answer(fillFieldsMessage, [this](qint64, qint64) {
        FillFieldList();
        return 0;
    });
    form.answer(refreshMenusMessage, [this](qint64, qint64) {
        this->addonControls.RefreshAddonMenus();
        return 0;
    });
    form.answer(isBeingModifiedMessage, [this](qint64, qint64) { return this->form.DefInterface; });
    form.answer(editMessage, [this](qint64 wanted, qint64) { return editByMessage(wanted); });
}

InterfaceModification::~InterfaceModification() {
    // mainDefInterface is shared by all windows, so only a form that is still in the mode may
    // clear it.
    if (form.DefInterface)
        MainVar::mainDefInterface = false;
}

// --- The mode

// Places are stored as they are on a screen without zoom, so only there they can be chosen.
static bool showsDesignedSizes() { return MainVar::mainMagnifier == 1 && MainVar::mainPixelsPerInch == 96; }

// A control whose parent control is "ToolBar" is exempt, so it keeps acting in the mode; without a
// Sender only the mode itself is tested.
bool InterfaceModification::CheckDefInterface(const QWidget *Sender) const {
    return MainVar::mainDiagnostics && showsDesignedSizes() && form.DefInterface &&
           (!Sender || parentControl(*Sender)->objectName() != u"ToolBar");
}

bool InterfaceModification::canModify() const {
    return MainVar::mainDiagnostics && isPrivileged() && showsDesignedSizes();
}

bool InterfaceModification::canTranslate() const {
    constexpr int polish = 0;
    return MainVar::mainDiagnostics && MainVar::mainUserRightsTranslation &&
           MainVar::mainLanguageIde != polish && form.objectName() != u"frmLangSet";
}

void InterfaceModification::showing() { fillMenu(); }

void InterfaceModification::closed() {
    if (isModeOn)
        setMode(false);
}

void InterfaceModification::setMode(bool isOn) {
    // The flag goes first: with it off, selectNone() below hides the handles without putting them
    // back around the form.
    isModeOn = form.DefInterface = isOn;
    form.SetDefInterface(isOn);
    if (isOn)
        return handles.ShowResizePane();
    if (QAction *const paste = items[pasteControl])
        paste->setEnabled(false);
    // endMove() stores the place of MovedControl, so it must run before selectNone() clears it.
    shielded([this] { endMove(); });
    selectNone();
}

void InterfaceModification::select(QWidget *control) {
    // Moves by keys are written for the old MovedControl against its storedBounds, so this must
    // come before both change.
    storeMovesByKeys();
    if (MovedControl && MovedControl != control)
        setTag(*MovedControl, tagOf(*MovedControl) & ~beingModified);
    MovedControl = control;
    if (!control)
        return;
    setTag(*control, tagOf(*control) | beingModified);
    // WriteCtrlPosAndSize() skips bounds equal to these, so selecting a control and leaving it
    // untouched stores nothing.
    storedBounds = control->geometry();
}

void InterfaceModification::selectNone() {
    select(nullptr);
    handles.HideResizePane();
    if (form.DefInterface)
        handles.ShowResizePane();
}

// --- The menu and its commands

void InterfaceModification::fillMenu() {
    if (!menu.isEmpty() || !MainVar::mainDiagnostics || !isPrivileged())
        return;
    for (const auto &[command, text] : itemsOfMenu) {
        if (command == defineLanguage ? !canTranslate() : !canModify())
            continue;
        if (command == defineLanguage)
            menu.addSeparator();
        QAction *const item = menu.addAction(text.toString());
        QObject::connect(item, &QAction::triggered, &form,
                         [this, command] { shielded([&] { run(command); }); });
        item->setCheckable(command == modifyInterface);
        item->setEnabled(command != pasteControl);
        items[command] = item;
    }
}

void InterfaceModification::run(int command) {
    // Shortcuts and systemCommand messages come here without the menu, so the rights are tested
    // again; a number that is no command falls through the switch.
    if (command == defineLanguage ? !canTranslate() : !canModify())
        return;
    switch (command) {
    case modifyInterface:
        return setMode(!form.DefInterface);
    case listChanges:
        return showChanges();
    case newControl:
        return addControl(TfrmXConf::newControlTitle, usualNewControl());
    case pasteControl: // perhaps from another window
        // The menu item is disabled until something is copied, but the other ways into run() don't
        // ask it.
        if (!TfrmXConf::copied.name.isEmpty())
            addControl(u"Wstaw kontrolkę",
                       copyOf(TfrmXConf::copied, [this](const QString &name) { return isNameTaken(name); }));
        return;
    case defineLanguage:
        CreateLanguage(form);
        sendWindowMessage(MainVar::MainFormHandle, translateFormMessage, asParameter(form));
        ActivateLanguage(form);
    }
}

// --- Events

bool InterfaceModification::watch(QWidget &part, QEvent &event) {
    if (labelEditor.isPart(part))
        return labelEditor.watch(event);
    const bool opensMenus = qobject_cast<QMenuBar *>(&part); // whose items are edited
    if (opensMenus || SizingHandles::isPartOf(part))
        return false;
    if (const auto *const users = qobject_cast<QMenu *>(&part))
        return CheckDefInterface() && editMenuItem(chosenItem(*users, event));
    switch (event.type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease:
        return watchMouse(part, static_cast<QMouseEvent &>(event));
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return watchKeys(part, static_cast<QKeyEvent &>(event));
    case QEvent::ContextMenu:
        if (CheckDefInterface() && controlAt(part, static_cast<QContextMenuEvent &>(event).pos()))
            return true; // its properties are shown instead
        if (&part != &form)
            return false;
        fillMenu(); // somebody may have logged in since the form was shown
        if (menu.isEmpty())
            return false;
        // The mode may have been switched by a shortcut or a message. setChecked() doesn't emit
        // triggered, so this changes the mark alone and doesn't run the command.
        if (QAction *const mode = items[modifyInterface])
            mode->setChecked(form.DefInterface);
        menu.popup(static_cast<QContextMenuEvent &>(event).globalPos());
        return true;
    case QEvent::WindowDeactivate:
        // The release of the button may never arrive here now, so a drag ends and its place is
        // stored.
        if (&part == &form)
            endMove();
        return false;
    case QEvent::Hide:
        // A spontaneous hide comes from the window system, as when the window is minimised, and
        // leaves the mode on.
        if (&part == &form && !event.spontaneous())
            closed(); // a form may be hidden without that
        return false;
    default:
        return false;
    }
}
