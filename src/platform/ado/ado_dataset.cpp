#include "platform/ado/ado_dataset.h"

#include "platform/ado/column_type.h"

#include <algorithm>

TADODataSet::~TADODataSet() {
    beginDestruction();
    Close();
}

void TADODataSet::SetConnection(TADOConnection *newConnection) {
    if (newConnection == connection)
        return;
    Close();
    connection = newConnection;
}

std::unique_ptr<ado::Recordset> TADODataSet::readRows() {
    if (Recordset())
        return nullptr; // nowhere else are these rows
    for (const TField *field : Fields())
        if (field->FieldKind == TFieldKind::Data && !FieldDefs.Find(field->FieldName))
            FieldDefs.Add(field->FieldName, field->DataType(), field->Size, field->Required);
    ado::Columns columns(size_t(FieldDefs.Count()));
    for (int i = 0; i < FieldDefs.Count(); ++i) {
        columns[size_t(i)].name = FieldDefs[i].Name;
        columns[size_t(i)].type = columnTypeOf(FieldDefs[i].DataType);
        columns[size_t(i)].size = FieldDefs[i].Size;
    }
    return std::make_unique<ado::Recordset>(std::move(columns));
}

void TADODataSet::rowsReplaced() {
    if (Recordset() && LockType == TLockType::BatchOptimistic)
        Recordset()->startBatch();
    if (connection) {
        auto &open = connection->dataSets;
        if (Recordset() && !isListed)
            open.push_back(this);
        else if (!Recordset() && isListed) // most are open for a moment only, and so are the last
            open.erase(std::prev(std::find(open.rbegin(), open.rend(), this).base()));
        isListed = Recordset() != nullptr;
    }
    if (OnRecordsetChangeComplete && !Destroying())
        OnRecordsetChangeComplete(*this);
}

QString TADODataSet::Sort() const { return heldRows() ? heldRows()->sort() : QString(); }

void TADODataSet::SetSort(const QString &text) {
    CheckBrowseMode();
    Recordset()->setSort(text);
    Resync();
}

void TADODataSet::UpdateBatch() { endBatch(&ado::Recordset::updateBatch); }

void TADODataSet::CancelBatch() { endBatch(&ado::Recordset::cancelBatch); }

void TADODataSet::endBatch(void (ado::Recordset::*operation)()) {
    CheckBrowseMode();
    (Recordset()->*operation)();
    Resync();
}
