#pragma once

#include "platform/system/exception.h"
#include "tables/rado_table.h"

// Lends a table to a template that walks it: over the rows that the host sees, and with its row at the end.
class [[nodiscard]] KeptRow {
public:
    explicit KeptRow(RADOTable &table) : table(table) { table.DisableLFormBM(); }
    KeptRow(const KeptRow &) = delete;
    ~KeptRow() {
        try {
            table.EnableLFormBM();
        } catch (const Exception &) { // the row may be gone, and the text is whole all the same
        }
    }

private:
    RADOTable &table;
};
