#pragma once

#include "payroll/lists/column_index.h"

#include <span>

// A column of a definition, as people choose it.
struct DefinitionItem {
    rpOps kind = rpSkladnik;
    int id = 0; // of the component or the system field
    QString name;
    int category = 0; // of gross income; 0 may stand beside any other

    bool is(rpOps otherKind, int otherId) const { return kind == otherKind && id == otherId; }
};

// Gives the items their slots and columns, in their order. What the definition had before keeps its slot, as
// positions store their values by it, and what is gone frees its own first.
ListLayout layoutOf(std::span<const DefinitionItem> items, const ListLayout &before);

int mostSlotsOf(rpOps kind);
// Where the layout holds it, else the first free slot, else 0.
int slotFor(const ListLayout &layout, rpOps kind, int id);
