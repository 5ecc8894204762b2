/*
 * Reads and writes what a control holds as text, whole number, floating number or checked state,
 * whatever its class. The functions probe the class with dynamic casts and take the first match,
 * so the order of the tests counts where a control fits several. Kinds without a number of their
 * own go through their text: the readers parse it, and the setters format the number and hand it
 * to setTextOfControl, which in turn falls back to the caption. A tab page has its caption on the
 * tab, so it is reached through the tab widget.
 */
#include "forms/addons/control_values.h"

#include "forms/control_tree.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/radio_group.h"
#include "forms/controls/spin_edit.h"
#include "forms/data/field_link.h"
#include "forms/data/lookup_combo_box.h"
#include "forms/house/db_date_time_picker.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <QAbstractButton>
#include <QLabel>
#include <QPlainTextEdit>
#include <QTabWidget>

namespace {

// A part of the control's kind, or null.
template <typename Kind>
Kind *as(QWidget &control) {
    return dynamic_cast<Kind *>(&control);
}
template <typename Kind>
const Kind *as(const QWidget &control) {
    return dynamic_cast<const Kind *>(&control);
}

// Of two items that read so, the chosen one.
int placeOf(const QString &text, const QComboBox &combo) {
    // With the items "A", "B", "A" and the last one chosen, "A" gives 2, where findText alone
    // would give 0. A text that is no item gives -1.
    const int chosen = combo.currentIndex();
    return combo.itemText(chosen) == text ? chosen : combo.findText(text);
}

// The item counts, not only its text: whoever asks for its number afterwards gets this one.
void choose(QComboBox &combo, const QString &text) {
    const int item = placeOf(text, combo);
    // A list that can't be edited keeps its choice when the text is no item. An editable one drops
    // it, so that its number becomes -1 and doesn't belong to another text.
    if (item != combo.currentIndex() && (item >= 0 || combo.isEditable()))
        combo.setCurrentIndex(item);
    // After the index, since a change of index writes the item's own text into the edit.
    if (combo.isEditable())
        combo.setEditText(text);
}

// Registers give a date with its time. A text that says neither changes nothing.
template <typename Picker>
void setDate(Picker &picker, const QString &text, bool isDate) {
    if (text.trimmed().isEmpty())
        return picker.SetDateTime(0);
    // The text is first read as just what the picker shows. Only if that fails is it read as a
    // date with time, of which the matching half is taken.
    auto given = isDate ? readDate(text) : readTime(text);
    if (const auto moment = given ? std::nullopt : readDateTime(text))
        given = isDate ? dateOf(*moment) : timeOf(*moment);
    // A time is put on the day that the picker already has; a date comes without a time.
    if (given)
        picker.SetDateTime(*given + (isDate ? 0 : dateOf(picker.DateTime())));
}

bool isDateTimePicker(const QWidget &control) {
    return as<TRDateTimePicker>(control) || as<TDBDateTimePicker>(control);
}

} // namespace

void enterIntoRow(QWidget &control) {
    if (auto *bound = as<FieldControl>(control))
        bound->takeGiven();
}

QString textOfControl(const QWidget &control) {
    if (const auto *edit = as<QLineEdit>(control))
        return edit->text();
    if (const auto *memo = as<QPlainTextEdit>(control))
        return memo->toPlainText();
    if (const auto *combo = as<QComboBox>(control))
        return combo->currentText();
    if (const auto *button = as<QAbstractButton>(control))
        return button->text();
    if (const auto *label = as<QLabel>(control))
        return label->text();
    if (const auto *group = as<QGroupBox>(control))
        return group->title();
    // A page has no text itself. The tab widget knows it by its index.
    if (const QTabWidget *pages = pagesOf(control))
        return pages->tabText(pages->indexOf(&control));
    return {};
}

void setTextOfControl(QWidget &control, const QString &text) {
    // Pickers come first because their text must be read as a date or a time before it is set.
    if (auto *picker = as<TRDateTimePicker>(control))
        setDate(*picker, text, picker->kind == TRDateTimePicker::date);
    else if (auto *earlier = as<TDBDateTimePicker>(control))
        setDate(*earlier, text, earlier->kind == TDBDateTimePicker::dtkDate);
    else if (auto *edit = as<QLineEdit>(control))
        edit->setText(text);
    else if (auto *memo = as<QPlainTextEdit>(control))
        memo->setPlainText(text);
    else if (auto *combo = as<QComboBox>(control))
        choose(*combo, text);
    else
        setCaptionOfControl(control, text);
}

