/*
 * Shows the field's text through FDataLink and gives it back when the link asks for it or the memo
 * loses the keyboard.
 */
#include "forms/data/db_memo.h"

#include <QScopedValueRollback>

TDBMemo::TDBMemo(QWidget *parent) : QPlainTextEdit(parent) {
    FDataLink.OnDataChange = [this](const TField *field) {
        // setPlainText emits textChanged, which would otherwise pass for typing and begin an edit
        // of the row.
        const QScopedValueRollback showing(isShowing, true);
        setPlainText(field ? field->AsString() : QString());
        setReadOnly(!FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) { field.SetAsString(toPlainText()); };
    connect(this, &QPlainTextEdit::textChanged, this, [this] { // also by another program
        if (!isShowing)
            enter(FDataLink);
    });
    FDataLink.Reset();
}

void TDBMemo::focusOutEvent(QFocusEvent *event) {
    QPlainTextEdit::focusOutEvent(event);
    shielded([this] { FDataLink.UpdateRecord(); });
}
