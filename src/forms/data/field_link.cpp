/*
 * Keeps a control in step with one field of the current row. Reset shows the field through
 * OnDataChange; what people type comes in through enter, which marks it and begins the row's edit,
 * and UpdateRecord later hands it over through OnUpdateData. While isModified is set the control
 * holds something that the field lacks, and while isStarting is set, events of the table don't
 * overwrite it.
 */
#include "forms/data/field_link.h"

#include "forms/control.h"
#include "platform/dataset/field_value.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

bool isNumber(TFieldType type) {
    return type == TFieldType::Float || type == TFieldType::Currency || type == TFieldType::Integer ||
           type == TFieldType::SmallInt;
}

} // namespace

void TFieldDataLink::SetDataSource(TDataSource *source) {
    TDataLink::SetDataSource(source);
    Reset();
}

void TFieldDataLink::SetFieldName(const QString &field) {
    name = field;
    Reset();
}

void TFieldDataLink::SetReadOnly(bool isReadOnly) {
    isReadOnlyForUsers = isReadOnly;
    Reset();
}

TField *TFieldDataLink::Field() const {
    TDataSet *const table = linkedTable();
    return table && table->Active() && !name.isEmpty() ? table->FindField(name) : nullptr;
}

bool TFieldDataLink::CanModify() const {
    const TField *const field = Field();
    return field && !field->ReadOnly && !isReadOnlyForUsers;
}

void TFieldDataLink::Edit() {
    const QScopedValueRollback starting(isStarting, true); // it shows the row again
    if (TField *const field = Field(); field && !DataSource()->DataSet()->Editing())
        DataSource()->DataSet()->Edit();
}

void TFieldDataLink::Modified() { isModified = true; }

void TFieldDataLink::Reset() {
    isModified = false;
    if (OnDataChange)
        OnDataChange(Field());
}

void TFieldDataLink::UpdateRecord() {
    if (isStarting) // a question of the table's has the keyboard, and the row can't be changed yet
        return;
    TField *const field = Field();
    if (!std::exchange(isModified, false) || !field || !OnUpdateData) // first: a handler may post the row
        return;
    try {
        OnUpdateData(*field);
    } catch (...) {
        isModified = true; // else the next post would leave it out in silence
        throw;
    }
}

void TFieldDataLink::DataChanged(TDataChange, TField *changed) {
    // No field means that the whole row may have changed. News of another field leaves the entry
    // alone.
    if (!isStarting && (!changed || changed == Field()))
        Reset();
}

void TFieldDataLink::StateChanged() {
    if (!isStarting && !isModified) // the table was opened or closed
        Reset();
}

void enter(TFieldDataLink &link) {
    if (!link.Field())
        return;
    link.Modified();
    // CanModify comes first, so a read-only field never puts the row into edit.
    if (!link.CanModify() || !shielded([&] { link.Edit(); }))
        link.Reset();
}

void store(TFieldDataLink &link, QWidget &control) {
    if (!shielded([&] { link.UpdateRecord(); }))
        control.setFocus();
}

void enterText(TField &field, const QString &typed) {
    // A field with its own handler gets the text untouched, spaces included.
    if (field.OnSetText)
        return field.SetText(typed);
    QString text = typed;
    // "1 234" becomes "1234".
    if (isNumber(field.DataType()))
        text.removeIf([](QChar letter) { return letter.isSpace(); });
    try {
        // Only a trial: the result is dropped, and a failure becomes a message with the field's
        // label and the text as typed.
        fieldValue(field.DataType(), text);
    } catch (const Exception &) {
        throw DatabaseError(u"Nieprawidłowa wartość w polu \"%1\": %2"_s.arg(field.DisplayLabel(), typed));
    }
    field.SetText(text);
}

int longestText(const TField &field) {
    constexpr int unlimited = 32'767;
    // With a handler, the text shown can differ in length from the one stored, so Size is no limit
    // for typing.
    const bool isStoredAsTyped = isTextType(field.DataType()) && !field.OnGetText && !field.OnSetText;
    return isStoredAsTyped && field.Size > 0 ? field.Size : unlimited;
}
