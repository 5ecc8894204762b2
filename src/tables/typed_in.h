#pragma once

#include "tables/rado_table.h"

#include <set>

// Asked in a field's OnChange: a person or a host's program has given the value, and no rule. Whoever fills
// in what follows from the rest of the row leaves that alone, also when it equals what was there.
inline bool isTypedIn(const RADOTable &table) {
    constexpr int onlyThisHandler = 1;
    return TDataSet::RulesAtWork == onlyThisHandler && !table.DisableEvents();
}

// The fields that were typed in during the insert or edit under way, as their OnChange has noted.
class TypedFields {
public:
    explicit TypedFields(const RADOTable &table) : table(table) {}

    void note(const TField &field) {
        if (isTypedIn(table))
            ofChange().insert(&field);
    }
    bool contain(const TField &field) { return ofChange().contains(&field); }

private:
    std::set<const TField *> &ofChange() {
        if (std::exchange(change, table.ChangesBegun) != table.ChangesBegun)
            fields.clear();
        return fields;
    }

    const RADOTable &table;
    int change = 0;
    std::set<const TField *> fields;
};
