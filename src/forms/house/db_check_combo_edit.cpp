#include "forms/house/db_check_combo_edit.h"

#include "foundation/lib_screen.h"
#include "foundation/lib_text.h"

#include <QFocusEvent>
#include <QListWidget>

TRDBCheckComboEdit::TRDBCheckComboEdit(QWidget *parent) : TRCheckComboEdit(parent) {
    setReadOnly(true);
    checksAllWithShift = false;
    FDataLink.OnDataChange = [this](const TField *field) {
        const QString stored = field ? Lib::PLUpperCase(field->AsString()) : QString();
        // The list may be open. What was checked in it before the edit of the row began stays.
        const bool keepsChecked =
            field && field->DataSet()->State() == TDataSetState::Edit && stored == text();
        setText(stored);
        if (!keepsChecked)
            checkByText();
    };
    FDataLink.OnUpdateData = [this](TField &field) { field.SetAsString(text()); };
}

// Below the edit, or above it where the list doesn't fit.
QRect TRDBCheckComboEdit::placeOfList(int rowHeight, int rowCount) const {
    constexpr int mostRows = 8;
    const int high = Lib::Spp(4) + std::min(rowCount, mostRows) * rowHeight, below = y() + height();
    return {x(), below + high < parentWidget()->height() ? below : y() - high, width(), high};
}

void TRDBCheckComboEdit::toggle(int option) {
    for (int other = 0; other < optionCount(); ++other)
        if (!isChecked(option) && ListaGroups.value(other) != ListaGroups.value(option))
            setChecked(other, false);
    TRCheckComboEdit::toggle(option);
}

void TRDBCheckComboEdit::takeText() {
    const QString composed = Lib::PLUpperCase(composedText());
    if (composed == text())
        return;
    setText(composed);
    enter(FDataLink);
}

void TRDBCheckComboEdit::takeGiven() {
    setText(Lib::PLUpperCase(text()));
    checkByText(); // the list may be open
    const QString inOrder = Lib::PLUpperCase(composedText());
    if (inOrder.size() == text().size()) // else it names an option that the list lacks
        setText(inOrder);
    enter(FDataLink);
}

// A row can be stored while the list still has the keyboard.
void TRDBCheckComboEdit::Link::UpdateRecord() {
    if (edit.ListaOn() && edit.CreateLista().hasFocus())
        edit.takeText();
    TFieldDataLink::UpdateRecord();
}

// Unlike the newer control, it leaves the list open.
void TRDBCheckComboEdit::mousePressEvent(QMouseEvent *event) { QLineEdit::mousePressEvent(event); }

void TRDBCheckComboEdit::focusInEvent(QFocusEvent *event) {
    TRCheckComboEdit::focusInEvent(event);
    selectAll();
}

void TRDBCheckComboEdit::focusOutEvent(QFocusEvent *event) {
    TRCheckComboEdit::focusOutEvent(event);
    store(FDataLink, *this);
}
