#pragma once

#include "tables/rado_table.h"

#include <QScopedValueRollback>

// For a rule that writes into another table with all its handlers: what follows from a change that the user
// may make happens also where he may change nothing himself.
class [[nodiscard]] PastRights {
public:
    explicit PastRights(RADOTable &table)
        : insert(table.CanInsert, true), edit(table.CanEdit, true), remove(table.CanDelete, true),
          editAlien(table.CanAlienEdit, true), removeAlien(table.CanAlienDelete, true) {}

private:
    const QScopedValueRollback<bool> insert, edit, remove, editAlien, removeAlien;
};
