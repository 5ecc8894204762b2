#include "platform/dataset/dataset.h"

#include "platform/dataset/data_source.h"

#include <QScopedValueRollback>

#include <utility>

using namespace Qt::StringLiterals;

TDataSet::TDataSet(TComponent *owner) : TComponent(owner) {}

TDataSet::~TDataSet() {
    beginDestruction();
    Close();
    while (!dataSources.empty())
        dataSources.back()->SetDataSet(nullptr);
    ClearFields();
}

// --- Opening and closing

void TDataSet::SetActive(bool active) {
    if (active == Active())
        return;
    if (!active) {
        if (!Destroying())
            DoBeforeClose();
        if (!Active())
            return; // the handler closed it
        dropRows();
        if (!Destroying())
            DoAfterClose();
        return;
    }
    DoBeforeOpen();
    if (Active())
        return;
    try {
        reread();
        settle();
        atBegin = true;
        calculate();
    } catch (...) {
        recordset ? dropRows() : releaseFields();
        throw;
    }
    setState(TDataSetState::Browse);
    tell(TDataChange::Reread);
    DoAfterOpen();
}

void TDataSet::dropRows() {
    forgetWaiting();
    empty = atBegin = atEnd = true;
    setState(TDataSetState::Inactive);
    recordset.reset();
    releaseFields();
    rowsReplaced();
}

void TDataSet::setState(TDataSetState newState) {
    state = newState;
    modified = false;
    if (controlsDisabled == 0 && !Destroying())
        for (size_t i = 0; i < dataSources.size(); ++i)
            dataSources[i]->stateChanged();
}

// --- Those who follow

void TDataSet::tell(TDataChange change, TField *field) {
    if (controlsDisabled > 0) {
        missedChange = std::max(missedChange, int(change));
        return;
    }
    for (size_t i = 0; i < dataSources.size(); ++i)
        dataSources[i]->dataChanged(change, field);
}

void TDataSet::askToLeave() {
    if (controlsDisabled == 0)
        for (size_t i = 0; i < dataSources.size(); ++i)
            dataSources[i]->checkBrowseMode();
}

void TDataSet::EnableControls() {
    if (controlsDisabled == 0 || --controlsDisabled > 0)
        return;
    for (size_t i = 0; i < dataSources.size(); ++i)
        dataSources[i]->stateChanged();
    const int missed = std::exchange(missedChange, -1);
    if (missed >= 0 && Active())
        tell(std::max(TDataChange(missed), TDataChange::Row));
}

// Also from controls that are disabled, unless they have missed that the row was left or given up: what was
// typed would go into another one.
void TDataSet::takeTyped() {
    if (controlsDisabled == 0 || missedChange <= int(TDataChange::Value))
        for (size_t i = 0; i < dataSources.size(); ++i)
            dataSources[i]->updateRecord();
}

// The move that it catches up with was made earlier: whoever has disabled the controls since has no say in
// it.
void TDataSet::endWaiting() {
    const QScopedValueRollback heard(controlsDisabled, 0);
    catchUp();
}

// --- Fields

TField &TDataSet::operator[](WrittenName name) const {
    TField *field = fieldIndex.find(fields, name.text, name.hash);
    return field ? *field : FieldByName(name.text);
}

TField &TDataSet::FieldByName(QStringView name) const {
    if (TField *field = FindField(name))
        return *field;
    throw DatabaseError(u"%1: Field '%2' not found"_s.arg(Name, name));
}

TField &TDataSet::AddField(TFieldType type, const QString &name, int size, TComponent *owner) {
    TField *field = TField::Create(type, owner ? owner : this);
    field->Name = Name + name;
    field->FieldName = name;
    field->Size = size;
    field->SetDataSet(this);
    return *field;
}

void TDataSet::ClearFields() {
    while (!fields.empty())
        delete fields.back();
}

void TDataSet::appendField(TField &field) {
    if (recordset)
        throw DatabaseError(u"%1: fields can't be added to an open dataset"_s.arg(Name));
    fields.push_back(&field);
    fieldIndex.forget();
    field.dataSet = this;
}

void TDataSet::removeField(TField &field) {
    std::erase(fields, &field);
    fieldIndex.forget();
    field.dataSet = nullptr;
    field.column = -1;
}

void TDataSet::bindFields() {
    if (fields.empty()) {
        for (const TFieldDef &def : FieldDefs) {
            TField *field = TField::Create(def.DataType, this);
            field->FieldName = def.Name;
            field->Size = def.Size;
            field->automatic = true;
            appendField(*field);
        }
    }
    calculates = false;
    int next = 0; // most fields stand in the order of the columns
    for (TField *field : fields) {
        if (field->FieldKind != TFieldKind::Data) {
            calculates = true;
            continue;
        }
        const bool isNext = next < FieldDefs.Count() && FieldDefs[next].Name == field->FieldName;
        field->column = isNext ? next : FieldDefs.IndexOf(field->FieldName);
        next = field->column + 1;
        if (field->column < 0)
            throw DatabaseError(u"%1: Field '%2' not found"_s.arg(Name, field->FieldName));
    }
}

// Fields made for the time of being open go, the others lose their column.
void TDataSet::releaseFields() {
    for (size_t i = fields.size(); i-- > 0;) {
        fields[i]->column = -1;
        fields[i]->computed = {};
        if (fields[i]->automatic)
            delete fields[i];
    }
}

// --- Events

namespace {

void call(const TDataSetNotifyEvent &event, TDataSet &dataSet) {
    if (!event)
        return;
    const QScopedValueRollback atWork(TDataSet::RulesAtWork, TDataSet::RulesAtWork + 1);
    event(dataSet);
}

} // namespace

void TDataSet::DoBeforeOpen() { call(BeforeOpen, *this); }
void TDataSet::DoAfterOpen() {
    call(AfterOpen, *this);
    if (Active() && !IsEmpty())
        DoAfterScroll();
}
void TDataSet::DoBeforeClose() { call(BeforeClose, *this); }
void TDataSet::DoAfterClose() { call(AfterClose, *this); }
void TDataSet::DoBeforeInsert() { call(BeforeInsert, *this); }
void TDataSet::DoAfterInsert() { call(AfterInsert, *this); }
void TDataSet::DoBeforeEdit() { call(BeforeEdit, *this); }
void TDataSet::DoAfterEdit() { call(AfterEdit, *this); }
void TDataSet::DoBeforePost() { call(BeforePost, *this); }
void TDataSet::DoAfterPost() { call(AfterPost, *this); }
void TDataSet::DoBeforeCancel() { call(BeforeCancel, *this); }
void TDataSet::DoAfterCancel() { call(AfterCancel, *this); }
void TDataSet::DoBeforeDelete() { call(BeforeDelete, *this); }
void TDataSet::DoAfterDelete() { call(AfterDelete, *this); }
void TDataSet::DoBeforeScroll() { call(BeforeScroll, *this); }
void TDataSet::DoAfterScroll() { call(AfterScroll, *this); }
void TDataSet::DoBeforeRefresh() { call(BeforeRefresh, *this); }
void TDataSet::DoAfterRefresh() { call(AfterRefresh, *this); }
void TDataSet::DoOnCalcFields() { call(OnCalcFields, *this); }
void TDataSet::DoOnNewRecord() { call(OnNewRecord, *this); }
