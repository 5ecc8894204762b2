#pragma once

#include "payroll/pay_definition_components.h"

// Definitions of statements by key: their columns, filters and who may see them.
class KeyStatements : public virtual PayDefinitionComponents {
public:
    KeyStatements();

    // Writes FILTER of the current filter row from its conditions, as they were typed: the library never runs
    // it.
    void CodeFilter();

    bool InKrtKlucz = false; // no column can be added

private:
    void bindKeyColumns();
    void bindKeyFilters();
    QString nameOfKeyColumn();
    int codeShownAs(const TField &column, const QString &text);
};
