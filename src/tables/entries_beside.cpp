#include "tables/entries_beside.h"

#include "platform/system/finally.h"
#include "tables/details_of_edit.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

Variant keyOf(const RADOTable &table) {
    const TField *key = table.FindField(table.PrimaryKeyField);
    return key ? key->Value() : Variant();
}

} // namespace

rado::EntriesBeside::EntriesBeside(const RADOTable &posted) {
    for (RADOTable *table : RADOTable::all())
        if (table != &posted && table->Editing() && table->Modified() && table->Recordset())
            entries.push_back({.table = table,
                               .edit = table->ChangesBegun,
                               .isNew = table->State() == TDataSetState::Insert,
                               .isOfHost = !table->ChangedByRule,
                               .hasDetails = keepsDetails(*table) || hasDetailsOfNewRow(*table),
                               .key = keyOf(*table),
                               .values = EnteredValues(*table->Recordset())});
}

bool rado::EntriesBeside::beginAgain() const {
    return std::ranges::all_of(entries,
                               [](const Entry &entry) { return entry.goesOn() || entry.beginAgain(); });
}

bool rado::EntriesBeside::Entry::beginAgain() const {
    // Rows that were stored under a new one have gone with its key.
    if (!table || !table->Active() || table->Editing() || (isNew && hasDetails) ||
        (!isNew && keyOf(*table) != key))
        return false;
    const QScopedValueRollback whose(TDataSet::RulesAtWork, isOfHost ? 0 : 1);
    try {
        table->DisableControls();
        const Finally controls([this] { table->EnableControls(); });
        isNew ? table->Insert() : table->Edit();
        const int column = isNew ? table->Recordset()->findColumn(table->PrimaryKeyField) : -1;
        const Variant newKey = column >= 0 ? table->Recordset()->value(column) : Variant();
        values.putBack(*table->Recordset(), isNew);
        if (!newKey.isNull())
            table->Recordset()->setValue(column, newKey);
        table->NoteEntry();
        if (isOfHost)
            table->InsistOnMaster();
        return true;
    } catch (const Exception &) {
        return false;
    }
}
