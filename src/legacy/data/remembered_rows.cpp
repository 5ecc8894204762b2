/*
 * Remembers the current row of each table by the table's name, in two parallel lists. SetIde
 * enters a name at its first opening, SaveIde then keeps the row's X_I, and the next SetIde goes
 * back to it.
 */
#include "legacy/data/remembered_rows.h"

#include "main/kept_for_company.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

KeptForCompany<RTablesCurrentIde> mainTablesCurrentIde;

bool hasRowsToRemember(const RADOTable &table) {
    return !table.TableName.isEmpty() && table.FindField(u"X_I");
}

} // namespace

void forgetRememberedRows() { *mainTablesCurrentIde = {}; }

void SaveIde(RADOTable &table) {
    if (!hasRowsToRemember(table))
        return;
    // A table that SetIde has not entered yet is not remembered.
    if (const qsizetype place = mainTablesCurrentIde->Table.indexOf(table.TableName); place >= 0)
        mainTablesCurrentIde->Ide[size_t(place)] = table[u"X_I"].AsInteger();
}

void SetIde(RADOTable &table) {
    if (!hasRowsToRemember(table))
        return;
    auto &[names, rows] = *mainTablesCurrentIde;
    const qsizetype place = names.indexOf(table.TableName);
    // At the first opening there is nothing to return to. Name and row are added together, because
    // one index serves both lists.
    if (place < 0) {
        names += table.TableName;
        rows.push_back(0);
        return;
    }
    const int remembered = rows[size_t(place)], opened = table[u"X_I"].AsInteger();
    if (remembered == 0 || remembered == opened)
        return;
    // Declared before the step below, so it is undone after it, and going back raises no scroll
    // event either.
    const QScopedValueRollback silent(table.DisableAfterScroll, true);
    const Finally stay([&] { // the row is gone
        if (table[u"X_I"].AsInteger() != remembered)
            table.Locate(u"X_I"_s, opened);
    });
    table.Locate(u"X_I"_s, remembered);
}
