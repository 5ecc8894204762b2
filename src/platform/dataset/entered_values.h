#pragma once

#include "platform/ado/recordset.h"

#include <utility>
#include <vector>

// What has been entered into a row so far, to be put back after a change that was refused.
class EnteredValues {
public:
    explicit EnteredValues(const ado::Recordset &rows) {
        for (int column = 0; column < int(rows.columns().size()); ++column)
            if (rows.isAssigned(column))
                values.emplace_back(column, rows.value(column));
    }

    void putBack(ado::Recordset &rows, bool isNew) const {
        isNew ? rows.addNew() : rows.cancelUpdate();
        for (const auto &[column, value] : values)
            rows.setValue(column, value);
    }

private:
    std::vector<std::pair<int, Variant>> values;
};
