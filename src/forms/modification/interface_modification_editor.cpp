// The properties of controls, and new ones.

#include "forms/addons/addon_controls.h"
#include "forms/designed_size.h"
#include "forms/modification/composites.h"
#include "forms/modification/control_lists.h"
#include "forms/modification/control_properties.h"
#include "forms/modification/interface_modification.h"
#include "forms/modification/live_control.h"
#include "forms/modification/stored_controls.h"
#include "forms/modification/user_controls.h"
#include "forms/translations.h"
#include "foundation/main_var.h"

#include <QApplication>

using namespace Qt::StringLiterals;

bool InterfaceModification::askFor(const QString &title, ControlProperties &control, bool isNew) {
    const auto dialog = TXForm::Create<TfrmXConf>(form);
    dialog->NewMode = isNew;
    dialog->setWindowTitle(title);
    if (control.kind != u"menu") {
        QStringList parents = {form.objectName()};
        MyGetControls(form, parents);
        dialog->offerParents(parents);
    }
    dialog->offerTables(namesOfTables());
    dialog->offerModules(namesOfModules());
    dialog->edit(control);
    FillFieldList();
    const bool isAccepted = dialog->ShowModal() == QDialog::Accepted;
    control = dialog->properties();
    if (QAction *const paste = items[pasteControl]; paste && dialog->Copied)
        paste->setEnabled(true);
    return isAccepted;
}

void InterfaceModification::FillFieldList() {
    if (!TfrmXConf::current)
        return;
    QStringList fields;
    form.FillFName(TfrmXConf::current->properties().table, fields);
    TfrmXConf::current->offerFields(fields);
}

// --- Controls and menu items that exist

bool InterfaceModification::editStored(const QString &name, ControlProperties &chosen) {
    readProperties(form.objectName(), chosen);
    const QString shownCaption = chosen.caption;
    if (!askFor(u"Właściwości \"%1\""_s.arg(name), chosen, false))
        return false;
    // A caption that was only shown may be a translation, which is nothing for people of other languages.
    storeProperties(form.objectName(), chosen, !isTranslated(form) || chosen.caption != shownCaption);
    setMode(true);
    return true;
}

void InterfaceModification::EditControl(QWidget &control) {
    if (!MainVar::mainDiagnostics || &panelOf(control) != &control)
        return;
    storeMovesByKeys();
    ControlProperties chosen = propertiesOf(form, control);
    if (!editStored(control.objectName(), chosen))
        return;
    applyProperties(form, control, chosen);
    showSelected(control);
}

void InterfaceModification::EditControl(QAction &menuItem) {
    if (!MainVar::mainDiagnostics || menuItem.objectName().isEmpty()) // no row could tell it
        return;
    ControlProperties chosen{.name = menuItem.objectName(), .kind = u"menu"_s, .caption = menuItem.text()};
    if (!editStored(menuItem.objectName(), chosen))
        return;
    menuItem.setText(chosen.caption);
    if (const auto table = ControlTable::ofWindow(form.objectName()))
        if (const auto entry = table->find(chosen.name); entry && (*entry)[TControlInfo::CType] == u"menu")
            entry->set(TControlInfo::Caption, chosen.caption);
}

// Other programs may know the control by its number alone, so it is looked for among those that live.
bool InterfaceModification::editByMessage(qint64 wanted) {
    if (!MainVar::mainDiagnostics || !form.DefInterface)
        return false;
    for (QWidget *widget : QApplication::allWidgets()) {
        if (asParameter(*widget) == wanted && widget->window() == &form && isControl(*widget)) {
            EditControl(*widget);
            return true;
        }
        for (QAction *item : widget->actions())
            if (qint64(quintptr(item)) == wanted) {
                EditControl(*item);
                return true;
            }
    }
    return false;
}

// In the mode an item of the form's menus doesn't act, it is edited.
bool InterfaceModification::editMenuItem(QAction *item) {
    if (!item || item->menu() || item->isSeparator())
        return false;
    while (QWidget *const open = QApplication::activePopupWidget())
        open->close();
    editSoon(*item);
    return true;
}

// --- New ones, and the list of all

// Controls of some kinds are made by the host's own windows, so others have nothing but their row.
bool InterfaceModification::isNameTaken(const QString &name) const {
    return form._MyFindControl(name) || isStored(form.objectName(), name);
}

void InterfaceModification::addControl(QStringView title, ControlProperties control) {
    if (!form.DefInterface)
        setMode(true);
    storeMovesByKeys(); // as all controls go back to their stored places
    QStringList holders;
    MyGetControls(form, holders);
    const bool holdsOthers = MovedControl && holders.contains(MovedControl->objectName());
    control.application.parent = holdsOthers ? MovedControl->objectName() : form.objectName();
    if (!askFor(title.toString(), control, true))
        return;
    control.name.prepend(addedControlPrefix);
    if (isNameTaken(control.name))
        throw Exception(u"Okno ma już kontrolkę \"%1\"."_s.arg(control.name));
    storeNewControl(form.objectName(), control);
    addonControls.GetAddonControls();
    ActivateLanguage(form);
    if (QWidget *const added = form._MyFindControl(control.name))
        showSelected(*added);
}

// A control that the database hides keeps its stored place, so nobody moves it unseen.
void InterfaceModification::showSelected(QWidget &control) {
    if (control.x() == outOfSight)
        return selectNone();
    select(&control);
    handles.ShowResizePane(control, false);
}

void InterfaceModification::showChanges() {
    selectNone();
    const auto list = TXForm::Create<TfrmXDel>(form);
    list->EditControl = [this](QWidget &control) { EditControl(control); };
    list->ShowModal();
    if (!MovedControl) // what was edited may have been deleted
        selectNone();
}
