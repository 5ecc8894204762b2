/*
 * Finds the masters that a record hangs on by reading its link columns from the database, level by
 * level, and then moves the tables from the top down to the record. The order matters because each
 * move of a master decides which rows its detail shows. Host filters are taken off the whole chain
 * before the search and put back after the work, and details that were detached can be made to
 * follow for as long as a piece of work runs.
 */
#include "tables/record_masters.h"

#include "platform/dataset/data_source.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Also ends the search if the links lead round in a circle.
constexpr size_t mostMasterLevels = 4;

// A row to be found: keyColumn of the table holds key. Without a table it means that there is no
// further master.
struct LinkedRow {
    RADOTable *table = nullptr;
    QString keyColumn;
    int key = 0, second = 0;
};

// Asks the database by the row's key instead of the dataset, so no table has to stand on the row
// yet. A virtual link goes before the ordinary master.
LinkedRow masterRowOf(const LinkedRow &row) {
    const RADOTable &table = *row.table;
    const TDataSource *virtualLink = table.VirtualMasterSource;
    RADOTable *master = virtualLink ? dynamic_cast<RADOTable *>(virtualLink->DataSet()) : table.MasterTable();
    if (!master)
        return {};
    // A table that was never opened may still leave the link's column to its order.
    const QString &ownLink = table.DetailFields.isEmpty() ? table.IndexFieldNames : table.DetailFields;
    const bool hasSecond = virtualLink && !table.VirtualDetail2Field.isEmpty();
    const auto link =
        selectRows(databaseOf(table),
                   u"SELECT %1 AS [Master], %2 AS [Second] FROM %3 WITH (NOLOCK) WHERE %4=:Key"_s.arg(
                       bracketed(virtualLink ? table.VirtualDetailField : ownLink),
                       hasSecond ? bracketed(table.VirtualDetail2Field) : u"0"_s, rado::nameInSql(table),
                       bracketed(row.keyColumn)),
                   {{u"Key"_s, row.key}});
    if (link->IsEmpty())
        return {};
    // The value in the detail's link column is looked for in the master's own column: the primary
    // key for a virtual link, MasterFields for an ordinary one.
    return {master, virtualLink ? master->PrimaryKeyField : table.MasterFields,
            link->FieldByName(u"Master").AsInteger(), link->FieldByName(u"Second").AsInteger()};
}

// Goes up to the topmost master first, so filters are removed from the top down and restored from
// the bottom up. Beyond the last master the table is null and the work runs.
void withoutHostFilters(RADOTable *table, const std::function<void()> &work) {
    if (!table)
        return work();
    withoutHostFilters(table->MasterTable(), [&] {
        table->Reopen();
        table->SetFilter({}, {});
        const Finally filter([&] { table->RestoreFilter(); });
        work();
    });
}

} // namespace

void locateMastersOf(RADOTable &table, int key, const MasterLocated &located) {
    std::vector<LinkedRow> masters;
    // The record itself is not in the list, only its masters, nearest first. For a line of an
    // order of a customer it holds order, customer, and the loop below locates customer, then
    // order.
    for (LinkedRow row = {&table, table.PrimaryKeyField, key}; masters.size() < mostMasterLevels;
         masters.push_back(row)) {
        row = masterRowOf(row);
        if (!row.table || row.key <= 0)
            break;
    }
    for (auto master = masters.rbegin(); master != masters.rend(); ++master)
        if (master->table->Locate(master->keyColumn, master->key, {}, true) && located)
            located(*master->table, master->second);
}

bool atRecord(RADOTable &table, int key, const std::function<void()> &work, const MasterLocated &located) {
    bool found = false;
    withoutHostFilters(&table, [&] {
        locateMastersOf(table, key, located);
        found = table.Locate(table.PrimaryKeyField, key, {}, true);
        const RADOTable *master = table.MasterTable();
        if (!found && master && master->ControlsDisabled()) { // it has not told the table of its move
            table.ForceReopen();
            found = table.Locate(table.PrimaryKeyField, key);
        }
        if (found)
            work();
    });
    return found;
}

void withDetailsFollowing(RADOTable &master, const std::function<void()> &work) {
    if (!master.ControlsDisabled() && !master.DisableMasterDetail)
        return work();
    int levels = 0;
    // Gives back as many levels as were taken off: two calls of DisableControls before mean two
    // again afterwards, even if the work throws. It is declared first, so DisableMasterDetail is
    // restored before it runs.
    const Finally detachAgain([&] {
        for (; levels > 0; --levels)
            master.DisableControls();
    });
    const QScopedValueRollback attached(master.DisableMasterDetail, false);
    while (master.ControlsDisabled()) {
        ++levels;
        master.EnableControls();
    }
    // The master may have moved while detached, so the details are brought to its row before the
    // work relies on them.
    master.DoMasterDetail(false, false);
    work();
}

int levelOf(const RADOTable &table) {
    const RADOTable *master = table.MasterTable();
    return master ? 1 + levelOf(*master) : 0;
}

// A null table hangs on nothing and gives false.
bool hangsOn(const RADOTable *table, const RADOTable &other) {
    while (table && table != &other)
        table = table->MasterTable();
    return table;
}
