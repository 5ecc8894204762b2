/*
 * Shows one field of the data source's current row as plain text and carries typed changes back.
 * showField fills the editor, the first typed change puts the table into editing through
 * beginEdit, and store writes the text when the focus leaves or UpdateRecord asks for it.
 * isShowing tells the control's own changes from typing, and isTyped marks text that is still to
 * be written.
 */
#include "forms/db_memo.h"

#include "platform/dataset/dataset.h"

#include <QScopedValueRollback>

TDBMemo::TDBMemo(QWidget *parent) : QPlainTextEdit(parent) {
    connect(this, &QPlainTextEdit::textChanged, this, [this] {
        if (!isShowing && !shielded([this] { beginEdit(); }))
            showField(); // the row can't be changed
    });
    showField();
}

void TDBMemo::SetDataSource(TDataSource *source) {
    TDataLink::SetDataSource(source);
    showField();
}

void TDBMemo::SetDataField(const QString &name) {
    field = name;
    showField();
}

void TDBMemo::SetReadOnly(bool isReadOnly) {
    isReadOnlyForUsers = isReadOnly;
    showField();
}

TField *TDBMemo::shownField() const {
    TDataSet *const table = DataSource() ? DataSource()->DataSet() : nullptr;
    return table && table->Active() && !field.isEmpty() ? table->FindField(field) : nullptr;
}

void TDBMemo::showField() {
    const TField *const shown = shownField();
    // setPlainText emits textChanged, which would open an edit if this flag weren't up.
    const QScopedValueRollback showing(isShowing, true);
    setPlainText(shown ? shown->AsString() : QString());
    setReadOnly(!shown || shown->ReadOnly || isReadOnlyForUsers);
    isTyped = false;
}

void TDBMemo::DataChanged(TDataChange, TField *changed) {
    if (!changed || changed == shownField())
        showField();
}

void TDBMemo::beginEdit() {
    const QString typed = toPlainText();
    if (TDataSet &table = *DataSource()->DataSet(); !table.Editing()) {
        // Text and caret are kept from before Edit, because the redisplay it causes overwrites
        // both.
        const int place = textCursor().position();
        table.Edit(); // shows the row's text again
        const QScopedValueRollback showing(isShowing, true);
        setPlainText(typed);
        QTextCursor cursor = textCursor();
        cursor.setPosition(place);
        setTextCursor(cursor);
    }
    isTyped = true;
}

void TDBMemo::store() {
    TField *const shown = shownField();
    // The flag falls before the write, so leaving again without new typing writes nothing.
    if (std::exchange(isTyped, false) && shown)
        shown->SetAsString(toPlainText());
}

void TDBMemo::focusOutEvent(QFocusEvent *event) {
    QPlainTextEdit::focusOutEvent(event);
    shielded([this] { store(); });
}
