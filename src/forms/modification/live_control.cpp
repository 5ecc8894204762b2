/*
 * Carries properties between a live widget and a ControlProperties record, in both directions.
 * Reading tests first for a composite, by the object's name, then looks the widget up in an
 * ordered table of kinds, and last asks a data-bound memo for its link. Writing goes from the
 * parent to the bounds, then to title, caption and extensions. What a widget can't tell, such as
 * the order and the web layout, readProperties adds from the database.
 */
#include "forms/modification/live_control.h"

#include "forms/addons/control_extensions.h"
#include "forms/addons/control_values.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/file_name_edit.h"
#include "forms/controls/radio_group.h"
#include "forms/controls/spin_edit.h"
#include "forms/data/db_memo.h"
#include "forms/designed_size.h"
#include "forms/modification/composites.h"
#include "forms/modification/control_lists.h"
#include "forms/modification/stored_controls.h"
#include "tables/rado_table.h"

#include <QLabel>
#include <QScrollArea>

namespace {

template <typename Control>
bool is(const QWidget &control) {
    return dynamic_cast<const Control *>(&control);
}
// Stands last in the table, so a page that is itself a scroll area gets the kind of a scroll area.
bool isTabSheet(const QWidget &control) { return pagesOf(control); }

// The first that fits: a spin edit is an edit too.
constexpr struct {
    QStringView name;
    bool (*fits)(const QWidget &);
    bool hasCaption = false;
} kinds[] = {
    {u"label", is<QLabel>, true},
    {u"button", is<TRButton>, true},
    {u"bevel", isBevel},
    {u"checkbox", is<QCheckBox>, true},
    {u"dateedit", is<TRDateTimePicker>},
    {u"spinedit", is<TRSpinEdit>},
    {u"filenameedit", is<TFileNameEdit>},
    {u"edit", is<QLineEdit>},
    {u"dbmemo", is<TDBMemo>},
    {u"memo", is<QPlainTextEdit>},
    {u"combobox", is<QComboBox>},
    {u"radiogroup", is<TRadioGroup>},
    {u"groupbox", is<QGroupBox>, true},
    {u"scrollbox", is<QScrollArea>},
    {u"pagecontrol", is<QTabWidget>},
    {u"tabsheet", isTabSheet, true},
};

constexpr int readOnlyPanel = 2; // the tag of a composite's panel

// Null when nothing fits; the callers then leave kind and caption alone.
const auto *kindOf(const QWidget &control) {
    const auto found = std::ranges::find_if(kinds, [&](const auto &kind) { return kind.fits(control); });
    return found == std::end(kinds) ? nullptr : found;
}

QString outwardNameOf(const TDataSource *source) {
    const auto *const table = source ? dynamic_cast<const RADOTable *>(source->DataSet()) : nullptr;
    return table ? table->_OutTableName : QString();
}

} // namespace

ControlProperties propertiesOf(const TXForm &form, const QWidget &control) {
    ControlProperties properties;
    properties.name = control.objectName();
    // Asks for the control's own state. Plain isEnabled() is false inside a disabled group box
    // too, and that would be stored as if it were the control's.
    properties.isEnabled = control.isEnabledTo(control.parentWidget());
    properties.application = {.left = QString::number(control.x()),
                              .top = QString::number(control.y()),
                              .width = QString::number(control.width()),
                              .height = QString::number(control.height()),
                              .parent = parentControl(control)->objectName()};
    if (const Composite *const composite = Composite::of(control.objectName())) {
        properties.name = storedName(properties.name);
        properties.kind = composite->kind.toString();
        // The panel's title tells what it shows.
        (composite->showsField ? properties.field : properties.table) = control.windowTitle();
        if (composite->showsField)
            properties.table = form.XTableName;
        // The mark of modification is masked out first, as the tag may carry it while the user
        // works on the form.
        properties.isReadOnly = (tagOf(control) & ~beingModified) == readOnlyPanel;
        return properties;
    }
    if (const auto *const kind = kindOf(control)) {
        properties.kind = kind->name.toString();
        if (kind->hasCaption)
            properties.caption = textOfControl(control);
    }
    if (const auto *const memo = dynamic_cast<const TDBMemo *>(&control)) {
        properties.field = memo->FDataLink.FieldName();
        properties.isReadOnly = memo->FDataLink.ReadOnly();
        properties.table = outwardNameOf(memo->FDataLink.DataSource());
    }
    return properties;
}

void applyProperties(TXForm &form, QWidget &control, const ControlProperties &properties) {
    // An empty name leaves the control where it is; a name that isn't found moves it onto the form
    // itself.
    if (const QString &name = properties.application.parent; !name.isEmpty()) {
        QWidget *const parent = form.MyFindControl(name);
        moveInto(control, parent ? *parent : form);
    }
    QRect bounds = boundsOf(properties.application);
    // A control parked out of sight stays there, though the record holds its real place:
    // readProperties puts the row's left in for the parked one.
    if (control.x() == outOfSight) // until the form is made again
        bounds.moveLeft(outOfSight);
    control.setGeometry(bounds);
    if (const Composite *const composite = Composite::of(control.objectName());
        composite && composite->showsField) {
        control.setWindowTitle(properties.field);
        // Replaces the whole tag but for the mark of modification: beingModified | 2 becomes
        // beingModified when the field is no longer read-only.
        setTag(control, (tagOf(control) & beingModified) | (properties.isReadOnly ? readOnlyPanel : 0));
    }
    if (const auto *const kind = kindOf(control);
        kind && kind->hasCaption && properties.caption != textOfControl(control)) // it may have a format
        setCaptionOfControl(control, properties.caption);

    const ControlExtensions extensions(properties.extensions);
    extensions.applyFont(control);
    // Wrapping is only turned on here; a label that wraps already goes on doing so.
    if (auto *const label = dynamic_cast<QLabel *>(&control))
        label->setWordWrap(label->wordWrap() || extensions.wrapsWords());
    else if (auto *const button = dynamic_cast<TRButton *>(&control))
        button->SQL = extensions.clickScript();
    else if (auto *const memo = dynamic_cast<TDBMemo *>(&control)) {
        memo->FDataLink.SetFieldName(properties.field);
        memo->FDataLink.SetReadOnly(properties.isReadOnly);
        // A table without a source on this form leaves the memo with the source it has.
        if (TDataSource *const source = FindDataSource(form, properties.table))
            memo->FDataLink.SetDataSource(source);
    }
}
