#pragma once

#include "tables/hidden_rows.h"
#include "tables/rado_table.h"

#include <QScopedValueRollback>

// For a rule that writes into another table with all its handlers: what follows from a change that the user
// may make happens also where he may change nothing himself, and on rows that are hidden from him. So it
// comes before the rule looks for its row, as whoever misses one adds another.
class [[nodiscard]] PastRights {
public:
    explicit PastRights(RADOTable &table)
        : insert(table.CanInsert, true), edit(table.CanEdit, true), remove(table.CanDelete, true),
          editAlien(table.CanAlienEdit, true), removeAlien(table.CanAlienDelete, true), allRows({&table}) {}

private:
    const QScopedValueRollback<bool> insert, edit, remove, editAlien, removeAlien;
    const HiddenRowsShown allRows;
};
