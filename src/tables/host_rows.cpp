#include "tables/host_rows.h"

#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/record_masters.h"
#include "tables/table_module.h"

#include <algorithm>
#include <set>

using namespace Qt::StringLiterals;

namespace {

Variant masterOf(RADOTable &table) {
    const TParam *link = table.linkParameter();
    return link ? link->Value : Variant();
}

QString unsavedRowText(const RADOTable &table) {
    return u"Najpierw zapisz lub anuluj zmiany w tabeli "_s +
           (table._OutTableName.isEmpty() ? table.TableName : table._OutTableName);
}

} // namespace

RowPositions::RowPositions() {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active())
            note(*table);
    std::ranges::stable_sort(rows, {}, [](const Row &row) { return levelOf(*row.table); });
}

RowPositions::RowPositions(const RADOTable &master) { noteBelow(master); }

void RowPositions::note(RADOTable &table) {
    rows.push_back({&table, table.positionWithoutReading(), masterOf(table)});
}

void RowPositions::noteBelow(const RADOTable &master) {
    for (const TMasterDetail &entry : master.MasterDetail)
        if (entry.DTable->Active()) {
            note(*entry.DTable);
            noteBelow(*entry.DTable);
        }
}

void RowPositions::restore() const {
    std::set<const RADOTable *> back, elsewhere;
    for (const Row &row : rows)
        try {
            if (!row.table || !row.table->Active())
                continue;
            RADOTable &table = *row.table;
            const RADOTable *master = table.MasterTable();
            TParam *link = table.linkParameter();
            const bool hasSameMaster = !link || link->Value == row.master;
            // One that is still to be read hasn't told its details that it is back.
            const bool awaitsMaster = !hasSameMaster && master && master->Waits() && back.contains(master);
            if (elsewhere.contains(master) || !(hasSameMaster || awaitsMaster)) {
                elsewhere.insert(&table);
                continue;
            }
            if (awaitsMaster) {
                link->Value = row.master;
                table.ReadLater();
            }
            back.insert(&table);
            table.returnWithoutReading(row.position);
        } catch (const Exception &) {
        }
}

void HostRows::keepEntries() {
    for (RADOTable *table : RADOTable::all())
        if (table->Editing() && table->RefusalToLeave.isEmpty()) {
            table->RefusalToLeave = unsavedRowText(*table);
            entered.emplace_back(table);
        }
}

HostRows::~HostRows() {
    positions.restore();
    for (RADOTable *table : entered)
        if (table)
            table->RefusalToLeave.clear();
}

void refuseUnsavedRow(const RADOTable &table) {
    if (table.State() == TDataSetState::Insert)
        throw Exception(unsavedRowText(table));
}