void setCaptionOfControl(QWidget &control, const QString &caption) {
    if (auto *button = as<QAbstractButton>(control))
        button->setText(caption);
    else if (auto *group = as<QGroupBox>(control))
        group->setTitle(caption);
    else if (auto *label = as<QLabel>(control)) {
        // Otherwise Qt could take a caption with tags in it for rich text and not show it as
        // written.
        label->setTextFormat(Qt::PlainText);
        label->setText(caption);
        fitToCaption(control);
    } else if (QTabWidget *pages = pagesOf(control))
        pages->setTabText(pages->indexOf(&control), caption);
}

void fitToCaption(QWidget &control) {
    // expandedTo takes the larger of both widths and heights, so a label grows but doesn't shrink
    // for a shorter text.
    if (auto *label = as<QLabel>(control); label && !label->wordWrap() && !label->text().isEmpty())
        label->resize(label->size().expandedTo(label->sizeHint()));
}

int integerOfControl(QWidget &control) {
    if (auto *lookup = as<TRDBLookupComboBox>(control)) {
        // Stays -1, as for no item, if the lookup throws; shielded reports the failure.
        int place = -1;
        shielded([&] { place = lookup->placeOfItem(); });
        return place;
    }
    if (const auto *combo = as<QComboBox>(control))
        return placeOf(combo->currentText(), *combo); // people may have typed over the chosen item
    if (const auto *group = as<TRadioGroup>(control))
        return group->ItemIndex();
    if (const auto *spin = as<TRSpinEdit>(control))
        return spin->AsInteger();
    // The conversion cuts off the fraction, which is the time of day: 45000.75 gives 45000.
    if (isDateTimePicker(control))
        return int(numberOfControl(control));
    return textOfControl(control).toInt();
}

void setIntegerOfControl(QWidget &control, int value) {
    if (auto *lookup = as<TRDBLookupComboBox>(control))
        shielded([&] { lookup->takeItem(value); });
    else if (auto *combo = as<QComboBox>(control)) {
        // A field may hold a text that is no item. It stays when the control is given back its own place, -1.
        const bool isOther = value < combo->count() && value != placeOf(combo->currentText(), *combo);
        // A combo box bound to a field also ignores a place past its last item. One without a
        // field takes the value as it is, and there QComboBox clears the choice for a place that
        // doesn't exist.
        if (isOther || !as<FieldControl>(control))
            combo->setCurrentIndex(value);
    } else if (auto *group = as<TRadioGroup>(control))
        group->SetItemIndex(value);
    else if (as<TRSpinEdit>(control) || isDateTimePicker(control))
        setNumberOfControl(control, value);
    else
        setTextOfControl(control, QString::number(value));
}

double numberOfControl(const QWidget &control) {
    if (const auto *spin = as<TRSpinEdit>(control))
        return spin->Value();
    if (const auto *picker = as<TRDateTimePicker>(control))
        return picker->DateTime();
    if (const auto *earlier = as<TDBDateTimePicker>(control))
        return earlier->DateTime();
    // A text that is no number counts as 0, so the caller can't tell it from a real 0.
    return readFloat(textOfControl(control)).value_or(0);
}

void setNumberOfControl(QWidget &control, double value) {
    if (auto *spin = as<TRSpinEdit>(control))
        spin->SetValue(value);
    else if (auto *picker = as<TRDateTimePicker>(control))
        picker->SetDateTime(value);
    else if (auto *earlier = as<TDBDateTimePicker>(control))
        earlier->SetDateTime(value);
    else
        setTextOfControl(control, floatToStr(value));
}

bool isControlChecked(const QWidget &control) {
    // Covers check boxes, radio buttons and push buttons alike. What is no button counts as not
    // checked.
    const auto *button = as<QAbstractButton>(control);
    return button && button->isChecked();
}

void setControlChecked(QWidget &control, bool isChecked) {
    // Qt ignores this for a button that isn't checkable.
    if (auto *button = as<QAbstractButton>(control))
        button->setChecked(isChecked);
}
