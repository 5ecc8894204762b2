#pragma once

#include "tables/rado_table.h"

// Shows the host how far a long piece of work has come, until the end of the block.
class [[nodiscard]] ProgressStripe {
public:
    ProgressStripe(RADOTable &table, size_t steps, const QString &text, const QString &caption)
        : table(table), text(text) {
        table.BeginStripe(1, int(steps), true, prgBreakDisable, text, caption);
    }
    ProgressStripe(const ProgressStripe &) = delete;
    ~ProgressStripe() { table.EndStripe(); }

    void advance() const { table.GoStripe(text); }

private:
    RADOTable &table;
    QString text;
};
