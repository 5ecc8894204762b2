/*
 * Binds a text edit and a date picker to a field of the current row through their FDataLink.
 * OnDataChange brings the field's value and its read-only state into the control, enter() follows
 * a change by the user, and OnUpdateData writes back what stands there. Leaving the control calls
 * store(), except when the text edit has only lent its focus.
 */
#include "forms/house/data_edits.h"

#include "forms/house/calendar_dialog.h"

#include <QKeyEvent>

// --- RDBEdit

RDBEdit::RDBEdit(QWidget *parent) : QLineEdit(parent) {
    FDataLink.OnDataChange = [this](const TField *field) {
        setMaxLength(field ? longestText(*field) : 0);
        setText(!field ? QString() : hasFocus() ? field->Text() : field->DisplayText());
        setReadOnly(!FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) { enterText(field, text()); };
    // textEdited comes from the user's editing only, so setText() here doesn't call it again.
    connect(this, &QLineEdit::textEdited, this, [this](const QString &typed) {
        if (FirstLetterBig && typed.size() == 1)
            setText(typed.toUpper());
        enter(FDataLink);
    });
}

void RDBEdit::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Escape)
        FDataLink.Reset(); // the way out of what the field refuses
    QLineEdit::keyPressEvent(event);
    passOn(*this, *event);
}

void RDBEdit::focusInEvent(QFocusEvent *event) {
    if (!isFocusLent(*event) && !FDataLink.HoldsEntry())
        FDataLink.Reset(); // as it is edited
    QLineEdit::focusInEvent(event);
}

void RDBEdit::focusOutEvent(QFocusEvent *event) {
    QLineEdit::focusOutEvent(event);
    if (isFocusLent(*event))
        return;
    // Stored first, as Reset() would drop what was typed. A text that the link still holds after
    // that is left standing.
    store(FDataLink, *this);
    if (!FDataLink.HoldsEntry())
        FDataLink.Reset(); // as it is shown
}

// --- RDBDate

RDBDate::RDBDate(QWidget *parent) : TRDateTimePicker(parent, date) {
    constexpr int usualWidth = 82;
    resize(usualWidth, height());
    FDataLink.OnDataChange = [this](const TField *field) {
        SetDateTime(field ? field->AsDateTime() : 0);
        setReadOnly(!FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) {
        // Only the day changes: 7 March picked for 5 March 14:30 gives 7 March 14:30. A date of
        // zero or less empties the field.
        field.SetValue(DateTime() > 0
                           ? Variant::dateTime(joinDateTime(dateOf(DateTime()), timeOf(field.AsDateTime())))
                           : Variant());
    };
}

void RDBDate::Changed() {
    enter(FDataLink);
    TRDateTimePicker::Changed();
}

void RDBDate::DropDown() {
    if (isReadOnly() || !isEnabled() || isBeingModified(*this))
        return;
    if (const TDateTime chosen = chooseDate(*this, DateTime()); chosen > 0) {
        SetDateTime(chosen);
        Changed();
    }
}

void RDBDate::keyPressEvent(QKeyEvent *event) {
    ReturnPressed = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (ReturnPressed)
        return;
    passOn(*this, *event);
    // Page Down is handed to the window only, the picker itself doesn't act on it.
    if (event->key() != Qt::Key_PageDown)
        TRDateTimePicker::keyPressEvent(event);
}

void RDBDate::focusOutEvent(QFocusEvent *event) {
    TRDateTimePicker::focusOutEvent(event);
    store(FDataLink, *this);
}
